#pragma once

#include "engine/base/Event.h"
#include "platform/ads/AdNetwork.h"

namespace Engine {

/// Pays for answered surveys.
class SurveyNetwork : public AdNetwork {
public:
    /// One wall of surveys. The code -1 means that the network is not ready.
    struct Placement {
        std::string Identifier = {};
        std::string ErrorMessage = {};
        int Code = 0;
    };
    struct Reward {
        std::string TransactionIdentifier = {};
        std::string CurrencyName = {};
        std::string PlacementIdentifier = {};
        int RewardAmount = 0;
        int PayoutEvent = 0;
    };

    void Configure(const std::string& appKey);
    void SetReceivesRewardCollections() { Record("setReceivesRewardCollections"); }
    void SetUserIdentifier(const std::string& userId) { Record("setUserIdentifier", userId); }
    bool IsInitialized() const { return _isInitialized; }
    void ShowSurveyWall(const std::string& placementIdentifier);
    /// A special survey, better paid than the wall's.
    bool HasEvent(const std::string& placementIdentifier) const;
    void ShowEvent(const std::string& placementIdentifier);

    /// The walls that the program has at the network.
    std::vector<std::string> Placements;
    /// Of these, the ones that have a special survey.
    std::vector<std::string> PlacementsWithEvents;

    Event<> Initialized;
    Event<const Placement&> PlacementReady;
    Event<const std::string&> PlacementExpired;
    Event<const std::vector<Reward>&> RewardsCollected;
    Event<const Placement&> SurveyWallOpened;
    Event<const Placement&> SurveyWallDismissed;
    Event<const Placement&> EventOpened;
    Event<const Placement&> EventDismissed;

private:
    void Show(const std::string& placementIdentifier, int rewardAmount, Event<const Placement&>& opened,
              Event<const Placement&>& dismissed);

    bool _isInitialized = false;
};

} // namespace Engine
