#pragma once

// A Thai vowel or tone mark that stands above or below the letter before it.
constexpr bool isThaiMark(char32_t letter)
{
    return letter == 0x0E31 || (letter >= 0x0E34 && letter <= 0x0E3A) ||
           (letter >= 0x0E47 && letter <= 0x0E4E);
}
