#pragma once

// A text, truth value or number of the tree. It keeps its kind for life, and every kind reads as every other: the text
// "12" as the integer 12, the integer 5 as true, an empty value as 0, false or "".

#include "framework/core/attributes/Attr.h"
#include "framework/core/attributes/AttrPayload.h"

#include <limits>

namespace Brindle::Attributes {

class AttrValue : public Attr {
public:
    /// The empty value.
    AttrValue() = default;
    /// A new value of the kind that fits the type: `AttrValue(5)`, `AttrValue("gold")`, `AttrValue(0.5f)`.
    template <AttrScalar T>
    explicit AttrValue(const T& value) : AttrValue(ToPayload(value)) {}
    explicit AttrValue(const AttrPayload& payload);

    AttrValueType ValueType() const { return static_cast<AttrValueType>(GetValue().index()); }

    bool ToBool() const { return Attributes::ToBool(GetValue()); }
    std::int32_t ToInt() const { return Attributes::ToInt(GetValue()); }
    std::int64_t ToLong() const { return Attributes::ToLong(GetValue()); }
    float ToFloat() const { return Attributes::ToFloat(GetValue()); }
    Decimal ToDecimal() const { return Attributes::ToDecimal(GetValue()); }
    double ToDouble() const { return Attributes::ToDouble(GetValue()); }

    /// By type, for templates. Integers of types without an operation above must fit, or it is an error.
    template <class T>
    T ToValue() const;

    /// The content as it is stored; `monostate` when empty. A text lives as long as the value keeps it.
    AttrPayload GetValue() const;

    /// Store something in this value's own kind, for all who share it. An empty value stays empty.
    void SetBool(bool value) { Assign(value); }
    void SetInt(std::int32_t value) { Assign(value); }
    void SetLong(std::int64_t value) { Assign(value); }
    void SetFloat(float value) { Assign(value); }
    void SetDecimal(const Decimal& value) { Assign(value); }
    void SetDouble(double value) { Assign(value); }
    void SetString(std::string_view value) { Assign(value); }

    /// Compares with the value read as that type: `GetValue("count") == 5` holds for the text "5", too.
    template <AttrScalar T>
    friend bool operator==(const AttrValue& a, const T& b) {
        if constexpr (std::convertible_to<const T&, std::string_view>)
            return a.ToString() == std::string_view(b);
        else if constexpr (std::integral<T> && !std::same_as<T, bool>) // the value may be out of their range
            return (sizeof(T) < 4 || std::same_as<T, std::int32_t> ? a.ToInt() : a.ToLong()) ==
                   static_cast<std::int64_t>(b);
        else
            return AreEqual(ToPayload(a.ToValue<T>()), ToPayload(b));
    }

private:
    friend class Attr;
    class Node;
    template <class T>
    class NodeOf;

    explicit AttrValue(const Attr& value) : Attr(value) {}
    static AttrNode* MakeNode(const AttrPayload& payload);
    void Assign(const AttrPayload& value);
};

template <class T>
T AttrValue::ToValue() const {
    if constexpr (std::same_as<T, bool>)
        return ToBool();
    else if constexpr (std::same_as<T, std::int32_t>)
        return ToInt();
    else if constexpr (std::signed_integral<T> && sizeof(T) == 8)
        return ToLong();
    else if constexpr (std::same_as<T, float>)
        return ToFloat();
    else if constexpr (std::same_as<T, double>)
        return ToDouble();
    else if constexpr (std::same_as<T, Decimal>)
        return ToDecimal();
    else if constexpr (std::same_as<T, std::string>)
        return ToString();
    else {
        static_assert(std::integral<T> && sizeof(T) < 8);
        using Limits = std::numeric_limits<T>;
        return static_cast<T>(ToIntegerWithin(GetValue(), Limits::min(), Limits::max()));
    }
}

} // namespace Brindle::Attributes

namespace Brindle {
using Attributes::AttrValue;
}
