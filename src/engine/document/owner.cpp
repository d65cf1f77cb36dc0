/*
 * Settles the tag under which an owner's handlers are registered; a nameless owner uses its own
 * address.
 */
#include "engine/document/owner.h"

#include "engine/director.h"

#include <fmt/format.h>

namespace engine {

Owner::Owner(std::string name)
    : mOwnerTag(name.empty() ? fmt::format("owner {}", fmt::ptr(this)) : std::move(name))
{
}

OwnerTag Owner::tag(Director& director) const
{
    return director.ownerTags().tag(mOwnerTag);
}

} // namespace engine
