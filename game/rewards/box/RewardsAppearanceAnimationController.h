#pragma once

// The rewards fly out of the box, one after another, into a grid of two columns. Pieces of cosmetics come first, as
// bars of twice the size.

#include "game/rewards/granting/RewardsAnimationConfig.h"
#include "game/ui/Forward.h"

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"

namespace Lexmoor {

class SimpleResourceWidget;

struct RewardsGrid {
    int Pieces = 0;
    /// Pieces included.
    int Count = 0;
    float EmptyRows = 0;

    /// Column and row. A reward that is alone in its row stands at column 0.5.
    Vector2 CellOf(int index) const;
    /// From the middle of the grid's upper edge.
    Vector2 PositionOf(int index) const;
    float ScaleOf(int index) const;
};

class RewardsAppearanceAnimationController : public Component {
public:
    /// More rows than these scroll.
    float VisibleRows = 6;
    float EmptyRows = 0;

    /// The reward must have been granted: the bars end at what the player has.
    void Initialize(const RewardsAnimationConfig& config, Callback<> onCompleted);
    /// Everything is in its place at once, and `onCompleted` doesn't follow.
    void Skip();
    /// Counts the rewards up to what the second grant has made of them, and adds what only that one has brought.
    void DoubleRewardsView(const ResourcePool& second, Callback<> onCompleted = {});
    /// Presents the next cosmetic whose pieces are complete, then calls `onEnd`. False when there is none.
    bool CheckUnlockPopups(Callback<> onEnd);

    void VisitFields(FieldVisitor& fields) override;

private:
    void OrderRewards(const ResourcePool& pool);
    SimpleResourceWidget& AddWidget(const SimpleResourceWidget& original);
    void SetUpBar(int index, std::int64_t amount);
    void Animate(int index);
    void Place(int index);
    void Reveal(int index);
    void CountPiecesUp(int index);
    Vector3 FinalPosition(int index) const;
    Vector3 StartPosition() const;
    std::string NextRevealSound();
    std::int64_t Owned(int index) const;

    Ref<SimpleResourceWidget> _resourceWidgetTemplate;
    Ref<SimpleResourceWidget> _namedResourceWidgetTemplate;
    Ref<SimpleResourceWidget> _fakeResourceWidgetTemplate;
    Ref<SimpleResourceWidget> _barResourceWidgetTemplate;
    Ref<SceneObject> _startPosition;
    Ref<SceneObject> _widgetsContainer;

    RewardsGrid _grid;
    std::vector<ResourcePool::Entry> _orderedRewards;
    std::vector<Ref<SimpleResourceWidget>> _resourcesWidgets;
    std::vector<Tween> _sequences;
    std::vector<std::string> _revealSoundsIds;
    int _unlockPopupIdx = 0;
};

} // namespace Lexmoor
