/*
 * Turns the released map content into rows of a recycling list and follows which world lies under
 * the middle of the screen. One of the Initialize calls has to come before any cells can be taken;
 * OnStart then takes them, or a later RetrieveDataAndUpdate if the handlers arrive after it. From
 * there OnLateUpdate drives everything, looking again only when the content has moved or a check
 * was asked for. A _currentWorldIndex of -1 means that no picture counts as matching, so the next
 * check picks one. While _unlockingWorld is set, resizing doesn't recentre the list and the next
 * level counts as visible.
 */
#include "game/map/list/MapScrollList.h"

#include "game/cosmetics/VanityManager.h"
#include "game/map/campaign/StandardStrategies.h"
#include "game/map/list/MapBackground.h"
#include "game/map/list/MapCell.h"
#include "game/map/menu/PortraitMenuControl.h"
#include "game/map/nodes/NodeLevel.h"
#include "game/map/nodes/NodeUserPortrait.h"
#include "game/map/page/MapWidgets.h"
#include "game/map/page/SagaMapPage.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/levels/LevelManager.h"
#include "game/model/player/PlayerModel.h"
#include "game/modes/EventModeHandlers.h"
#include "game/ui/parts/Scalers.h"
#include "game/ui/parts/SmallComponents.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Service.h"

#include "engine/base/Fields.h"

