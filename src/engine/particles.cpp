/*
 * Simulates and draws a cloud of short-lived pictures. configure fills the Recipe from an XML
 * element and calls start, which only sets counters; the scheduled advance then moves the
 * particles, removes the dead and emits those it owes, and draw works out size, colour and turn
 * from each one's age. Random numbers come from chance alone, so the order in which emit calls it
 * is part of the result. Without a configured recipe nothing is emitted, as `most` stays 0.
 */
#include "engine/particles.h"

#include "engine/canvas.h"
#include "engine/director.h"
#include "engine/xml.h"

#include <cmath>
#include <utility>

namespace engine {
namespace {

constexpr float kWarmStep = 0.05f;
constexpr int kMostParticles = 2000;

// The picture of particles that name none: a white light that fades towards its rim.
struct SoftDot {
    explicit SoftDot(Director&)
    {
        constexpr int kSide = 64;
        constexpr float kRadius = kSide / 2;
        Image image(kSide, kSide);
        for (int y = 0; y < kSide; ++y) {
            for (int x = 0; x < kSide; ++x) {
                // Measured from the middle of the pixel: columns 31 and 32 lie at -0.5 and 0.5, so
                // the dot is symmetric.
                const Vec2 fromMiddle{float(x) + 0.5f - kRadius, float(y) + 0.5f - kRadius};
                const float light = eased(Ease::InOut, 1 - fromMiddle.length() / kRadius);
                image.row(y)[x] =
                    premultiplied(colors::kWhite.withAlpha(std::uint8_t(light * 255)));
            }
        }
        frame = Texture::create(std::move(image));
    }

