#include "battle/scene/staged_animation.h"

#include "battle/scene/side.h"

namespace battle {

using zarn::CA;

namespace {

void onCAPlay(std::string_view, std::string_view event, CA& node)
{
    if (event == "ca_end")
        node.removeFromParent();
}

} // namespace

StagedAnimation::StagedAnimation(CA& node, engine::OwnerTag owner)
    : mNode(node), mOwner(std::move(owner))
{
}

void StagedAnimation::activeSession(int session, bool on)
{
    if (mNode)
        mNode->activeSession(session, on);
}

void StagedAnimation::play(Listener listener)
{
    if (!mNode)
        return;
    const engine::Handler<void(std::string_view)> onEvent(std::move(listener.onEvent), mOwner);
    const engine::Handler<void()> onEnd(std::move(listener.onEnd), mOwner);

    mNode->registerScriptHandler([=](std::string_view, std::string_view event, CA& node) {
        if (event != "ca_end")
            return onEvent(event);
        node.removeFromParent();
        onEnd();
    });
    mNode->play();
}

void StagedAnimation::release(Slot slot)
{
    if (mNode)
        Side::release(*mNode, slot == Slot::Role       ? "role"
                              : slot == Slot::Attacker ? "attacker"
                                                       : "defender");
}

void playOnce(CA& animation)
{
    animation.registerScriptHandler(onCAPlay);
    animation.play();
}

} // namespace battle
