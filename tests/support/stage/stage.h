#pragma once

#include "engine/director.h"
#include "engine/document/documents.h"
#include "engine/finger.h"
#include "support/files/temp_folder.h"

#include <gtest/gtest.h>

// "res/" and the drawn assets, as the client has them.
std::vector<std::filesystem::path> gameResourceFolders();
// Where tests leave pictures to be looked at.
std::filesystem::path pictureFolder();

// How many pixels of two pictures of one size differ by more than rounding.
int differingPixels(const engine::Image& one, const engine::Image& other);

// Compares with "tests/golden/<name>.png", allowing for rounding and a few pixels more, and leaves
// the picture in the picture folder. With NIMBREL_UPDATE_GOLDEN=1 it writes the golden one.
testing::AssertionResult matchesGolden(const engine::Image& picture, std::string_view name);

// A director without a window, whose time passes only when the test says so. Resources are those
// that the test writes, then the game's own.
class Stage {
    TempFolder mFolder;

public:
    explicit Stage(int pixelWidth = 1136, int pixelHeight = 768);
    ~Stage() { director.clearScenes(); }

    engine::Scene& scene() { return director.runningScene(); }
    // One frame.
    void step() { director.step(director.frameInterval()); }
    // Whole frames, until `seconds` have passed.
    void run(double seconds) { finger.wait(seconds); }

    // Puts a file at a resource path.
    void write(std::string_view path, std::string_view content);
    void write(std::string_view path, const engine::Image& image);
    // The test's own temporary folder.
    const std::filesystem::path& folder() const { return mFolder.path(); }

    engine::Image picture() { return director.picture(); }
    // What the window shows at a point of world space.
    engine::Color colorAt(engine::Vec2 point);

    engine::Director director;
    engine::Documents documents{director};
    engine::Finger finger{director, pictureFolder()};
};

namespace engine {
void PrintTo(const Color& color, std::ostream* out);
void PrintTo(const Vec2& point, std::ostream* out);
void PrintTo(const Size& size, std::ostream* out);
} // namespace engine
