#include "platform/ads/SurveyNetwork.h"

#include "platform/ads/IAdDisplay.h"

namespace Engine {

void SurveyNetwork::Configure(const std::string& appKey) {
    Record("configure", appKey);
    Answer([this] {
        _isInitialized = IsOnline();
        if (!_isInitialized)
            return;
        Initialized();
        for (const std::string& identifier : Placements)
            PlacementReady({.Identifier = identifier});
    });
}

void SurveyNetwork::ShowSurveyWall(const std::string& placementIdentifier) {
    Record("showSurveyWall", placementIdentifier);
    Answer([this, wall = Placement{.Identifier = placementIdentifier}] {
        if (!IsOnline())
            return SurveyWallDismissed({wall.Identifier, "No surveys", 520});
        Display().ShowSurvey([this, wall](bool isAnswered) {
            if (isAnswered)
                RewardsCollected({{.CurrencyName = "demo", .PlacementIdentifier = wall.Identifier, .RewardAmount = 1}});
            SurveyWallDismissed(wall);
        });
        SurveyWallOpened(wall);
    });
}

} // namespace Engine
