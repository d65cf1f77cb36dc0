#pragma once

#include "engine/node.h"
#include "engine/texture.h"

namespace engine {

class XmlElement;

// A cloud of small pictures, as "effect/particle/<name>.plist" describes it (docs/engine.md). Its
// chance is its own, so the same steps give the same picture. Timelines change its "rate".
class Particles : public Node {
public:
    // A missing or broken file is logged, and leaves a node that emits nothing.
    explicit Particles(Director& director, std::string_view path = {});
    // From the attributes of an element, for a cloud that is written inside another file.
    Particles(Director& director, const XmlElement& element);
    ~Particles() override;

    // Begins anew, as it does when it is made.
    void start();
    // Emits no more; those in the air live on.
    void stop() { mEmitting = false; }
    std::size_t count() const;

    bool setProperty(std::string_view name, float value) override;
    std::optional<float> property(std::string_view name) const override;

protected:
    void draw(Canvas& canvas) override;

private:
    struct Recipe;
    struct Particle;

    void configure(const XmlElement& element);
    void advance(float seconds);
    void emit();
    float chance();

    std::unique_ptr<Recipe> mRecipe;
    std::vector<Particle> mParticles;
    std::uint32_t mChance = 1;
    float mAge = 0;
    float mOwed = 0;
    bool mEmitting = false;
    bool mFresh = false;
};

} // namespace engine
