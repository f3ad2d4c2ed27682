/*
 * Asks ICU for the signs and group sizes a locale uses in numbers and keeps them as plain values.
 * FromName begins with the invariant defaults and replaces them only if ICU supplies a decimal
 * format with groups. Current does this once for the default locale and keeps the result, so a
 * later change of that locale goes unnoticed.
 */
#include "framework/core/utils/Culture.h"

#include <unicode/dcfmtsym.h>
#include <unicode/decimfmt.h>
#include <unicode/locid.h>

#include <memory>

namespace Brindle {
namespace {

std::string Symbol(const icu::DecimalFormat& format, icu::DecimalFormatSymbols::ENumberFormatSymbol symbol) {
    std::string text;
    format.getDecimalFormatSymbols()->getConstSymbol(symbol).toUTF8String(text);
    return text;
}

/// Digits are always 0-9, so the signs have to fit these.
icu::Locale WithLatinDigits(icu::Locale locale) {
    UErrorCode status = U_ZERO_ERROR;
    locale.setKeywordValue("numbers", "latn", status);
    return locale;
}

} // namespace

const Culture& Culture::Invariant() {
    static const auto& culture = *new Culture;
    return culture;
}

const Culture& Culture::Current() {
    static const auto& culture = *new Culture(FromName(icu::Locale::getDefault().getName()));
    return culture;
}

Culture Culture::FromName(const std::string& name) {
    Culture culture{.Name = name};
    const icu::Locale locale = icu::Locale::createCanonical(name.c_str());
    UErrorCode status = U_ZERO_ERROR;
    const std::unique_ptr<icu::NumberFormat> format(icu::NumberFormat::createInstance(WithLatinDigits(locale), status));
    // Only a DecimalFormat gives access to its signs. If ICU returned nothing, the cast gives null
    // as well and the defaults stay.
    const auto* decimal = dynamic_cast<icu::DecimalFormat*>(format.get());
    if (U_FAILURE(status) || !decimal || !decimal->isGroupingUsed())
        return culture;
    culture.DecimalSign = Symbol(*decimal, icu::DecimalFormatSymbols::kDecimalSeparatorSymbol);
    culture.GroupSign = Symbol(*decimal, icu::DecimalFormatSymbols::kGroupingSeparatorSymbol);
    culture.GroupSizes = {decimal->getGroupingSize()};
    // Some locales group differently after the first group: Indian English has 3 and then 2, as in
    // 12,34,567. Without a second size the first one repeats.
    if (decimal->getSecondaryGroupingSize() > 0)
        culture.GroupSizes.push_back(decimal->getSecondaryGroupingSize());
    return culture;
}

} // namespace Brindle
