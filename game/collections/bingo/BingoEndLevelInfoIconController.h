#pragma once

#include "game/collections/EndLevelCollectionIcon.h"
#include "game/collections/bingo/BingoFeature.h"

namespace Lexmoor {

class BingoEndLevelInfoIconController : public EndLevelCollectionIcon {
public:
    void OpenFeaturePopup() override;

    Routine PlayAnimation() override;
    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override;

protected:
    EventFeature& Feature() const override { return *_feature; }

private:
    void OnBallsAmountUpdate();
    void ShowCage();
    void ShowPlay(bool isShown);

    Ref<Image> _cageIcon;
    Ref<Image> _ballIcon;
    Ref<SceneObject> _play;

    BingoFeature* _feature = nullptr;
    /// That lay on the level's board.
    int _balls = 0;
};

} // namespace Lexmoor
