#pragma once

#include <algorithm>
#include <filesystem>
#include <string_view>

#ifdef __GLIBC__
#include <malloc.h>
#endif

// The folder above the running program's own: the build folder, or the one it was installed to.
inline std::filesystem::path programRoot()
{
    std::error_code ignored;
    return std::filesystem::read_symlink("/proc/self/exe", ignored).parent_path().parent_path();
}

// Every program answers this with its usage on the standard output, and ends with 0.
inline bool asksForHelp(int count, char** words)
{
    return std::count(words + 1, words + count, std::string_view("--help")) > 0;
}

// Holds "cfg", "res" and "assets".
inline std::filesystem::path gameFileFolder()
{
    return programRoot() / "share/nimbrel";
}

// Pictures get memory of their own, which goes back to the system when they are dropped. Left to
// itself, the allocator keeps them on its heap, where the gaps add up to some 50 MB.
inline void tuneAllocatorForPictures()
{
#ifdef __GLIBC__
    mallopt(M_MMAP_THRESHOLD, 64 << 10);
#endif
}

// Gives the gaps of the heap back to the system. By itself the allocator returns only its end.
inline void returnFreeMemory()
{
#ifdef __GLIBC__
    malloc_trim(0);
#endif
}
