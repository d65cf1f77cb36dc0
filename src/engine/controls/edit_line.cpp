/*
 * Keeps the line as UTF-32 letters and the caret as an index from 0 to their count; moves and
 * Delete step over Thai marks, and setting a text or a limit goes through insert(), which filters
 * and cuts.
 */
#include "engine/controls/edit_line.h"

#include "base/thai.h"
#include "base/utf8.h"

#include <algorithm>

namespace engine {

std::string EditLine::text() const
{
    return utf8::encode(mLetters);
}

void EditLine::setLimit(std::size_t letters)
{
    mLimit = letters;
    // Cuts what exceeds the new limit and leaves the caret at the end.
    setText(text());
}

void EditLine::setText(std::string_view text)
{
    mLetters.clear();
    mCaret = 0;
    insert(text);
}

void EditLine::insert(std::string_view text)
{
    for (const char32_t letter : utf8::decode(text)) {
        const bool control = letter < U' ' || (letter >= 0x7F && letter < 0xA0);
        if (!control && (mLimit == 0 || mLetters.size() < mLimit))
            mLetters.insert(mCaret++, 1, letter);
    }
}

void EditLine::eraseBefore()
{
    if (mCaret > 0)
        mLetters.erase(--mCaret, 1);
}

void EditLine::eraseAfter()
{
    // At the end of the line pastMarks() answers the caret itself, and nothing is erased.
    mLetters.erase(mCaret, pastMarks(mCaret + 1) - mCaret);
}

void EditLine::moveLeft()
{
    // From behind a letter with two marks this takes three steps and stops before the letter.
    while (mCaret > 0 && isThaiMark(mLetters[--mCaret])) {
    }
}

void EditLine::moveRight()
{
    moveTo(mCaret + 1);
}

void EditLine::moveTo(std::size_t place)
{
    mCaret = place == 0 ? 0 : pastMarks(place);
}

std::size_t EditLine::pastMarks(std::size_t place) const
{
    while (place < mLetters.size() && isThaiMark(mLetters[place]))
        ++place;
    // Places beyond the end are allowed, as moveRight() asks for one there.
    return std::min(place, mLetters.size());
}

} // namespace engine
