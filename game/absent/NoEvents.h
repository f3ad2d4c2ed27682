#pragma once

#include "game/contracts/events/EventSkins.h"
#include "game/contracts/events/Events.h"

namespace Lexmoor {

class NoEvents : public Object, public IEventsModel {
public:
    const EventModel* CurrentEvent(bool) const override { return nullptr; }
};

class DefaultSkinOnly : public Object, public IEventsSkinsModel {
public:
    EventSkinData CurrentSkinData() const override { return DefaultSkinData(); }
    EventSkinData DefaultSkinData() const override;
    std::string RedizSkinId() const override { return {}; }
};

} // namespace Lexmoor
