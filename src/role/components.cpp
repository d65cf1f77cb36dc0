#include "role/components.h"

#include "cfg/config.h"
#include "cfg/enums.h"

#include <algorithm>
#include <charconv>

namespace role {
namespace {

constexpr int kMainStory = 1; // cchapter.chapterType

} // namespace

std::optional<ItemObject> ItemComponent::visualNew(int itemId) const
{
    const cfg::Row* row = mConfig["citembase"].row(itemId);
    if (!row)
        return std::nullopt;
    return ItemObject{.id = itemId,
                      .type = row->number("type"),
                      .quality = row->number("quality"),
                      .name = row->text("name"),
                      .icon = row->text("icon")};
}

std::optional<ItemObject> ItemComponent::getItemByUUID(std::string_view hexadecimal) const
{
    std::uint64_t uuid = 0;
    const char* end = hexadecimal.data() + hexadecimal.size();
    const auto [stop, error] = std::from_chars(hexadecimal.data(), end, uuid, 16);
    const auto held = std::ranges::find(mInfo.items, uuid, &Item::uuid);
    if (error != std::errc{} || stop != end || held == mInfo.items.end())
        return std::nullopt;

    auto item = visualNew(held->itemId);
    if (item) {
        item->uuid = uuid;
        item->num = held->num;
    }
    return item;
}

std::optional<int> ChapterComponent::getStarNum(int fubenId) const
{
    return mInfo.starsIn(fubenId);
}

int ChapterComponent::getLastNormalChapter() const
{
    const auto isLeftToPass = [this](int fubenId) {
        const cfg::Row* stage = mConfig["cfuben"].row(fubenId);
        return stage && stage->number("fubenType") == cfg::CFubenType::Normal &&
               !isNormalFubenPassedByFubenId(fubenId);
    };
    int reached = 0;
    for (const cfg::Row* chapter : mConfig["cchapter"].rows()) {
        if (chapter->number("chapterType") != kMainStory)
            continue;
        reached = chapter->id();
        if (std::ranges::any_of(chapter->numbers("fubenId"), isLeftToPass))
            break;
    }
    return reached;
}

const ranklist::SRanklist* RanklistComponent::getData(ranklist::RanklistType type) const
{
    const auto found = mLists.find(type);
    return found == mLists.end() ? nullptr : &found->second;
}

const Friend* FriendComponent::findFiendByUUID(friendproto::FriendListType list,
                                               protocols::RoleId roleId) const
{
    const auto found = std::ranges::find(mInfo.friends, roleId, &Friend::roleId);
    return list == friendproto::FRIEND_MY_FRIENDS && found != mInfo.friends.end() ? &*found
                                                                                  : nullptr;
}

} // namespace role
