#pragma once

// Names and description texts of enumerations, listed once beside the type:
//
//     enum class Fruit { Apple, Pear };
//     ENUM_NAMES(Fruit, Apple, Pear)
//
//     enum class Slot { Top, Side };
//     ENUM_TEXTS(Slot, (Top, "top_slot"), (Side, "side_slot"))

#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

namespace Engine {

template <class E>
struct EnumEntry {
    E value;
    std::string_view name;
    std::string_view description = {};
};

template <class E>
class EnumEntryList {
public:
    template <size_t N>
    constexpr EnumEntryList(const EnumEntry<E> (&entries)[N]) : _first(entries), _count(N) {}

    constexpr const EnumEntry<E>* begin() const { return _first; }
    constexpr const EnumEntry<E>* end() const { return _first + _count; }
    constexpr size_t size() const { return _count; }
    constexpr const EnumEntry<E>& operator[](size_t index) const { return _first[index]; }

private:
    const EnumEntry<E>* _first;
    size_t _count;
};

template <class E>
concept NamedEnum = std::is_enum_v<E> && requires(E value) { EnumTable(value); };

/// The members in declaration order.
template <NamedEnum E>
EnumEntryList<E> EnumEntries() {
    return EnumTable(E{});
}

/// The member's name; a number's digits when the value names no member.
template <NamedEnum E>
std::string EnumName(E value) {
    for (const auto& entry : EnumEntries<E>())
        if (entry.value == value)
            return std::string(entry.name);
    return std::to_string(static_cast<std::underlying_type_t<E>>(value));
}

template <NamedEnum E>
std::optional<E> ParseEnum(std::string_view name) {
    for (const auto& entry : EnumEntries<E>())
        if (entry.name == name)
            return entry.value;
    return std::nullopt;
}

} // namespace Engine

// clang-format off
// No macro can call itself, but what one leaves over is looked at again by each `ENUM_AGAIN`: enough for 64 members.
#define ENUM_EACH(Entry, Type, ...) ENUM_AGAIN(ENUM_AGAIN(ENUM_AGAIN(ENUM_AGAIN(ENUM_STEP_1(Entry, Type, __VA_ARGS__)))))
#define ENUM_AGAIN(...) ENUM_LOOK(ENUM_LOOK(ENUM_LOOK(__VA_ARGS__)))
#define ENUM_LOOK(...) __VA_ARGS__
#define ENUM_STEP_1(Entry, Type, Member, ...) Entry(Type, Member) __VA_OPT__(ENUM_STEP_2(Entry, Type, __VA_ARGS__))
#define ENUM_STEP_2(Entry, Type, Member, ...) Entry(Type, Member) __VA_OPT__(ENUM_STEP_3(Entry, Type, __VA_ARGS__))
#define ENUM_STEP_3(Entry, Type, Member, ...) Entry(Type, Member) __VA_OPT__(ENUM_STEP_4(Entry, Type, __VA_ARGS__))
#define ENUM_STEP_4(Entry, Type, Member, ...) Entry(Type, Member) __VA_OPT__(ENUM_NEXT ENUM_PARENTHESES (Entry, Type, __VA_ARGS__))
#define ENUM_NEXT() ENUM_STEP_1
#define ENUM_PARENTHESES ()
#define ENUM_NAME_ENTRY(Type, Member) {Type::Member, #Member},
#define ENUM_TEXT_ENTRY(Type, Pair) ENUM_TEXT_ENTRY_OF(Type, ENUM_UNPAIR Pair)
#define ENUM_TEXT_ENTRY_OF(Type, ...) ENUM_TEXT_ENTRY_WITH(Type, __VA_ARGS__)
#define ENUM_UNPAIR(...) __VA_ARGS__
#define ENUM_TEXT_ENTRY_WITH(Type, Member, Text) {Type::Member, #Member, Text},
#define ENUM_TABLE(Type, Entry, ...)                                                  \
    [[maybe_unused]] inline ::Engine::EnumEntryList<Type> EnumTable(Type) {           \
        static constexpr ::Engine::EnumEntry<Type> kTable[] = {ENUM_EACH(Entry, Type, __VA_ARGS__)}; \
        return kTable;                                                                \
    }
#define ENUM_NAMES(Type, ...) ENUM_TABLE(Type, ENUM_NAME_ENTRY, __VA_ARGS__)
#define ENUM_TEXTS(Type, ...) ENUM_TABLE(Type, ENUM_TEXT_ENTRY, __VA_ARGS__)
// clang-format on
