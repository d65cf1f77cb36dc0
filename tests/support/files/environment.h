#pragma once

#include <cstdlib>

// How a long run by hand asks a test for more rounds or other seeds than the usual ones.
inline int fromEnvironment(const char* name, int usual)
{
    const char* text = std::getenv(name);
    return text ? std::atoi(text) : usual;
}
