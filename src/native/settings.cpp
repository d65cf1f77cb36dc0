/*
 * Holds texts and integers in a map and mirrors them to a JSON file. The constructor reads the
 * file once, and later reads are served from memory. A set writes the whole map back, unless the
 * value is unchanged and the last write succeeded.
 */
#include "native/settings.h"

#include "base/files.h"
#include "base/log.h"

#include <nlohmann/json.hpp>

namespace native {
namespace {

// A guest's token may still be read from a damaged file by hand, so none is ever overwritten.
void setAside(const std::filesystem::path& file)
{
    std::error_code error;
    std::string kept;
    // Takes the first free number: if ".damaged-1" exists, the file becomes ".damaged-2". The
    // empty name forces the first round.
    for (int number = 1; kept.empty() || std::filesystem::exists(kept, error); ++number)
        kept = fmt::format("{}.damaged-{}", file.string(), number);
    std::filesystem::rename(file, kept, error);
    logWarning("{}: the settings are damaged, starting without them; the file is kept as {}",
               file.string(), error ? file.string() : kept);
}

} // namespace

Settings::Settings(std::filesystem::path file) : mFile(std::move(file))
{
    load();
}

template <class T>
T Settings::get(std::string_view key) const
{
    const auto entry = mValues.find(key);
    // get_if gives null when the entry holds the other kind.
    const T* value = entry == mValues.end() ? nullptr : std::get_if<T>(&entry->second);
    return value ? *value : T{};
}

std::string Settings::getText(std::string_view key) const
{
    return get<std::string>(key);
}

std::int64_t Settings::getInteger(std::string_view key) const
{
    return get<std::int64_t>(key);
}

bool Settings::setText(std::string_view key, std::string value)
{
    return set(key, std::move(value));
}

bool Settings::setInteger(std::string_view key, std::int64_t value)
{
    return set(key, value);
}

bool Settings::set(std::string_view key, Value value)
{
    // A login repeats most of its values, and each write waits for the disk.
    const auto entry = mValues.find(key);
    // After a failed write even an equal value goes through, so that the write is tried again.
    if (mSaved && entry != mValues.end() && entry->second == value)
        return true;
    mValues.insert_or_assign(std::string(key), std::move(value));
    mSaved = save();
    return mSaved;
}

void Settings::load()
{
    const auto content = readFile(mFile);
    std::error_code error;
    // No file is the normal first run. One that exists but cannot be read goes on as empty text,
    // which does not parse, and is set aside.
    if (!content && !std::filesystem::is_regular_file(mFile, error))
        return;
    // With exceptions off, bad JSON gives a discarded value, which is no object either.
    const auto document = nlohmann::json::parse(content.value_or(""), nullptr, false);
    if (!document.is_object())
        return setAside(mFile);
    // Entries of other kinds are skipped, so the next save leaves them out of the file.
    for (const auto& [key, value] : document.items()) {
        if (value.is_string())
            mValues.emplace(key, value.get<std::string>());
        else if (value.is_number_integer())
            mValues.emplace(key, value.get<std::int64_t>());
    }
}

bool Settings::save() const
{
    if (mFile.empty())
        return true;
    auto document = nlohmann::json::object();
    for (const auto& entry : mValues)
        std::visit([&](const auto& value) { document[entry.first] = value; }, entry.second);

    // By default dump throws on invalid UTF-8. Here the bad bytes are replaced, so such a text
    // reads back changed in the next run.
    const auto text = document.dump(2, ' ', false, nlohmann::json::error_handler_t::replace);
    if (writePrivateFile(mFile, text + '\n'))
        return true;
    logError("{}: cannot write the settings", mFile.string());
    return false;
}

} // namespace native
