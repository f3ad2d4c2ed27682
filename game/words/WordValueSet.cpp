/*
 * Keeps a set of word codes as a sorted vector and moves it to and from a fixed layout of bytes.
 * `Write` puts down the parts in the very order in which `Read` demands them, from the same
 * constants, so a change to one must suit the other. `Read` cuts the bytes from the front with a
 * `Reader`, which throws at the first part that is too short or different. What it gathers goes
 * through the constructor, whose sorting `Contains` needs for its binary search.
 */
#include "game/words/WordValueSet.h"

#include "engine/base/Exception.h"

#include <algorithm>
#include <bit>
#include <cstring>

namespace Lexmoor {
namespace {

using namespace std::string_view_literals;

static_assert(std::endian::native == std::endian::little, "The files hold numbers as memory does");

// A file is one serialized list object: its class, its size and version, and the array of its items.
constexpr auto kHeaderAndClass = "\x00\x01\0\0\0\xFF\xFF\xFF\xFF\x01\0\0\0\0\0\0\0\x04\x01\0\0\0\x7E"sv;
constexpr auto kClassName = "List<Int64>"sv;
// The name always fills this many bytes. `Write` pads it with blanks, and `Read` skips it without
// comparing.
constexpr std::size_t kClassNameLength = 126;
// The `sv` suffix keeps the zero bytes; as a plain C string this would end at the first of them.
constexpr auto kMembers = "\x03\0\0\0\x06_items\x05_size\x08_version\x07\0\0\x09\x08\x08\x09\x02\0\0\0"sv;
constexpr auto kArray = "\x0F\x02\0\0\0"sv;
constexpr auto kItemType = "\x09"sv;
constexpr auto kEnd = "\x0B"sv;

void AppendInt(std::string& bytes, std::int32_t value) {
    bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
}

class Reader {
public:
    explicit Reader(std::string_view bytes) : _rest(bytes) {}

    static void Require(bool holds) {
        if (!holds)
            throw SerializationException("The file is not a set of word values");
    }

    std::string_view Take(std::size_t count) {
        // Checked before the cut, since `remove_prefix` must not go beyond the end. The view
        // returned points into the caller's bytes.
        Require(count <= _rest.size());
        const auto taken = _rest.substr(0, count);
        _rest.remove_prefix(count);
        return taken;
    }

    void Expect(std::string_view bytes) { Require(Take(bytes.size()) == bytes); }

    std::size_t TakeCount() {
        std::uint32_t count = 0;
        // Copied rather than cast, because the number may start at any address.
        std::memcpy(&count, Take(sizeof count).data(), sizeof count);
        return count;
    }

private:
    std::string_view _rest;
};

} // namespace

WordValueSet::WordValueSet(std::vector<std::int64_t> codes) : _codes(std::move(codes)) {
    std::ranges::sort(_codes);
    // `unique` only drops equal neighbours, so the sort has to come first: 5, 3, 5 becomes 3, 5, 5
    // and then 3, 5.
    _codes.erase(std::ranges::unique(_codes).begin(), _codes.end());
}

WordValueSet WordValueSet::Read(std::string_view bytes) {
    Reader reader(bytes);
    reader.Expect(kHeaderAndClass);
    reader.Take(kClassNameLength);
    reader.Expect(kMembers);
    const std::size_t size = reader.TakeCount();
    reader.TakeCount(); // The version.
    reader.Expect(kArray);
    const std::size_t length = reader.TakeCount();
    // The array may be longer than the list in it. With a size of 5 and a length of 8, 64 bytes
    // are taken and the first 40 copied; a larger size would read past the items.
    Reader::Require(size <= length);
    reader.Expect(kItemType);
    const auto items = reader.Take(length * sizeof(std::int64_t));
    reader.Expect(kEnd);

    std::vector<std::int64_t> codes(size);
    std::copy_n(items.data(), size * sizeof(std::int64_t), reinterpret_cast<char*>(codes.data()));
    return WordValueSet(std::move(codes));
}

std::string WordValueSet::Write(std::span<const std::int64_t> codes, std::int32_t version) {
    // Stands for both the size and the array's length, so files written here have no spare items.
    const auto size = static_cast<std::int32_t>(codes.size());
    std::string bytes(kHeaderAndClass);
    bytes.append(kClassName).append(kClassNameLength - kClassName.size(), ' ').append(kMembers);
    AppendInt(bytes, size);
    AppendInt(bytes, version);
    bytes.append(kArray);
    AppendInt(bytes, size);
    bytes.append(kItemType).append(std::string_view(reinterpret_cast<const char*>(codes.data()), codes.size_bytes()));
    return bytes.append(kEnd);
}

bool WordValueSet::Contains(std::int64_t code) const { return std::ranges::binary_search(_codes, code); }

} // namespace Lexmoor
