/*
 * Shortens large amounts by dividing and leaves the rounding to the number pattern; both limits
 * are exclusive, so 10000 stays in full while 10001 becomes "10.00K".
 */
#include "framework/core/utils/Formatters.h"

#include "framework/core/utils/Format.h"

namespace Brindle::Utils {

std::string Formatters::ResourceAmount(std::int64_t amount) {
    constexpr std::int64_t kAboveThousands = 10'000;
    constexpr std::int64_t kAboveMillions = 10'000'000;
    if (amount > kAboveMillions)
        return Format("{0:0.00}M", static_cast<double>(amount) / 1'000'000);
    if (amount > kAboveThousands)
        return Format("{0:0.00}K", static_cast<double>(amount) / 1000);
    return Format("{0}", amount);
}

} // namespace Brindle::Utils
