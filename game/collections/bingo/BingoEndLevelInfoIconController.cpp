/*
 * Shows bingo progress at the end of a level: a cage picture with a bar that fills with balls, or
 * a full cage with a play marker. OnCreate either sets up a preview and stops there, or subscribes
 * to ball and schedule events and works out where the bar starts. Play relies on that start value
 * to animate the bar, or celebrates when the cage is full. Later ball updates refresh the same
 * widgets or remove the icon.
 */
#include "game/collections/bingo/BingoEndLevelInfoIconController.h"

#include "game/contracts/Session.h"
#include "game/contracts/events/EventSkins.h"
#include "game/ui/bars/ProgressBar.h"
#include "game/ui/loading/SkeletalAnimationController.h"
#include "game/ui/loading/SkeletalLoader.h"
#include "game/ui/loading/TextureLoadManager.h"

#include "framework/dependency/Service.h"

#include "engine/ui/canvas/Image.h"

namespace Lexmoor {

namespace {
constexpr const char* kFullClip = "full";
}

void BingoEndLevelInfoIconController::OnCreate() {
    // Comes before the rest because Feature() dereferences this pointer.
    _feature = &Bingo();
    const BingoLook& look = _feature->Look();
    if (IsPreview())
        return InitPreview(IsSessionOffline() ? look.BallIconAsset : BingoLook::OfFullCage(look.CageWidgetAssets));

    InitButton();
    _feature->Balls.BallsAmountUpdate.Add(Bind<&BingoEndLevelInfoIconController::OnBallsAmountUpdate>(this));
    _feature->Schedule.ScheduleFinished.Add(Bind(this, [this] { Object().Destroy(); }));
    TextureLoadManager::LoadTexture(look.BallIconAsset, *_ballIcon);
    ShowCage();
    ShowPlay(false);
    if (_feature->Balls.IsCageFull())
        LoadFullCage();
    // The bar starts where it stood before the level: with 12 balls in the cage and 5 tiles
    // modified it starts at 7, and Play runs it up to 12. The minimum keeps the start from falling
    // below zero, as with 3 balls and 5 tiles.
    if (!_feature->Balls.CanStartBingo())
        _balls = std::min(_feature->TilesModified, _feature->Balls.BallsAmount());
    _bar->Init(_feature->Balls.BallsAmount() - _balls, _feature->Rules().BallsToStartBingo);
}

void BingoEndLevelInfoIconController::OnBallsAmountUpdate() {
    if (_feature->Balls.AllBingosCompleted() || !_feature->IsActive())
        return Object().Destroy();
    ShowCage();
    ShowPlay(false);
    _bar->SetValue(_feature->Balls.BallsAmount());
}

void BingoEndLevelInfoIconController::LoadFullCage() {
    const auto& skins = Service<IEventsSkinsModel>();
    const SkeletalAssetData& usual = *skins.DefaultSkinData().BingoWidgetAssetData;
    const SkeletalAssetData& dressed = *skins.CurrentSkinData().BingoWidgetAssetData;
    const SkeletalAssetData& chosen = dressed.Textures.empty() ? usual : dressed;
    if (!chosen.Textures.empty())
        _fullCage->Get<SkeletalLoader>()->LoadAsset(chosen, usual);
    _fullCage->SetOnSkeletalAnimationReady(Bind<&BingoEndLevelInfoIconController::ShowCage>(this));
}

void BingoEndLevelInfoIconController::ShowCage() {
    const bool isFull = _feature->Balls.IsCageFull() && _fullCage->IsSkeletalAnimationReady();
    _fullCage->Object().SetActive(isFull);
    _cageIcon->Object().SetActive(!isFull);
    // The still picture is kept up to date even while the animated cage hides it.
    TextureLoadManager::LoadTexture(
        BingoLook::OfCage(_feature->Look().CageWidgetAssets, _feature->Balls.CageAssetIndex()), *_cageIcon);
}

void BingoEndLevelInfoIconController::ShowPlay(bool isShown) {
    _play->SetActive(isShown);
    _alertIcon->SetActive(isShown);
    _shine->SetActive(isShown);
    _bar->Object().SetActive(!isShown);
}

Routine BingoEndLevelInfoIconController::Play() {
    if (IsPreview()) {
        co_await SlidePreviewIn();
        co_return;
    }
    if (_feature->Balls.IsCageFull()) {
        co_await CelebrateFullCage();
        co_return;
    }
    co_await WaitFor(SlideIn());
    if (_balls > 0) {
        _bar->SetValueAnimated(_feature->Balls.BallsAmount(), {}, kBarSeconds);
        // Waits as long as the bar moves, so that Play doesn't end in the middle of it.
        co_await Seconds(kBarSeconds);
    }
}

/// The popup goes on before the cage has come to rest.
Routine BingoEndLevelInfoIconController::CelebrateFullCage() {
    _bar->SetValue(_feature->Balls.BallsAmount());
    _bar->SetBarLocalizedText("bingo_widget_full_txt");
    const float seconds = _fullCage->GetAnimationDuration(kFullClip);
    _sequence = SlideIn()
                    .Call([this] { _fullCage->Play("[BingoWidget]SkeletalFullAnimation").DoAnimation(kFullClip); })
                    .Wait(seconds)
                    .Call([this] {
                        _fullCage->StopAnimation();
                        ShowPlay(true);
                    });
    // With a clip of 2 seconds the routine ends 1 second after the slide time, while the sequence
    // goes on and brings up the play marker by itself.
    co_await Seconds(kSlideSeconds + seconds / 2);
}

void BingoEndLevelInfoIconController::OpenFeaturePopup() {
    EndLevelCollectionIcon::OpenFeaturePopup();
    _bar->SetValue(_feature->Balls.BallsAmount());
    ShowPlay(false);
}

void BingoEndLevelInfoIconController::VisitFields(FieldVisitor& fields) {
    // The bar and the alert icon aren't declared in this class, so they aren't listed below.
    EndLevelCollectionIcon::VisitFields(fields);
    fields.Required("cageIcon", _cageIcon);
    fields.Required("ballIcon", _ballIcon);
    fields.Required("play", _play);
    fields.Required("fullCage", _fullCage);
    fields.Required("shine", _shine);
}

} // namespace Lexmoor
