#pragma once

#include <cstdint>
#include <string_view>

constexpr std::uint64_t kEmptyHash = 14695981039346656037ull;

// FNV-1a. Pass an earlier result as `hash` to go on from it.
constexpr std::uint64_t hashOf(std::string_view bytes, std::uint64_t hash = kEmptyHash)
{
    for (char byte : bytes)
        hash = (hash ^ static_cast<unsigned char>(byte)) * 1099511628211ull;
    return hash;
}
