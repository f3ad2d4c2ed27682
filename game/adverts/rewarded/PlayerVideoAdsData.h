#pragma once

#include "game/contracts/adverts/AdsSource.h"
#include "game/model/Sections.h"

#include "framework/dependency/IInjectable.h"

#include "engine/base/Event.h"

#include <map>
#include <string>

namespace Lexmoor {

class WallClock;

/// How many adverts the player was rewarded for today. A day ends at midnight on the device's clock.
class PlayerVideoAdsData : public Object, public IPlayerSection, public Dependency::IInjectable {
public:
    /// The board's button, the shop and the definition booster count together.
    static bool HasSharedCount(AdsSource source);

    /// A place has had an advert more, or may have its adverts again.
    Event<> Changed;

    int Count(AdsSource source);
    void Increase(AdsSource source);
    void Reset(AdsSource source);

    void Parse(const AttrDic& document) override;
    void Serialize(AttrDic& document) const override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    void OnDependencyReady();
    int& CountOf(AdsSource source);
    void CheckRestart();

    WallClock* _clock = nullptr;
    /// "20270131"
    std::string _lastDateId;
    int _playedVideoCount = 0;
    std::map<AdsSource, int> _counts;
};

} // namespace Lexmoor
