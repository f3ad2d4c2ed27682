#pragma once

#include "framework/ui/events/IGameEventDispatcher.h"

#include "engine/base/Asset.h"

#include <memory>
#include <string>
#include <vector>

namespace Brindle::GameEvent {

/// Stands for a class of events in templates, whose components listen to it.
class GameEventAsset : public DataAsset {
public:
    /// The class, by its name in data assets.
    std::string EventName;

    Event<const IGameEvent&> Raised;

    void VisitFields(FieldVisitor& fields) override;
};

/// The assets that the dispatcher passes events on to.
class GameEventsGroup : public DataAsset {
public:
    std::vector<std::shared_ptr<GameEventAsset>> EventAssets;

    void VisitFields(FieldVisitor& fields) override;
};

} // namespace Brindle::GameEvent
