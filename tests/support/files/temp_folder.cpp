#include "support/files/temp_folder.h"

#include "base/files.h"

#include <gtest/gtest.h>

#include <cstdlib>

TempFolder::TempFolder()
{
    std::string pattern = (std::filesystem::temp_directory_path() / "nimbrel-XXXXXX").string();
    EXPECT_NE(mkdtemp(pattern.data()), nullptr);
    mPath = pattern;
}

TempFolder::~TempFolder()
{
    std::error_code ignored;
    std::filesystem::remove_all(mPath, ignored);
}

std::filesystem::path TempFolder::write(const std::filesystem::path& name,
                                        std::string_view content) const
{
    EXPECT_TRUE(writePrivateFile(mPath / name, content)) << name;
    return mPath / name;
}
