/*
 * Finds line breaks by joining those of LibThai's dictionary with those after blanks, then
 * striking out the ones that would part a letter from what it leans on. The dictionary is loaded
 * at the first search and kept for later ones.
 */
#include "engine/text/word_breaker.h"

#include <thai/thwbrk.h>

namespace engine {
namespace {

constexpr char32_t kNoBreakSpace = 0xA0;

// These lean on the word before them, also across a blank.
bool neverBeginsLine(char32_t letter)
{
    return std::u32string_view(U" \u00A0ๆฯ!?.,:;)%…").find(letter) != std::u32string_view::npos;
}

} // namespace

struct WordBreaker::Dictionary {
    std::unique_ptr<ThBrk, decltype(&th_brk_delete)> words{th_brk_new(nullptr), th_brk_delete};
};

WordBreaker::WordBreaker() = default;
WordBreaker::~WordBreaker() = default;

std::vector<std::size_t> WordBreaker::find(std::u32string_view letters)
{
    if (!mDictionary)
        mDictionary = std::make_unique<Dictionary>();

    const std::wstring wide(letters.begin(), letters.end());
    std::vector<int> found(letters.size() + 1);
    found.resize(
        th_brk_wc_find_breaks(mDictionary->words.get(), wide.c_str(), found.data(), found.size()));

    std::vector<bool> wordBegins(letters.size() + 1);
    for (const int place : found)
        wordBegins[place] = true;

    std::vector<std::size_t> places;
    // Neither the start nor the end is reported; breakParagraph adds the end itself. "ab cd"
    // yields 3: the blank at 2 may not begin a line, but the letter after it may.
    for (std::size_t i = 1; i < letters.size(); ++i) {
        const bool tied = letters[i - 1] == kNoBreakSpace || neverBeginsLine(letters[i]);
        if (!tied && (wordBegins[i] || letters[i - 1] == U' '))
            places.push_back(i);
    }
    return places;
}

} // namespace engine
