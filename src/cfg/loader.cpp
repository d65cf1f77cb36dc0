#include "cfg/loader.h"

#include "base/files.h"
#include "base/strings.h"

#include <fmt/core.h>

#include <algorithm>
#include <map>

namespace cfg {
namespace {

constexpr int kLongestList = 1000;

std::vector<std::string_view> linesOf(std::string_view content)
{
    std::vector<std::string_view> lines = split(content, '\n');
    for (std::string_view& line : lines)
        if (line.ends_with('\r'))
            line.remove_suffix(1);
    if (lines.back().empty())
        lines.pop_back();
    return lines;
}

bool holdsLists(const Schema& schema)
{
    return std::ranges::any_of(schema.columns(),
                               [](const Column& column) { return column.kind >= Kind::Numbers; });
}

} // namespace

Loader::Loader(Config& config, std::filesystem::path folder)
    : mConfig(config), mFolder(std::move(folder)), mCells(config.mMemory)
{
}

void Loader::loadAll()
{
    const std::string file = (mFolder / "tables.tsv").string();
    const auto content = readFile(file);
    if (!content)
        return report({file, 1, 1}, "cannot be read");

    if (!isWhole(file, *content))
        return;

    const auto lines = linesOf(*content);
    std::set<std::string_view> listed;
    std::map<Table*, std::vector<Table*>> childrenOf;
    for (int line = 1; line <= std::ssize(lines); ++line) {
        const auto cells = split(lines[line - 1], '\t');
        const bool isHeading =
            line <= 2 && (cells[0] == "name" || cells[0] == "table" || cells[0] == "text");
        if (isHeading)
            continue;
        if (!listed.insert(cells[0]).second) {
            report({file, line, 1}, fmt::format("{} is listed twice", cells[0]));
            continue;
        }
        Table* table = load(cells[0], {file, line, 1});
        if (!table || cells.size() < 2 || cells[1].empty())
            continue;
        for (std::string_view name : split(cells[1], ' '))
            if (Table* parent = load(name, {file, line, 2}); parent && parent != table) {
                parent->mRows.insert(parent->mRows.end(), table->mRows.begin(), table->mRows.end());
                childrenOf[parent].push_back(table);
            }
    }
    reportUnlisted(file);
    for (auto& [parent, family] : childrenOf) {
        family.push_back(parent);
        for (Table* table : family)
            for (const Table* relative : family)
                table->mSchema.mRelatives.push_back(&relative->mSchema);
    }
    for (auto& [hash, table] : mConfig.mTables)
        orderRows(table);
}

// Every table ends with a line's end, so that a part that is missing shows.
bool Loader::isWhole(const std::string& file, std::string_view content)
{
    if (!content.ends_with('\n'))
        report({file, 1 + int(std::ranges::count(content, '\n')), 1},
               "the last line has no end: the file is cut short");
    return content.ends_with('\n');
}

// A list that has lost its end would otherwise only show in the game, as empty tables.
void Loader::reportUnlisted(const std::string& list)
{
    std::error_code ignored;
    for (const auto& entry : std::filesystem::directory_iterator(mFolder, ignored)) {
        const std::filesystem::path& file = entry.path();
        if (file.extension() == ".tsv" && file != list && !mTried.contains(file.stem().string()))
            report({list, 1, 1}, fmt::format("{} is not listed", file.filename().string()));
    }
}

Table* Loader::load(std::string_view name, Place namedAt)
{
    const std::uint64_t key = Name(name).hash();
    if (!mTried.emplace(name).second) {
        const auto found = mConfig.mTables.find(key);
        return found != mConfig.mTables.end() ? &found->second : nullptr;
    }

    const std::string file = (mFolder / name).string() + ".tsv";
    auto content = readFile(file);
    if (!content) {
        report(namedAt, fmt::format("{} cannot be read", file));
        return nullptr;
    }
    if (!isWhole(file, *content))
        return nullptr;
    const auto lines = linesOf(mConfig.mFiles.emplace_back(std::move(*content)));
    if (lines.size() < 2) {
        report({file, 1, 1}, "a table begins with a line of names and a line of kinds");
        return nullptr;
    }
    auto schema = readSchema(file, lines[0], lines[1]);
    if (!schema)
        return nullptr;
    const Column& first = schema->columns().front();
    if (lines.size() > 2 && (first.name != "id" || first.kind != Kind::Number)) {
        report({file, 1, 1}, "a table with rows begins with the int column id");
        return nullptr;
    }

    Table& table =
        mConfig.mTables.try_emplace(key, std::string(name), std::move(*schema)).first->second;
    for (int line = 3; line <= std::ssize(lines); ++line)
        readRow(table, lines[line - 1], line);
    return &table;
}

std::optional<Schema> Loader::readSchema(const std::string& file, std::string_view nameLine,
                                         std::string_view kindLine)
{
    const auto names = split(nameLine, '\t');
    const auto kinds = split(kindLine, '\t');
    if (names.size() != kinds.size()) {
        report({file, 2, static_cast<int>(std::min(names.size(), kinds.size())) + 1},
               fmt::format("{} kinds for {} names", kinds.size(), names.size()));
        return std::nullopt;
    }

    std::vector<Column> columns;
    for (int place = 0; place < std::ssize(names); ++place) {
        const std::string_view name = names[place];
        if (name.empty() || std::count(names.begin(), names.begin() + place, name) > 0)
            report({file, 1, place + 1}, fmt::format("the name '{}' is empty or taken", name));
        else if (auto column = readColumn(name, kinds[place], {file, 2, place + 1}))
            columns.push_back(std::move(*column));
    }
    if (columns.size() != names.size())
        return std::nullopt;
    return Schema(file, std::move(columns));
}

std::optional<Column> Loader::readColumn(std::string_view name, std::string_view kind, Place place)
{
    Column column{.name = std::string(name)};
    if (kind == "int" || kind == "bool" || kind == "text") {
        column.kind = kind == "int" ? Kind::Number : kind == "bool" ? Kind::Flag : Kind::Text;
        return column;
    }

    const std::size_t bracket = kind.find('[');
    const std::string_view entry = kind.substr(0, bracket);
    const bool isList = bracket != kind.npos && kind.ends_with(']') && entry != "text";
    if (isList && !kind.ends_with("[]"))
        column.length =
            parseNumber(kind.substr(bracket + 1, kind.size() - bracket - 2)).value_or(-1);
    if (!isList || column.length < 0 || column.length > kLongestList) {
        report(place, fmt::format("'{}' is no kind of column", kind));
        return std::nullopt;
    }

    if (entry == "int" || entry == "bool") {
        column.kind = entry == "int" ? Kind::Numbers : Kind::Flags;
        return column;
    }
    const std::size_t earlierMistakes = mConfig.mMistakes.size();
    const Table* records = load(entry, place);
    if (!records || holdsLists(records->schema())) {
        if (mConfig.mMistakes.size() == earlierMistakes)
            report(place, fmt::format("{} is no record of numbers, flags and texts", entry));
        return std::nullopt;
    }
    column.kind = Kind::Records;
    column.records = &records->schema();
    return column;
}

void Loader::readRow(Table& table, std::string_view text, int line)
{
    const Schema& schema = table.schema();
    const auto columns = schema.columns();
    const auto texts = split(text, '\t', columns.size());
    const std::size_t count = texts.size();
    if (count != columns.size())
        return report({schema.file(), line, static_cast<int>(std::min(count, columns.size())) + 1},
                      fmt::format("{} cells for {} columns", count, columns.size()));

    Cell* cells = mCells.allocate<Cell>(count);
    for (int place = 0; place < std::ssize(columns); ++place) {
        cells[place] = mCells.read(texts[place], columns[place]);
        if (!mCells.mistake().empty())
            report({schema.file(), line, place + 1},
                   fmt::format("{}: {}", columns[place].name, mCells.mistake()));
    }
    table.mRows.push_back(std::construct_at(mCells.allocate<Row>(1), schema, cells, line));
}

void Loader::orderRows(Table& table)
{
    std::ranges::stable_sort(table.mRows, {}, &Row::id);
    const Row* previous = nullptr;
    for (const Row* row : table.mRows) {
        if (previous && previous->id() == row->id())
            mConfig.mMistakes.push_back(fmt::format("{}:1: {} has id {} already, from {}",
                                                    row->where(), table.name(), row->id(),
                                                    previous->where()));
        table.mIds.push_back(row->id());
        previous = row;
    }
}

void Loader::report(Place place, std::string_view mistake)
{
    mConfig.mMistakes.push_back(
        fmt::format("{}:{}:{}: {}", place.file, place.line, place.column, mistake));
}

} // namespace cfg
