/*
 * Declares the board's chest button, a view with no chest state of its own: it asks
 * DelayedChestFeature and redraws. Init has to run first, as the other methods use the board and
 * feature it stores.
 */
#pragma once

#include "game/board/screen/BoardNeighbours.h"
#include "game/features/chest/DelayedChestFeature.h"
#include "game/ui/Forward.h"
#include "game/ui/parts/RewardedVideo.h"

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"

namespace Lexmoor {

class CounterComponent;

/// The chest beside the wheel.
class DelayedChestButtonController : public Component, public IBoardWidget {
public:
    // DelayedChestFeature loads the button by this name when a board asks for its widget.
    static constexpr const char* kTemplate = "DelayedChestButton";

    void Init(BaseBoardController& board) override;
    /// The last level may have ended before the first chest could be explained.
    void OnLevelIntroCompleted() override { ShowTutorial(); }
    void OnTap();

    void VisitFields(FieldVisitor& fields) override;

private:
    void UpdateView();
    // Calls onShown once the icon is loaded or has failed, or at once if it is unchanged.
    void ShowIcon(Callback<> onShown = {});
    void Fly(Tile& from, Callback<> arrive);
    void Invite();
    void StopInviting();
    void OnWordFound(const WordData& word);
    void ShowTutorial();
    void StandIn(UIScreen& popup);
    void AskForVideo();
    void WatchVideo();
    bool Claim(ScreenCallback onCreated, bool ads);

    Ref<Image> _chestIcon;
    Ref<SceneObject> _lock;
    Ref<SceneObject> _videoLock;
    Ref<SceneObject> _claimBanner;
    Ref<SceneObject> _glow;
    Ref<CounterComponent> _counter;
    Ref<SceneObject> _arrow;
    std::shared_ptr<Template> _travelTemplate;

    Ref<BaseBoardController> _board;
    DelayedChestFeature* _feature = nullptr;
    // The icon last asked for, which spares a repeated load.
    std::string _shownIcon;
    Tween _invitation;
    Subscription _videoReady;
    RewardedVideo _video;
};

} // namespace Lexmoor
