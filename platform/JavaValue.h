#pragma once

// What crosses the bridge to the phone's Java side: nothing, a truth value, a number, text, an object, an array.

#include "engine/base/Exception.h"
#include "engine/base/TypeName.h"

#include <concepts>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

namespace Engine {

class JavaObject;

/// An error of the Java side.
ENGINE_EXCEPTION(JavaException, Exception);

/// An object of the Java side, or none. Calling none is an error of the Java side.
class JavaObjectPtr : public std::shared_ptr<JavaObject> {
public:
    using std::shared_ptr<JavaObject>::shared_ptr;
    JavaObjectPtr(std::shared_ptr<JavaObject> object) : shared_ptr(std::move(object)) {}

    JavaObject* operator->() const {
        if (!*this)
            throw JavaException("There is no object to call.");
        return get();
    }
};

class JavaValue {
public:
    using Array = std::vector<JavaValue>;

    JavaValue() = default;
    JavaValue(std::nullptr_t) {}
    JavaValue(bool value) : _value(value) {}
    template <std::integral T>
    JavaValue(T value) : _value(static_cast<std::int64_t>(value)) {}
    template <std::floating_point T>
    JavaValue(T value) : _value(static_cast<double>(value)) {}
    JavaValue(std::string value) : _value(std::move(value)) {}
    JavaValue(std::string_view value) : _value(std::string(value)) {}
    JavaValue(const char* value) : _value(std::string(value)) {}
    template <std::derived_from<JavaObject> T>
    JavaValue(std::shared_ptr<T> object) {
        if (object)
            _value = JavaObjectPtr(std::move(object));
    }
    template <class T>
    JavaValue(const std::optional<T>& value) {
        if (value)
            *this = JavaValue(*value);
    }
    template <class T>
    JavaValue(const std::vector<T>& values) : _value(Array(values.begin(), values.end())) {}

    bool IsNull() const { return std::holds_alternative<std::monostate>(_value); }

    /// The value as a `T`. Nothing reads as an empty text, object, array or `optional`; what doesn't fit raises a
    /// `JavaException`.
    template <class T>
    T As() const;

private:
    template <class T>
    const T* Find() const {
        return std::get_if<T>(&_value);
    }
    [[noreturn]] static void RaiseMismatch(const std::string& type);

    std::variant<std::monostate, bool, std::int64_t, double, std::string, JavaObjectPtr, Array> _value;
};

// ---------------------------------------------------------------------------------------------------------------------

namespace Detail {

template <class T>
inline constexpr bool kIsOptional = false;
template <class T>
inline constexpr bool kIsOptional<std::optional<T>> = true;
template <class T>
inline constexpr bool kIsArray = false;
template <class T>
inline constexpr bool kIsArray<std::vector<T>> = true;

} // namespace Detail

template <class T>
T JavaValue::As() const {
    if constexpr (std::is_void_v<T>) {
        return;
    } else if constexpr (std::is_same_v<T, JavaValue>) {
        return *this;
    } else if constexpr (Detail::kIsOptional<T>) {
        return IsNull() ? T() : T(As<typename T::value_type>());
    } else if constexpr (Detail::kIsArray<T>) {
        T values;
        if (const Array* array = Find<Array>())
            for (const JavaValue& value : *array)
                values.push_back(value.As<typename T::value_type>());
        else if (!IsNull())
            RaiseMismatch(ShortTypeName<T>());
        return values;
    } else if constexpr (std::is_same_v<T, std::string> || std::is_same_v<T, JavaObjectPtr>) {
        if (const T* value = Find<T>())
            return *value;
        if (IsNull())
            return T();
        RaiseMismatch(ShortTypeName<T>());
    } else if constexpr (std::is_same_v<T, bool>) {
        if (const bool* value = Find<bool>())
            return *value;
        RaiseMismatch("bool");
    } else {
        static_assert(std::is_arithmetic_v<T>, "This type can't cross the bridge");
        if (const auto* value = Find<std::int64_t>())
            return static_cast<T>(*value);
        if (const auto* value = Find<double>(); value && std::is_floating_point_v<T>)
            return static_cast<T>(*value);
        RaiseMismatch(ShortTypeName<T>());
    }
}

} // namespace Engine
