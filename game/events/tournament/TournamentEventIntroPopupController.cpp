/*
 * Plays the announcement of a running tournament and removes itself when the animation is over.
 * OnStart dresses the popup in the event's look and builds one sequence that fades it in, holds it
 * and fades it out, while the label runs in a sequence of its own. A touch can end it early, but
 * not before it has faded in.
 */
#include "game/events/tournament/TournamentEventIntroPopupController.h"

#include "game/events/model/EventsModel.h"
#include "game/model/config/ConfigModel.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/animation/Sequence.h"
#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"

namespace Lexmoor {

void TournamentEventIntroPopupController::OnStart() {
    constexpr float kUsualWait = 2, kDrop = 100;
    const auto event = Service<EventsModel>().RunningEvent<TournamentEventModel>();
    if (!event) // it ended on the way here
        return PopPopup(*this);
    TextureLoadManager::LoadTexture(event->EventBackgroundPlaying, *_background);
    TextureLoadManager::LoadTexture(event->EventBigIcon, *_icon);
    _title->SetTextKey(event->PopupTitleTid);
    auto& title = *Ref(_title->Get<Text>());
    title.SetGradient(event->IntroTitleGradient);
    title.SetUnderlay({.color = event->IntroTitleUnderlayColor, .offset = {0, -4}});

    // A value of zero or less in the configuration means the usual 2 seconds.
    const float wait = Service<ConfigModel>().GetGlobal<float>("tournament_intro_wait");
    // Invisible from the start, because the sequence waits half a second before it fades the group
    // in.
    _group->SetAlpha(0);
    // With the usual wait this takes 4 seconds: 0.5 of waiting, 1 to fade in, 2 to hold and 0.5 to
    // fade out. The background drops in during the first 0.3 seconds of the fade, and skipping is
    // allowed after 1.5.
    _animation = Sequence(this)
                     .SetId("TournamentEventIntroAnimation")
                     .Wait(0.5f)
                     .Call([this] {
                         Audio::Play("sfx_stinger_positive_01");
                         _labelAnimation = LabelAnimation();
                     })
                     .Append(Tween::FadeTo(_group, 1, 1))
                     .Join(Tween::MoveAnchoredYTo(_background, 0, 0.3f).From(kDrop).SetEase(Ease::InCubic))
                     .Call([this] { _allowSkip = true; })
                     .Wait(wait > 0 ? wait : kUsualWait)
                     .Append(Tween::FadeTo(_group, 0, 0.5f))
                     .Call([this] { PopPopup(*this); });
}

Tween TournamentEventIntroPopupController::LabelAnimation() {
    // Hidden for half a second, then it shrinks from three times its size, swells to 1.15 and
    // settles at 1.
    _hasStartedLabel->SetActive(false);
    return Sequence(this)
        .SetId("HasStartedLabelAnimation")
        .Wait(0.5f)
        .Call([this] { _hasStartedLabel->SetActive(true); })
        .Append(Tween::ScaleTo(_hasStartedLabel, 1, 0.3f).From(3).SetEase(Ease::InCubic))
        .Append(Tween::ScaleTo(_hasStartedLabel, 1.15f, 0.3f))
        .Append(Tween::ScaleTo(_hasStartedLabel, 1, 0.3f));
}

void TournamentEventIntroPopupController::Skip() {
    // The flag is used up by the first touch, so a second one can't close the popup twice.
    if (std::exchange(_allowSkip, false))
        CloseScreen();
}

void TournamentEventIntroPopupController::CloseScreen() {
    // Both are stopped before the popup goes. The main sequence would otherwise reach its last
    // step and pop the popup again.
    _labelAnimation.Kill();
    _animation.Kill();
    PopPopup(*this);
}

void TournamentEventIntroPopupController::VisitFields(FieldVisitor& fields) {
    fields.Required("background", _background);
    fields.Required("title", _title);
    fields.Required("group", _group);
    fields.Required("hasStartedLabel", _hasStartedLabel);
    fields.Required("icon", _icon);
    fields.Operation<&TournamentEventIntroPopupController::Skip>("Skip", this);
}

} // namespace Lexmoor