    SpriteFrame frame;
};

} // namespace

// Each Vec2 but `area` and `gravity` is a pair: least and most, or at birth and at death.
struct Particles::Recipe {
    SpriteFrame frame;
    float rate = 0;
    int burst = 0;
    // Limit of particles alive at once; births beyond it are dropped, not put off.
    int most = 0;
    // Seconds of emission; 0 or less means without end.
    float duration = 0;
    float warm = 0;
    Vec2 area;
    Vec2 life;
    Vec2 speed;
    Vec2 angle;
    Vec2 spin;
    Vec2 gravity;
    float drag = 0;
    Vec2 width;
    // A spread of 0.25 gives size factors between 0.75 and 1.25.
    float spread = 0;
    Vec2 fade;
    Color color;
    Color endColor;
    bool trails = false;
};

struct Particles::Particle {
    Vec2 birthplace; // of the node, in world space
    Vec2 position;
    Vec2 velocity;
    float age = 0;
    float life = 0;
    float scale = 1;
    float spin = 0;
};

Particles::Particles(Director& director, std::string_view path)
    : Node(director), mRecipe(std::make_unique<Recipe>())
{
    scheduleUpdate([this](float seconds) { advance(seconds); });
    if (path.empty())
        return;
    if (const auto element = XmlElement::load(director.resources(), path)) {
        configure(*element);
        element->reportUnread();
    }
}

Particles::Particles(Director& director, const XmlElement& element) : Particles(director)
{
    configure(element);
}

// Defined here because unique_ptr can delete a Recipe only where its type is complete.
Particles::~Particles() = default;

void Particles::configure(const XmlElement& element)
{
    Recipe& recipe = *mRecipe;
    recipe.frame = element.has("image")
                       ? director().textures().frame(element.path("image", director().resources()))
                       : director().shared<SoftDot>().frame;
    // Read before the rate, whose default depends on it: a cloud with a burst emits nothing
    // further unless it names a rate.
    recipe.burst = element.integer("burst");
    recipe.rate = element.number("rate", recipe.burst > 0 ? 0 : 10);
    recipe.most = std::min(element.integer("most", 200), kMostParticles);
    recipe.duration = element.number("duration");
    recipe.warm = std::min(element.number("warm"), 60.0f);
    recipe.area = element.point("area");
    recipe.life = element.point("life", {1, 1});
    recipe.speed = element.point("speed");
    recipe.angle = element.point("angle", {0, 360});
    recipe.spin = element.point("spin");
    recipe.gravity = element.point("gravity");
    recipe.drag = element.number("drag");
    recipe.width = element.point("width", {16, 16});
    recipe.spread = element.number("spread");
    recipe.fade = element.point("fade", {0.15f, 0.4f});
    recipe.color = element.color("color");
    recipe.endColor = element.color("end-color", recipe.color);
    recipe.trails = element.flag("trails");
    mChance = std::uint32_t(element.integer("seed", 1));
    setAdditive(element.flag("additive"));
    setGlides(true);
    start();
}

void Particles::start()
{
    // Particles in the air stay, and mChance runs on. The burst is only owed here; the next
    // advance emits it, up to `most`.
    mAge = 0;
    mOwed = float(mRecipe->burst);
    mEmitting = true;
    mFresh = true;
}

std::size_t Particles::count() const
{
    return mParticles.size();
}

bool Particles::setProperty(std::string_view name, float value)
{
    if (name != "rate")
        return Node::setProperty(name, value);
    mRecipe->rate = value;
    return true;
}

std::optional<float> Particles::property(std::string_view name) const
{
    return name == "rate" ? mRecipe->rate : Node::property(name);
}

float Particles::chance()
{
    mChance = mChance * 1664525u + 1013904223u;
    // The upper 24 bits fit a float exactly, so the result can be 0 but never reaches 1.
    return float(mChance >> 8) / float(1 << 24);
}

void Particles::emit()
{
    const Recipe& recipe = *mRecipe;
    const auto within = [this](Vec2 range) { return mix(range.x, range.y, chance()); };
    const float angle = radians(within(recipe.angle));
    // Braced members are evaluated in the order written, so moving one changes which random number
    // each gets, and with it the picture a seed gives. The least life of 0.001 keeps draw from
    // dividing by zero.
    mParticles.push_back({
        .birthplace = recipe.trails ? toWorldSpace({}) : Vec2{},
        .position = {recipe.area.x * (chance() - 0.5f), recipe.area.y * (chance() - 0.5f)},
        .velocity = Vec2{std::cos(angle), std::sin(angle)} * within(recipe.speed),
        .life = std::max(within(recipe.life), 0.001f),
        .scale = within({1 - recipe.spread, 1 + recipe.spread}),
        .spin = within(recipe.spin),
    });
}

void Particles::advance(float seconds)
{
    const Recipe& recipe = *mRecipe;
    // mFresh is cleared before the loop, so the nested calls do not warm up again. A `warm` of 0.1
    // runs two steps of 0.05 before the real one.
    if (std::exchange(mFresh, false))
        for (float warmed = 0; warmed < recipe.warm; warmed += kWarmStep)
            advance(kWarmStep);

    if (!mParticles.empty())
        markChanged();
    // An exponential makes the drag independent of the frame rate: two steps of 0.1 slow as much
    // as one of 0.2.
    const float slowing = std::exp(-recipe.drag * seconds);
    for (Particle& particle : mParticles) {
        particle.age += seconds;
        particle.velocity = particle.velocity * slowing + recipe.gravity * seconds;
        particle.position += particle.velocity * seconds;
    }
    std::erase_if(mParticles, [](const Particle& one) { return one.age >= one.life; });

    if (mEmitting) {
        mOwed += std::max(recipe.rate, 0.0f) * seconds;
        for (; mOwed >= 1 && int(mParticles.size()) < recipe.most; mOwed -= 1)
            emit();
        // At rate 25 a step of 0.1 owes 2.5: two are born and 0.5 is carried over. Whole ones that
        // found the cloud full are dropped here, so they do not pile up.
        mOwed = std::fmod(mOwed, 1.0f);
        mAge += seconds;
        const bool onlyBursts = recipe.burst > 0 && recipe.rate <= 0;
        // A cloud with only a burst is done after one step; a rate set later has no effect until
        // start.
        mEmitting = !onlyBursts && (recipe.duration <= 0 || mAge < recipe.duration);
    }
}

void Particles::draw(Canvas& canvas)
{
    const Recipe& recipe = *mRecipe;
    // With trails, the birthplace is brought from world space into the node's present space, so
    // particles do not follow a node that moves on. If the transform has no inverse, the node's
    // origin serves instead.
    const auto fromWorld = recipe.trails ? toWorldTransform().inverted() : std::nullopt;
    const auto ramp = [](float share, float over) { return share < over ? share / over : 1; };

    for (const Particle& particle : mParticles) {
        const float lived = particle.age / particle.life;
        const float scale = mix(recipe.width.x, recipe.width.y, lived) * particle.scale /
                            std::max(recipe.frame.size().width, 1.0f);
        const Vec2 origin = fromWorld ? fromWorld->apply(particle.birthplace) : Vec2{};
        Color color = mix(recipe.color, recipe.endColor, lived);
        // With a fade of (0.15, 0.4), a particle at 0.06 of its life shows 0.4 of its alpha, and
        // at 0.8 half of it. A fade of 0 gives 1 without dividing.
        color.a =
            std::uint8_t(color.a * ramp(lived, recipe.fade.x) * ramp(1 - lived, recipe.fade.y));
        canvas.draw(recipe.frame,
                    Affine::placing(origin + particle.position, particle.spin * particle.age,
                                    {scale, scale}),
                    color);
    }
}

} // namespace engine
