/*
 * Plays a survey network: configuring announces the placements, and both the wall and the special
 * survey go through `Show`, which takes the reward and the two events to raise. An answered survey
 * pays 1 on the wall and 2 as an event.
 */
#include "platform/ads/SurveyNetwork.h"

#include "platform/ads/IAdDisplay.h"

namespace Engine {

void SurveyNetwork::Configure(const std::string& appKey) {
    Record("configure", appKey);
    Answer([this] {
        // Configuring again while offline sets this back to false, and no placement is announced.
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
    Show(placementIdentifier, 1, SurveyWallOpened, SurveyWallDismissed);
}

bool SurveyNetwork::HasEvent(const std::string& placementIdentifier) const {
    return std::ranges::count(PlacementsWithEvents, placementIdentifier) > 0;
}

void SurveyNetwork::ShowEvent(const std::string& placementIdentifier) {
    Record("showEvent", placementIdentifier);
    Show(placementIdentifier, 2, EventOpened, EventDismissed);
}

void SurveyNetwork::Show(const std::string& placementIdentifier, int rewardAmount, Event<const Placement&>& opened,
                         Event<const Placement&>& dismissed) {
    // The events are members, so references to them last as long as the network; the identifier is
    // copied because the caller's string may be gone by then.
    Answer([=, this, &opened, &dismissed, survey = Placement{.Identifier = placementIdentifier}] {
        // Offline, the dismissal comes with an error and without an opening.
        if (!IsOnline())
            return dismissed({survey.Identifier, "No surveys", 520});
        Display().ShowSurvey([=, this, &dismissed](bool isAnswered) {
            if (isAnswered)
                RewardsCollected(
                    {{.CurrencyName = "demo", .PlacementIdentifier = survey.Identifier, .RewardAmount = rewardAmount}});
            dismissed(survey);
        });
        // The display calls back in a later frame, so the opening is still heard before reward and
        // dismissal.
        opened(survey);
    });
}

} // namespace Engine
