/*
 * Leads one popup through the states of a challenge or a search, and another that tells how a
 * challenge has ended. `Init` stores the match and enters the first state; `SetState` then sets
 * texts, buttons, portrait and close action anew each time. `OnUpdate` runs the countdown and
 * calls `OnStartMatch` at its end. The cancel and decline buttons and the removal of the screen
 * all meet in `RunCloseAction`, which uses up the stored action. The owner sets its callbacks
 * before `Init`, because `SetState` copies one of them into `_closeAction`.
 */
#include "game/duels/friends/FriendlyMatchPopupController.h"

#include "game/duels/model/MultiplayerModel.h"
#include "game/duels/portraits/Portraits.h"
#include "game/ui/parts/ShownName.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizeTextKey.h"

#include "engine/base/Clock.h"
#include "engine/base/Fields.h"

#include <cmath>

namespace Lexmoor {

void FriendlyMatchPopupController::SpawnPopup(Callback<FriendlyMatchPopupController&> onCreated) {
    PushPopup<FriendlyMatchPopupController>(kTemplate, std::move(onCreated));
}

void FriendlyMatchPopupController::OnCreate() {
    // Catches a removal that came by no button, so that the match still gets its answer. After
    // `Dismiss` or an earlier run the action is empty, and this counts on an empty callback being
    // callable.
    Get<UIScreen>()->Remove.Add(Bind(this, [this](UIScreen&) { RunCloseAction(); }));
}

void FriendlyMatchPopupController::Init(MatchInfoPtr match, PopupState state) {
    _match = std::move(match);
    // A screen named "Lobby (2)" gives "Lobby"; without " (" `find` returns `npos` and the whole
    // name stays. With no screen below, the source remains empty.
    if (const UIScreen* below = UI::Screens().TopScreen())
        _openedSource = below->Name().substr(0, below->Name().find(" (")); // without its number
    _roulette->Init();
    _playerPortrait->Init(_match->PlayerData, Service<MultiplayerModel>().PlayerColor);
    // Comes last, since it reads `_match` and works on the roulette prepared above.
    SetState(state);
}

void FriendlyMatchPopupController::SetState(PopupState state) {
    using enum PopupState;
    // Looks at the state being left. A popup opened directly in a countdown leaves the default
    // WAITING, so it does not count as accepted.
    const bool hasAccepted = std::exchange(_state, state) == CONFIRM;
    _timeLeft = 0;
    _blockButton->SetActive(state == CONFIRM);
    SetCancelCallback(Bind<&FriendlyMatchPopupController::RunCloseAction>(this));
    // A copy: a callback that the owner replaces later takes effect only with the next `SetState`.
    // Leaving CONFIRM turns closing from a decline into a cancel.
    _closeAction = state == CONFIRM ? OnDeclineMatch : OnCancelMatch;
    ShowOpponent();

    switch (state) {
    case WAITING:
        SetTitleAndDescription("friendly_match_popup_title", "friendly_match_waiting_desc",
                               {ShownName(_match->OpponentData->Name)});
        SetConfirmationCallback(Bind<&FriendlyMatchPopupController::RunCloseAction>(this), StandardCancelButton);
        break;
    case CONFIRM:
        SetTitleAndDescription("friendly_match_popup_title", "friendly_match_request_desc",
                               {ShownName(_match->OpponentData->Name)});
        SetConfirmationCallback(OnAcceptMatch, "duels.accept");
        SetSecondActionConfirmationCallback(Bind<&FriendlyMatchPopupController::RunCloseAction>(this), "tid_decline");
        break;
    case MATCHMAKING:
        SetTitleAndDescription("matchmaking_popup_title", "matchmaking_looking_desc");
        SetConfirmationCallback(Bind<&FriendlyMatchPopupController::RunCloseAction>(this), StandardCancelButton);
        break;
    case COUNTDOWN:
    case COUNTDOWN_MATCHMAKING:
        _timeLeft = 3;
        ShowCountdown();
        if (hasAccepted) // for one more second: "Cancel" comes up under the finger, which may have tapped twice
            ShowAnswered();
    }
}

// Reads `_state`, so `SetState` stores the new one first. A search spins the roulette over a
// nameless placeholder. When it has found somebody, the roulette goes on until the picture is
// loaded and then settles on it; in the other states it is stopped at once.
void FriendlyMatchPopupController::ShowOpponent() {
    const Color& color = Service<MultiplayerModel>().OpponentColor;
    if (_state == PopupState::MATCHMAKING) {
        SocialData nobody;
        nobody.Name = LocalizeTextKey("multiplayer_no_opponent").Localize();
        _opponentPortrait->Init(nobody, color);
        return _roulette->Launch();
    }
    MultiplayerPortraitController::SpriteLoaded onLoaded;
    if (_state == PopupState::COUNTDOWN_MATCHMAKING)
        onLoaded = Bind(this, [this](const std::shared_ptr<Sprite>& picture) { _roulette->Stabilize(picture); });
    else
        _roulette->Stop();
    _opponentPortrait->Init(*_match->OpponentData, color, onLoaded);
}

void FriendlyMatchPopupController::OnUpdate() {
    if (_timeLeft <= 0)
        return;
    // Keeps the old value to notice a passed second: from 2.01 to 1.99 the rounded-up value drops
    // from 3 to 2 and the text changes, from 1.99 to 1.97 it stays 2.
    const float before = std::exchange(_timeLeft, _timeLeft - Clock::Current().DeltaTime());
    if (_timeLeft <= 0)
        OnStartMatch();
    else if (std::ceil(_timeLeft) < std::ceil(before))
        ShowCountdown();
}

// Rounds up, so 2.4 seconds read "3". It is called only with time left, so "0" does not appear.
void FriendlyMatchPopupController::ShowCountdown() {
    SetTitleAndDescription("friendly_match_popup_title", "friendly_match_popup_countdown",
                           {std::to_string(std::lround(std::ceil(_timeLeft)))});
    SetConfirmationCallback(Bind<&FriendlyMatchPopupController::RunCloseAction>(this), StandardCancelButton);
}

void FriendlyMatchPopupController::ShowAnswered() {
    _closeAction = OnCancelMatch;
    for (const Ref<SceneObject>& row : _buttonRows)
        row->SetActive(false);
    _blockButton->SetActive(false);
}

void FriendlyMatchPopupController::Confirm() {
    if (_state == PopupState::CONFIRM)
        OnAcceptMatch();
    else
        ConfirmationPopupController::Confirm();
}

// The block is the whole answer: `Dismiss` drops the decline that closing would otherwise send
// after it.
void FriendlyMatchPopupController::Block() {
    OnBlockMatch();
    Dismiss();
}

// Empties the action before popping, because the removal of the screen comes back to
// `RunCloseAction`.
void FriendlyMatchPopupController::Dismiss() {
    _closeAction = {};
    _timeLeft = 0;
    PopPopup(*this);
}

// Takes the action out before calling it. If the action itself removes the popup, the `Remove`
// handler finds nothing left, and the owner hears of one cancel, not two. The time is cleared so
// that no match starts after it.
void FriendlyMatchPopupController::RunCloseAction() {
    _timeLeft = 0;
    std::exchange(_closeAction, {})();
}

void FriendlyMatchPopupController::VisitFields(FieldVisitor& fields) {
    ConfirmationPopupController::VisitFields(fields);
    fields.Required("playerPortrait", _playerPortrait);
    fields.Required("opponentPortrait", _opponentPortrait);
    fields.Required("roulette", _roulette);
    fields.Required("blockButton", _blockButton);
    fields.Field("buttonRows", _buttonRows);
    fields.Operation<&FriendlyMatchPopupController::Block>("Block", this);
}

// --- How it ended ----------------------------------------------------------------------------------------------------

std::weak_ptr<void> FriendlyMatchErrorPopupController::SpawnPopup(SocialDataPtr player, PopupState state) {
    // Only the reference count matters, not the char. The creation callback and later the popup
    // hold it, so the returned pointer expires when both are gone.
    const auto life = std::make_shared<char>();
    PushPopup<FriendlyMatchErrorPopupController>(kTemplate,
                                                 [life, player, state](FriendlyMatchErrorPopupController& popup) {
                                                     popup._life = life;
                                                     popup.Init(*player, state);
                                                 });
    return life;
}

void FriendlyMatchErrorPopupController::Init(const SocialData& player, PopupState state) {
    static constexpr Color kFrame{234 / 255.0f, 219 / 255.0f, 194 / 255.0f, 1};
    // Indexed by `PopupState`, so the order must follow the enum: DECLINED is 2 and gives
    // "popup_error_title_opponent_declined". A value past the end makes `at` throw.
    static constexpr std::array kEndings{"busy", "cancelled", "declined", "offline", "away"};
    const std::string ending = kEndings.at(static_cast<size_t>(state));
    _playerPortrait->Init(player, kFrame);
    SetTitleAndDescription("popup_error_title_opponent_" + ending, "popup_error_desc_opponent_" + ending,
                           {ShownName(player.Name)});
    SetConfirmationCallback({});
}

void FriendlyMatchErrorPopupController::VisitFields(FieldVisitor& fields) {
    ConfirmationPopupController::VisitFields(fields);
    fields.Required("playerPortrait", _playerPortrait);
}

} // namespace Lexmoor
