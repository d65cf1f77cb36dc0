#pragma once

#include <array>
#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <tuple>
#include <vector>

// Messages are plain structs. The macros below tell the names of their fields and of the members
// of their enumerations, so that one encoder serves them all.

// Closes a nested record: PROTOCOL_FIELDS(itemId, num). A member that is left out would be neither
// sent nor saved, so `listsEveryMember` then fails to compile.
#define PROTOCOL_FIELDS(...)                                                                       \
    static constexpr auto kFieldNames =                                                            \
        ::protocols::splitNames<::protocols::countNames(#__VA_ARGS__)>(#__VA_ARGS__);              \
    void listsEveryMember() const                                                                  \
    {                                                                                              \
        __VA_OPT__([[maybe_unused]] const auto& [__VA_ARGS__] = *this;)                            \
        static_assert(!kFieldNames.empty() || std::is_empty_v<std::decay_t<decltype(*this)>>);     \
    }                                                                                              \
    auto fields()                                                                                  \
    {                                                                                              \
        return std::tie(__VA_ARGS__);                                                              \
    }                                                                                              \
    auto fields() const                                                                            \
    {                                                                                              \
        return std::tie(__VA_ARGS__);                                                              \
    }

// Closes a message, whose id is the constant <Name>Type: PROTOCOL_MESSAGE(SYuanbao, num)
#define PROTOCOL_MESSAGE(Name, ...)                                                                \
    static constexpr ::protocols::TypeId getType()                                                 \
    {                                                                                              \
        return Name##Type;                                                                         \
    }                                                                                              \
    static constexpr std::string_view getName()                                                    \
    {                                                                                              \
        return #Name;                                                                              \
    }                                                                                              \
    PROTOCOL_FIELDS(__VA_ARGS__)

// An enumeration valued from 1; <Name>None is the 0 of a fresh message. The values travel, so new
// members go to the end.
#define PROTOCOL_ENUM(Name, ...)                                                                   \
    enum Name : int { Name##None, __VA_ARGS__ };                                                   \
    constexpr auto memberNames(Name)                                                               \
    {                                                                                              \
        return ::protocols::splitNames<::protocols::countNames(#__VA_ARGS__)>(#__VA_ARGS__);       \
    }

namespace protocols {

// The hundreds name the namespace. An id never changes once it has shipped.
using TypeId = std::uint16_t;

using RoleId = std::uint64_t;
using Bytes = std::vector<std::uint8_t>;

template <class T>
concept Record = requires(T record) { record.fields(); };

template <class T>
concept Message = Record<T> && requires { T::getType(); };

constexpr std::size_t countNames(std::string_view list)
{
    std::size_t count = list.empty() ? 0 : 1;
    for (char letter : list)
        count += letter == ',';
    return count;
}

template <std::size_t Count>
constexpr std::array<std::string_view, Count> splitNames(std::string_view list)
{
    std::array<std::string_view, Count> names;
    std::size_t at = 0;
    for (std::string_view& name : names) {
        const std::size_t start = at;
        while (at < list.size() && list[at] != ',')
            ++at;
        name = list.substr(start, at - start);
        while (at < list.size() && (list[at] == ',' || list[at] == ' '))
            ++at;
    }
    return names;
}

// Calls visit(name, field) for every field of a record, in order.
template <class T, class Visit>
void forEachField(T& record, Visit&& visit)
{
    std::apply(
        [&](auto&... field) {
            [[maybe_unused]] auto name = T::kFieldNames.begin();
            (visit(*name++, field), ...);
        },
        record.fields());
}

// The name of a member; empty for 0 and for a value that has none.
template <class Enum>
constexpr std::string_view nameOf(Enum member)
{
    const auto names = memberNames(Enum{});
    return member >= 1 && member <= std::ssize(names) ? names[member - 1] : std::string_view();
}

template <class Enum>
constexpr std::optional<Enum> memberNamed(std::string_view name)
{
    const auto names = memberNames(Enum{});
    for (std::size_t place = 0; place < names.size(); ++place)
        if (names[place] == name)
            return static_cast<Enum>(place + 1);
    return std::nullopt;
}

} // namespace protocols
