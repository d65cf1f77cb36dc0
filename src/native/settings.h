#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <variant>

namespace native {

// The few values that outlive a run of the client. They include the login token, so only the
// user can read the file; every change replaces it whole or not at all.
class Settings {
public:
    // A missing or damaged file gives empty settings. Without a path nothing is stored.
    explicit Settings(std::filesystem::path file = {});

    // An unset key, or one of the other kind, reads as "" or 0.
    std::string getText(std::string_view key) const;
    std::int64_t getInteger(std::string_view key) const;

    // False when the file could not be written; the value then lasts for this run only.
    bool setText(std::string_view key, std::string value);
    bool setInteger(std::string_view key, std::int64_t value);

private:
    using Value = std::variant<std::int64_t, std::string>;

    template <class T>
    T get(std::string_view key) const;
    bool set(std::string_view key, Value value);
    void load();
    bool save() const;

    std::filesystem::path mFile;
    std::map<std::string, Value, std::less<>> mValues;
    bool mSaved = true;
};

} // namespace native
