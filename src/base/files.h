#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

std::optional<std::string> readFile(const std::filesystem::path& file);

// Writes a file that only its user can read, whole or not at all, and makes its folders.
bool writePrivateFile(const std::filesystem::path& file, std::string_view content);
