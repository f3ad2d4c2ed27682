#pragma once

#include "framework/Forward.h"

#include <string>
#include <vector>

namespace Brindle {

/// How a country writes numbers.
struct Culture {
    /// "de-DE"; empty for the invariant culture.
    std::string Name;
    std::string DecimalSign = ".";
    std::string GroupSign = ",";
    /// Digits per group from the right; the last size repeats. None: no groups.
    std::vector<int> GroupSizes = {3};

    /// The same on every device.
    static const Culture& Invariant();
    /// The device's.
    static const Culture& Current();
    /// The culture of a name such as "de-DE"; an unknown one writes numbers like the invariant culture.
    static Culture FromName(const std::string& name);
};

} // namespace Brindle
