#pragma once

#include "framework/Forward.h"

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <type_traits>

namespace Brindle {

/// Named values that code may preset for other code: texts, integers, floats and bools, each type with names of its
/// own.
class RuntimeSettings {
public:
    template <class T>
    static void SetDefault(const std::string& key, T value) {
        Defaults<Kind<T>>()[key] = static_cast<Kind<T>>(std::move(value));
    }

    /// Values can't be changed while the program runs: this does nothing.
    template <class T>
    static void Set(const std::string& /*key*/, const T& /*value*/) {}

    /// The preset value, else `defaultValue`.
    template <class T>
    static T Get(const std::string& key, T defaultValue = {}) {
        const auto& defaults = Defaults<Kind<T>>();
        const auto found = defaults.find(key);
        return found == defaults.end() ? std::move(defaultValue) : static_cast<T>(found->second);
    }

private:
    /// Texts, floats, truth values and integers each have one table.
    template <class T>
    using Kind =
        std::conditional_t<std::is_convertible_v<T, std::string_view>, std::string,
                           std::conditional_t<std::is_floating_point_v<T>, float,
                                              std::conditional_t<std::is_same_v<T, bool>, bool, std::int32_t>>>;

    template <class T>
    static std::map<std::string, T>& Defaults() {
        static auto& defaults = *new std::map<std::string, T>;
        return defaults;
    }
};

} // namespace Brindle
