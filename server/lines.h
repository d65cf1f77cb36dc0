#pragma once

#include <string_view>

// The areas and lines that this server offers. One gate serves them all, each with its own roles.
namespace server {

struct Area {
    int id;
    std::string_view name;
};

struct Line {
    int zoneId;
    int area;
    std::string_view name;
    int status; // 0 free, 1 crowded
};

constexpr Area kAreas[] = {{2, "เขตจันทรา"}, {1, "เขตหิมพานต์"}};

constexpr Line kLines[] = {
    {6, 2, "S6 วังจันทรา", 0},   {5, 2, "S5 ผาดาวตก", 0},   {4, 2, "S4 นครบาดาล", 0},
    {3, 2, "S3 ทุ่งแสงเดือน", 1}, {2, 1, "S2 สระอโนดาต", 0}, {1, 1, "S1 เขาไกรลาส", 1},
};

constexpr int kDefaultZoneId = 6;

} // namespace server
