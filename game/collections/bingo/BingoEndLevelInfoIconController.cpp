#include "game/collections/bingo/BingoEndLevelInfoIconController.h"

#include "game/contracts/events/EventSkins.h"
#include "game/ui/bars/ProgressBar.h"
#include "game/ui/loading/TextureLoadManager.h"

#include "framework/dependency/Service.h"

#include "engine/ui/canvas/Image.h"

namespace Lexmoor {

using Icon = BingoEndLevelInfoIconController;

void Icon::OnCreate() {
    _feature = &Service<BingoFeature>();
    const BingoLook& look = _feature->Look();
    if (IsPreview())
        return InitPreview(BingoLook::OfCage(look.CageWidgetAssets, 2));

    InitButton();
    _feature->Balls.BallsAmountUpdate.Add(Bind<&Icon::OnBallsAmountUpdate>(this));
    _feature->Schedule.ScheduleFinished.Add(Bind(this, [this] { Object().Destroy(); }));
    TextureLoadManager::LoadTexture(look.BallIconAsset, *_ballIcon);
    ShowCage();
    ShowPlay(false);
    _balls = std::min(_feature->TilesModified, _feature->Balls.BallsAmount());
    _bar->Init(_feature->Balls.BallsAmount() - _balls, _feature->Rules().BallsToStartBingo);
}

void Icon::OnBallsAmountUpdate() {
    if (_feature->Balls.AllBingosCompleted() || !_feature->IsActive())
        return Object().Destroy();
    ShowCage();
    ShowPlay(false);
    _bar->SetValue(_feature->Balls.BallsAmount());
}

void Icon::ShowCage() {
    const std::string& dressed = Service<IEventsSkinsModel>().CurrentSkinData().BingoWidgetImage;
    const bool isDressed = _feature->Balls.CanStartBingo() && !dressed.empty();
    TextureLoadManager::LoadTexture(
        isDressed ? dressed : BingoLook::OfCage(_feature->Look().CageWidgetAssets, _feature->Balls.CageAssetIndex()),
        *_cageIcon);
}

void Icon::ShowPlay(bool isShown) {
    _play->SetActive(isShown);
    _alertIcon->SetActive(isShown);
    _bar->Object().SetActive(!isShown);
}

Routine Icon::PlayAnimation() {
    if (IsPreview()) {
        co_await SlidePreviewIn();
        co_return;
    }
    co_await WaitFor(SlideIn());
    if (_balls > 0) {
        _bar->SetValueAnimated(_feature->Balls.BallsAmount(), {}, kBarSeconds);
        co_await Seconds(kBarSeconds);
    }
    if (!_feature->Balls.IsCageFull())
        co_return;
    ShowPlay(true);
    co_await Tween::ScaleTo(_cageIcon, 1.2f, 0.12f).SetLoops(4, Loop::BackAndForth);
}

void Icon::OpenFeaturePopup() {
    EndLevelCollectionIcon::OpenFeaturePopup();
    ShowPlay(false);
}

void Icon::VisitFields(FieldVisitor& fields) {
    EndLevelCollectionIcon::VisitFields(fields);
    fields.Required("cageIcon", _cageIcon);
    fields.Required("ballIcon", _ballIcon);
    fields.Required("play", _play);
}

} // namespace Lexmoor
