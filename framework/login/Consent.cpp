#include "framework/core/utils/Format.h"
#include "framework/login/AdTrackingConsent.h"
#include "framework/login/LegalConsent.h"

#include <algorithm>

namespace Brindle {

std::string AdTracking::ToEventString(StatusType status) {
    std::string text = EnumName(status);
    std::ranges::transform(text, text.begin(), [](unsigned char letter) { return std::tolower(letter); });
    return text;
}

std::string Login::LegalConsent::LegalConsentOptions::ToString() const {
    return Format("DoNotTrackUser={0} DoNotSellUserData={1} UserIsUnderage={2}", DoNotTrackUser, DoNotSellUserData,
                  UserIsUnderage);
}

} // namespace Brindle
