/*
 * Parses the text of one cell into the value that its column's kind calls for. Lists are split by
 * a comma or, for records, a semicolon, and each record is split again by commas. Reading goes on
 * after a mistake with a default or partial value, so a caller must look at the mistake to tell.
 * Each read clears it first, and a later mistake in the same cell overwrites an earlier one.
 */
#include "cfg/cell_reader.h"

#include "base/strings.h"
#include "base/utf8.h"

#include <fmt/core.h>

#include <memory>

namespace cfg {
namespace {

// Takes the text up to the next separator that no backslash guards, and that separator.
std::string_view takeEntry(std::string_view& text, char separator)
{
    // A backslash takes the next letter with it: from "a\,b,c" the entry is "a\,b", its backslash
    // left for readText. One at the very end moves the position past the text, which substr and
    // the min below allow for.
    std::size_t end = 0;
    while (end < text.size() && text[end] != separator)
        end += text[end] == '\\' ? 2 : 1;
    const std::string_view entry = text.substr(0, end);
    text.remove_prefix(std::min(end + 1, text.size()));
    return entry;
}

int countEntries(std::string_view text, char separator)
{
    // Empty text has no entries, but "1," has two, the second empty. Escapes are skipped just as
    // in takeEntry, so that both agree on the entries.
    int count = text.empty() ? 0 : 1;
    for (std::size_t at = 0; at < text.size(); at += text[at] == '\\' ? 2 : 1)
        count += text[at] == separator;
    return count;
}

} // namespace

Cell CellReader::read(std::string_view text, const Column& column)
{
    mMistake.clear();
    switch (column.kind) {
    case Kind::Numbers:
        return readList<int>(text, ',', column.length,
                             [&](std::string_view entry) { return readNumber(entry); });
    case Kind::Flags:
        return readList<bool>(text, ',', column.length,
                              [&](std::string_view entry) { return readFlag(entry); });
    case Kind::Records:
        return readList<Record>(text, ';', column.length, [&](std::string_view entry) {
            return readRecord(entry, *column.records);
        });
    default:
        return readScalar(text, column.kind, false);
    }
}

int CellReader::readNumber(std::string_view text)
{
    // An empty number is 0 and no mistake, which also serves the padding of lists.
    if (text.empty())
        return 0;
    const auto number = parseNumber(text);
    if (!number)
        mMistake = fmt::format("'{}' is no whole number of 32 bits", text);
    return number.value_or(0);
}

bool CellReader::readFlag(std::string_view text)
{
    if (!text.empty() && text != "true" && text != "false")
        mMistake = fmt::format("'{}' is neither true nor false", text);
    return text == "true";
}

Cell CellReader::readText(std::string_view text, bool isInRecord)
{
    if (text.empty())
        return {};
    if (!utf8::isValid(text))
        mMistake = "the text is not UTF-8";

    if (text.find('\\') == text.npos)
        return {text.data(), static_cast<int>(text.size())};

    // Unescaping only shortens a text, so its old size is enough.
    char* letters = allocate<char>(text.size());
    int size = 0;
    for (std::size_t at = 0; at < text.size(); ++at) {
        char letter = text[at];
        if (letter == '\\') {
            // A backslash at the end yields a space and a mistake. An escaped comma or semicolon
            // is right only in a record, where the bare letter would separate; elsewhere the
            // letter is kept, with a mistake.
            letter = ++at < text.size() ? text[at] : ' ';
            if (letter == 'n' || letter == 't')
                letter = letter == 'n' ? '\n' : '\t';
            else if (letter != '\\' && !(isInRecord && (letter == ',' || letter == ';')))
                mMistake = "a backslash that escapes nothing";
        }
        letters[size++] = letter;
    }
    return {letters, size};
}

Cell CellReader::readScalar(std::string_view text, Kind kind, bool isInRecord)
{
    if (kind == Kind::Text)
        return readText(text, isInRecord);
    return {.number = kind == Kind::Flag ? readFlag(text) : readNumber(text)};
}

Record CellReader::readRecord(std::string_view text, const Schema& schema)
{
    const auto fields = schema.columns();
    if (const int count = countEntries(text, ','); count > std::ssize(fields))
        mMistake = fmt::format("a record of {} fields where {} belong", count, fields.size());

    Cell* cells = allocate<Cell>(fields.size());
    // Missing fields read as empty, since takeEntry gives empty text once nothing is left. Surplus
    // fields are dropped.
    for (std::size_t place = 0; place < fields.size(); ++place)
        cells[place] = readScalar(takeEntry(text, ','), fields[place].kind, true);
    return {schema, cells};
}

template <class Entry, class ReadEntry>
Cell CellReader::readList(std::string_view text, char separator, int length, ReadEntry readEntry)
{
    const int written = countEntries(text, separator);
    if (length > 0 && written > length)
        mMistake = fmt::format("{} entries in a list of {}", written, length);

    // The length is a least size: with 3, "5,6" gives 5, 6, 0, while "5,6,7,8" keeps all four and
    // is a mistake.
    const int size = std::max(written, length);
    if (size == 0)
        return {};
    Entry* entries = allocate<Entry>(size);
    for (int place = 0; place < written; ++place)
        std::construct_at(entries + place, readEntry(takeEntry(text, separator)));
    if (written < size)
        std::uninitialized_fill(entries + written, entries + size, readEntry(""));
    return {entries, size};
}

} // namespace cfg
