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
// One macro for each count of members, since none can call itself.
#define ENUM_EACH_1(Entry, Type, Member) Entry(Type, Member)
#define ENUM_EACH_2(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_1(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_3(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_2(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_4(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_3(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_5(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_4(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_6(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_5(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_7(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_6(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_8(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_7(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_9(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_8(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_10(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_9(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_11(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_10(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_12(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_11(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_13(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_12(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_14(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_13(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_15(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_14(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_16(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_15(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_17(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_16(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_18(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_17(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_19(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_18(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_20(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_19(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_21(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_20(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_22(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_21(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_23(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_22(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_24(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_23(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_25(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_24(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_26(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_25(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_27(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_26(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_28(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_27(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_29(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_28(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_30(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_29(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_31(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_30(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_32(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_31(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_33(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_32(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_34(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_33(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_35(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_34(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_36(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_35(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_37(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_36(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_38(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_37(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_39(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_38(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_40(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_39(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_41(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_40(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_42(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_41(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_43(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_42(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_44(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_43(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_45(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_44(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_46(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_45(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_47(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_46(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_48(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_47(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_49(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_48(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_50(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_49(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_51(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_50(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_52(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_51(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_53(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_52(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_54(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_53(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_55(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_54(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_56(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_55(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_57(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_56(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_58(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_57(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_59(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_58(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_60(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_59(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_61(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_60(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_62(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_61(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_63(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_62(Entry, Type, __VA_ARGS__)
#define ENUM_EACH_64(Entry, Type, Member, ...) Entry(Type, Member) ENUM_EACH_63(Entry, Type, __VA_ARGS__)
#define ENUM_PICK(_1,_2,_3,_4,_5,_6,_7,_8,_9,_10,_11,_12,_13,_14,_15,_16,_17,_18,_19,_20,_21,_22,_23,_24,_25,_26,_27,_28,_29,_30,_31,_32,_33,_34,_35,_36,_37,_38,_39,_40,_41,_42,_43,_44,_45,_46,_47,_48,_49,_50,_51,_52,_53,_54,_55,_56,_57,_58,_59,_60,_61,_62,_63,_64,Name,...) Name
#define ENUM_EACH(Entry, Type, ...) ENUM_PICK(__VA_ARGS__,ENUM_EACH_64,ENUM_EACH_63,ENUM_EACH_62,ENUM_EACH_61,ENUM_EACH_60,ENUM_EACH_59,ENUM_EACH_58,ENUM_EACH_57,ENUM_EACH_56,ENUM_EACH_55,ENUM_EACH_54,ENUM_EACH_53,ENUM_EACH_52,ENUM_EACH_51,ENUM_EACH_50,ENUM_EACH_49,ENUM_EACH_48,ENUM_EACH_47,ENUM_EACH_46,ENUM_EACH_45,ENUM_EACH_44,ENUM_EACH_43,ENUM_EACH_42,ENUM_EACH_41,ENUM_EACH_40,ENUM_EACH_39,ENUM_EACH_38,ENUM_EACH_37,ENUM_EACH_36,ENUM_EACH_35,ENUM_EACH_34,ENUM_EACH_33,ENUM_EACH_32,ENUM_EACH_31,ENUM_EACH_30,ENUM_EACH_29,ENUM_EACH_28,ENUM_EACH_27,ENUM_EACH_26,ENUM_EACH_25,ENUM_EACH_24,ENUM_EACH_23,ENUM_EACH_22,ENUM_EACH_21,ENUM_EACH_20,ENUM_EACH_19,ENUM_EACH_18,ENUM_EACH_17,ENUM_EACH_16,ENUM_EACH_15,ENUM_EACH_14,ENUM_EACH_13,ENUM_EACH_12,ENUM_EACH_11,ENUM_EACH_10,ENUM_EACH_9,ENUM_EACH_8,ENUM_EACH_7,ENUM_EACH_6,ENUM_EACH_5,ENUM_EACH_4,ENUM_EACH_3,ENUM_EACH_2,ENUM_EACH_1,)(Entry, Type, __VA_ARGS__)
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
