/*
 * Tags of one name share a flag. Releasing sets it for all of them and forgets the name, so the
 * next tag starts with a new flag.
 */
#include "engine/handler.h"

namespace engine {

OwnerTag OwnerTags::tag(std::string_view name)
{
    OwnerTag tag;
    if (name.empty())
        return tag;
    // Nameless owners come and go by the hundred, and nobody releases them.
    std::erase_if(mTags, [](const auto& entry) { return entry.second.expired(); });

    // Held weakly, so a flag lives only as long as some tag does.
    std::weak_ptr<bool>& kept = mTags[std::string(name)];
    auto released = kept.lock();
    if (!released)
        kept = released = std::make_shared<bool>(false);
    tag.mReleased = released;
    return tag;
}

void OwnerTags::release(std::string_view name)
{
    const auto entry = mTags.find(name);
    if (entry == mTags.end())
        return;
    if (const auto released = entry->second.lock())
        *released = true;
    mTags.erase(entry);
}

} // namespace engine
