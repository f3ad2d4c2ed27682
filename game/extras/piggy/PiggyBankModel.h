#pragma once

// The table "piggy_bank": what the bank holds, what opens it, and when.

#include "game/model/Sections.h"
#include "game/model/resources/ResourcePool.h"

#include "framework/core/utils/DateTime.h"

#include <vector>

namespace Lexmoor {

/// Once a week, by the device's clock.
struct PiggyBankSchedule {
    int DayOfWeek = 0;
    std::int64_t StartTime = 0; // seconds after midnight
    std::int64_t Duration = 0;  // seconds

    explicit PiggyBankSchedule(const AttrDic& row);

    /// The latest one on or before today's weekday; it may still be to come today.
    DateTime LastStart(const DateTime& now) const;
};

class PiggyBankModel : public Object, public IConfigSection {
public:
    bool Enabled = false;
    int MinLevel = 0;
    std::string MinVersion;
    /// Names the bank's resources.
    ResourcePool FillMaxAmount;
    ResourcePool FillMinPurchaseAmount;
    float FillWordMultiplier = 0;
    int StoreItemId = 0;
    std::vector<PiggyBankSchedule> Schedules;
    /// From this session of the day on the popup may open by itself.
    int PopupMinDailySessionToDisplay = 0;
    std::int64_t PopupCooldownSeconds = 0;
    /// With 5 every fifth emptying is free; with 1 or less none.
    int FreeBankEveryEmptiedAmount = 0;

    bool FreeBankFeatureEnabled() const { return FreeBankEveryEmptiedAmount > 1; }

    /// Without the table, or one of its keys, the feature is off.
    void Parse(const AttrDic& config) override;

private:
    void Check() const;
};

} // namespace Lexmoor
