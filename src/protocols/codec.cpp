#include "protocols/codec.h"

#include "base/utf8.h"

#include <msgpack.hpp>

namespace protocols {
namespace {

constexpr std::size_t kMostFields = 64;
constexpr std::size_t kDeepestNesting = 8;

// A packer that appends to a string.
class Packer {
public:
    explicit Packer(std::string& body) : mBody(body) {}

    msgpack::packer<Packer>* operator->() { return &mPacker; }
    void write(const char* bytes, std::size_t size) { mBody.append(bytes, size); }

private:
    std::string& mBody;
    msgpack::packer<Packer> mPacker{*this};
};

const msgpack::object& objectAt(const void* object)
{
    return *static_cast<const msgpack::object*>(object);
}

template <class Number>
bool readNumber(const msgpack::object& object, Number& number)
{
    const auto take = [&](auto value) {
        number = static_cast<Number>(value);
        return std::in_range<Number>(value);
    };
    return (object.type == msgpack::type::POSITIVE_INTEGER && take(object.via.u64)) ||
           (object.type == msgpack::type::NEGATIVE_INTEGER && take(object.via.i64));
}

std::optional<std::string_view> textOf(const msgpack::object& object)
{
    if (object.type != msgpack::type::STR)
        return std::nullopt;
    return std::string_view(object.via.str.ptr, object.via.str.size);
}

} // namespace

void Writer::write(bool flag)
{
    Packer(mBody)->pack(flag);
}

void Writer::write(std::int64_t number)
{
    Packer(mBody)->pack_int64(number);
}

void Writer::write(std::uint64_t number)
{
    Packer(mBody)->pack_uint64(number);
}

void Writer::write(std::string_view text)
{
    Packer(mBody)->pack_str(text.size());
    mBody += text;
}

void Writer::write(const Bytes& bytes)
{
    Packer(mBody)->pack_bin(bytes.size());
    mBody.append(bytes.begin(), bytes.end());
}

void Writer::beginList(std::size_t size)
{
    Packer(mBody)->pack_array(size);
}

void Writer::beginMap(std::size_t size)
{
    Packer(mBody)->pack_map(size);
}

bool Reader::parse(std::string_view body, Source source, const std::function<bool(Reader)>& use)
{
    const bool isLimited = source == Source::Peer;
    if (isLimited && body.size() > kLargestBody)
        return false;
    // Even a damaged save must not reserve memory for more entries than it has bytes.
    const std::size_t list = isLimited ? kLongestList : body.size();
    const std::size_t text = isLimited ? kLongestText : body.size();
    const msgpack::unpack_limit limits(list, kMostFields, text, text, 0, kDeepestNesting);
    msgpack::object_handle parsed;
    std::size_t used = 0;
    try {
        parsed = msgpack::unpack(body.data(), body.size(), used, nullptr, nullptr, limits);
    } catch (const msgpack::unpack_error&) {
        return false;
    }
    return used == body.size() && use(Reader(&parsed.get(), source));
}

bool Reader::read(bool& flag) const
{
    const msgpack::object& object = objectAt(mObject);
    const bool isFlag = object.type == msgpack::type::BOOLEAN;
    flag = isFlag && object.via.boolean;
    return isFlag;
}

bool Reader::read(std::int64_t& number) const
{
    return readNumber(objectAt(mObject), number) &&
           (mSource == Source::Store || (number >= -kLargestNumber && number <= kLargestNumber));
}

bool Reader::read(std::uint64_t& number) const
{
    return readNumber(objectAt(mObject), number);
}

bool Reader::read(int& number) const
{
    return readNumber(objectAt(mObject), number);
}

bool Reader::read(std::string& text) const
{
    const auto found = textOf(objectAt(mObject));
    text = found.value_or("");
    return found && utf8::isValid(text);
}

bool Reader::read(Bytes& bytes) const
{
    const msgpack::object& object = objectAt(mObject);
    if (object.type != msgpack::type::BIN)
        return false;
    bytes.assign(object.via.bin.ptr, object.via.bin.ptr + object.via.bin.size);
    return true;
}

std::optional<std::size_t> Reader::listSize() const
{
    const msgpack::object& object = objectAt(mObject);
    if (object.type != msgpack::type::ARRAY)
        return std::nullopt;
    return object.via.array.size;
}

Reader Reader::entry(std::size_t place) const
{
    return Reader(&objectAt(mObject).via.array.ptr[place], mSource);
}

bool Reader::isMap() const
{
    return objectAt(mObject).type == msgpack::type::MAP;
}

std::optional<Reader> Reader::field(std::string_view name) const
{
    const msgpack::object_map& map = objectAt(mObject).via.map;
    for (const msgpack::object_kv& pair : std::span(map.ptr, map.size))
        if (textOf(pair.key) == name)
            return Reader(&pair.val, mSource);
    return std::nullopt;
}

} // namespace protocols
