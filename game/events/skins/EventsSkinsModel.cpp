/*
 * Turns the skin table of the configuration into a default skin and a list of seasons with time
 * windows, and hands the skin to wear to EventSkinManager when it changes. Parse rebuilds both and
 * calls Update at once; afterwards the scheduler keeps calling it. The current skin is searched
 * anew at each request, and only the id handed over last is remembered, so that an unchanged skin
 * isn't fetched again.
 */
#include "game/events/skins/EventsSkinsModel.h"

#include "game/events/skins/EventSkinManager.h"
#include "game/model/config/TableRows.h"
#include "game/model/dates/DateUtils.h"
#include "game/ui/loading/SkeletalLoader.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/scheduler/IUpdateScheduler.h"

#include <set>

namespace Lexmoor {
namespace {

constexpr const char* kTable = "liveops_skin";

// Parse also calls this with an empty row, so every lookup has to cope with a missing key.
EventSkinData SkinOf(const AttrDic& row) {
    const auto figure = [&row](const char* key) { return std::make_shared<SkeletalAssetData>(row[key].AsDic()); };
    return {.Id = row.GetValue("id").ToString(),
            .SplashScreen = row.GetValue("splash_screen").ToString(),
            .Logo = row.GetValue("logo").ToString(),
            .HintBubbleImage = row.GetValue("hint_bubble_image").ToString(),
            .VFXBackgroundTemplateId = row.GetValue("vfx_background").ToString(),
            .VFXFrontTemplateId = row.GetValue("vfx_front").ToString(),
            .SquirrelAssetData = figure("squirrel"),
            .PiggyAssetData = figure("piggy"),
            .FireflyAssetData = figure("firefly"),
            .BingoWidgetAssetData = figure("bingo_widget_cage")};
}

} // namespace

void EventsSkinsModel::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_manager);
    injector.Required(_scheduler);
    injector.Initializer<&EventsSkinsModel::OnDependencyReady>(this);
}

void EventsSkinsModel::OnDependencyReady() { _scheduler->Add(this, 1.f); }

void EventsSkinsModel::Parse(const AttrDic& config) {
    // Stands in when the table has no default row.
    _default = SkinOf({});
    _default.Id = EventSkinData::kDefault;
    _seasons.clear();
    std::set<std::string> ids;
    ForEachRow(kTable, config[kTable].AsDic()[kTable], [this, &ids](const AttrDic& row) {
        const AttrDic rules = row["rules"].AsDic();
        const std::string id = row.GetValue("id").ToString();
        // Ids must be unique because Update tells skins apart by id alone.
        if (!ids.insert(id).second)
            throw InvalidDataException("The skin '" + id + "' stands twice");
        // The default row's time rules are not read: it is worn whenever no season is open.
        if (id == EventSkinData::kDefault)
            _default = SkinOf(row);
        else
            _seasons.push_back(
                {SkinOf(row), StartTimeRule(rules["start_time"].AsDic()), EndTimeRule(rules["end_time"].AsDic())});
    });
    // Forgetting the id makes Update hand the skin over again even if its id is the same, as its
    // pictures may differ in the new configuration.
    _storedSkin.clear();
    Update();
}

const EventSkinData& EventsSkinsModel::CurrentSkinData() const {
    const std::int64_t now = DateUtils::NowServerTimestamp();
    // Table order decides between overlapping windows. A window from 100 to 200 includes 100 but
    // not 200.
    const auto season = std::ranges::find_if(_seasons, [now](const Season& each) { return each.IsActive(now); });
    return season == _seasons.end() ? _default : season->Skin;
}

void EventsSkinsModel::Update() {
    const EventSkinData& skin = CurrentSkinData();
    // The exchange stores the new id and returns the old one, so the comparison is between the
    // skin before and the skin now.
    if (std::exchange(_storedSkin, skin.Id) != skin.Id)
        _manager->DownloadAndStoreDataInDevice(skin);
}

} // namespace Lexmoor
