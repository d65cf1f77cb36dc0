#include "auth/logic/server_files.h"

#include "auth/logic/json.h"
#include "base/log.h"
#include "native/http_client.h"

#include <limits>
#include <stdexcept>

namespace auth {
namespace {

using Json = nlohmann::json;

constexpr std::size_t kMaxListEntries = 2000;
// A label paints its whole text as one picture.
constexpr std::size_t kMaxTextBytes = 512;
constexpr std::size_t kMaxNoticeBytes = 16 * 1024; // of all notices, which are shown together

void require(bool holds, const char* field)
{
    if (!holds)
        throw std::runtime_error(std::string("unusable ") + field);
}

template <class Integer = int>
Integer integer(const Json& record, const char* field)
{
    const Json& value = record.at(field);
    require(value.is_number_integer(), field);
    const auto number = value.get<double>();
    require(number >= std::numeric_limits<Integer>::min() &&
                number <= std::numeric_limits<Integer>::max(),
            field);
    return value.get<Integer>();
}

std::string text(const Json& record, const char* field, std::size_t maxBytes = kMaxTextBytes)
{
    auto value = record.at(field).get<std::string>();
    require(value.size() <= maxBytes, field);
    return value;
}

std::string serviceAddress(const Json& record, const char* field)
{
    std::string address = text(record, field);
    require(native::isSafeAddress(address), field);
    return address;
}

template <class Entry>
std::vector<Entry> list(const Json& record, const char* field, Entry (*read)(const Json&))
{
    const Json& values = record.at(field);
    require(values.is_array() && values.size() <= kMaxListEntries, field);
    std::vector<Entry> entries;
    for (const Json& value : values)
        entries.push_back(read(value));
    return entries;
}

GateAddress readGate(const Json& record)
{
    return {text(record, "host"), integer<std::uint16_t>(record, "port")};
}

Line readLine(const Json& record)
{
    Line line{.zoneid = integer(record, "zoneid"),
              .area = integer(record, "area"),
              .name = text(record, "name"),
              .status = integer(record, "status"),
              .payzoneid = integer(record, "payzoneid"),
              .gate = list(record, "gate", readGate)};
    require(!line.gate.empty(), "gate");
    if (record.contains("mzoneid") && !record.at("mzoneid").is_null())
        line.mzoneid = integer(record, "mzoneid");
    return line;
}

Area readArea(const Json& record)
{
    return {integer(record, "id"), text(record, "name")};
}

ServerConfig readServerConfig(const Json& record)
{
    ServerConfig config{.serverlist = list(record, "serverlist", readLine),
                        .arealist = list(record, "arealist", readArea),
                        .defaultZoneId = integer(record, "defaultZoneId"),
                        .accountAddress = serviceAddress(record, "accountAddress"),
                        .broadcastAddress = serviceAddress(record, "broadcastAddress"),
                        .activityAddress = serviceAddress(record, "activityAddress")};
    require(!config.serverlist.empty(), "serverlist");
    return config;
}

Notice readNotice(const Json& record)
{
    const Json& id = record.at("id");
    return {id.is_number_integer() ? id.dump() : text(record, "id"), integer(record, "type"),
            text(record, "content", kMaxNoticeBytes)};
}

Broadcast readBroadcast(const Json& record)
{
    Broadcast broadcast{list(record, "noticelist", readNotice)};
    std::size_t bytes = 0;
    for (const Notice& notice : broadcast.noticelist)
        bytes += notice.content.size();
    require(bytes <= kMaxNoticeBytes, "noticelist");
    return broadcast;
}

template <class File>
std::optional<File> parse(const char* what, std::string_view content, File (*read)(const Json&))
{
    try {
        const auto document = parseJsonObject(content);
        require(document.has_value(), "JSON");
        return read(*document);
    } catch (const std::exception& fault) {
        logWarning("{} refused: {}", what, fault.what());
        return std::nullopt;
    }
}

} // namespace

std::optional<ServerConfig> parseServerConfig(std::string_view text)
{
    return parse("server configuration", text, readServerConfig);
}

std::optional<Broadcast> parseBroadcast(std::string_view text)
{
    return parse("notices", text, readBroadcast);
}

} // namespace auth
