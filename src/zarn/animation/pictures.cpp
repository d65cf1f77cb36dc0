/*
 * Walks the whole tree of pieces for sprites with an image and figures with a role, and hands
 * their paths to the textures in one call. The set drops repeats, so a picture used by ten pieces
 * is asked for once.
 */
#include "zarn/animation/pictures.h"

#include "zarn/library.h"

namespace zarn {
namespace {

void listPictures(const std::vector<AnimationFile::Piece>& pieces,
                  const engine::Resources& resources, std::set<std::string>& paths)
{
    for (const AnimationFile::Piece& piece : pieces) {
        if (piece.element.name == "sprite" && piece.element.has("image"))
            paths.insert(piece.element.path("image", resources));
        else if (piece.element.name == "figure" && piece.element.has("role"))
            paths.insert(Dress::pictureOf(piece.element.text("role")));
        listPictures(piece.children, resources, paths);
    }
}

} // namespace

void loadPicturesTogether(engine::Director& director, std::string_view animationPath)
{
    std::set<std::string> paths;
    if (const auto file = director.shared<Library>().animation(animationPath))
        listPictures(file->pieces, director.resources(), paths);
    // The views point into `paths`, which must outlive this call.
    director.textures().loadTogether(std::vector<std::string_view>(paths.begin(), paths.end()));
}

} // namespace zarn
