#pragma once

#include "framework/Forward.h"

#include <string>

namespace Brindle::Login::LegalConsent {

struct LegalConsentOptions {
    bool DoNotTrackUser = false;
    bool DoNotSellUserData = false;
    bool UserIsUnderage = false;

    bool operator==(const LegalConsentOptions&) const = default;
    std::string ToString() const;
};

/// Carries the player's consent to all who must honour it. It keeps nothing.
class ILegalConsentService {
public:
    virtual ~ILegalConsentService() = default;

    virtual bool AppTargetsChildren() const = 0;
    virtual void UpdateConsent(LegalConsentOptions options) = 0;
};

class ILegalConsentListener {
public:
    virtual ~ILegalConsentListener() = default;
    virtual void OnConsentUpdated(LegalConsentOptions options) = 0;
};

} // namespace Brindle::Login::LegalConsent
