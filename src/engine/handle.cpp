#include "engine/handle.h"

#include <fmt/core.h>

#include <cstdio>
#include <cstdlib>

namespace engine {

void stopAtNullHandle(const char* where)
{
    // Straight to the error stream: a log that is being captured would end with the program.
    fmt::print(stderr, "A handle was used that is empty, or whose node is gone: {}\n", where);
    std::abort();
}

} // namespace engine
