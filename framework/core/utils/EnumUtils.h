#pragma once

// The texts that stand for enumeration values outside the program: in configurations, events and stored files.
// They are the descriptions listed with `ENUM_TEXTS`.

#include "framework/core/utils/IReadFollower.h"

#include "engine/base/Enum.h"

#include <string>
#include <string_view>

namespace Brindle::Reflection {

class EnumUtils {
public:
    /// The value's description; `defDesc` when it has none or names no member.
    template <NamedEnum E>
    static std::string GetDescription(E value, std::string_view defDesc = {}) {
        for (const auto& entry : EnumEntries<E>())
            if (entry.value == value)
                return std::string(entry.description.empty() ? defDesc : entry.description);
        return std::string(defDesc);
    }

    /// The value with exactly this description, else the value 0.
    template <NamedEnum E>
    static E FromDescription(std::string_view description) {
        for (const auto& entry : EnumEntries<E>())
            if (!description.empty() && entry.description == description)
                return entry.value;
        if (IReadFollower::Current && !description.empty())
            IReadFollower::Current->OnUnknownName(description, Descriptions<E>());
        return E{};
    }

private:
    template <NamedEnum E>
    static std::vector<std::string> Descriptions() {
        std::vector<std::string> descriptions;
        for (const auto& entry : EnumEntries<E>())
            if (!entry.description.empty())
                descriptions.emplace_back(entry.description);
        return descriptions;
    }
};

} // namespace Brindle::Reflection

namespace Brindle {
using Reflection::EnumUtils;
} // namespace Brindle
