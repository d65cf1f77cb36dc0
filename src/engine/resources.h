#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Finds what ships with the game by its resource path ("image/icon/x.png") in a list of folders;
// the first that has it wins. A path that leads out of the folders is never found.
class Resources {
public:
    explicit Resources(std::vector<std::filesystem::path> folders) : mFolders(std::move(folders)) {}

    std::optional<std::filesystem::path> find(std::string_view path) const;
    bool exists(std::string_view path) const { return find(path).has_value(); }
    std::optional<std::string> read(std::string_view path) const;
    // The resource paths of all files below `folder` with that ending (".ccbi"), sorted.
    std::vector<std::string> list(std::string_view folder, std::string_view ending) const;

private:
    std::vector<std::filesystem::path> mFolders;
};

} // namespace engine
