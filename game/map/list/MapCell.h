#pragma once

// One world of the map: its nodes along a line. Cells are reused, and so are the nodes of each.

#include "game/map/list/MapInterfaces.h"
#include "game/model/map/PathData.h"
#include "game/modes/LevelStrategies.h"

#include "engine/scene/Component.h"

#include <map>

namespace Lexmoor {

class NodeLevel;
class NodeWorld;
class UIMeshLine;
struct LinePoint;

/// Draws a cell's path.
class PathCreator : public Component {
public:
    void SetColors(const Color& pathColor);
    void Clear();
    void AddPoint(const PathPointData& data, const std::function<Vector3(Vector3)>& transform);
    /// From nothing to its full length, in a second.
    void PlayGrowthAnim();

    /// A line's points carry their type as their angle.
    static PathPointData CreateFromUiPoint(const LinePoint& linePoint);

    void VisitFields(FieldVisitor& fields) override;

private:
    Routine Grow();

    Ref<UIMeshLine> _line;
    RoutineHandle _growth;
};

class MapCell : public Component {
public:
    // In design units.
    static constexpr float LineY = -180;
    static constexpr float SizeXLevel = 35;
    static constexpr float SizeXCurrentLevel = 55;
    static constexpr float SizeXWorld = 55;
    static constexpr float SizeXInfinite = 125;

    /// Where a node stands along its cell.
    struct Stop {
        PathPointData::PointType Type;
        /// The node's level, the reward's, or the first one behind the node.
        int Level;
        float X;
    };
    struct Layout {
        std::vector<Stop> Stops;
        float Length = 0;
    };
    static Layout LayOut(const MapCellData& cell, const EventModeHandlers& handlers);
    /// The cell's length, or the way to the centre of one of its levels.
    static float GetSizeX(const MapCellData& cell, const EventModeHandlers& handlers,
                          std::optional<int> upToLevel = {});
    static NodeState GetLevelNodeState(int level, int nextLevel);
    static NodeState GetWorldNodeState(const MapCellData& cell, int firstLevel, int nextLevel);

    void SetData(std::shared_ptr<const MapCellData> cell, const MapCellContext& context);
    const MapCellData& CellData() const { return *_cellData; }

    /// None for a level of another cell.
    NodeLevel* GetLevelNode(int level) const;
    /// Once this place has passed the middle of the screen, the map is in this world.
    Vector3 GetChangeWorldMarkerPosition() const;
    void ForceWorldLock();
    Routine AnimateWorldUnlock();

    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override;

private:
    /// The copies of one original, of which the first ones are in use.
    struct NodePool {
        Ref<SceneObject> Original;
        std::vector<Ref<SceneObject>> Nodes;
        size_t Used = 0;
    };

    NodePool& PoolOf(PathPointData::PointType type);
    SceneObject& SpawnNode(PathPointData::PointType type, Vector3 position);
    void SetUpNode(SceneObject& node, const Stop& stop, const MapCellContext& context);

    NodePool _levels, _worlds, _comingSoon, _rewards;
    Ref<PathCreator> _path;
    Color _kPathColor = kWhite;

    std::shared_ptr<const MapCellData> _cellData;
    std::map<int, Ref<NodeLevel>> _levelNodes;
    Ref<NodeWorld> _worldNode;
};

} // namespace Lexmoor
