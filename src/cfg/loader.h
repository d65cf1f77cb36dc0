#pragma once

#include "cfg/cell_reader.h"
#include "cfg/config.h"

#include <set>

namespace cfg {

// Fills a Config from a folder in one pass, and notes every mistake of form with its place.
class Loader {
public:
    Loader(Config& config, std::filesystem::path folder);

    void loadAll();

private:
    struct Place {
        std::string_view file;
        int line = 0;
        int column = 0;
    };

    // Loads a file once, however many others name it; `namedAt` is blamed when it is missing.
    Table* load(std::string_view name, Place namedAt);
    bool isWhole(const std::string& file, std::string_view content);
    void reportUnlisted(const std::string& list);
    std::optional<Schema> readSchema(const std::string& file, std::string_view names,
                                     std::string_view kinds);
    std::optional<Column> readColumn(std::string_view name, std::string_view kind, Place place);
    void readRow(Table& table, std::string_view text, int line);
    void orderRows(Table& table);
    void report(Place place, std::string_view mistake);

    Config& mConfig;
    std::filesystem::path mFolder;
    CellReader mCells;
    std::set<std::string, std::less<>> mTried;
};

} // namespace cfg
