#pragma once

#include "protocols/packet.h"

#include <functional>
#include <utility>
#include <variant>

namespace protocols {

// Limits on everything received. The largest message is the record of a role that has passed every
// stage and filled its bag and its list of friends, which takes about half of a body.
constexpr std::size_t kLargestBody = 128 * 1024;
constexpr std::size_t kLongestText = 4096; // bytes
constexpr std::size_t kLongestList = 2048;
// Of a time or an amount, either side of 0. It leaves room to add them up without an overflow.
constexpr std::int64_t kLargestNumber = std::int64_t{1} << 53;

// The limits are for peers. What the program has stored itself must be read at any size.
enum class Source { Peer, Store };

// Appends MessagePack values to a body.
class Writer {
public:
    explicit Writer(std::string& body) : mBody(body) {}

    void write(bool flag);
    void write(std::int64_t number);
    void write(std::uint64_t number);
    void write(int number) { write(std::int64_t{number}); }
    void write(std::string_view text);
    void write(const Bytes& bytes);

    template <class Entry>
    void write(const std::vector<Entry>& list)
    {
        beginList(list.size());
        for (const Entry& entry : list)
            write(entry);
    }

    template <Record T>
    void write(const T& record)
    {
        beginMap(T::kFieldNames.size());
        forEachField(record, [this](std::string_view name, const auto& field) {
            write(name);
            write(field);
        });
    }

private:
    void beginList(std::size_t size);
    void beginMap(std::size_t size);

    std::string& mBody;
};

// One value of a received body. Each `read` answers false when the value is of another kind or
// does not fit. A field that the sender left out keeps its fresh value and one that is unknown
// here is passed over, so that either side may gain fields first.
class Reader {
public:
    // Parses a body and lets `use` read it.
    static bool parse(std::string_view body, Source source, const std::function<bool(Reader)>& use);

    bool read(bool& flag) const;
    bool read(std::int64_t& number) const;
    bool read(std::uint64_t& number) const;
    bool read(int& number) const;
    bool read(std::string& text) const;
    bool read(Bytes& bytes) const;

    template <class Enum>
    std::enable_if_t<std::is_enum_v<Enum>, bool> read(Enum& member) const
    {
        int number = 0;
        const bool fits = read(number);
        member = static_cast<Enum>(number);
        return fits;
    }

    template <class Entry>
    bool read(std::vector<Entry>& list) const
    {
        const auto size = listSize();
        list.resize(size.value_or(0));
        for (std::size_t place = 0; place < list.size(); ++place)
            if (!entry(place).read(list[place]))
                return false;
        return size.has_value();
    }

    template <Record T>
    bool read(T& record) const
    {
        bool fits = isMap();
        forEachField(record, [&](std::string_view name, auto& value) {
            if (const auto found = fits ? field(name) : std::nullopt)
                fits = found->read(value);
        });
        return fits;
    }

private:
    Reader(const void* object, Source source) : mObject(object), mSource(source) {}

    std::optional<std::size_t> listSize() const;
    Reader entry(std::size_t place) const;
    bool isMap() const;
    std::optional<Reader> field(std::string_view name) const;

    const void* mObject; // a msgpack::object, whose header stays out of this one
    Source mSource;
};

template <Record T>
std::string encodeBody(const T& record)
{
    std::string body;
    Writer(body).write(record);
    return body;
}

template <Message T>
Packet encode(const T& message)
{
    return {T::getType(), encodeBody(message)};
}

template <Message... Ts>
Packet encode(const std::variant<Ts...>& message)
{
    return std::visit([](const auto& held) { return encode(held); }, message);
}

template <Record T>
std::optional<T> decode(std::string_view body, Source source = Source::Peer)
{
    T record;
    if (!Reader::parse(body, source, [&](Reader reader) { return reader.read(record); }))
        return std::nullopt;
    return record;
}

// Decodes a packet as the alternative of a variant that has its type.
template <class Variant, std::size_t Place = 0>
std::optional<Variant> decodeOneOf(const Packet& packet)
{
    if constexpr (Place == std::variant_size_v<Variant>) {
        return std::nullopt;
    } else {
        using Alternative = std::variant_alternative_t<Place, Variant>;
        if (packet.type == Alternative::getType())
            return decode<Alternative>(packet.body);
        return decodeOneOf<Variant, Place + 1>(packet);
    }
}

template <Message T>
std::shared_ptr<void> decodeShared(std::string_view body)
{
    auto message = decode<T>(body);
    return message ? std::make_shared<T>(std::move(*message)) : nullptr;
}

template <Message... Ts>
Factory factoryOf()
{
    static constexpr Decoder kDecoders[] = {{Ts::getType(), Ts::getName(), decodeShared<Ts>}...};
    return kDecoders;
}

} // namespace protocols
