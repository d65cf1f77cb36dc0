/*
 * Reads whole files and replaces files in one step, by way of a draft in the same folder.
 */
#include "base/files.h"

#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <fstream>

std::optional<std::string> readFile(const std::filesystem::path& file)
{
    std::error_code error;
    const auto size = std::filesystem::file_size(file, error);
    if (error)
        return std::nullopt;
    std::string content(size, '\0');
    // A file that shrank since its size was taken gives nothing rather than a part; an empty file
    // gives an empty string.
    if (!std::ifstream(file, std::ios::binary).read(content.data(), content.size()))
        return std::nullopt;
    return content;
}

bool writePrivateFile(const std::filesystem::path& file, std::string_view content)
{
    std::error_code ignored;
    std::filesystem::create_directories(file.parent_path(), ignored);

    // mkstemp makes the draft with the rights 0600.
    std::string draft = file.string() + ".XXXXXX";
    const int descriptor = mkstemp(draft.data());
    if (descriptor < 0)
        return false;
    // Synced before the rename, so that the final name never stands for content still unwritten.
    const bool isWhole = write(descriptor, content.data(), content.size()) == std::ssize(content) &&
                         fsync(descriptor) == 0;
    close(descriptor);
    if (isWhole && std::rename(draft.c_str(), file.c_str()) == 0)
        return true;
    unlink(draft.c_str());
    return false;
}
