/*
 * Runs one process-wide check on keys that were read; an empty function, as at the start, turns it
 * off.
 */
#include "framework/locale/table/LocalizationKey.h"

namespace Brindle::Locale {
namespace {

LocalizationKey::Check& CurrentCheck() {
    // Never destroyed, so it can still be used while other statics are torn down at exit.
    static auto& check = *new LocalizationKey::Check;
    return check;
}

} // namespace

void LocalizationKey::CheckWith(Check check) { CurrentCheck() = std::move(check); }

void LocalizationKey::AfterRead() const {
    if (CurrentCheck() && !Key.empty())
        CurrentCheck()(Key);
}

} // namespace Brindle::Locale
