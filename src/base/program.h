#pragma once

#include <filesystem>

// The folder above the running program's own: the build folder, or the one it was installed to.
inline std::filesystem::path programRoot()
{
    std::error_code ignored;
    return std::filesystem::read_symlink("/proc/self/exe", ignored).parent_path().parent_path();
}

// Holds "cfg", "res" and "assets".
inline std::filesystem::path gameFileFolder()
{
    return programRoot() / "share/nimbrel";
}
