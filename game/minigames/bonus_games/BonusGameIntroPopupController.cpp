/*
 * Runs the intro that offers a bonus game, the landscape behind it and the score panel beside the
 * word search. The intro's buttons only note the choice and close the popup; the callback for that
 * choice runs when the screen is removed. Whoever opens the intro sets PlaySelected and
 * SkipSelected before then. The background takes its pictures from the loader of the board
 * beneath.
 */
#include "game/minigames/bonus_games/BonusGameIntroPopupController.h"

#include "game/board/screen/BoardBackgroundLoader.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/minigames/bonus_games/WordSearchPanel.h"
#include "game/rewards/box/RewardsSkeletalAnimationController.h"
#include "game/ui/popups/Popups.h"

#include "framework/locale/text/LocalizedTextBase.h"
#include "framework/ui/screens/UIScreenManagerExtension.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/RawImage.h"
#include "engine/ui/canvas/Text.h"

namespace Lexmoor {

void BonusGameIntroPopupController::Init(const BonusGameFeaturePlacement& placement) {
    // Only the word search sets its texts; a quiz keeps those that the template brings.
    if (placement.LevelType == LevelType::RIDOZUD) {
        _title->SetTextKey("ridozud_title");
        _description->SetTextKey("ridozud_intructions");
    }
    // Subscribed before the box gets its Init, so that a figure that loads at once isn't missed.
    _boxLoaded = _rewardBox->SkeletalAnimationLoaded.Subscribe([this] { _rewardBox->PlayIdleOnce(); });
    // A figure that is at hand plays at once, and nothing plays before the screen is there.
    Get<UIScreen>()->Shown.Add(
        Bind(this, [this, look = placement.RewardVisualsId](UIScreen&) { _rewardBox->Init(look, false, false); }));
    // One handler for every way out: if the popup goes without a press on Play, the flag is still
    // false and it counts as skipped.
    Get<UIScreen>()->Remove.Add(Bind(this, [this](UIScreen&) { _isPlaySelected ? PlaySelected() : SkipSelected(); }));
}

void BonusGameIntroPopupController::Play() {
    // Set before the popup is closed, because the removal handler reads it to choose the callback.
    _isPlaySelected = true;
    Audio::Play("btn_main");
    PopPopup(*this);
}

void BonusGameIntroPopupController::Skip() {
    Audio::Play("btn_close");
    PopPopup(*this);
}

void BonusGameIntroPopupController::VisitFields(FieldVisitor& fields) {
    fields.Required("rewardBox", _rewardBox);
    fields.Required("title", _title);
    fields.Required("description", _description);
    fields.Operation<&BonusGameIntroPopupController::Play>("Play", this);
    fields.Operation<&BonusGameIntroPopupController::Skip>("Skip", this);
}

// --- Behind the intro ------------------------------------------------------------------------------------------------

void BonusGameIntroPopupBackgroundController::OnCreate() {
    const auto* board = UI::UIScreenManagerExtension::GetStackedComponent<BoardSceneController>(&UI::Screens());
    // Without a board there is no loader. ShowLandscape dereferences it, so it is neither bound
    // nor called in that case.
    if (!board)
        return;
    _loader = &board->BackgroundLoader();
    _loader->BackgroundReady.Add(Bind<&BonusGameIntroPopupBackgroundController::ShowLandscape>(this));
    // The background may have been ready before this subscribed, so it is also shown straight
    // away.
    ShowLandscape();
}

void BonusGameIntroPopupBackgroundController::ShowLandscape() {
    const auto show = [](RawImage& image, std::shared_ptr<Texture> texture) {
        // The texture is tested before it is moved into the image. An image without one is
        // switched off.
        image.SetEnabled(texture != nullptr);
        image.SetTexture(std::move(texture));
    };
    show(*_background, _loader->CurrentBackground());
    show(*_oldBackground, _loader->OldBackground());
    // The old landscape fades from 1 to 0 in half a second, but only over a new one; until that is
    // there, the old one stays.
    if (_background->IsEnabled())
        Tween::FadeTo(_oldBackground, 0, 0.5f).From(1.0f);
}

void BonusGameIntroPopupBackgroundController::VisitFields(FieldVisitor& fields) {
    fields.Required("background", _background);
    fields.Required("oldBackground", _oldBackground);
}

// --- Beside the word search ------------------------------------------------------------------------------------------

void WordSearchPanel::ShowScore(int words) { _count->SetText(std::to_string(words)); }

// ShowScore writes through _count, so these fields must be filled before the first score is shown.
void WordSearchPanel::VisitFields(FieldVisitor& fields) {
    fields.Required("icon", _icon);
    fields.Required("count", _count);
    fields.Required("point", _pointTemplate);
}

} // namespace Lexmoor
