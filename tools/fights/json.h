// Messages as JSON, by their field names; members of enumerations stand by name.
#pragma once

#include <algorithm>
#include <string>
#include <utility>

#include <nlohmann/json.hpp>

#include "protocols/message.h"

namespace fights {

using Json = nlohmann::ordered_json;

template <typename Value>
Json toJson(const Value& value)
{
    if constexpr (protocols::Record<Value>) {
        Json object = Json::object();
        protocols::forEachField(value, [&](std::string_view name, const auto& field) {
            object[std::string(name)] = toJson(field);
        });
        return object;
    } else if constexpr (std::is_enum_v<Value>) {
        const std::string_view name = protocols::nameOf(value);
        return name.empty() ? Json(static_cast<int>(value)) : Json(name);
    } else {
        return value;
    }
}

template <typename Value>
bool holds(const Json& json)
{
    if constexpr (std::is_same_v<Value, bool>)
        return json.is_boolean();
    else if constexpr (std::is_same_v<Value, std::string>)
        return json.is_string();
    else if (json.is_number_unsigned())
        return std::in_range<Value>(json.get<std::uint64_t>());
    else
        return json.is_number_integer() && std::in_range<Value>(json.get<std::int64_t>());
}

// False when something is of the wrong kind or does not fit. A field left out keeps its value.
template <typename Value>
bool fromJson(const Json& json, Value& value)
{
    if constexpr (protocols::Record<Value>) {
        bool good = json.is_object();
        protocols::forEachField(value, [&](std::string_view name, auto& field) {
            const auto found = json.find(std::string(name));
            good = good && (found == json.end() || fromJson(*found, field));
        });
        return good;
    } else if constexpr (std::is_enum_v<Value>) {
        // A value without a name, such as the 0 of a fresh message, stands as a number.
        std::optional<Value> member;
        if (holds<int>(json))
            member = static_cast<Value>(json.get<int>());
        else if (json.is_string())
            member = protocols::memberNamed<Value>(json.get<std::string>());
        value = member.value_or(Value{});
        return member.has_value();
    } else if constexpr (requires { value.emplace_back(); }) {
        return json.is_array() && std::all_of(json.begin(), json.end(), [&](const Json& entry) {
                   return fromJson(entry, value.emplace_back());
               });
    } else {
        if (!holds<Value>(json))
            return false;
        json.get_to(value);
        return true;
    }
}

} // namespace fights
