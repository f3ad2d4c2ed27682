#pragma once

#include "game/collections/EndLevelCollectionIcon.h"
#include "game/collections/bingo/BingoFeature.h"

namespace Lexmoor {

class BingoEndLevelInfoIconController : public EndLevelCollectionIcon {
public:
    void OpenFeaturePopup() override;
    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override;

protected:
    EventFeature& Feature() const override { return *_feature; }
    Routine Play() override;

private:
    void OnBallsAmountUpdate();
    void ShowCage();
    void LoadFullCage();
    Routine CelebrateFullCage();
    void ShowPlay(bool isShown);

    Ref<Image> _cageIcon;
    /// In the icon's place, once the cage is full and this has loaded.
    Ref<SkeletalAnimationController> _fullCage;
    Ref<Image> _ballIcon;
    Ref<SceneObject> _play;
    Ref<SceneObject> _shine;

    BingoFeature* _feature = nullptr;
    /// That the level has brought: none while a bingo waits or is played.
    int _balls = 0;
};

} // namespace Lexmoor
