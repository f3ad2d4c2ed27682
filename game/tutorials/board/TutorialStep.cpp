/*
 * Carries a tutorial step from its start to its end and restores the board afterwards.
 * StartTutorial keeps the board and the callback and hands over to the step's CustomInit.
 * Completion and abandonment share one way of undoing things, but only completion calls back. The
 * running flag lets either be called again without effect.
 */
#include "game/tutorials/board/TutorialStep.h"

#include "game/board/collectibles/ICollectible.h"
#include "game/board/level/BaseBoardController.h"
#include "game/board/tiles/Tile.h"
#include "game/hud/TopBarView.h"
#include "game/tutorials/board/StepParts.h"

#include "framework/core/utils/Unicode.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/animation/Sequence.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/CanvasGroup.h"

namespace Lexmoor {

void TutorialStep::StartTutorial(BaseBoardController& board, Callback<> onCompleted) {
    _boardController = &board;
    _onCompleted = std::move(onCompleted);
    // Set before CustomInit, since a step with nothing to show completes from within it.
    _isRunning = true;
    CustomInit();
}

void TutorialStep::TutorialCompleted() {
    if (!_isRunning)
        return;
    // The board is restored before the callback runs, and the callback is taken out first, so it
    // may start this step anew.
    Abandon();
    std::exchange(_onCompleted, nullptr)();
}

void TutorialStep::Abandon() {
    if (!std::exchange(_isRunning, false))
        return;
    CleanUp();
    _fade.Kill();
    ForceWord("");
    Elements().PutAllBack();
    if (std::exchange(_hidesTopBar, false))
        Board().TopBar().Object().SetActive(true);
    Object().SetActive(false);
}

BaseBoardController& TutorialStep::Board() const { return *_boardController; }

Spotlight& TutorialStep::Elements() const { return *_elementsCanvas; }

void TutorialStep::Show() {
    Object().SetActive(true);
    _background->SetAlpha(0);
    _messageGroup->SetAlpha(0);
    _messageGroup->SetInteractable(false); // a tap that was meant for the board must not close it unread
    Fade(1).OnComplete([this] { _messageGroup->SetInteractable(true); });
}

// One fade at a time: a new one replaces the former, so what should follow must be attached to the
// latest.
Tween TutorialStep::Fade(float alpha) {
    _fade.Kill();
    return _fade = Sequence(this)
                       .Append(Tween::FadeTo(_background, alpha, kFadeTime))
                       .Join(Tween::FadeTo(_messageGroup, alpha, kFadeTime));
}

void TutorialStep::HideTopBar() {
    _hidesTopBar = true;
    Board().TopBar().Object().SetActive(false);
}

void TutorialStep::ForceWord(const std::string& word) { Board().BoardWordOverride = word; }

std::string TutorialStep::WordThrough(const ICollectible* collectible) const {
    const Tile* tile = collectible ? collectible->GetTile() : nullptr;
    // A revealed tile gives no word either, and callers then end the step.
    return tile && tile->IsHidden() ? Board().GetWordFromTile(*tile) : "";
}

void TutorialStep::ShowWord(Locale::LocalizedTextBase& label, const std::string& key, const std::string& word) {
    label.SetLocalizedTextKey(Locale::LocalizeTextKey(key).AddParamText(ToUpper(word)));
}

void TutorialStep::VisitFields(FieldVisitor& fields) {
    fields.Required("background", _background);
    fields.Required("messageGroup", _messageGroup);
    fields.Required("elementsCanvas", _elementsCanvas);
}

} // namespace Lexmoor