namespace Lexmoor {
namespace {

/// Paths are designed on the canvas's usual size, turned on its side.
constexpr Vector2 kDesignSize{1920, 1080};
constexpr float kPortraitSeconds = 0.5f;

} // namespace

// --- Data ------------------------------------------------------------------------------------------------------------

void MapScrollList::Initialize(MapModel& mapModel, std::shared_ptr<EventModeHandlers> handlers,
                               LevelManager& levelManager) {
    // The model and the level manager are kept as bare pointers and must outlive the list, while
    // the handlers are shared. The campaign flag limits the cells to CampaignLevelCount.
    _mapModel = &mapModel;
    _handlers = std::move(handlers);
    _levels = &levelManager.Levels;
    _isCampaign = true;
}

// For an event the cells are taken without a limit on levels, and a road won to its end is centred
// on its last level instead of the end of the map.
void MapScrollList::Initialize(MapModel& mapModel, std::shared_ptr<EventModeHandlers> handlers,
                               LevelModelCollection& levels) {
    _mapModel = &mapModel;
    _handlers = std::move(handlers);
    _levels = &levels;
    _isCampaign = false;
}

void MapScrollList::InitializeBackground(std::shared_ptr<Texture> texture) {
    _background->Show(std::move(texture));
    _currentWorldIndex = -1; // it may be the picture of any world
}

void MapScrollList::OnStart() {
    RecyclingList::OnStart();
    _hasStarted = true;
    // Both scale factors come from this size, so it must be known before the background is
    // prepared and before any cell's length is computed.
    _cellSize = Item()->GetTransform().SizeDelta();
    // Noted now, or the first OnLateUpdate would take the difference from 0 for a resize.
    _width = GetTransform().Width();
    _centerButton->Init(*this);
    _background->Prepare(ComputeHeightPercentChange());
    _background->Settled.Add(Bind<&MapScrollList::CheckCurrentWorld>(this)); // the list may have moved on meanwhile
    _lookChanged = Service<VanityManager>().ItemActivated.Subscribe(Bind(this, [this](const VanityItem& item) {
        if (item.Type() != CustomBackground::kType)
            return;
        // CheckCurrentWorld returns early for an unchanged index, so without the -1 a newly chosen
        // background would not show until another world came into view.
        _currentWorldIndex = -1;
        CheckCurrentWorld();
    }));
    RetrieveDataAndUpdate();
    if (_unlockingWorld) // or the new world's picture would flash up before its time
        SetStateForWorldUnlockAnimation();
    else
        CenterOnCurrentLevel();
}

// Does nothing before the start or without handlers, so it may be called early. It takes new cells
// but doesn't centre; callers that need a certain place must do that themselves.
void MapScrollList::RetrieveDataAndUpdate() {
    if (!_hasStarted || !_handlers)
        return;
    const int levelCount = _isCampaign ? CampaignLevelCount() : std::numeric_limits<int>::max();
    _cells =
        ContentReleaseManager::GetAllMapContent(levelCount, *_mapModel, ContentReleaseManager::TypeContent::RELEASED);
    const auto next = ContentReleaseManager::GetNextMapToRelease(levelCount, *_mapModel);
    // With nothing left to release the time lies out of reach, and HasNewWorlds stays false.
    _nextRelease = next ? next->ReleaseDateTimestamp : std::numeric_limits<std::int64_t>::max();
    for (size_t i = 1; i < _cells.size(); ++i) // one that was the last may still lead to the end of the map
        _cells[i - 1]->CellExternalData.NextCellData = _cells[i];
    _handlers->ContentHandler->SetContentNode(_cells);
    // The old index counted in the old cells and might even lie behind the end of the new ones.
    _currentWorldIndex = -1;
    Reset(static_cast<int>(_cells.size()));
    _isDataLoaded = true;
}

void MapScrollList::RetrieveDataAndCenterOnCurrentLevel() {
    RetrieveDataAndUpdate();
    CenterOnCurrentLevel();
}

bool MapScrollList::HasNewWorlds() const { return DateUtils::NowServerTimestamp() >= _nextRelease; }

// Takes the cells anew if a release time has passed; otherwise it only refreshes the rows that
// exist.
void MapScrollList::Refresh() {
    if (!_isDataLoaded)
        return;
    if (HasNewWorlds())
        RetrieveDataAndUpdate();
    else
        RecyclingList::Refresh();
    // Forgetting the world gives a picture that failed another try at the next check.
    if (_background->HasFailed())
        _currentWorldIndex = -1;
    // A known world keeps its picture and only has its grey and its name brought up to date.
    // Without one, the forgotten position makes the next OnLateUpdate look again even if nobody
    // scrolls.
    if (_currentWorldIndex >= 0) {
        _background->SetGrey(!_mapModel->IsLocationUnlocked(*_cells[_currentWorldIndex]));
        ShowWorldName();
    } else {
        _checkedPosition.reset();
    }
    OnRefresh.Raise();
}

// Design units scaled to the item's width: with an item 960 wide the factor is 960 / 1920 = 0.5,
// and a stretch of 55 becomes 27.5.
float MapScrollList::LengthOf(int index) {
    return ComputeWidthPercentChange() * MapCell::GetSizeX(*_cells[index], *_handlers);
}

// The list hands itself over twice, as transformer of points and as scroll controller. The context
// holds nothing but references, so it is cheap to build for each row.
void MapScrollList::Fill(SceneObject& row, int index) {
    row.Get<MapCell>()->SetData(_cells[index], {*_handlers, *_mapPage, *this, *this, *_levels});
}

int MapScrollList::NextLevel() const { return _handlers->LevelProvider->NextLevel(); }

// For calls that make no sense before the cells are taken, and so are worth an error in the log.
// CenterOnCurrentLevel tests the flag itself, as it may well come too early.
bool MapScrollList::HasData() const {
    if (!_isDataLoaded)
        Log::e("Data not loaded");
    return _isDataLoaded;
}

// --- Where things are ------------------------------------------------------------------------------------------------

float MapScrollList::ComputeWidthPercentChange() const { return _cellSize.x / kDesignSize.x; }

float MapScrollList::ComputeHeightPercentChange() const { return _cellSize.y / kDesignSize.y; }

Vector3 MapScrollList::TransformPointInCell(Vector3 point) const {
    return {point.x * ComputeWidthPercentChange(), point.y * ComputeHeightPercentChange(), point.z};
}

Vector3 MapScrollList::TransformPointInPrevCell(Vector3 point) const {
    return TransformPointInCell(point) - Vector3{0, _cellSize.y, 0};
}

Vector3 MapScrollList::TransformPointInNextCell(Vector3 point) const {
    return TransformPointInCell(point) + Vector3{0, _cellSize.y, 0};
}

// A level needs base data, a cell in the model and a released cell here. If the end of the map
// stands at index 5, a level that the model puts into cell 5 gives -1, as does one in cell 6
// behind the list.
int MapScrollList::CellIndexFromLevel(int level) const {
    // The last world may have room for levels to come.
    const int index = _mapModel && _levels->GetLevelBaseData(level) ? _mapModel->GetCellDataIndexForLevel(level) : -1;
    // The end of the map takes the place of the first cell that is not released.
    return index >= 0 && index < std::ssize(_cells) && !_cells[index]->IsComingSoon() ? index : -1;
}

// Rows are reused, so the result should not be kept: after some scrolling it may show another
// world.
MapCell* MapScrollList::GetMapCellViewFromLevelIndex(int level) const {
    const SceneObject* row = RowOf(CellIndexFromLevel(level));
    return row ? row->Get<MapCell>() : nullptr;
}

NodeLevel* MapScrollList::NodeOf(int level) const {
    const MapCell* cell = GetMapCellViewFromLevelIndex(level);
    return cell ? cell->GetLevelNode(level) : nullptr;
}

// At the end of the map it is enough that the last row exists; a level's node must also be within
// what is rendered.
bool MapScrollList::IsLevelVisible(int level) const {
    if (!IsValidMapLevel(level)) // behind the last level the player stands at the end of the map
        return RowOf(Count() - 1);
    const NodeLevel* node = NodeOf(level);
    return node && LXRenderUtils::IsVisibleFrom(node->GetTransform());
}

// --- Centring --------------------------------------------------------------------------------------------------------

void MapScrollList::CenterScrollViewOn(CenterViewType type) {
    if (!HasData())
        return;
    if (type == CenterViewType::OnWorld)
        CenterOnCellWithLevel(NextLevel(), type, false);
    else
        CenterOnCurrentLevel();
}

void MapScrollList::CenterOnCurrentLevel() {
    if (!_isDataLoaded)
        return;
    CenterOnCellWithLevel(NextLevel(), CenterViewType::OnLevel, false);
    SetLevelVisible(true);
}

// Visibility is not reported here; OnLateUpdate notices it as the content moves.
Routine MapScrollList::SmoothCenterOnCurrentLevel() {
    co_await CenterOnCellWithLevel(NextLevel(), CenterViewType::OnLevel, true);
}

Tween MapScrollList::CenterOnCellWithLevel(int level, CenterViewType type, bool smooth) {
    if (_cells.empty())
        return {};
    int index = CellIndexFromLevel(level);
    // The lowered level is also the one whose place in the cell is looked up below.
    if (index < 0 && !_isCampaign) // an event's road that is won to its end
        index = CellIndexFromLevel(--level);
    float inView = 0.5f, inItem = 0.5f;
    if (index < 0) {
        index = Count() - 1;
    } else if (type == CenterViewType::OnWorld) {
        inView = -0.5f;
        inItem = 0;
    } else {
        // Both lengths are in design units, so the scale cancels out: a level 300 along a cell of
        // 1200 gives 0.25.
        inItem = MapCell::GetSizeX(*_cells[index], *_handlers, level) / MapCell::GetSizeX(*_cells[index], *_handlers);
    }
    if (smooth)
        return ScrollTo(index, 1, inView, inItem);
    JumpTo(index, inView, inItem);
    CheckCurrentWorld();
    return {};
}

// --- What is in view -------------------------------------------------------------------------------------------------

void MapScrollList::OnLateUpdate() {
    const PortraitMenuControl& menu = _mapPage->Menu();
    SetPaused(menu.SelectedItemIdentifier() != ItemIdentifier::SagaMap || !menu.IsStableForTutorial());
    RecyclingList::OnLateUpdate();
    // The new width is stored even during an unlocking, so a resize at that time is not made up
    // for later.
    if (const float width = GetTransform().Width(); std::exchange(_width, width) != width && !_unlockingWorld)
        CenterOnCurrentLevel(); // the window was resized
    const Vector2 position = Content()->GetTransform().AnchoredPosition();
    // The order matters: the position is stored only when the list is neither paused nor without
    // data, so a move made during a pause is still noticed afterwards.
    if (IsPaused() || !_isDataLoaded || std::exchange(_checkedPosition, position) == position)
        return;
    if (HasNewWorlds())
        RetrieveDataAndUpdate();
    CheckCurrentWorld();
    SetLevelVisible(_unlockingWorld || IsLevelVisible(NextLevel()));
}

void MapScrollList::SetLevelVisible(bool isVisible) {
    if (std::exchange(_isLevelVisible, isVisible) != isVisible)
        OnLevelVisibilityUpdate.Raise(isVisible);
}

void MapScrollList::CheckCurrentWorld() {
    if (Rows().empty())
        return;
    const float middle = GetTransform().Position().x;
    // Left of the first marker in view lies the world before it.
    int index = std::max(0, Rows().front().index - 1);
    // The last row whose marker is left of the middle wins. With rows 3, 4 and 5 in view and the
    // markers of 3 and 4 passed, the index is 4; with none passed it is 2.
    for (const Row& row : Rows())
        if (row.object->Get<MapCell>()->GetChangeWorldMarkerPosition().x < middle)
            index = row.index;
    if (index == _currentWorldIndex)
        return;
    if (_currentWorldIndex >= 0 && _cells[index]->WorldMapNodeName == _cells[_currentWorldIndex]->WorldMapNodeName) {
        _currentWorldIndex = index;
        ShowWorldName(); // each of a world's cells may be a place of its own
    } else if (!_background->IsBusy()) {
        // While the background is busy the index stays as it was, so the check made on Settled
        // still finds the difference and catches up.
        ChangeWorld(index);
    }
}

void MapScrollList::ChangeWorld(int index) {
    // Must come first, as ShowWorldName reads it.
    _currentWorldIndex = index;
    const MapCellData& world = *_cells[index];
    const std::string chosen = _unlockingWorld ? "" : Service<VanityManager>().ActiveBackground()->Image;
    ShowWorldName();
    _background->ChangeTo(chosen.empty() ? world.BackgroundImageUnlockedPath : chosen,
                          !_mapModel->IsLocationUnlocked(world));
}

/// The end of the map belongs to the last world.
void MapScrollList::ShowWorldName() const {
    const MapCellData& world = *_cells[_currentWorldIndex];
    // At index 0 there is no earlier world to borrow a name from. The lock state is always that of
    // the cell itself, even when the name is its neighbour's.
    const bool isEnd = world.IsComingSoon() && _currentWorldIndex > 0;
    _worldName->SetWorldName(isEnd ? *_cells[_currentWorldIndex - 1] : world, _mapModel->IsLocationUnlocked(world));
}

std::shared_ptr<Texture> MapScrollList::Background() const { return _background->Picture(); }

std::shared_ptr<Texture> MapScrollList::BluredBackground() const { return _background->BlurredPicture(); }

// --- A new world -----------------------------------------------------------------------------------------------------

void MapScrollList::SetStateForWorldUnlockAnimation() {
    // The flag and the default landscape are set before centring, because the jump checks the
    // current world at once and may change the picture. The list stands on the level before the
    // new one, and the new level's portrait is moved there too if both nodes exist.
    const int level = NextLevel();
    _unlockingWorld = true;
    PutOnJourney();
    CenterOnCellWithLevel(level - 1, CenterViewType::OnLevel, false);
    if (const NodeLevel *node = NodeOf(level), *previous = NodeOf(level - 1); node && previous)
        node->GetPortrait().GetTransform().SetPosition(previous->GetTransform().Position());
    if (MapCell* cell = GetMapCellViewFromLevelIndex(level))
        cell->ForceWorldLock();
}

Tween MapScrollList::ScaleDownPlayerPortrait() {
    const NodeLevel* node = NodeOf(NextLevel());
    return node ? node->GetPortrait().ScaleTo(0, kPortraitSeconds) : Tween();
}

Routine MapScrollList::AnimateWorldUnlock() {
    if (MapCell* cell = HasData() ? GetMapCellViewFromLevelIndex(NextLevel()) : nullptr)
        co_await cell->AnimateWorldUnlock();
}

Tween MapScrollList::MoveAndScalePlayerPortrait() {
    // Cleared even when the node is out of view, or resizing and visibility would stay held back.
    _unlockingWorld = false;
    const NodeLevel* node = NodeOf(NextLevel());
    if (!node)
        return {};
    // Ends the stay on the previous level's node, where SetStateForWorldUnlockAnimation had put
    // the portrait.
    node->GetPortrait().GetTransform().SetPosition(node->GetTransform().Position());
    return node->GetPortrait().ScaleTo(1, kPortraitSeconds);
}

/// The landscape that is each world's own: a new world shall be seen.
void MapScrollList::PutOnJourney() {
    VanityManager& vanity = Service<VanityManager>();
    // Changes the player's active background itself; nothing here restores the earlier choice.
    if (std::ranges::count(vanity.Config.EnabledCollectionSections, VanityMenuSection::Background))
        vanity.PlayerData.SetActiveItem(CustomBackground::kType, "background_default");
}

void MapScrollList::VisitFields(FieldVisitor& fields) {
    fields.Required("page", _mapPage);
    fields.Required("background", _background);
    fields.Required("centerButton", _centerButton);
    fields.Required("worldName", _worldName);
    RecyclingList::VisitFields(fields);
}

} // namespace Lexmoor
