/*
 * Keeps the small displays around the map in step with the game. Some read from the page or menu
 * that they belong to, others ask the services about the player's progress and the daily
 * challenges. The button back to the current level follows a signal of the scroll controller,
 * while the labels are written when the map or their screen is shown. The alert icon and the
 * challenge label share the helpers below, so they agree on when the grammar challenge is
 * unlocked.
 */
#include "game/map/page/MapWidgets.h"

#include "game/contracts/events/Events.h"
#include "game/map/campaign/StandardStrategies.h"
#include "game/map/menu/PortraitMenuControl.h"
#include "game/map/page/SagaMapPage.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/map/MapModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/rewards/achievements/IAchievementsModel.h"
#include "game/rewards/screen/AchievementsEntries.h"
#include "game/tracking/TrackingManager.h"
#include "game/ui/parts/Scalers.h"
#include "game/ui/parts/SmallComponents.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"
#include "framework/ui/screens/Screens.h"
#include "framework/ui/screens/UIScreen.h"
#include "framework/ui/screens/UIScreenManagerExtension.h"

#include "engine/base/Fields.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/RawImage.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/layout/LinearLayout.h"

namespace Lexmoor {
namespace {

bool IsDailyGrammarUnlocked() {
    // The feature may be unbound, which counts as locked.
    const auto* grammar = FindService<IDailyGrammar>();
    return grammar && grammar->IsDailyUnlocked();
}

bool IsDailyPuzzleWaiting() {
    const IDailyPuzzle& puzzle = Service<IDailyPuzzle>();
    // Goes by the player's local date, so a finished puzzle stops counting when the local day
    // changes.
    return puzzle.IsDailyPuzzleUnlocked() && !puzzle.IsDailyPuzzleFinished(DateUtils::DateId(DateUtils::NowLocal()));
}

// Rewards don't count while the achievements are closed.
bool IsGoalWaiting() { return Service<IAchievementsFeatureStatus>().IsOpen() && RewardsToClaim() > 0; }

} // namespace

void CenterButtonController::Init(IMapScrollController& scrollController) {
    _scrollController = &scrollController;
    // Removing first keeps one handler when Init runs again on the same controller.
    scrollController.OnLevelVisibilityUpdate.Remove(Bind<&CenterButtonController::OnLevelVisibilityUpdate>(this));
    scrollController.OnLevelVisibilityUpdate.Add(Bind<&CenterButtonController::OnLevelVisibilityUpdate>(this));
    _isLevelVisible = true;
}

void CenterButtonController::OnLevelVisibilityUpdate(bool isVisible) {
    // Stores the new value and compares the old one with it. Repeated signals end here, so that
    // one scroll away is tracked once and a running fade isn't started over.
    if (std::exchange(_isLevelVisible, isVisible) == isVisible)
        return;
    if (!isVisible)
        Service<TrackingManager>().SagaMapScrolled();
    // Takes effect at once and not at the end of the fade, so a button that is fading out no
    // longer catches taps meant for the map.
    _group->SetBlocksRaycasts(!isVisible);
    // Two fades at a time would pull the group's alpha in opposite directions.
    _fade.Kill();
    _fade =
        Tween::FadeTo(_group, isVisible ? 0 : 1, InOutAnimDuration).SetId(isVisible ? "CanvasFadeOut" : "CanvasFadeIn");
}

void CenterButtonController::VisitFields(FieldVisitor& fields) {
    fields.Required("group", _group);
    fields.Operation<&CenterButtonController::Center>("Center", this);
}

void MapNameController::SetWorldName(const MapCellData& cellData, bool unlocked) {
    _label->SetTextKey(unlocked ? cellData.NameTid : "unknown_world");
}

void MapNameController::VisitFields(FieldVisitor& fields) { fields.Required("label", _label); }

void NextLevelLabel::OnMapShown() {
    // Has to lie somewhere under a SagaMapPage. An empty text means that there is no next level to
    // name, and hides the label.
    const std::string next = Object().GetInParents<SagaMapPage>()->NextLevelText();
    _label->SetLocalizedTextKey(Locale::LocalizeTextKey("campaign_language_level").AddParamText(next));
    Object().SetActive(!next.empty());
}

void NextLevelLabel::VisitFields(FieldVisitor& fields) { fields.Required("label", _label); }

void MainBackgroundReference::OnStart() {
    const std::string parent = Object().Parent() ? Object().Parent()->Name() : "";
    // The topmost: an event's map has its own landscape.
    const auto* menu = UI::UIScreenManagerExtension::GetStackedComponent<PortraitMenuControl>(&UI::Screens());
    // Without a menu the image keeps the texture it has.
    if (!menu)
        return Log::e("Failed to find menu for background on " + parent);
    const auto picture = menu->GetSagaMap().CurrentBluredBackground();
    if (!picture)
        Log::e("CurrentBluredBackground not set while on " + parent);
    Get<RawImage>()->SetTexture(picture);
}

bool SagaMapAlertController::MustDisplayAlertIcon() const {
    const auto* menu = Object().GetInParents<PortraitMenuControl>(); // none on a board's button
    // The icon draws the player to the map, so it is left out where the map is the selected page.
    if (menu && menu->SelectedItemIdentifier() == ItemIdentifier::SagaMap)
        return false;
    const PlayerModel& player = Service<PlayerModel>();
    // Each of the three reasons counts until its own flag says that it was shown. The unlock check
    // has to stay ahead of Service<IDailyGrammar>(), because it is false where that feature is
    // unbound.
    return (!player.ShowedDailyGrammarAlert && IsDailyGrammarUnlocked() &&
            !Service<IDailyGrammar>().WasPlayedToday()) ||
           (!player.ShowedDailyPuzzleAlert && IsDailyPuzzleWaiting()) ||
           (!player.ShowedAchievementsAlert && IsGoalWaiting());
}

void DailyChallengeLabelComponent::OnCreate() {
    // Written anew at every showing, since a challenge may have been unlocked in the meantime.
    if (auto* screen = Object().GetInParents<UI::UIScreen>())
        screen->Shown.Add(Bind(this, [this](UI::UIScreen&) { Refresh(); }));
    if (_buttons)
        _buttons->SetSpacing(LXRenderUtils::IsTablet() ? _buttonsSpacingTablet : _buttonsSpacingPhone);
}

void DailyChallengeLabelComponent::Refresh() {
    // Adds two truth values, so the sum is 0, 1 or 2. With the puzzle unlocked and the grammar
    // unbound it is 1, which picks the single text; 2 picks the multiple one, and 0 switches the
    // text off.
    const int challenges = Service<IDailyPuzzle>().IsDailyPuzzleUnlocked() + IsDailyGrammarUnlocked();
    Get<Text>()->SetEnabled(challenges > 0);
    if (challenges > 0)
        Get<Locale::LocalizedTextBase>()->SetTextKey(challenges > 1 ? _multipleChallengeTID : _singleChallengeTID);
}

void DailyChallengeLabelComponent::VisitFields(FieldVisitor& fields) {
    fields.Required("singleChallengeKey", _singleChallengeTID);
    fields.Required("multipleChallengeKey", _multipleChallengeTID);
    fields.Field("buttons", _buttons);
    fields.Field("spacingPhone", _buttonsSpacingPhone);
    fields.Field("spacingTablet", _buttonsSpacingTablet);
}

} // namespace Lexmoor
