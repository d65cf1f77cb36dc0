/*
 * Sets the engine's frame time against that of SDL's software renderer for the same moving scene.
 * Each node goes into the engine's scene and then into a `BareScene`, which keeps a pointer to it
 * and a copy of its picture. `pose` moves the nodes once a frame, and both sides then read the
 * same positions, each under its own timer. The nodes belong to the scene, so the `Director` must
 * outlive the last call of `draw`.
 */
#include "engine/canvas.h"
#include "engine/director.h"
#include "engine/sprite.h"
#include "engine/text/label.h"
#include "measure.h"

#include <SDL.h>
#include <benchmark/benchmark.h>

#include <cmath>

using namespace engine;

namespace {

constexpr int kSprites = 500;
constexpr int kLabels = 50;
constexpr std::size_t kIcons = 50;
constexpr double kBar = 1.3;

// The same pictures with SDL's software renderer alone. It has it as easy as can be: they come at
// the size at which they are shown, and it does not smooth what it turns.
class BareScene {
public:
    // Destroying the renderer also frees the textures made with it, so `mTextures` needs no
    // clean-up. The surface goes last because the renderer paints into it.
    ~BareScene()
    {
        SDL_DestroyRenderer(mRenderer);
        SDL_FreeSurface(mSurface);
    }

    // Lets the node draw itself into a list and takes the picture of the first entry, so the node
    // must draw something. The transform turns y over: the engine counts it upwards, the surface
    // downwards.
    void add(Node& node)
    {
        DrawList list;
        const Affine toPixels{1, 0, 0, -1, 0, kDesignSize.height};
        Canvas canvas(list, {.transform = toPixels, .clip = {0, 0, mSurface->w, mSurface->h}});
        node.visit(canvas);
        const TexturePtr& texture = list.at(0).texture;
        // A new slot is null, which means that the picture is not converted yet. Nodes with the
        // same texture share one copy.
        SDL_Texture*& copy = mTextures[texture];
        if (!copy)
            copy = textureOf(texture->image());
        mItems.push_back({&node, copy, texture->image().bounds()});
    }

    void draw() const
    {
        SDL_SetRenderDrawColor(mRenderer, colors::kNight.r, colors::kNight.g, colors::kNight.b,
                               255);
        SDL_RenderClear(mRenderer);
        for (const auto& [node, texture, size] : mItems) {
            // The node's position is the centre of the picture, counted from below. On a surface
            // 768 high, a picture 40 high at y 100 has its top at 768 - 100 - 20 = 648.
            const SDL_Rect target{int(node->position().x) - size.width / 2,
                                  mSurface->h - int(node->position().y) - size.height / 2,
                                  size.width, size.height};
            if (node->rotation() == 0)
                SDL_RenderCopy(mRenderer, texture, nullptr, &target);
            else
                SDL_RenderCopyEx(mRenderer, texture, nullptr, &target, node->rotation(), nullptr,
                                 SDL_FLIP_NONE);
        }
        SDL_RenderPresent(mRenderer);
    }

private:
    struct Item {
        const Node* node;
        SDL_Texture* texture;
        PixelRect size;
    };

    SDL_Texture* textureOf(const Image& image) const
    {
        std::vector<Color> plain;
        for (int y = 0; y < image.height; ++y)
            for (int x = 0; x < image.width; ++x)
                plain.push_back(image.colorAt(x, y));
        std::vector<std::uint32_t> pixels(plain.size());
        SDL_ConvertPixels(image.width, image.height, SDL_PIXELFORMAT_RGBA32, plain.data(),
                          image.width * 4, SDL_PIXELFORMAT_ARGB8888, pixels.data(),
                          image.width * 4);
        SDL_Texture* texture =
            SDL_CreateTexture(mRenderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC,
                              image.width, image.height);
        SDL_UpdateTexture(texture, nullptr, pixels.data(), image.width * 4);
        SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
        return texture;
    }

    // Must stay above `mRenderer`, whose initialiser uses it: members are set up in the order of
    // their declaration.
    SDL_Surface* mSurface = SDL_CreateRGBSurfaceWithFormat(
        0, int(kDesignSize.width), int(kDesignSize.height), 32, SDL_PIXELFORMAT_RGB888);
    SDL_Renderer* mRenderer = SDL_CreateSoftwareRenderer(mSurface);
    std::map<TexturePtr, SDL_Texture*> mTextures;
    std::vector<Item> mItems;
};

// 500 icons and 50 Thai labels, all moving; the argument says every how many-th icon also turns.
// Frames of the engine and of bare SDL alternate, and `ratio` must stay under 1.3.
void sceneBesideBareSdl(benchmark::State& state)
{
    Director director({.resourceFolders = resourceFolders()});
    const auto icons = director.resources().list("image/icon", ".png");
    if (icons.size() < kIcons)
        return state.SkipWithError("the art is not drawn yet: build the target `art`");

    BareScene bare;
    Scene& scene = director.runningScene();
    for (int index = 0; index < kSprites + kLabels; ++index) {
        Node* node = nullptr;
        // Takes 50 icons spread over the list. With 230 files the step is 4: sprite 49 gets entry
        // 196, and sprite 50 entry 0 again.
        if (index < kSprites)
            node = &scene.add<Sprite>(icons[index % kIcons * (icons.size() / kIcons)]);
        else
            node = &scene.add<Label>(fmt::format("ผู้กล้าที่ {}", index), TextStyle{.outline = 4});
        node->setPosition(kDesignSize.centre());
        bare.add(*node);
    }
    const auto pose = [&, turning = int(state.range(0))](int frame) {
        int index = 0;
        for (const auto& node : scene.children()) {
            const float phase = float(index) + float(frame) / 20;
            // Each node circles its own spot with a radius of 30. The remainders keep x between 10
            // and 1125 and y between 10 and 757.
            node->setPosition({float(40 + index * 397 % 1056) + 30 * std::sin(phase),
                               float(40 + index * 211 % 688) + 30 * std::cos(phase)});
            // The added 1 keeps the angle from being 0, for which `draw` takes the path without
            // turning.
            if (turning > 0 && index < kSprites && index % turning == 0)
                node->setRotation(phase * 40 + 1);
            ++index;
        }
    };

    int frame = 0;
    double engineSeconds = 0;
    double bareSeconds = 0;
    for (auto _ : state) {
        pose(frame++);
        engineSeconds += processorSeconds([&] {
            director.step(director.frameInterval());
            director.render();
        });
        bareSeconds += processorSeconds([&] { bare.draw(); });
    }

    const double ratio = engineSeconds / bareSeconds;
    state.counters["engine_ms"] = engineSeconds * 1000 / frame;
    state.counters["bare_ms"] = bareSeconds * 1000 / frame;
    state.counters["ratio"] = ratio;
    // Back to the first pose, so that the hash does not depend on the number of frames.
    pose(0);
    state.SetLabel(hashLabel(director.picture()) + (ratio > kBar ? " OVER THE BAR" : ""));
}
BENCHMARK(sceneBesideBareSdl)
    ->ArgName("turning")
    ->Arg(0)
    ->Arg(4)
    ->Iterations(300)
    ->Unit(benchmark::kMillisecond);

} // namespace
