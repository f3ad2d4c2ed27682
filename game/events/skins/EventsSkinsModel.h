#pragma once

#include "game/contracts/events/EventSkins.h"
#include "game/model/Sections.h"
#include "game/model/offers/OfferRules.h"

#include "framework/dependency/IInjectable.h"
#include "framework/runtime/scheduler/IUpdateable.h"

#include <vector>

namespace Brindle::Scheduler {
class IUpdateScheduler;
}

namespace Lexmoor {

class EventSkinManager;

/// The seasons' skins. The first whose window is open is worn, else the default one.
class EventsSkinsModel : public Object,
                         public IConfigSection,
                         public IEventsSkinsModel,
                         public Scheduler::IUpdateable,
                         public Dependency::IInjectable {
public:
    const EventSkinData& CurrentSkinData() const override;
    const EventSkinData& DefaultSkinData() const override { return _default; }

    void Parse(const AttrDic& config) override;
    /// Once a second: hands a new season's skin to the manager, ahead of need.
    void Update() override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    struct Season {
        EventSkinData Skin;
        StartTimeRule Start;
        EndTimeRule End;

        bool IsActive(std::int64_t now) const {
            return Start.GetValidTimestamp() <= now && now < End.GetValidTimestamp();
        }
    };

    void OnDependencyReady();

    EventSkinManager* _manager = nullptr;
    Scheduler::IUpdateScheduler* _scheduler = nullptr;
    EventSkinData _default;
    std::vector<Season> _seasons;
    std::string _storedSkin;
};

} // namespace Lexmoor
