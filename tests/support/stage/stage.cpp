#include "support/stage/stage.h"

#include <cmath>
#include <cstdlib>

namespace fs = std::filesystem;
using engine::Color;
using engine::Image;

namespace {

constexpr int kRounding = 6;
constexpr int kStrayPixels = 12;

std::vector<fs::path> withGameFolders(const fs::path& own)
{
    auto folders = gameResourceFolders();
    folders.insert(folders.begin(), own);
    return folders;
}

} // namespace

std::vector<fs::path> gameResourceFolders()
{
    return {fs::path(NIMBREL_SOURCE_DIR) / "res", fs::path(NIMBREL_BUILD_DIR) / "assets"};
}

fs::path pictureFolder()
{
    return fs::path(NIMBREL_BUILD_DIR) / "pictures";
}

int differingPixels(const Image& one, const Image& other)
{
    int count = 0;
    for (int y = 0; y < one.height; ++y) {
        for (int x = 0; x < one.width; ++x) {
            const Color a = one.colorAt(x, y);
            const Color b = other.colorAt(x, y);
            count += std::max({std::abs(a.r - b.r), std::abs(a.g - b.g), std::abs(a.b - b.b),
                               std::abs(a.a - b.a)}) > kRounding;
        }
    }
    return count;
}

testing::AssertionResult matchesGolden(const Image& picture, std::string_view name)
{
    const std::string file = std::string(name) + ".png";
    const fs::path goldenFile = fs::path(NIMBREL_SOURCE_DIR) / "tests/golden" / file;
    picture.save(pictureFolder() / file);
    if (std::getenv("NIMBREL_UPDATE_GOLDEN"))
        picture.save(goldenFile);

    const auto golden = Image::load(goldenFile);
    if (!golden || golden->bounds() != picture.bounds())
        return testing::AssertionFailure() << goldenFile << " is missing or of another size";
    if (const int count = differingPixels(picture, *golden); count > kStrayPixels)
        return testing::AssertionFailure()
               << count << " pixels of " << pictureFolder() / file << " differ from " << goldenFile;
    return testing::AssertionSuccess();
}

Stage::Stage(int pixelWidth, int pixelHeight)
    : director({.resourceFolders = withGameFolders(mFolder.path()),
                .width = pixelWidth,
                .height = pixelHeight})
{
}

void Stage::write(std::string_view path, std::string_view content)
{
    mFolder.write(path, content);
}

void Stage::write(std::string_view path, const Image& image)
{
    image.save(folder() / path);
}

Color Stage::colorAt(engine::Vec2 point)
{
    const Image frame = picture();
    const engine::Vec2 pixel = director.worldToPixels().apply(point);
    return frame.colorAt(std::clamp(int(pixel.x), 0, frame.width - 1),
                         std::clamp(int(std::ceil(pixel.y)) - 1, 0, frame.height - 1));
}

void engine::PrintTo(const Color& color, std::ostream* out)
{
    *out << "rgba(" << +color.r << ", " << +color.g << ", " << +color.b << ", " << +color.a << ")";
}

void engine::PrintTo(const Vec2& point, std::ostream* out)
{
    *out << "(" << point.x << ", " << point.y << ")";
}

void engine::PrintTo(const Size& size, std::ostream* out)
{
    *out << size.width << " x " << size.height;
}
