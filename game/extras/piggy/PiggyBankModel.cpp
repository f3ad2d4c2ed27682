/*
 * Reads the piggy bank's settings from the config table and turns each schedule row into a weekly
 * start and a length. Parse clears the model, then looks for all its keys before it takes over a
 * single value, so the result is either the defaults with Enabled false or a filled model. Check
 * runs last and only writes to the log, so a model with odd amounts stays in use. LastStart works
 * from the weekday and time that each row has kept.
 */
#include "game/extras/piggy/PiggyBankModel.h"

#include "game/model/config/ConfigParser.h"
#include "game/model/dates/DateUtils.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/core/logging/Log.h"

namespace Lexmoor {
namespace {

constexpr std::int64_t kLastSecondOfDay = 86399;
constexpr std::int64_t kSecondsOfWeek = 7 * 86400; // then it comes again

constexpr const char* kKeys[] = {"enabled",
                                 "minimum_level",
                                 "minimum_version",
                                 "fill_word_multiplier",
                                 "fill_max_amount",
                                 "fill_min_purchase_amount",
                                 "store_item_id_new_system",
                                 "schedule",
                                 "auto_popup_min_daily_session",
                                 "auto_popup_cooldown_seconds",
                                 "free_bank_every_emptied_amount"};

void LogFault(const std::string& fault) { Log::e("Piggy Bank config error: " + fault); }

} // namespace

// Values out of range are pulled back and the row is kept. A duration below 0 becomes 0 and one
// above 604800 becomes 604800, so a window cannot reach beyond its own next start.
PiggyBankSchedule::PiggyBankSchedule(const AttrDic& row)
    : StartTime(row.GetValue("start_time").ToLong()),
      Duration(std::clamp<std::int64_t>(row.GetValue("duration").ToLong(), 0, kSecondsOfWeek)) {
    const std::string day = row.GetValue("start_week_day").ToString();
    const auto& days = DateUtils::ConfigDayOfWeeksIds();
    // An unknown day is logged, DayOfWeek keeps its default 0, and the row still counts.
    if (const auto found = days.find(day); found != days.end())
        DayOfWeek = found->second;
    else
        Log::e("ERROR: Invalid day of week in config. Found invalid day: " + day);
    // 86399 is 23:59:59 and passes; 86400 would belong to the next day, so it is logged and
    // replaced by midnight.
    if (StartTime < 0 || StartTime > kLastSecondOfDay) {
        Log::e("ERROR: Invalid start time in config. Found invalid hour: " + std::to_string(StartTime));
        StartTime = 0;
    }
}

DateTime PiggyBankSchedule::LastStart(const DateTime& now) const {
    // A StartTime of 36000 gives 10:00 on that day.
    return DateUtils::GetPreviousDayOfWeekForDate(DayOfWeek, now) + std::chrono::seconds(StartTime);
}

// Starting from defaults keeps Schedules from piling up when the config is parsed again, and
// switches the feature off if the table has gone.
void PiggyBankModel::Parse(const AttrDic& config) {
    *this = {};
    if (!config.ContainsKey("piggy_bank"))
        return;
    const AttrDic globals = ConfigParser::ParseGlobalJson(config["piggy_bank"].AsDic()["globals"]);
    // The first missing key ends the parse, with Enabled still false even if the table says
    // otherwise.
    for (const char* key : kKeys)
        if (!globals.ContainsKey(key))
            return LogFault(std::string("there is no ") + key);

    Enabled = globals.GetValue("enabled").ToBool();
    MinLevel = globals.GetValue("minimum_level").ToInt();
    MinVersion = globals.GetValue("minimum_version").ToString();
    FillWordMultiplier = static_cast<float>(globals.GetValue("fill_word_multiplier").ToDouble());
    FillMaxAmount = ResourcePoolParser::TryParse(globals["fill_max_amount"]);
    FillMinPurchaseAmount = ResourcePoolParser::TryParse(globals["fill_min_purchase_amount"]);
    StoreItemId = globals.GetValue("store_item_id_new_system").ToInt();
    for (const Attr& row : globals["schedule"].AsList())
        Schedules.emplace_back(row.AsDic());
    PopupMinDailySessionToDisplay = globals.GetValue("auto_popup_min_daily_session").ToInt();
    PopupCooldownSeconds = globals.GetValue("auto_popup_cooldown_seconds").ToLong();
    FreeBankEveryEmptiedAmount = globals.GetValue("free_bank_every_emptied_amount").ToInt();
    Check();
}

void PiggyBankModel::Check() const {
    if (FillWordMultiplier <= 0)
        LogFault("invalid word multiplier");
    if (FillMaxAmount.IsEmpty())
        LogFault("invalid maximum content settings");
    if (FillMinPurchaseAmount.IsEmpty())
        LogFault("invalid minimum purchase settings");
    // FreeBankFeatureEnabled needs more than 1, so this value makes no bank free.
    if (FreeBankEveryEmptiedAmount == 1)
        Log::e("Cant have all of the piggies free");
    // A minimum above the maximum could not be reached: 500 needed with room for 300 is logged,
    // while equal amounts pass.
    for (const auto& [name, amount] : FillMinPurchaseAmount)
        if (FillMaxAmount[name] < amount)
            LogFault("invalid resource settings");
}

} // namespace Lexmoor
