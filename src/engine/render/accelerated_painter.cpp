/*
 * Paints lists of draw commands through an SDL renderer that it owns. paint clears the frame and
 * turns each command into two triangles, textured or plain; textures are uploaded at first use and
 * kept by address until their source is gone. Colours are premultiplied on the way to the card.
 * readBack belongs between paint and present.
 */
#include "engine/render/accelerated_painter.h"

#include "base/log.h"

#include <SDL.h>

namespace engine {
namespace {

SDL_BlendMode blendMode(bool additive)
{
    // The source is premultiplied already, so its factor is one. Additive drawing keeps all that
    // lies beneath, and in both modes the target's alpha stays untouched.
    const auto rest = additive ? SDL_BLENDFACTOR_ONE : SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA;
    return SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, rest, SDL_BLENDOPERATION_ADD,
                                      SDL_BLENDFACTOR_ZERO, SDL_BLENDFACTOR_ONE,
                                      SDL_BLENDOPERATION_ADD);
}

bool isClipped(const DrawCommand& command)
{
    // Corners up to half a pixel outside the box still count as inside: a box from 10 to 20 allows
    // 9.5 to 20.5. Only a quad that reaches further needs a clip.
    const PixelRect& box = command.bounds;
    const Rect loose{float(box.x) - 0.5f, float(box.y) - 0.5f, float(box.width) + 1,
                     float(box.height) + 1};
    return !std::ranges::all_of(command.corners, [&](Vec2 at) { return loose.contains(at); });
}

} // namespace

std::unique_ptr<AcceleratedPainter> AcceleratedPainter::create(SDL_Window* window)
{
    SDL_Renderer* renderer =
        SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC);
    if (!renderer)
        return nullptr;
    // The painter takes ownership first, so the renderer is destroyed too when it refuses the
    // blend mode.
    auto painter = std::make_unique<AcceleratedPainter>(renderer);
    if (SDL_SetRenderDrawBlendMode(renderer, blendMode(false)) != 0)
        return nullptr;
    return painter;
}

AcceleratedPainter::~AcceleratedPainter()
{
    // SDL_DestroyRenderer also frees the renderer's textures, so the uploads have to go first, or
    // they would be destroyed twice.
    forgetTextures();
    SDL_DestroyRenderer(mRenderer);
}

bool AcceleratedPainter::isImitated() const
{
    constexpr unsigned kGlRenderer = 0x1F01;
    const auto glGetString =
        reinterpret_cast<const char* (*)(unsigned)>(SDL_GL_GetProcAddress("glGetString"));
    // OpenGL can be asked only while a context is current; without one the answer is false. The
    // names looked for are Mesa's software drivers.
    const char* name =
        glGetString && SDL_GL_GetCurrentContext() ? glGetString(kGlRenderer) : nullptr;
    return name && (SDL_strstr(name, "llvmpipe") || SDL_strstr(name, "softpipe"));
}

PixelRect AcceleratedPainter::outputBounds() const
{
    PixelRect bounds;
    SDL_GetRendererOutputSize(mRenderer, &bounds.width, &bounds.height);
    return bounds;
}

SDL_Texture* AcceleratedPainter::uploaded(const TexturePtr& texture)
{
    // The entry exists before the upload is tried. A failure leaves null in it, so it is logged
    // once and not tried again until the entry is dropped.
    const auto [entry, isNew] = mUploads.try_emplace(texture.get(), Upload{texture, nullptr});
    if (!isNew)
        return entry->second.onCard.get();

    const Image& image = texture->image();
    SDL_Texture* onCard = SDL_CreateTexture(mRenderer, SDL_PIXELFORMAT_ARGB8888,
                                            SDL_TEXTUREACCESS_STATIC, image.width, image.height);
    if (!onCard) {
        logError("No texture of {} x {}: {}", image.width, image.height, SDL_GetError());
        return nullptr;
    }
    SDL_UpdateTexture(onCard, nullptr, image.pixels.data(), image.width * 4);
    SDL_SetTextureScaleMode(onCard, SDL_ScaleModeLinear);
    entry->second.onCard = {onCard, SDL_DestroyTexture};
    return onCard;
}

void AcceleratedPainter::paint(const DrawList& list, Color background)
{
    // Before anything is looked up: a new texture may lie where a dead one lay.
    std::erase_if(mUploads, [](const auto& entry) { return entry.second.source.expired(); });

    SDL_RenderSetClipRect(mRenderer, nullptr);
    SDL_SetRenderDrawColor(mRenderer, background.r, background.g, background.b, 255);
    SDL_RenderClear(mRenderer);
    for (const DrawCommand& command : list)
        paint(command);
}

void AcceleratedPainter::paint(const DrawCommand& command)
{
    SDL_Texture* texture = nullptr;
    Affine toShares;
    if (command.texture) {
        texture = uploaded(command.texture);
        if (!texture)
            return;
        const Image& image = command.texture->image();
        // toTexture gives pixels of the picture, while SDL wants shares of it: pixel 64 of 256
        // becomes 0.25.
        toShares =
            Affine::scaling(1 / float(image.width), 1 / float(image.height)) * command.toTexture;
        SDL_SetTextureBlendMode(texture, blendMode(command.additive));
    } else {
        // SDL_RenderGeometry takes the blend mode from the texture, and from the renderer only
        // when there is none.
        SDL_SetRenderDrawBlendMode(mRenderer, blendMode(command.additive));
    }

    const PixelRect& box = command.bounds;
    const SDL_Rect clip{box.x, box.y, box.width, box.height};
    // The clip outlasts a draw call, so each command sets its own or clears the last one.
    SDL_RenderSetClipRect(mRenderer, isClipped(command) ? &clip : nullptr);

    // SDL multiplies the texture by this colour. Both being premultiplied, the product is too, as
    // blendMode expects.
    const Color tint = Color::rgb(premultiplied(command.tint), command.tint.a);
    SDL_Vertex vertices[4];
    for (std::size_t index = 0; index < command.corners.size(); ++index) {
        const Vec2 at = command.corners[index];
        const Vec2 share = toShares.apply(at);
        vertices[index] = {{at.x, at.y},
                           {tint.r, tint.g, tint.b, tint.a},
                           {std::clamp(share.x, 0.0f, 1.0f), std::clamp(share.y, 0.0f, 1.0f)}};
    }
    // Both triangles share the diagonal from corner 0 to corner 2, which suits a convex quad whose
    // corners come in order around it.
    constexpr int kTriangles[] = {0, 1, 2, 0, 2, 3};
    SDL_RenderGeometry(mRenderer, texture, vertices, 4, kTriangles, 6);
}

Image AcceleratedPainter::readBack() const
{
    const PixelRect bounds = outputBounds();
    Image image(bounds.width, bounds.height);
    SDL_RenderReadPixels(mRenderer, nullptr, SDL_PIXELFORMAT_ARGB8888, image.pixels.data(),
                         image.width * 4);
    // Blending does not maintain the target's alpha, so the top byte is set to opaque.
    for (std::uint32_t& pixel : image.pixels)
        pixel |= 0xFF000000;
    return image;
}

void AcceleratedPainter::present()
{
    SDL_RenderPresent(mRenderer);
}

} // namespace engine
