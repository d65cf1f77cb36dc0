/*
 * Turns keys of `cdialog` into lines that are ready to show, in the order of the keys. Both the
 * spoken text and the speaker's name pass through `withNames`, which puts in the names of the
 * player and the companion.
 */
#include "ui/story/dialog_line.h"

#include "base/log.h"
#include "cfg/config.h"
#include "role/client_role.h"
#include "ui/frame.h"
#include "ui/strtb.h"

namespace ui {
namespace {

constexpr int kLeftSide = 1;
// The full-width form takes several bytes in UTF-8, and all of them must be removed together.
constexpr std::string_view kWideAt = "＠";

// In one pass, so that a marker inside a name stays as it is.
std::string withNames(std::string_view text, const std::string& lead, const std::string& companion)
{
    std::string shown;
    while (!text.empty()) {
        // With the lead "Ann#" and the companion "Bo", "@ and #" becomes "Ann# and Bo". Other text
        // is copied byte by byte, which is harmless in UTF-8 because the bytes of "@" and "#"
        // never occur inside a longer character.
        const bool isWide = text.starts_with(kWideAt);
        if (isWide || text.front() == '@')
            shown += lead;
        else if (text.front() == '#')
            shown += companion;
        else
            shown += text.front();
        text.remove_prefix(isWide ? kWideAt.size() : 1);
    }
    return shown;
}

} // namespace

std::vector<DialogLine> dialogLines(const Frame& frame, std::span<const int> keys)
{
    // The role's record, and the name in it, only comes once the first hero is chosen.
    const std::string& ownName = frame.clientRole.getSelf().getName();
    const std::string& lead = ownName.empty() ? frame.clientRole.getCreateName() : ownName;
    const std::string companion = frame.strtb.named("strCompanionName");

    std::vector<DialogLine> lines;
    for (const int key : keys) {
        const cfg::Row* row = frame.config["cdialog"].row(key);
        if (!row) {
            logWarning("cdialog has no line {}", key);
            continue;
        }
        const std::string text = withNames(row->text("txt"), lead, companion);
        // Markup is switched off when the replacement has changed the text, so that characters in
        // a name are not read as tags.
        lines.push_back({.coatId = row->number("coatId"),
                         .left = row->number("side") == kLeftSide,
                         .name = withNames(row->text("showName"), lead, companion),
                         .text = text,
                         .markup = text == row->text("txt"),
                         .sound = std::string(row->text("sound"))});
    }
    return lines;
}

} // namespace ui
