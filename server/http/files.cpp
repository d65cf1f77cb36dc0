/*
 * Builds the JSON that a client downloads: the server list, and a notice and an activity list for
 * each line. All of it is made anew for each request from the tables in lines.h and the two ports;
 * no file is read, and the ".lua" in the paths is only part of the name.
 */
#include "server/http/files.h"

#include "server/lines.h"

#include <fmt/core.h>
#include <nlohmann/json.hpp>

namespace server {
namespace {

using nlohmann::json;

// The loopback address, so the list leads only clients on the same machine to this server.
constexpr const char* kHost = "127.0.0.1";
constexpr int kUpdateNotice = 2;

constexpr const char* kWelcome = "<c=FFD56BFF>ประตูจันทร์เปิดแล้ว!</c>\n"
                                 "ยินดีต้อนรับนักผจญภัยทุกท่านสู่นิมเบรล ที่ซึ่งฮีโร่ทุกตำนานมาดวลกันใต้เงาจันทร์\n\n"
                                 "<c=FFD56BFF>เริ่มต้นอย่างไร</c>\n"
                                 "สร้างตัวละคร เลือกฮีโร่คู่ใจหนึ่งในห้า แล้วออกผจญภัยทางประตูจันทร์กลางเมือง\n\n"
                                 "<c=FFD56BFF>อย่าลืมผูกบัญชี</c>\n"
                                 "บัญชีผู้เยี่ยมชมใช้ได้เฉพาะเครื่องนี้ ผูกบัญชีไว้ก่อน ตัวละครของคุณจะได้ไม่สูญหาย";

std::string notices()
{
    const json welcome = {{"id", 1}, {"type", kUpdateNotice}, {"content", kWelcome}};
    return json{{"noticelist", json::array({welcome})}}.dump();
}

} // namespace

std::string serverList(int gatePort, int httpPort)
{
    const std::string address = fmt::format("http://{}:{}", kHost, httpPort);
    json list = {{"defaultZoneId", kDefaultZoneId},
                 {"accountAddress", address},
                 {"broadcastAddress", address},
                 {"activityAddress", address}};
    // The key does not exist yet; push_back turns the null that [] creates into an array.
    for (const Area& area : kAreas)
        list["arealist"].push_back({{"id", area.id}, {"name", area.name}});
    for (const Line& line : kLines)
        list["serverlist"].push_back(
            {{"zoneid", line.zoneId},
             {"area", line.area},
             {"name", line.name},
             {"status", line.status},
             {"payzoneid", line.zoneId},
             {"gate", json::array({{{"host", kHost}, {"port", gatePort}}})}});
    return list.dump(1);
}

HttpReply serveFile(std::string_view path, int gatePort, int httpPort)
{
    if (path == "/scon.lua")
        return {.body = serverList(gatePort, httpPort)};
    // Only zone ids from kLines have these paths: "/notice6.lua" is answered, while an id that no
    // line has ends in the 404 below.
    for (const Line& line : kLines) {
        if (path == fmt::format("/notice{}.lua", line.zoneId))
            return {.body = notices()};
        if (path == fmt::format("/activitycontrol{}.lua", line.zoneId))
            return {.body = R"({"activitylist": []})"};
    }
    return {.status = 404};
}

} // namespace server
