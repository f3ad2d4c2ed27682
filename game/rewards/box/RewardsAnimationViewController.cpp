/*
 * Directs the reward box popup from its title to its closing. Init stores the config and, after a
 * delay, loads the box; once loaded, it drops in and is opened by a tap or by itself. Opening
 * leads to RevealRewards, which hands over to the appearance controller, and OnRewardsShown
 * follows when that is done or skipped. Then comes the button for closing, with an offer to double
 * the rewards where the config allows it. Bonus games and tournaments add a panel and change some
 * steps. _isOpen, _isShown and _isClosed keep taps and timers from repeating a stage.
 */
#include "game/rewards/box/RewardsAnimationViewController.h"

#include "game/rewards/box/DoubleRewardsButtonController.h"
#include "game/rewards/box/RewardBoxPanels.h"
#include "game/rewards/box/RewardsAnimationHelper.h"
#include "game/rewards/box/RewardsAppearanceAnimationController.h"
#include "game/rewards/box/RewardsSkeletalAnimationController.h"
#include "game/rewards/box/RewardsVisuals.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"

namespace Lexmoor {
namespace {

using RewardsAnimationHelper::HideElement;
using RewardsAnimationHelper::ShowElement;
using Self = RewardsAnimationViewController;

constexpr float kInitialDelay = 0.5f;
constexpr float kOpenButtonDelay = 0.5f;
constexpr float kButtonDelay = 0.2f;
// Gives the lid time to open before the first reward comes out.
constexpr float kFlightDelay = 0.5f;
constexpr float kFade = 0.3f;
constexpr float kTournamentBoxScale = 0.5f;

} // namespace

void RewardsAnimationViewController::SpawnPopup(Callback<Self&> onCreated) {
    PushPopup<Self>("RewardsAnimationPopupView", std::move(onCreated));
}

void RewardsAnimationViewController::OnCreate() { _backKey.Take(*this); }

void RewardsAnimationViewController::Init(const RewardsAnimationConfig& config) {
    // The later steps run from timers and events, so they read this copy and not the caller's
    // object.
    _config = config;
    _titleText->SetTextKey(config.TidTitle);
    _descriptionText->SetTextKey(config.TidDescription);
    // These two kinds start without the title part; RevealRewards hides it for the others, and
    // OnRewardsShown brings it back except for a tournament.
    if (config.OpenBoxAutomatically || config.TournamentRankingData)
        _topElements->SetActive(false);
    else
        ShowElement(_descriptionText->Object(), kInitialDelay, kFade);

    Sequence(this).Wait(kInitialDelay).Call([this] { LoadBox(); });
    if (config.BonusGameAnswers) {
        PlayBonusGameAnswers();
    } else if (config.TournamentRankingData) {
        ShowElement(_tournamentExtraInfo->Object(), kInitialDelay, kFade);
        _tournamentExtraInfo->Show(*config.TournamentRankingData);
    }

    // Remembers that the button was set up. OnRewardsShown needs this, because the config is asked
    // again there and must not offer a button that was never given its data.
    _isDoublingReady = config.CanDouble();
    if (_isDoublingReady)
        _buttonDoubleRewards->Init(config);
}

// Runs on its own clock, apart from the loading. With at least one answer the steps take 0.5 s of
// delay, 1 s of answers and a 0.3 s pause, so the open button is called for after 1.8 s, whether
// or not the box has arrived.
void RewardsAnimationViewController::PlayBonusGameAnswers() {
    ShowElement(_bonusGameExtraInfo->Object(), kInitialDelay, kFade);
    Sequence answers(this);
    answers.Wait(kInitialDelay);
    _bonusGameExtraInfo->ShowAnswers(answers, *_config->BonusGameAnswers, _config->BonusReward);
    answers.Wait(0.3f).Call([this] {
        ShowOpenButton();
        _bonusGameExtraInfo->SendCoinsTo(_animationController->GetTransform().Position());
    });
}

void RewardsAnimationViewController::LoadBox() {
    // Subscribed before Init starts the loading, so that the event cannot come too early to be
    // heard.
    _boxLoaded = _animationController->SkeletalAnimationLoaded.Subscribe(Bind<&Self::OnBoxLoaded>(this));
    // Nobody taps in this case: the end of the first idle animation opens the box.
    if (_config->OpenBoxAutomatically)
        _animationController->PlayIdleOneCompleted.Add(Bind<&Self::OnOpenBox>(this));
    _animationController->Init(_config->RewardsVisualsId, _config->OpenBoxAutomatically, _config->ApplyOffset);
    if (_config->TournamentRankingData)
        _animationController->SetScale(kTournamentBoxScale);
}

void RewardsAnimationViewController::OnBoxLoaded() {
    // One load is enough; the handler must not run again for this popup.
    _boxLoaded.Reset();
    if (_isOpen) { // a bonus game's box can be opened while it is still on its way
        _animationController->SetOpened();
        return;
    }
    _animationController->PlayShowUpAnimation();
    // An automatic box needs no button, and for a bonus game PlayBonusGameAnswers shows it after
    // the last answer.
    if (!_config->OpenBoxAutomatically && !_config->BonusGameAnswers)
        ShowOpenButton();
}

void RewardsAnimationViewController::ShowOpenButton() {
    // The bonus game's timer can get here after the box was opened, and must not bring the button
    // back.
    if (_isOpen)
        return;
    _buttonOpenArea->SetActive(true);
    ShowElement(*_buttonOpen, kOpenButtonDelay, kFade);
}

void RewardsAnimationViewController::OnOpenBox() {
    // Sets the flag and tests its former value in one step, so a second tap, or a tap together
    // with the automatic opening, does nothing.
    if (std::exchange(_isOpen, true))
        return;
    Audio::Play("btn_main");
    // A duration of 0 switches the button off at once and also cancels a fade-in that is still
    // waiting.
    HideElement(*_buttonOpen, 0);
    _buttonOpenArea->SetActive(false);
    _animationController->PlayOpenAnimation();
    Sequence(this).Wait(kFlightDelay).Call([this] { RevealRewards(); });
}

void RewardsAnimationViewController::RevealRewards() {
    // A single reward is not worth skipping, so the skip button stays away.
    if (_config->RewardCount() > 1) {
        _buttonSkip->SetActive(true);
        ShowElement(*_buttonSkipText, 0, kFade);
    }
    HideElement(*_topElements, kFade);
    HideElement(_descriptionText->Object(), kFade);
    if (_config->BonusGameAnswers)
        HideElement(_bonusGameExtraInfo->Object(), kFade);
    // Leaves two rows free above the rewards. Initialize copies EmptyRows into its grid, so this
    // has to come before it.
    if (_config->TournamentRankingData)
        _rewardsAppearanceAnimationController->EmptyRows += 2;
    _rewardsAppearanceAnimationController->Initialize(*_config, Bind<&Self::OnRewardsShown>(this));
}

void RewardsAnimationViewController::OnSkip() {
    // The rewards may have finished on their own just before the tap.
    if (_isShown)
        return;
    Audio::Play("btn_main");
    _rewardsAppearanceAnimationController->Skip();
    // Called by hand, because Skip also kills the sequence that would have reported the end.
    OnRewardsShown();
}

// Reached once, either from the end of the animation or from OnSkip.
void RewardsAnimationViewController::OnRewardsShown() {
    _isShown = true;
    HideElement(*_buttonSkipText, kFade);
    _buttonSkip->SetActive(false);
    _titleText->SetTextKey("reward_popup_default_title_rewards");
    if (!_config->TournamentRankingData)
        ShowElement(*_topElements, 0, kFade);
    _animationController->AnimationFinished();

    // Asked again because the answer may have changed since Init.
    if (_isDoublingReady && _config->CanDouble())
        OfferDoubling();
    else
        ShowElement(*_buttonNext, kButtonDelay, kFade);
}

void RewardsAnimationViewController::OfferDoubling() {
    // The button for closing comes later than the offer, by a delay taken from the visuals model.
    ShowElement(*_buttonNext, Service<RewardsVisualsModel>().DelayCloseButtonAppearanceWhenDoubleRewards(), kFade);
    ShowElement(_buttonDoubleRewards->Object(), kButtonDelay, kFade);
    ExchangeButtons();
    _buttonDoubleRewards->VideoFinishedSuccessfully.Add(Bind<&Self::OnDoubled>(this));
    _buttonDoubleRewards->VideoFailed.Add(Bind(this, [this] {
        // After a failed video the player need not wait out that delay: this show replaces the one
        // still pending. A button already visible is left alone, as it would blink otherwise.
        if (!_buttonNext->IsActive())
            ShowElement(*_buttonNext, 0, kFade);
    }));
}

// Swaps world positions, so a second call puts both buttons back; OnDoubled relies on that.
void RewardsAnimationViewController::ExchangeButtons() {
    Transform& next = _buttonNext->GetTransform();
    Transform& doubling = _buttonDoubleRewards->GetTransform();
    const Vector3 place = next.Position();
    next.SetPosition(doubling.Position());
    doubling.SetPosition(place);
}

void RewardsAnimationViewController::OnDoubled() {
    ExchangeButtons();
    HideElement(_buttonDoubleRewards->Object(), 0);
    _rewardsAppearanceAnimationController->DoubleRewardsView(_buttonDoubleRewards->SecondReward());
}

void RewardsAnimationViewController::Close() {
    // CheckUnlockPopups returns true when it has opened a popup, and that popup calls Close again
    // at its end. So the unlocks are shown one after another, and the closing goes on when none is
    // left.
    if (_isClosed || _rewardsAppearanceAnimationController->CheckUnlockPopups(Bind<&Self::Close>(this)))
        return;
    _isClosed = true;
    Audio::Play("btn_close");
    _config->OnClose();
    PopPopup(*this);
}

void RewardsAnimationViewController::VisitFields(FieldVisitor& fields) {
    fields.Required("titleText", _titleText);
    fields.Required("descriptionText", _descriptionText);
    fields.Required("buttonSkipText", _buttonSkipText);
    fields.Required("buttonNext", _buttonNext);
    fields.Required("buttonOpen", _buttonOpen);
    fields.Required("buttonOpenArea", _buttonOpenArea);
    fields.Required("buttonSkip", _buttonSkip);
    fields.Required("topElements", _topElements);
    fields.Required("buttonDoubleRewards", _buttonDoubleRewards);
    fields.Required("animationController", _animationController);
    fields.Required("rewardsAppearanceAnimationController", _rewardsAppearanceAnimationController);
    fields.Required("bonusGameExtraInfo", _bonusGameExtraInfo);
    fields.Required("tournamentExtraInfo", _tournamentExtraInfo);
    fields.Operation<&Self::OnOpenBox>("OnOpenBox", this);
    fields.Operation<&Self::OnSkip>("OnSkip", this);
    fields.Operation<&Self::Close>("Close", this);
}

} // namespace Lexmoor
