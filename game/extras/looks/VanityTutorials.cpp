/*
 * Two conditions that tutorials wait for. The first asks the feature's status at each query; the
 * second works out its state at Start and again at each shown screen, until Reset ends the
 * subscription.
 */
#include "game/extras/looks/VanityTutorials.h"

#include "game/contracts/features/Features.h"
#include "game/cosmetics/VanityManager.h"

#include "framework/dependency/Service.h"
#include "framework/ui/screens/Screens.h"

namespace Lexmoor {
namespace {

bool IsCollectedByPieces(const std::shared_ptr<VanityItem>& item) {
    // A group's item counts only while its group is active.
    return item->UnlockType == VanityItem::UnlockTypes::UnlockByPieces && item->IsActive() &&
           (!item->IsGroupMember() || item->IsInActiveGroup());
}

} // namespace

bool IsVanityTutorialActiveTrigger::Completed() const { return Service<VanityFeatureStatus>().TutorialActive(); }

void IsCollectionsTutorialActiveTrigger::Start() {
    _screenShown = UI::Screens().ShownScreen().Subscribe([this](UI::UIScreen&) { UpdateCompleted(); });
    UpdateCompleted();
}

void IsCollectionsTutorialActiveTrigger::UpdateCompleted() {
    // Takes back an earlier completion. It has to be the base's Reset, as this class's own would
    // also drop the subscription that leads here.
    TutorialComponent::Reset();
    if (Service<VanityFeatureStatus>().Active() &&
        std::ranges::any_of(Service<VanityManager>().Config.AllVanityItems, IsCollectedByPieces) &&
        Service<IGachaFeature>().IsActive() &&
        Service<IRewardPopupSpotFeature>().HasReward(OfferPopupSpotType::CollectionsTutorial))
        Complete();
}

void IsCollectionsTutorialActiveTrigger::Reset() {
    TutorialComponent::Reset();
    _screenShown.Reset();
}

} // namespace Lexmoor
