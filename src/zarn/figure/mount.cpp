/*
 * Builds a list of weapon kinds from XML and finds them by name. Each child of the root becomes
 * one kind, and the attributes of that child's own children, whatever their element names, go into
 * one table of movements.
 */
#include "zarn/figure/mount.h"

namespace zarn {

std::string_view Mount::Kind::movement(std::string_view wanted) const
{
    const auto found = movements.find(wanted);
    // A name without an entry stands for itself. The answer views either the caller's text or this
    // table, so it must not outlive them.
    return found == movements.end() ? wanted : std::string_view(found->second);
}

std::optional<Side> Mount::Kind::side(std::string_view bone) const
{
    const auto found = bones.find(bone);
    return found == bones.end() ? std::nullopt : std::optional(found->second);
}

Mount::Mount(const engine::XmlElement& root)
{
    for (const engine::XmlElement& element : root.children) {
        Kind kind{element.required("name"), element.flag("race"), element.flag("shield")};
        for (const char* bone : {"weaponL", "weaponR"}) {
            // A hand that the element leaves out stays out of the table, and `side` then answers
            // none for it.
            if (element.has(bone))
                kind.bones[bone] = element.choice(bone, {{"near", kNear}, {"far", kFar}}, kNear);
        }
        for (const engine::XmlElement& movements : element.children) {
            for (const auto& attribute : movements.attributes)
                kind.movements[attribute.name] = attribute.value;
        }
        element.reportUnread();
        mKinds.push_back(std::move(kind));
    }
}

const Mount::Kind* Mount::kind(std::string_view name) const
{
    const auto found = std::ranges::find(mKinds, name, &Kind::name);
    return found == mKinds.end() ? nullptr : &*found;
}

} // namespace zarn
