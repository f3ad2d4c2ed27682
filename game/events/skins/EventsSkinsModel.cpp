#include "game/events/skins/EventsSkinsModel.h"

#include "game/model/dates/DateUtils.h"
#include "game/ui/loading/SkeletalLoader.h"

#include "framework/content/bundles/AssetBundleManager.h"
#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/scheduler/IUpdateScheduler.h"

namespace Lexmoor {
namespace {

constexpr const char* kTable = "liveops_skin";
constexpr const char* kDefaultSkin = "default";

EventSkinData SkinOf(const AttrDic& row) {
    const auto figure = [&row](const char* key) { return std::make_shared<SkeletalAssetData>(row[key].AsDic()); };
    return {.Id = row.GetValue("id").ToString(),
            .SplashScreen = row.GetValue("splash_screen").ToString(),
            .Logo = row.GetValue("logo").ToString(),
            .HintBubbleImage = row.GetValue("hint_bubble_image").ToString(),
            .BingoWidgetImage = row.GetValue("bingo_widget_image").ToString(),
            .VFXBackgroundTemplateId = row.GetValue("vfx_background").ToString(),
            .VFXFrontTemplateId = row.GetValue("vfx_front").ToString(),
            .SquirrelAssetData = figure("squirrel"),
            .PiggyAssetData = figure("piggy"),
            .FireflyAssetData = figure("firefly")};
}

} // namespace

void EventsSkinsModel::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_bundles);
    injector.Required(_scheduler);
    injector.Initializer<&EventsSkinsModel::OnDependencyReady>(this);
}

void EventsSkinsModel::OnDependencyReady() { _scheduler->Add(this, 1.f); }

void EventsSkinsModel::Parse(const AttrDic& config) {
    _default = SkinOf({});
    _seasons.clear();
    for (const Attr& element : config[kTable].AsDic()[kTable].AsList()) {
        const AttrDic row = element.AsDic(), rules = row["rules"].AsDic();
        if (row.GetValue("id") == kDefaultSkin)
            _default = SkinOf(row);
        else
            _seasons.push_back(
                {SkinOf(row), StartTimeRule(rules["start_time"].AsDic()), EndTimeRule(rules["end_time"].AsDic())});
    }
    _fetchedSkin.clear();
}

const EventSkinData& EventsSkinsModel::CurrentSkinData() const {
    const std::int64_t now = DateUtils::NowServerTimestamp();
    const auto season = std::ranges::find_if(_seasons, [now](const Season& each) { return each.IsActive(now); });
    return season == _seasons.end() ? _default : season->Skin;
}

void EventsSkinsModel::Update() {
    const EventSkinData& skin = CurrentSkinData();
    if (std::exchange(_fetchedSkin, skin.Id) != skin.Id)
        Fetch(skin);
}

void EventsSkinsModel::Fetch(const EventSkinData& skin) const {
    for (const auto& figure : {skin.SquirrelAssetData, skin.PiggyAssetData, skin.FireflyAssetData})
        if (!figure->Json.empty())
            figure->PreDownloadAssets(*_bundles);
    for (const std::string& picture : {skin.SplashScreen, skin.Logo, skin.HintBubbleImage, skin.BingoWidgetImage})
        _bundles->DownloadPngAsyncRequestAndForget(picture);
}

} // namespace Lexmoor
