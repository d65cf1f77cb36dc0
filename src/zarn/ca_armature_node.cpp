/*
 * Keeps handles to a layer's fighters and animations beside its child nodes, and answers counts
 * and indices from them. Each query first drops the handles whose node is gone or now has another
 * parent, so a removal elsewhere needs no notice here. Drawing goes through the animations in the
 * order of their adding and lets each paint its share behind the fighters.
 */
#include "zarn/ca_armature_node.h"

#include "engine/director.h"

namespace zarn {

using namespace engine;

namespace {

template <class T>
std::vector<Handle<T>>& stillIn(const Node& layer, std::vector<Handle<T>>& nodes)
{
    std::erase_if(nodes, [&](const Handle<T>& node) { return !node || node->parent() != &layer; });
    return nodes;
}

template <class T>
T* at(const std::vector<Handle<T>>& nodes, int index)
{
    return index >= 0 && index < std::ssize(nodes) ? nodes[index].get() : nullptr;
}

} // namespace

std::unique_ptr<CAArmatureNode> CAArmatureNode::create(Director& director)
{
    return director.make<CAArmatureNode>();
}

CA& CAArmatureNode::addChildCA(std::unique_ptr<CA> animation)
{
    animation->leaveBehindToLayer();
    // The handle must be taken here, because the move below empties the pointer.
    mAnimations.push_back(animation.get());
    return addChild(std::move(animation));
}

int CAArmatureNode::getArmatureCount() const
{
    return int(stillIn(*this, mArmatures).size());
}

Node* CAArmatureNode::getArmatureAt(int index) const
{
    return at(stillIn(*this, mArmatures), index);
}

int CAArmatureNode::getCACount() const
{
    return int(stillIn(*this, mAnimations).size());
}

CA* CAArmatureNode::getCAAt(int index) const
{
    return at(stillIn(*this, mAnimations), index);
}

void CAArmatureNode::draw(Canvas& canvas)
{
    for (const auto& animation : stillIn(*this, mAnimations))
        animation->drawBehind(canvas, *this);
}

} // namespace zarn
