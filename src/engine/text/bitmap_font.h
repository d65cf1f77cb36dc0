#pragma once

#include "engine/texture.h"

namespace engine {

// Letters that the art has drawn on one page, from a ".fnt" file (docs/art.md). A Thai letter with
// its marks is one picture wherever "clusters.txt" beside the file lists the group.
class BitmapFont {
public:
    struct Piece {
        SpriteFrame frame;
        Rect box; // design units from the lower left corner of the line
    };
    struct Line {
        std::vector<Piece> pieces;
        Size size;
    };

    // Null when the file or its page is missing or malformed.
    static std::unique_ptr<BitmapFont> load(const Resources& resources, TextureCache& textures,
                                            std::string_view path);

    // Letters that the font lacks are left out.
    Line set(std::string_view text) const;

private:
    struct Letter {
        PixelRect pixels;
        int offsetX = 0;
        int offsetY = 0;
        int advance = 0;
    };

    void readClusters(std::string_view lines);
    std::u32string withClusters(std::u32string_view letters) const;

    TexturePtr mPage;
    float mDensity = 1;
    int mLineHeight = 0;
    std::map<char32_t, Letter> mLetters;
    std::map<std::u32string, char32_t, std::less<>> mClusters;
};

} // namespace engine
