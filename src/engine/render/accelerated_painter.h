#pragma once

#include "engine/render/draw_list.h"

#include <unordered_map>

struct SDL_Renderer;
struct SDL_Texture;
struct SDL_Window;

namespace engine {

// Paints frames with the graphics card.
class AcceleratedPainter {
public:
    // None where there is no card that can blend premultiplied pictures.
    static std::unique_ptr<AcceleratedPainter> create(SDL_Window* window);
    explicit AcceleratedPainter(SDL_Renderer* renderer) : mRenderer(renderer) {}
    ~AcceleratedPainter();
    AcceleratedPainter(const AcceleratedPainter&) = delete;
    AcceleratedPainter& operator=(const AcceleratedPainter&) = delete;

    // There is no card, only a driver that imitates one on the processor.
    bool isImitated() const;

    PixelRect outputBounds() const;
    void paint(const DrawList& list, Color background);
    // What was painted and is not presented yet.
    Image readBack() const;
    void present();
    // Every texture is sent to the card again when it is next drawn.
    void forgetTextures() { mUploads.clear(); }

private:
    struct Upload {
        std::weak_ptr<const Texture> source;
        std::shared_ptr<SDL_Texture> onCard;
    };

    SDL_Texture* uploaded(const TexturePtr& texture);
    void paint(const DrawCommand& command);

    SDL_Renderer* mRenderer;
    std::unordered_map<const Texture*, Upload> mUploads;
};

} // namespace engine
