/*
 * Writes consent values as text: the tracking status as its enum name in lower case, the legal
 * options as one line of name=value pairs.
 */
#include "framework/core/utils/Format.h"
#include "framework/core/utils/Unicode.h"
#include "framework/login/AdTrackingConsent.h"
#include "framework/login/LegalConsent.h"

#include <algorithm>

namespace Brindle {

std::string AdTracking::ToEventString(StatusType status) { return ToLower(EnumName(status)); }

std::string Login::LegalConsent::LegalConsentOptions::ToString() const {
    return Format("DoNotTrackUser={0} DoNotSellUserData={1} UserIsUnderage={2}", DoNotTrackUser, DoNotSellUserData,
                  UserIsUnderage);
}

} // namespace Brindle
