/*
 * Runs the popup at the end of a duel, from the result to the way out. `Init` borrows parts of the
 * board's top bar, shows the result and starts `CountScores`; when the score bar comes to rest,
 * `Celebrate` sends the trophies flying and brings up the next button. The ways out of the popup
 * go through `Leave`, which gives the borrowed parts back before the popup goes and the level is
 * quit.
 */
#include "game/duels/end/MultiplayerEndLevelPopupController.h"

#include "game/board/level/BaseBoardController.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/contracts/adverts/Adverts.h"
#include "game/contracts/engagement/Engagement.h"
#include "game/contracts/store/Offers.h"
#include "game/duels/friends/FriendlyMatchManager.h"
#include "game/duels/match/MultiplayerGameManager.h"
#include "game/duels/model/MultiplayerModel.h"
#include "game/duels/portraits/Portraits.h"
#include "game/hud/TopBarView.h"
#include "game/modes/EventModeHandlers.h"
#include "game/social/friends/FriendsManager.h"
#include "game/ui/parts/SmallComponents.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/animation/Sequence.h"
#include "engine/audio/Audio.h"
#include "engine/base/Clock.h"
#include "engine/base/Fields.h"
#include "engine/base/Random.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Slider.h"

#include <cmath>
#include <numbers>

namespace Lexmoor {
namespace {

using Manager = MultiplayerGameManager;

// Seconds.
constexpr float kPauseDuration = 1;
// The time for all swings of the bar together, and the longest that counting the scores may take.
constexpr float kAnimationDuration = 1.5f;
constexpr float kAnimationsDelay = 0.1f;
// Keeps low scores from counting too slowly: 5 points would otherwise take 0.3 seconds each.
constexpr float kMaxPointGapChange = 0.15f;
constexpr float kFlightDuration = 0.4f;
constexpr float kFlightPause = 0.1f;
// A little shorter than a whole flight, which takes 0.4 + 0.1 + 0.4 = 0.9 seconds, so the counter
// is bumped just before the trophies land.
constexpr float kFlightsWait = 0.8f;

constexpr float kMiddle = 0.5f;
/// How far the trophies burst apart, in the world.
constexpr float kBlowDistance = 1.8f;
// Limits the clones made for the show alone; the text still gives the full number.
constexpr int kMostFlyingTrophies = 50;

bool IsFriend(const std::string& id) {
    const auto& friends = Service<FriendsManager>();
    return friends.IsCustomFriend(id) || friends.IsFacebookFriend(id);
}

} // namespace

// Built backwards from the resting place: each new first place lies on the other side of the
// middle from the one it precedes. For an end of 0.7 and two more swings, first 0.42 goes in
// front, then 0.57, giving 0.57, 0.42, 0.7. An end of exactly 0.5 counts as the upper side.
std::vector<float> SwingsTo(float end) {
    std::vector<float> swings{end};
    for (int left = Random::Shared().Range(2, 4); left > 0; --left)
        swings.insert(swings.begin(), swings.front() < kMiddle ? Random::Shared().Range(0.55f, 0.6f)
                                                               : Random::Shared().Range(0.4f, 0.45f));
    return swings;
}

void MultiplayerEndLevelPopupController::Init(const MatchInfoPtr& match, BaseBoardController& board) {
    _match = match;
    _board = &board;
    _bottomButtons->SetActive(!match->IsBot());
    // The bot check comes first, so a bot's id is never looked up among the friends.
    _addFriendButton->Parent()->SetActive(!match->IsBot() && !IsFriend(match->OpponentData->Id));
    // Stays hidden until `Celebrate`, and `AllowsBanners` relies on that.
    _nextButton->SetActive(false);
    BorrowTopBar();
    Service<IInterstitialAdsManager>().OnLevelEnded(AdsSource::PushLevelEndMultiplayer);
    ShowResult();
    _trophies->SetText("+" + std::to_string(match->Trophies));
    // A loss or a draw gives 0, which hides the bonus line.
    const int bonus = match->Result == BoardResult::Success ? Service<MultiplayerModel>().WinBonusTrophies : 0;
    _winBonus->Object().SetActive(bonus > 0);
    _winBonus->SetLocalizedTextKey(LocalizeTextKey("duels.win_bonus").AddParamValue(bonus));
    _routines.Start(CountScores());
}

// Moves the dictionary button and the trophy counter under the popup's own bar. That has to happen
// before the real bar is switched off, or they would vanish with it.
void MultiplayerEndLevelPopupController::BorrowTopBar() {
    TopBarView& bar = _board->TopBar();
    _dictionaryButton = bar.DictionaryButton().Get<ParentSwaper>();
    if (_dictionaryButton)
        _dictionaryButton->SwapToParent(&_fakeTopBar->Object());
    bar.GetResourceContainer(ResourceType::MULTI_PLAYER_TROPHIES)->SetActive(true);
    bar.SwapParentForContainer(&_fakeTopBar->Object(), ResourceType::MULTI_PLAYER_TROPHIES);
    bar.Object().SetActive(false); // the rest of it
    // The borrowed parts can be seen but not tapped until `Celebrate` turns this on again.
    _fakeTopBar->SetBlocksRaycasts(false);
}

void MultiplayerEndLevelPopupController::ShowResult() {
    const bool isWin = _match->Result == BoardResult::Success;
    // Whatever is neither success nor failure is shown as a draw, and a draw plays no sound.
    const Visuals& shown = isWin ? _winVisuals : _match->Result == BoardResult::Failure ? _loseVisuals : _drawVisuals;
    for (const Visuals* visuals : {&_winVisuals, &_loseVisuals, &_drawVisuals})
        visuals->PortraitContainer->SetActive(visuals == &shown);
    _bannerImage->SetSprite(shown.BannerSprite);
    _bannerText->SetTextKey(shown.BannerTid);
    _winFxContainer->SetActive(isWin);
    if (isWin)
        Audio::Play("stg_mp_win");
    else if (_match->Result == BoardResult::Failure)
        Audio::Play("stg_mp_lose");

    // A look may come without portraits, as `Visuals::VisitFields` does not require them.
    if (shown.PlayerPortrait)
        shown.PlayerPortrait->Init(_match->PlayerData, kBlack);
    if (shown.OpponentPortrait)
        shown.OpponentPortrait->Init(*_match->OpponentData, kBlack);
}

// Swings the bar and counts the numbers side by side. The bar runs as a sequence of its own, while
// this routine goes on to update the texts frame by frame.
Routine MultiplayerEndLevelPopupController::CountScores() {
    const auto [player, opponent] = static_cast<Manager&>(_board->GameMode()).Scores();
    const int sum = player + opponent;
    // The bar rests at the player's share of all points: 30 against 10 gives 30 / 40 = 0.75.
    // Without any points it rests in the middle, which also avoids dividing by zero.
    const auto swings = SwingsTo(sum < 1 ? kMiddle : static_cast<float>(player) / static_cast<float>(sum));
    _progressBarTiles->SetValue(kMiddle);
    Sequence swinging(this);
    swinging.Wait(kPauseDuration);
    // The swings share the time equally, so three places take 0.5 seconds each.
    for (const float place : swings)
        swinging.Append(Tween::Value([slider = _progressBarTiles] { return slider->Value(); },
                                     [slider = _progressBarTiles](float value) { slider->SetValue(value); }, place,
                                     kAnimationDuration / static_cast<float>(swings.size()))
                            .SetEase(Ease::InOutQuad));
    // The end of the bar's movement leads on, not the end of the counting, which may come earlier.
    swinging.OnComplete([this] { _routines.Start(Celebrate()); });

    const int most = std::max(player, opponent);
    // Seconds per point. A best score of 100 gives 0.015, so counting takes the full 1.5 seconds;
    // a best score of 5 is held to 0.15 and is done after 0.75. The inner `max` guards against a
    // score of 0.
    const float gap = std::min(kMaxPointGapChange, kAnimationDuration / static_cast<float>(std::max(most, 1)));
    const double start = Clock::Current().Time() + kPauseDuration;
    // The count follows the clock and not the frames, so a slow frame skips numbers instead of
    // delaying the end. During the opening pause the difference is negative and is held at 0.
    for (int count = 0;; count = std::max(0, static_cast<int>((Clock::Current().Time() - start) / gap))) {
        // Each side stops at its own score while the higher one counts on.
        _playerScore->SetText(std::to_string(std::min(count, player)));
        _opponentScore->SetText(std::to_string(std::min(count, opponent)));
        if (count >= most)
            break;
        co_await NextFrame();
    }
}

Routine MultiplayerEndLevelPopupController::Celebrate() {
    co_await Seconds(kAnimationsDelay);
    const Image& icon = *_board->TopBar().GetResourceContainer(ResourceType::MULTI_PLAYER_TROPHIES)->Icon;
    // With 120 trophies 50 fly, with 3 just 3, and with 0 none.
    for (int i = 0; i < std::min(_match->Trophies, kMostFlyingTrophies); ++i)
        FlyTrophy(icon);
    co_await Seconds(kFlightsWait);
    _board->TopBar().BumpMultiplayerContainer();
    // From here on `AllowsBanners` says yes, so this has to come before the check for a waiting
    // message below.
    _nextButton->SetActive(true);
    _fakeTopBar->SetBlocksRaycasts(true);
    Service<IInGameNotificationManager>().CheckShowMessage();
}

/// A trophy bursts away from the others, and turns back while it is already on its way.
void MultiplayerEndLevelPopupController::FlyTrophy(const Image& icon) {
    SceneObject& trophy = icon.Object().Clone(_foreground.Get());
    Transform& place = trophy.GetTransform();
    // With both anchors at one point the size does not depend on the parent, and the clone can
    // take the icon's measures.
    place.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    place.SetSize(icon.GetTransform().GetRect().Size());
    const Vector3 start = _trophyIcon->GetTransform().Position(), way = icon.GetTransform().Position() - start;
    place.SetPosition(start);

    const float angle = Random::Shared().Range(0.0f, 2 * std::numbers::pi_v<float>);
    const Vector3 blow = Vector3{std::cos(angle), std::sin(angle)} * kBlowDistance;
    const float back = kFlightDuration + kFlightPause;
    // The three moves are relative and add up: the blow and its opposite cancel out, leaving
    // `way`, the path from the trophy icon to the counter. The last two start together after 0.5
    // seconds, which bends the path.
    Tween::MoveTo(trophy, blow, kFlightDuration).SetRelative().SetEase(Ease::OutQuad);
    Tween::MoveTo(trophy, -blow, kFlightDuration).SetRelative().SetDelay(back).SetEase(Ease::OutQuad);
    Tween::MoveTo(trophy, way, kFlightDuration)
        .SetRelative()
        .SetDelay(back)
        .SetEase(Ease::InSine)
        .OnComplete([trophy = Ref(&trophy)] { trophy->Destroy(); });
    // Grows from 0.3 to 0.7 during the burst, and to full size on the way to the counter.
    Tween::ScaleTo(trophy, 0.7f, kFlightDuration).From(0.3f);
    Tween::ScaleTo(trophy, 1, kFlightDuration).SetDelay(back);
}

// The next button doubles as the sign that the show is over.
bool MultiplayerEndLevelPopupController::AllowsBanners() const { return _nextButton->IsActive(); }

// --- The ways out ----------------------------------------------------------------------------------------------------

void MultiplayerEndLevelPopupController::Leave(Callback<> onExitBoard) {
    // `exchange` returns the old value, so the first call passes and later ones stop here. A
    // second tap cannot quit the level twice.
    if (std::exchange(_isLeaving, true))
        return;
    Audio::Play("btn_close");
    // The borrowed parts go home before the popup is removed, as they still hang under its bar.
    if (_dictionaryButton)
        _dictionaryButton->RestoreParent();
    _board->TopBar().RestoreAllContainersParent();
    _board->TopBar().Object().SetActive(true);
    Service<IOfferManager>().TryTriggerOffer();
    PopPopup(*this);
    BoardSceneController& scene = _board->BoardScene();
    // Added before the level is quit, so that it is in place when the board is left.
    scene.OnExitBoard.Add(std::move(onExitBoard));
    scene.QuitLevel(false, false);
    _board->Handlers().MusicHandler->PlayMapMusic();
}

// Prefers the friend list's record of the opponent and falls back on the match's own data for
// someone who is no friend. The callback captures values and not `this`, since it runs after the
// popup has been popped.
void MultiplayerEndLevelPopupController::Rematch() {
    SocialDataPtr opponent = Service<FriendsManager>().GetFriend(_match->OpponentData->Id);
    if (!opponent)
        opponent = _match->OpponentData;
    Leave([opponent, matchId = _match->MatchId] {
        Service<FriendlyMatchManager>().RematchRequest(opponent, "end_level", matchId);
    });
}

void MultiplayerEndLevelPopupController::AcceptRematch(const MatchInfoPtr& match) {
    Leave([match] { Service<FriendlyMatchManager>().ShowPopupConfirm(match); });
}

void MultiplayerEndLevelPopupController::AddFriend() {
    // Hidden before the request, so the same opponent cannot be added by a second tap.
    _addFriendButton->SetActive(false);
    Service<FriendsManager>().AddNewCustomFriend(_match->OpponentData);
}

void MultiplayerEndLevelPopupController::Visuals::VisitFields(FieldVisitor& fields) {
    fields.Required("portraits", PortraitContainer);
    fields.Field("player", PlayerPortrait);
    fields.Field("opponent", OpponentPortrait);
    fields.Required("banner", BannerSprite);
    fields.Required("key", BannerTid);
}

void MultiplayerEndLevelPopupController::VisitFields(FieldVisitor& fields) {
    fields.Required("playerScore", _playerScore);
    fields.Required("opponentScore", _opponentScore);
    fields.Required("scoreBar", _progressBarTiles);
    fields.Required("fakeTopBar", _fakeTopBar);
    fields.Required("trophies", _trophies);
    fields.Required("winBonus", _winBonus);
    fields.Required("trophyIcon", _trophyIcon);
    fields.Required("foreground", _foreground);
    fields.Required("nextButton", _nextButton);
    fields.Required("win", _winVisuals);
    fields.Required("lose", _loseVisuals);
    fields.Required("draw", _drawVisuals);
    fields.Required("winFx", _winFxContainer);
    fields.Required("bottomButtons", _bottomButtons);
    fields.Required("addFriendButton", _addFriendButton);
    fields.Required("bannerImage", _bannerImage);
    fields.Required("bannerText", _bannerText);
    // `AcceptRematch` is not among the operations: it needs a match and is called from code.
    fields.Operation<&MultiplayerEndLevelPopupController::Exit>("Exit", this);
    fields.Operation<&MultiplayerEndLevelPopupController::Rematch>("Rematch", this);
    fields.Operation<&MultiplayerEndLevelPopupController::AddFriend>("AddFriend", this);
}

} // namespace Lexmoor
