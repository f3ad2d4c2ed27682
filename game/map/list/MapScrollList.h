#pragma once

// The map as one long strip of cells, of which only those in view exist. It follows which world is in view, and whether
// the player's level is.

#include "game/map/list/MapInterfaces.h"
#include "game/model/map/MapModel.h"

#include "engine/ui/controls/RecyclingList.h"

namespace Lexmoor {

class CenterButtonController;
class LevelModelCollection;
class MapBackground;
class MapCell;
class MapNameController;
class NodeLevel;
class SagaMapPage;

enum class CenterViewType { OnLevel, OnWorld };

class MapScrollList : public RecyclingList, public IMapScrollController, public IMapCellPointTransformer {
public:
    // The cells themselves change with the next `RetrieveDataAndUpdate`.
    void Initialize(MapModel& mapModel, std::shared_ptr<EventModeHandlers> handlers, LevelManager& levelManager);
    void Initialize(MapModel& mapModel, std::shared_ptr<EventModeHandlers> handlers, LevelModelCollection& levels);
    void InitializeBackground(std::shared_ptr<Texture> texture);

    /// Takes the cells that are released. A list that hasn't started does so when it starts.
    void RetrieveDataAndUpdate();
    void RetrieveDataAndCenterOnCurrentLevel() override;
    bool IsDataLoaded() const { return _isDataLoaded; }
    /// Follows the player's progress.
    void Refresh() override;

    void CenterScrollViewOn(CenterViewType type);
    void CenterOnCurrentLevel() override;
    Routine SmoothCenterOnCurrentLevel() override;
    /// A level outside the map is the middle of its last cell. Only a smooth way gives a tween.
    Tween CenterOnCellWithLevel(int level, CenterViewType type, bool smooth);

    /// -1 for a level outside the list.
    int CellIndexFromLevel(int level) const;
    bool IsValidMapLevel(int level) const override { return CellIndexFromLevel(level) >= 0; }
    /// None unless the level's cell is in view.
    MapCell* GetMapCellViewFromLevelIndex(int level) const;
    bool IsLevelVisible(int level) const;

    // The steps of a world's unlocking. What is out of view is skipped.
    void ExpectWorldUnlock(bool isExpected) { _unlockingWorld = isExpected; }
    void SetStateForWorldUnlockAnimation();
    Tween ScaleDownPlayerPortrait();
    Routine AnimateWorldUnlock();
    Tween MoveAndScalePlayerPortrait();

    std::shared_ptr<Texture> Background() const;
    std::shared_ptr<Texture> BluredBackground() const;

    Vector3 TransformPointInCell(Vector3 point) const override;
    Vector3 TransformPointInPrevCell(Vector3 point) const override;
    Vector3 TransformPointInNextCell(Vector3 point) const override;

    void VisitFields(FieldVisitor& fields) override;
    void OnStart() override;
    void OnLateUpdate() override;

protected:
    float LengthOf(int index) override;
    void Fill(SceneObject& row, int index) override;

private:
    /// The time of one has come since the cells were taken.
    bool HasNewWorlds() const;
    int NextLevel() const;
    NodeLevel* NodeOf(int level) const;
    bool HasData() const;
    float ComputeWidthPercentChange() const;
    float ComputeHeightPercentChange() const;
    void CheckCurrentWorld();
    void ChangeWorld(int index);
    void SetLevelVisible(bool isVisible);
    void ShowWorldName() const;
    static void PutOnJourney();

    Ref<SagaMapPage> _mapPage;
    Ref<MapBackground> _background;
    Ref<CenterButtonController> _centerButton;
    Ref<MapNameController> _worldName;

    Vector2 _cellSize;
    float _width = 0;
    MapModel* _mapModel = nullptr;
    std::shared_ptr<EventModeHandlers> _handlers;
    ILevelBaseDataProvider* _levels = nullptr;
    bool _isCampaign = true;
    MapCells _cells;
    std::int64_t _nextRelease = 0;
    bool _hasStarted = false;
    bool _isDataLoaded = false;
    int _currentWorldIndex = -1;
    bool _unlockingWorld = false;
    bool _isLevelVisible = true;
    /// Where it was when it last looked what is in view; none makes it look again.
    std::optional<Vector2> _checkedPosition;
    Subscription _lookChanged;
};

} // namespace Lexmoor
