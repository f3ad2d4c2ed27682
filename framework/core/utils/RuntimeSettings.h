#pragma once

#include "framework/Forward.h"

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <type_traits>

namespace Brindle {

/// Named values that code may preset for other code: texts, integers, floats and bools, each kind with names of its
/// own.
class RuntimeSettings {
    template <class T>
    static auto KindOf() {
        if constexpr (std::is_convertible_v<T, std::string_view>)
            return std::string();
        else if constexpr (std::is_floating_point_v<T>)
            return float();
        else if constexpr (std::is_same_v<T, bool>)
            return bool();
        else
            return std::int32_t();
    }
    template <class T>
    using Kind = decltype(KindOf<T>());

public:
    template <class T>
    static void SetDefault(const std::string& key, const T& value) {
        Defaults<Kind<T>>()[key] = static_cast<Kind<T>>(value);
    }

    /// Values can't be changed while the program runs: this does nothing.
    template <class T>
    static void Set(const std::string& /*key*/, const T& /*value*/) {}

    /// The preset value, else `defaultValue`.
    template <class T>
    static Kind<T> Get(const std::string& key, const T& defaultValue) {
        const auto found = Defaults<Kind<T>>().find(key);
        return found == Defaults<Kind<T>>().end() ? static_cast<Kind<T>>(defaultValue) : found->second;
    }
    template <class T>
    static Kind<T> Get(const std::string& key) {
        return Get(key, Kind<T>());
    }

private:
    template <class T>
    static std::map<std::string, T>& Defaults() {
        static auto& defaults = *new std::map<std::string, T>;
        return defaults;
    }
};

} // namespace Brindle
