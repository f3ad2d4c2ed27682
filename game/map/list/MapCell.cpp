/*
 * Lays out a stretch of the map as a row of stops and shows it with nodes and a line. `LayOut` is
 * the one source of measures: `GetSizeX` reads lengths from it and `SetData` places nodes by it,
 * so both agree as long as the handlers give the same answers. `SetData` can be called repeatedly
 * on one cell; it takes nodes from pools, one for each kind, and hides what is left over.
 * `PathCreator` draws the line through the same stops and can let it grow.
 */
#include "game/map/list/MapCell.h"

#include "game/map/nodes/NodeLevel.h"
#include "game/map/nodes/WorldNodes.h"
#include "game/model/levels/LevelCollections.h"
#include "game/model/map/LevelRewardModel.h"
#include "game/model/map/MapModel.h"
#include "game/modes/EventModeHandlers.h"
#include "game/rewards/box/RewardsVisuals.h"
#include "game/rewards/granting/LevelRewardProvider.h"
#include "game/ui/effects/UIMeshLine.h"
#include "game/ui/loading/TextureLoadManager.h"

#include "framework/dependency/Service.h"

#include "engine/base/Clock.h"
#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/canvas/Image.h"

namespace Lexmoor {

using PointType = PathPointData::PointType;

// --- Measures --------------------------------------------------------------------------------------------------------

MapCell::Layout MapCell::LayOut(const MapCellData& cell, const EventModeHandlers& handlers) {
    // The sizes depend on the player's progress: the current level has a size of its own, and a
    // pending reward adds a stop. A size taken earlier may be stale once the next level changes.
    const int nextLevel = handlers.LevelProvider->NextLevel();
    const bool showsRewards = handlers.LevelRewardProvider->ShowRewardsInMap();
    Layout layout;
    int level = cell.StartingLevel();
    const auto add = [&](PointType type, float length) {
        // A stop lies in the middle of its length. With a world of 200 and then a level of 100,
        // the centres are at 100 and 250, and the whole length is 300.
        layout.Stops.push_back({type, level, layout.Length + length / 2});
        layout.Length += length;
    };
    for (const PathPointData& point : cell.PathData) {
        if (point.Type == PointType::World) {
            add(point.Type, SizeXWorld);
        } else if (point.Type == PointType::ComingSoon) {
            add(point.Type, SizeXInfinite);
        } else if (point.Type == PointType::Level) {
            add(point.Type, level == nextLevel ? SizeXCurrentLevel : SizeXLevel);
            // Comes before the level is counted up, so the reward carries the number of the level
            // it belongs to.
            if (showsRewards && handlers.LevelRewardProvider->LevelHasRewardPending(level))
                add(PointType::Reward, SizeXLevel);
            ++level;
        }
    }
    return layout;
}

float MapCell::GetSizeX(const MapCellData& cell, const EventModeHandlers& handlers, std::optional<int> upToLevel) {
    const Layout layout = LayOut(cell, handlers);
    // World and reward stops carry level numbers too, hence the check of the type. Without a
    // level, or with one that isn't in this cell, the answer is the whole length.
    for (const Stop& stop : layout.Stops)
        if (stop.Type == PointType::Level && stop.Level == upToLevel)
            return stop.X;
    return layout.Length;
}

NodeState MapCell::GetLevelNodeState(int level, int nextLevel) {
    return level == nextLevel ? NodeState::Playing : level < nextLevel ? NodeState::Completed : NodeState::Blocked;
}

NodeState MapCell::GetWorldNodeState(const MapCellData& cell, int firstLevel, int nextLevel) {
    // With levels from 11 and an `EndLevel` of 20, next level 20 gives Completed, 15 gives Playing
    // and 10 gives Blocked.
    if (nextLevel >= cell.EndLevel())
        return NodeState::Completed;
    return nextLevel >= firstLevel ? NodeState::Playing : NodeState::Blocked;
}

// --- Nodes -----------------------------------------------------------------------------------------------------------

void MapCell::OnCreate() {
    for (const NodePool* pool : {&_levels, &_worlds, &_comingSoon, &_rewards})
        pool->Original->SetActive(false);
}

void MapCell::SetData(std::shared_ptr<const MapCellData> cell, const MapCellContext& context) {
    _cellData = std::move(cell);
    Object().SetName("MapCell " + std::to_string(_cellData->Idx));
    // The nodes are about to show other levels, so lookups by the old ones must go first.
    _levelNodes.clear();
    _worldNode = nullptr;
    _path->Clear();
    _path->SetColors(_kPathColor);
    const auto pools = {&_levels, &_worlds, &_comingSoon, &_rewards};
    for (NodePool* pool : pools)
        pool->Used = 0;

    const auto inCell = [&](Vector3 point) { return context.Transformer.TransformPointInCell(point); };
    const Layout layout = LayOut(*_cellData, context.Handlers);
    for (const Stop& stop : layout.Stops) {
        const PathPointData point{.Type = stop.Type, .Position = {stop.X, LineY, 0}};
        SetUpNode(SpawnNode(stop.Type, inCell(point.Position)), stop, context);
        _path->AddPoint(point, inCell);
    }
    // The line runs on past the cell's own length, by the size of a world, so that it doesn't
    // break off before the next cell.
    if (_cellData->CellExternalData.HasNextCell())
        _path->AddPoint({.Position = {layout.Length + SizeXWorld, LineY, 0}}, inCell);

    // From `Used` on, the nodes are left from a cell with more stops; they stay in the pool for
    // later calls.
    for (const NodePool* pool : pools)
        for (size_t i = pool->Used; i < pool->Nodes.size(); ++i)
            pool->Nodes[i]->SetActive(false);
}

MapCell::NodePool& MapCell::PoolOf(PointType type) {
    return type == PointType::Level        ? _levels
           : type == PointType::World      ? _worlds
           : type == PointType::ComingSoon ? _comingSoon
                                           : _rewards;
}

SceneObject& MapCell::SpawnNode(PointType type, Vector3 position) {
    NodePool& pool = PoolOf(type);
    // After a cell with three levels, one with five reuses three nodes and clones two.
    if (pool.Used == pool.Nodes.size()) {
        SceneObject& made = pool.Original->Clone(pool.Original->Parent());
        made.SetSiblingIndex(_comingSoon.Original->SiblingIndex() + 1); // beneath those before it
        pool.Nodes.emplace_back(&made);
    }
    SceneObject& node = *pool.Nodes[pool.Used++];
    node.GetTransform().SetLocalPosition(position);
    node.SetActive(true);
    return node;
}

void MapCell::SetUpNode(SceneObject& node, const Stop& stop, const MapCellContext& context) {
    const EventModeHandlers& handlers = context.Handlers;
    const int nextLevel = handlers.LevelProvider->NextLevel();
    switch (stop.Type) {
    case PointType::Level:
        // Without data the stop keeps its room and its point on the line, but `GetLevelNode` finds
        // nothing for it.
        if (const auto level = context.Levels.GetLevelBaseData(stop.Level)) {
            NodeLevel& levelNode = *(_levelNodes[stop.Level] = node.Get<NodeLevel>());
            levelNode.SetColors(_kPathColor);
            levelNode.Init(GetLevelNodeState(stop.Level, nextLevel), *level, context.LevelLoader, handlers);
        } else {
            node.SetActive(false); // it would show the level that it showed last
        }
        break;
    case PointType::World:
        _worldNode = node.Get<NodeWorld>();
        _worldNode->Init(GetWorldNodeState(*_cellData, stop.Level, nextLevel), _cellData->NodeImage);
        break;
    case PointType::ComingSoon:
        // This component may be absent, and is set up just where there is a modifier; the one
        // below is used in either case.
        if (auto* comingSoon = node.Get<ComingSoonNodeController>(); comingSoon && handlers.MapModifier)
            comingSoon->Init(handlers, context.ScrollController);
        if (auto* endless = node.Get<NodeInfiniteContent>();
            handlers.MapModifier && handlers.MapModifier->NeedToHideComingSoonText())
            endless->Hide(); // an event's road just ends
        else
            endless->Init(context.LevelLoader, _cellData->StartingLevel(), context.ScrollController);
        break;
    default:
        // `LayOut` adds a reward stop just where one is pending, and the model is used here on the
        // strength of that.
        const std::string box = handlers.LevelRewardProvider->GetRewardModel(stop.Level)->VisualsId;
        Image& picture = *node.Get<Image>();
        picture.SetSprite(nullptr); // the node may have shown another box
        TextureLoadManager::LoadTexture(Service<RewardsAssetManager>().GetRewardBoxClosedIconById(box), picture);
    }
}

NodeLevel* MapCell::GetLevelNode(int level) const {
    const auto found = _levelNodes.find(level);
    return found == _levelNodes.end() ? nullptr : found->second.Get();
}

Vector3 MapCell::GetChangeWorldMarkerPosition() const {
    return _worldNode ? _worldNode->GetTransform().Position() : _path->GetTransform().Position();
}

void MapCell::ForceWorldLock() {
    // Goes through the pooled nodes that are hidden at the moment, too.
    for (const Ref<SceneObject>& node : _worlds.Nodes)
        node->Get<NodeWorld>()->WorldLockState();
}

Routine MapCell::AnimateWorldUnlock() {
    // Waits for the world's animation, but not for the line's growth, which runs on by itself. A
    // cell without a world starts the growth at once.
    if (_worlds.Used > 0)
        co_await _worlds.Nodes[0]->Get<NodeWorld>()->AnimateWorldUnlock();
    _path->PlayGrowthAnim(); // while the player's way into the new world comes into view
}

void MapCell::VisitFields(FieldVisitor& fields) {
    fields.Required("level", _levels.Original);
    fields.Required("world", _worlds.Original);
    fields.Required("comingSoon", _comingSoon.Original);
    fields.Required("reward", _rewards.Original);
    fields.Required("path", _path);
    fields.Field("pathColor", _kPathColor);
}

// --- The line --------------------------------------------------------------------------------------------------------

void PathCreator::SetColors(const Color& pathColor) { _line->SetColor(pathColor); }

void PathCreator::Clear() {
    // A growth that went on would shorten the new line.
    _growth.Stop();
    _line->SetLengthRatio(1);
    _line->Clear();
}

void PathCreator::AddPoint(const PathPointData& data, const std::function<Vector3(Vector3)>& transform) {
    // The type travels in `angle`, from which `CreateFromUiPoint` reads it back.
    LinePoint point{.point = transform(data.Position).XY(),
                    .isNextCurve = data.HasNextCurve,
                    .isPrvCurve = data.HasPrevCurve,
                    .angle = static_cast<float>(data.Type)};
    if (data.HasPrevCurve)
        point.SetPrvCurvePoint(transform(data.PrevCurvePosition).XY());
    if (data.HasNextCurve)
        point.SetNextCurvePoint(transform(data.NextCurvePosition).XY());
    _line->AddPoint(point);
}

PathPointData PathCreator::CreateFromUiPoint(const LinePoint& linePoint) {
    const float lastType = static_cast<float>(PointType::Reward);
    // Rounding turns 0.9999 into type 1, and the clamp turns -3 into 0, so the cast gets a whole
    // number from 0 to `Reward`. The positions stay as the transform left them.
    return {.Type = static_cast<PointType>(std::nearbyint(std::clamp(linePoint.angle, 0.0f, lastType))),
            .Position = linePoint.point,
            .HasPrevCurve = linePoint.isPrvCurve,
            .PrevCurvePosition = linePoint.PrvCurvePoint(),
            .HasNextCurve = linePoint.isNextCurve,
            .NextCurvePosition = linePoint.NextCurvePoint()};
}

void PathCreator::PlayGrowthAnim() {
    _growth.Stop();
    _growth = StartRoutine(Grow());
}

Routine PathCreator::Grow() {
    // It takes one second, so the elapsed time is itself the share. Unscaled time keeps it going
    // while game time is slowed or halted. The last share set in the loop may be, say, 0.98, hence
    // the full length afterwards.
    for (float elapsed = 0; elapsed < 1; elapsed += Clock::Current().UnscaledDeltaTime()) {
        _line->SetLengthRatio(elapsed);
        co_await NextFrame();
    }
    _line->SetLengthRatio(1);
}

void PathCreator::VisitFields(FieldVisitor& fields) {
    fields.Required("line", _line);
    fields.Operation<&PathCreator::PlayGrowthAnim>("PlayGrowthAnim", this);
}

} // namespace Lexmoor
