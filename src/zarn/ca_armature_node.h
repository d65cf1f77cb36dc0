#pragma once

#include "zarn/ca.h"

namespace zarn {

// The layer of a fight that holds the fighters and the animations around them. What an animation
// keeps <behind> is drawn before all fighters.
class CAArmatureNode : public engine::Node {
public:
    static std::unique_ptr<CAArmatureNode> create(engine::Director& director);
    using Node::Node;

    template <class T>
    T& addChildArmature(std::unique_ptr<T> fighter)
    {
        mArmatures.push_back(fighter.get());
        return addChild(std::move(fighter));
    }
    CA& addChildCA(std::unique_ptr<CA> animation);

    // In the order of their adding, from 0, without those that have left; none beyond the count.
    int getArmatureCount() const;
    engine::Node* getArmatureAt(int index) const;
    int getCACount() const;
    CA* getCAAt(int index) const;

protected:
    void draw(engine::Canvas& canvas) override;

private:
    mutable std::vector<engine::Handle<engine::Node>> mArmatures;
    mutable std::vector<engine::Handle<CA>> mAnimations;
};

} // namespace zarn
