/*
 * Reads a font description line by line and sets single lines of text with it. load collects the
 * measures, the page and the letters, and then the clusters, which may only name letters that are
 * already known. set decodes a text, swaps listed groups for their cluster's code and moves a pen
 * along from letter to letter. Measures stay in page pixels until set divides them by the density.
 */
#include "engine/text/bitmap_font.h"

#include "base/strings.h"
#include "base/thai.h"
#include "base/utf8.h"
#include "engine/resources.h"

namespace engine {
namespace {

// A line of the file: its kind, then `key=value` pairs.
class Entry {
public:
    explicit Entry(std::string_view line) : mWords(split(line, ' ')) {}

    std::string_view kind() const { return mWords.front(); }

    std::string_view text(std::string_view key) const
    {
        for (std::string_view word : mWords) {
            // The '=' has to follow the key at once, so that "x" does not match "xoffset=3".
            if (!word.starts_with(key) || !word.substr(key.size()).starts_with('='))
                continue;
            word.remove_prefix(key.size() + 1);
            return word.size() >= 2 && word.front() == '"' ? word.substr(1, word.size() - 2) : word;
        }
        return {};
    }

    // A measure in pixels; one that no page can have reads as 0.
    int number(std::string_view key) const
    {
        return parseNumber<std::int16_t>(text(key)).value_or(0);
    }
    char32_t letter(std::string_view key) const { return parseNumber(text(key)).value_or(0); }

private:
    std::vector<std::string_view> mWords;
};

} // namespace

std::unique_ptr<BitmapFont> BitmapFont::load(const Resources& resources, TextureCache& textures,
                                             std::string_view path)
{
    // Without a slash rfind gives npos, and npos + 1 wraps to 0, which leaves the folder empty.
    const std::string folder(path.substr(0, path.rfind('/') + 1));
    // A file that cannot be read counts as an empty one. It then yields no page, and load returns
    // null.
    const std::string file = resources.read(path).value_or("");
    auto font = std::make_unique<BitmapFont>();
    for (const std::string_view line : split(file, '\n')) {
        const Entry entry(line);
        // A missing density reads as 0 and is raised to 1, since set divides by it.
        if (entry.kind() == "info")
            font->mDensity = std::max(1, entry.number("density"));
        else if (entry.kind() == "common")
            font->mLineHeight = entry.number("lineHeight");
        else if (entry.kind() == "page")
            font->mPage = textures.frame(folder + std::string(entry.text("file"))).texture;
        else if (entry.kind() == "char")
            font->mLetters[entry.letter("id")] = {{entry.number("x"), entry.number("y"),
                                                   entry.number("width"), entry.number("height")},
                                                  entry.number("xoffset"),
                                                  entry.number("yoffset"),
                                                  entry.number("xadvance")};
    }
    if (!font->mPage || font->mLineHeight <= 0)
        return nullptr;
    // Cut to the page only after the loop, because a "char" line may come before the "page" line.
    for (auto& [code, letter] : font->mLetters)
        letter.pixels = letter.pixels.intersected(font->mPage->bounds());
    font->readClusters(resources.read(folder + "clusters.txt").value_or(""));
    return font;
}

void BitmapFont::readClusters(std::string_view lines)
{
    for (const std::string_view line : split(lines, '\n')) {
        const std::vector<std::string_view> words = split(line, ' ');
        unsigned code = 0;
        // The first word is the cluster's code in hexadecimal, the second the group of letters
        // that it replaces.
        std::from_chars(words[0].data(), words[0].data() + words[0].size(), code, 16);
        if (words.size() == 2 && mLetters.contains(code))
            mClusters[utf8::decode(words[1])] = code;
    }
}

std::u32string BitmapFont::withClusters(std::u32string_view letters) const
{
    std::u32string codes;
    while (!letters.empty()) {
        // A group is one letter with all the marks behind it, and it is looked up whole: if only
        // the letter with its first mark is listed, the same letter with two marks comes out as
        // three separate codes. Starting at 1 keeps the loop moving when a text begins with a
        // mark.
        std::size_t length = 1;
        while (length < letters.size() && isThaiMark(letters[length]))
            ++length;
        const std::u32string_view group = letters.substr(0, length);
        if (const auto cluster = mClusters.find(group); cluster != mClusters.end())
            codes += cluster->second;
        else
            codes += group;
        letters.remove_prefix(length);
    }
    return codes;
}

BitmapFont::Line BitmapFont::set(std::string_view text) const
{
    Line line;
    int pen = 0;
    for (const char32_t code : withClusters(utf8::decode(text))) {
        const auto found = mLetters.find(code);
        if (found == mLetters.end())
            continue;
        const Letter& letter = found->second;
        // Offsets count down from the top of the line, boxes up from its bottom. With line height
        // 40, offset 6 and height 30 the bottom is 4 pixels, or 2 units at density 2.
        const int bottom = mLineHeight - letter.offsetY - letter.pixels.height;
        if (!letter.pixels.isEmpty())
            line.pieces.push_back(
                {SpriteFrame(mPage, letter.pixels),
                 {(pen + letter.offsetX) / mDensity, bottom / mDensity,
                  letter.pixels.width / mDensity, letter.pixels.height / mDensity}});
        pen += letter.advance;
    }
    // The width is the sum of the advances, not the edge of the last picture, so a trailing space
    // counts. An empty text still has the full line height.
    line.size = {pen / mDensity, mLineHeight / mDensity};
    return line;
}

} // namespace engine
