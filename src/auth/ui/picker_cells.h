#pragma once

#include "auth/logic/server_files.h"
#include "engine/text/label.h"
#include "ui/frame.h"

namespace auth {

// A line's name and how full it is, both in the colour of its status.
struct LineTexts {
    std::string name;
    std::string status;
};

LineTexts textsOf(const Line& line, const ui::StringTable& strtb);

// What a cell of the picker's left table holds.
class AreaCell : public engine::Node {
public:
    AreaCell(engine::Director& director, ui::Frame& frame);

    void show(const Area& area, bool isCurrent);

private:
    engine::Handle<engine::Label> mLbName;
    engine::Handle<engine::Node> mPicSelect;
    engine::Handle<engine::Node> mPicUnselect;
};

// What a cell of the picker's right table holds.
class LineCell : public engine::Node {
public:
    LineCell(engine::Director& director, ui::Frame& frame);

    void show(const Line& line, bool isSelected);

private:
    const ui::StringTable& mStrtb;
    engine::Handle<engine::Node> mChosen;
    engine::Handle<engine::Label> mName;
    engine::Handle<engine::Label> mStatus;
};

} // namespace auth
