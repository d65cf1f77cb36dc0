/*
 * Looks resource paths up in an ordered list of folders. Reading goes through find, so its check
 * on the path and the order of the folders hold there too, while list walks every folder itself
 * and merges the results.
 */
#include "engine/resources.h"

#include "base/files.h"

#include <set>

namespace engine {

namespace fs = std::filesystem;

std::optional<fs::path> Resources::find(std::string_view path) const
{
    // Names of icons and figures come from the server as well.
    const fs::path relative = fs::path(path).lexically_normal();
    // Normalising first makes a test of the first part enough: "a/../../b" has become "../b" and
    // is refused, while "a/../b" is plain "b" and passes.
    if (relative.empty() || relative.has_root_path() || *relative.begin() == "..")
        return std::nullopt;

    std::error_code ignored;
    for (const fs::path& folder : mFolders)
        if (fs::is_regular_file(folder / relative, ignored))
            return folder / relative;
    return std::nullopt;
}

std::optional<std::string> Resources::read(std::string_view path) const
{
    const auto file = find(path);
    return file ? readFile(*file) : std::nullopt;
}

std::vector<std::string> Resources::list(std::string_view folder, std::string_view ending) const
{
    // The set sorts the paths and keeps one entry for a file that several folders have.
    std::set<std::string> paths;
    std::error_code ignored;
    for (const fs::path& root : mFolders)
        for (const auto& entry : fs::recursive_directory_iterator(root / folder, ignored))
            if (entry.is_regular_file(ignored) && entry.path().string().ends_with(ending))
                paths.insert(entry.path().lexically_relative(root).generic_string());
    return {paths.begin(), paths.end()};
}

} // namespace engine
