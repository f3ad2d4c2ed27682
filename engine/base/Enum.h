#pragma once

// Names and description texts of enumerations, listed once beside the type:
//
//     enum class Fruit { Apple, Pear };
//     ENUM_NAMES(Fruit, Apple, Pear)
//
//     enum class Slot { Top, Side };
//     ENUM_TEXTS(Slot, (Top, "top_slot"), (Side, "side_slot"))

#include <array>
#include <optional>
#include <span>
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
concept NamedEnum = std::is_enum_v<E> && requires(E value) { EnumTable(value); };

/// The members in declaration order.
template <NamedEnum E>
std::span<const EnumEntry<E>> EnumEntries() {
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
#define ENUM_PARENS ()
#define ENUM_EXPAND(...) ENUM_EXPAND3(ENUM_EXPAND3(ENUM_EXPAND3(ENUM_EXPAND3(__VA_ARGS__))))
#define ENUM_EXPAND3(...) ENUM_EXPAND2(ENUM_EXPAND2(ENUM_EXPAND2(ENUM_EXPAND2(__VA_ARGS__))))
#define ENUM_EXPAND2(...) ENUM_EXPAND1(ENUM_EXPAND1(ENUM_EXPAND1(ENUM_EXPAND1(__VA_ARGS__))))
#define ENUM_EXPAND1(...) __VA_ARGS__
#define ENUM_EACH(Entry, Type, Member, ...) Entry(Type, Member) __VA_OPT__(ENUM_EACH_AGAIN ENUM_PARENS (Entry, Type, __VA_ARGS__))
#define ENUM_EACH_AGAIN() ENUM_EACH
#define ENUM_NAME_ENTRY(Type, Member) ::Engine::EnumEntry<Type>{Type::Member, #Member},
#define ENUM_TEXT_ENTRY(Type, Pair) ENUM_TEXT_ENTRY_OF(Type, ENUM_UNPAIR Pair)
#define ENUM_TEXT_ENTRY_OF(Type, ...) ENUM_TEXT_ENTRY_WITH(Type, __VA_ARGS__)
#define ENUM_UNPAIR(...) __VA_ARGS__
#define ENUM_TEXT_ENTRY_WITH(Type, Member, Text) ::Engine::EnumEntry<Type>{Type::Member, #Member, Text},
#define ENUM_TABLE(Type, Entry, ...)                                                            \
    [[maybe_unused]] inline std::span<const ::Engine::EnumEntry<Type>> EnumTable(Type) {        \
        static constexpr auto kTable = std::to_array<::Engine::EnumEntry<Type>>(                \
            {ENUM_EXPAND(ENUM_EACH(Entry, Type, __VA_ARGS__))});                                \
        return kTable;                                                                          \
    }
#define ENUM_NAMES(Type, ...) ENUM_TABLE(Type, ENUM_NAME_ENTRY, __VA_ARGS__)
#define ENUM_TEXTS(Type, ...) ENUM_TABLE(Type, ENUM_TEXT_ENTRY, __VA_ARGS__)
// clang-format on
