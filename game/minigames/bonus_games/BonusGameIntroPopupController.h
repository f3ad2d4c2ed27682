#pragma once

#include "game/minigames/bonus_games/BonusGamePlacement.h"
#include "game/ui/Forward.h"

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Engine {
class RawImage;
}

namespace Lexmoor {

class BoardBackgroundLoader;
class RewardsSkeletalAnimationController;

/// Offers a bonus game. However else it is closed, the game is skipped.
class BonusGameIntroPopupController : public Component {
public:
    static constexpr const char* kTemplate = "BonusGameChoice/BonusGameIntroPopup";

    // One of them is called, when the popup has gone.
    Callback<> PlaySelected;
    Callback<> SkipSelected;

    void Init(const BonusGameFeaturePlacement& placement);
    void Play();
    void Skip();

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<RewardsSkeletalAnimationController> _rewardBox;
    Ref<LocalizedTextBase> _title;
    Ref<LocalizedTextBase> _description;

    bool _isPlaySelected = false;
    Subscription _boxLoaded;
};

/// The landscape of the board beneath the intro, without the board.
class BonusGameIntroPopupBackgroundController : public Component {
public:
    void OnCreate() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void ShowLandscape();

    Ref<RawImage> _background;
    Ref<RawImage> _oldBackground;

    Ref<BoardBackgroundLoader> _loader;
};

} // namespace Lexmoor
