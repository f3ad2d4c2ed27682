#pragma once

// What the cells and nodes of the map know of the list and the page around them.

#include "game/model/Forward.h"

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/base/Routine.h"

namespace Lexmoor {

class EventModeHandlers;
class ILevelBaseDataProvider;
struct MapCellData;

class IMapLevelLoader {
public:
    virtual ~IMapLevelLoader() = default;
    virtual void LoadLevel(int level) = 0;
};

class IMapScrollController {
public:
    virtual ~IMapScrollController() = default;

    /// The player's level came into view, or left it.
    Event<bool> OnLevelVisibilityUpdate;
    /// The nodes were laid out anew.
    Event<> OnRefresh;

    virtual bool IsValidMapLevel(int level) const = 0;
    virtual void CenterOnCurrentLevel() = 0;
    virtual Routine SmoothCenterOnCurrentLevel() = 0;
    virtual void RetrieveDataAndCenterOnCurrentLevel() = 0;
};

/// From the units in which paths are designed to those of a cell.
class IMapCellPointTransformer {
public:
    virtual ~IMapCellPointTransformer() = default;
    virtual Vector3 TransformPointInCell(Vector3 point) const = 0;
    virtual Vector3 TransformPointInPrevCell(Vector3 point) const = 0;
    virtual Vector3 TransformPointInNextCell(Vector3 point) const = 0;
};

/// All that a cell is laid out with.
struct MapCellContext {
    const EventModeHandlers& Handlers;
    IMapLevelLoader& LevelLoader;
    const IMapCellPointTransformer& Transformer;
    IMapScrollController& ScrollController;
    ILevelBaseDataProvider& Levels;
};

} // namespace Lexmoor
