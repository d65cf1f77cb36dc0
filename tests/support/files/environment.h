#pragma once

#include "base/strings.h"

#include <cstdlib>
#include <stdexcept>

// How a long run by hand asks a test for more rounds or other seeds than the usual ones. A slip of
// the pen throws, since a test without any round would pass.
inline int fromEnvironment(const char* name, int usual)
{
    const char* text = std::getenv(name);
    const int number = text ? parseNumber(text).value_or(0) : usual;
    if (number < 1)
        throw std::runtime_error(std::string(name) + " is not a whole number from 1");
    return number;
}
