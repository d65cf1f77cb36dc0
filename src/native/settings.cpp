#include "native/settings.h"

#include "base/files.h"
#include "base/log.h"

#include <nlohmann/json.hpp>

namespace native {

Settings::Settings(std::filesystem::path file) : mFile(std::move(file))
{
    load();
}

template <class T>
T Settings::get(std::string_view key) const
{
    const auto entry = mValues.find(key);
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
    if (mSaved && entry != mValues.end() && entry->second == value)
        return true;
    mValues.insert_or_assign(std::string(key), std::move(value));
    mSaved = save();
    return mSaved;
}

void Settings::load()
{
    const auto content = readFile(mFile);
    if (!content)
        return;
    const auto document = nlohmann::json::parse(*content, nullptr, false);
    if (!document.is_object()) {
        logWarning("{}: the settings are damaged, starting without them", mFile.string());
        return;
    }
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

    const auto text = document.dump(2, ' ', false, nlohmann::json::error_handler_t::replace);
    if (writePrivateFile(mFile, text + '\n'))
        return true;
    logError("{}: cannot write the settings", mFile.string());
    return false;
}

} // namespace native
