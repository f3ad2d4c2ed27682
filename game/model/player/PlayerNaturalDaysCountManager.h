#pragma once

#include "game/model/Sections.h"
#include "game/model/dates/DateUtils.h"

#include "framework/runtime/lifecycle/AppEventListeners.h"

namespace Lexmoor {

/// The support desk's side, where there is one.
class ISupportDeskTags {
public:
    virtual ~ISupportDeskTags() = default;
    virtual void AddCustomerTag(const std::string& tag) = 0;
};

/// Counts the calendar days, after the first, on which the game was loaded.
class PlayerNaturalDaysCountManager : public Object, public IPlayerSection, public AppEvents::IGameWasLoadedListener {
public:
    std::int64_t NaturalDaysPlayed() const { return _naturalDaysPlayed; }

    void Parse(const AttrDic& document) override;
    void Serialize(AttrDic& document) const override;
    int GameWasLoadedPriority() const override { return 0; }
    void OnGameWasLoaded() override;

private:
    std::int64_t _naturalDaysPlayed = 0;
    std::optional<YearMonthDay> _lastLoginDate;
};

} // namespace Lexmoor
