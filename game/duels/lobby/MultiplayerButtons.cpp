/*
 * Decides when the duels are offered on the map, on the social page and in the tutorial, and opens
 * their lobby. The map button and the social card both end in `EnterMultiplayerLobby`. Whether the
 * duels are active, whether the player has unlocked them and whether the server can be used are
 * separate questions, which each entrance combines in its own way. The answers are read from the
 * models when needed; only the tutorial condition keeps one, renewed with each screen shown.
 */
#include "game/duels/lobby/MultiplayerButtons.h"

#include "game/contracts/Session.h"
#include "game/duels/lobby/MultiplayerLobbyController.h"
#include "game/duels/lobby/MultiplayerMilestones.h"
#include "game/duels/model/PlayerMultiplayerModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"

namespace Lexmoor {

void MultiplayerButtonController::EnterMultiplayerLobby() { PushAlone(MultiplayerLobbyController::kTemplate); }

bool MultiplayerButtonController::IsGameTypeActive() const { return Service<MultiplayerModel>().Active; }

bool MultiplayerButtonController::IsGameTypeUnlocked() const {
    return Service<PlayerMultiplayerModel>().IsMultiplayerUnlocked();
}

bool MultiplayerButtonController::MustDisplayUnlockAnimation() const {
    return Service<PlayerModel>().MustDisplayMultiPlayerUnlockAnimation;
}

void MultiplayerButtonController::SetMustDisplayUnlockAnimation(bool must) {
    Service<PlayerModel>().MustDisplayMultiPlayerUnlockAnimation = must;
}

bool MultiplayerButtonController::MustDisplayAlertIcon() const {
    // Each condition can hide the icon alone. The server comes into it because the alert invites
    // to a duel that could not be played without one.
    return IsGameTypeActive() && IsGameTypeUnlocked() && Service<PlayerMultiplayerModel>().IsChestActive() &&
           CanUseServer();
}

// The alert depends on the connection, so the button is drawn again when that changes; otherwise
// an icon from before would stay after the connection is lost.
void MultiplayerButtonController::InitImpl() {
    Service<Connectivity::IConnectivityWatcher>().ConnectivityChange().Add(
        Bind(this, [this](Connectivity::ConnectivityStatus) { UpdateVisualState(); }));
}

void MultiplayerButtonController::OnClickImpl() {
    Audio::Play("btn_main");
    EnterMultiplayerLobby();
}

void SocialMultiplayerCardController::SetData(const SocialScreenCardModel& card) {
    BaseSocialCellView::SetData(card);
    const bool isUnlocked = Service<PlayerMultiplayerModel>().IsMultiplayerUnlocked();
    _unlockedContainer->SetActive(isUnlocked);
    _lockedContainer->SetActive(!isUnlocked);
    // Ends here for a locked card, since milestones, glow and button text are set only for an
    // unlocked one. A minimum level of 12 goes into the text as "12".
    if (!isUnlocked)
        return _lockedText->SetLocalizedTextKey(
            LocalizeTextKey("social_screen_multiplayer_min_level_desc")
                .AddParamText(std::to_string(Service<MultiplayerModel>().MinPlayerLevel)));
    _milestones->Show();
    // One answer sets both the glow and the button text, so they cannot contradict each other.
    const bool canCollect = Service<IDuelsCard>().HasMilestoneToCollect();
    SetGlow(canCollect);
    _buttonText->SetTextKey(canCollect ? "social_screen_collect_button" : "duels.play");
}

void SocialMultiplayerCardController::OnButtonClick() {
    Audio::Play("btn_main");
    MultiplayerButtonController::EnterMultiplayerLobby();
}

void SocialMultiplayerCardController::VisitFields(FieldVisitor& fields) {
    BaseSocialCellView::VisitFields(fields);
    fields.Required("milestones", _milestones);
    fields.Required("unlocked", _unlockedContainer);
    fields.Required("locked", _lockedContainer);
    fields.Required("lockedText", _lockedText);
    fields.Required("buttonText", _buttonText);
    fields.Operation<&SocialMultiplayerCardController::OnButtonClick>("OnButtonClick", this);
}

// Has to run before `IsActive` and `HasMilestoneToCollect`, which use both pointers without a
// check.
void MultiplayerEntrances::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_model);
    injector.Required(_player);
}

std::shared_ptr<Template> MultiplayerEntrances::MapWidget() const {
    return Resources::Require<Template>("duels/lobby/map_button");
}

bool MultiplayerEntrances::IsActive() const { return _model->Active; }

// Without a next milestone the pointer is null and the answer is no. Reaching the number is
// enough: for a milestone at 200 trophies a `MaxTrophies` of 200 counts, 199 does not.
bool MultiplayerEntrances::HasMilestoneToCollect() const {
    const MilestoneData* next = _player->GetNextMilestone();
    return next && _player->MaxTrophies >= next->Trophies && _player->IsMultiplayerUnlocked();
}

void IsMultiplayerTutorialComponent::Start() {
    // The subscription is a member, so it ends with this component and the captured `this` stays
    // valid as long as it can be called. Until a screen is shown, `_isOpen` is false and the
    // tutorial waits.
    _screenShown = UI::Screens().ShownScreen().Subscribe([this](UIScreen&) {
        const auto& player = Service<PlayerMultiplayerModel>(); // who has played a friend's challenge needs no lesson
        _isOpen = Service<MultiplayerModel>().Active && player.IsMultiplayerUnlocked() && player.GameCount == 0;
    });
}

// Asks for the server at each call, because the connection can change while one screen stays open;
// `_isOpen` changes only with the screens.
bool IsMultiplayerTutorialComponent::Completed() const { return _isOpen && CanUseServer(); }

void MultiplayerTutorialPopupController::Close() {
    Audio::Play("btn_close");
    PopPopup(*this);
}

void MultiplayerTutorialPopupController::VisitFields(FieldVisitor& fields) {
    fields.Operation<&MultiplayerTutorialPopupController::Close>("Close", this);
}

} // namespace Lexmoor
