#pragma once

// The platform's permission to track adverts, asked for at the moments that the table "idfa_popup_v2" names.

#include "game/contracts/adverts/IIdfaManager.h"
#include "game/model/Sections.h"

#include "framework/dependency/IInjectable.h"
#include "framework/login/AdTrackingConsent.h"

namespace Brindle::CMP {
class IConsentManagementPlatform;
}

namespace Lexmoor {

class IdfaPopupConfig : public Object, public IConfigSection {
public:
    void Parse(const AttrDic& config) override;

    bool IsActive = false;
    // Keys of the texts of a popup that explains the question.
    std::string TextOne, TextTwo, ButtonYes, ButtonNo;
    std::int64_t TimeBeforeShowAgain = 0;
    std::vector<IdfaPopupPlacement> ActivePopupPlacements;
    std::vector<int> PlacementsMinLevels;

    /// No level reaches that of a placement which is not active; one without a level is open from the start.
    int MinLevelOfPlacement(IdfaPopupPlacement placement) const;
};

class IdfaTrackingManager {
public:
    static void TrackOpenNativePopup();
    static void TrackUserAgreementDecision(bool result);

    // For popups of the game's own that come before the platform's question: one that explains it, named by its
    // template, and one in its place. The game has neither at the moment.
    static void TrackOpenPrePopup(const std::string& source, const std::string& prePopup);
    static void TrackPrePopupDecision(bool result, const std::string& prePopup);
    static void TrackOpenFakeNativePopup(const std::string& source);
    static void TrackFakeUserAgreementDecision(bool result);
};

/// Also tells the consent platform its settings, and keeps the player's id there. New players are asked for their
/// consent once they have accepted the terms, all others during the start.
class IdfaManager : public Object,
                    public IIdfaManager,
                    public IPlayerSection,
                    public AdTracking::IAdTrackingListener,
                    public Dependency::IInjectable {
public:
    void TryShowIDFAPermissionPopup(IdfaPopupPlacement placement, Callback<> onFlowDone) override;
    void OnAdTrackingUpdated(AdTracking::StatusType status) override;
    bool IsInCooldown() const;

    void Parse(const AttrDic& document) override;
    void Serialize(AttrDic& document) const override;
    void AfterInit(PlayerModel& player) override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    bool CanShowPopup(IdfaPopupPlacement placement) const;
    void AskForTracking(IdfaPopupPlacement placement, Callback<> onFlowDone);
    Task<> AskForConsent(Callback<> onFlowDone);

    IdfaPopupConfig* _config = nullptr;
    AdTracking::IAdTrackingConsent* _consent = nullptr;
    CMP::IConsentManagementPlatform* _consentPlatform = nullptr;

    std::int64_t _lastTimeDisplayed = 0;
    std::string _consentPlatformUserId;
    bool _isAsking = false;
    Callback<> _onFlowDone;
};

} // namespace Lexmoor
