#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace auth {

struct GateAddress {
    std::string host;
    std::uint16_t port = 0;

    bool operator==(const GateAddress&) const = default;
};

// One game world that a player can log in to.
struct Line {
    int zoneid = 0;
    int area = 0;
    std::string name{};
    int status = 0;
    int payzoneid = 0;
    std::optional<int> mzoneid{}; // the line whose notices and activity control it shares
    std::vector<GateAddress> gate{};
};

struct Area {
    int id = 0;
    std::string name;
};

// The server configuration `scon`: the only source of lines, gates and service addresses.
struct ServerConfig {
    std::vector<Line> serverlist{};
    std::vector<Area> arealist{};
    int defaultZoneId = 0;
    std::string accountAddress{};
    std::string broadcastAddress{};
    std::string activityAddress{};
};

struct Notice {
    static constexpr int kUpdateType = 2;

    std::string id;
    int type = 0;
    std::string content;
};

// The notices of one line.
struct Broadcast {
    std::vector<Notice> noticelist;
};

// The downloaded files are JSON, whatever their ending says, and nothing in them is ever run.
// A file with a wrong field is refused whole, and so is a server configuration that names no
// line, a line without gates, or a service that would be reached without TLS.
std::optional<ServerConfig> parseServerConfig(std::string_view text);
std::optional<Broadcast> parseBroadcast(std::string_view text);

} // namespace auth
