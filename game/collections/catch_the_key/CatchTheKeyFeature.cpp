/*
 * Runs a timed event in which keys lie on the tiles of new levels and are counted towards a prize.
 * The table gives the events, and the history of starts together with an event's duration decides
 * whether a run is on; most other answers, such as the points, follow from that. While a run is
 * on, a new board gets its key as it is made. Without one the board is remembered, so that the
 * start popup can begin a run and put the first key there afterwards. A regular update notices
 * when a run has ended.
 */
#include "game/collections/catch_the_key/CatchTheKeyFeature.h"

#include "game/board/level/BaseBoardController.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/board/tiles/Tile.h"
#include "game/collections/catch_the_key/CatchTheKeyScreens.h"
#include "game/model/config/TableRows.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/levels/LevelModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/tracking/TrackingManager.h"
#include "game/ui/parts/ColorParser.h"
#include "game/ui/popups/Popups.h"

#include "framework/content/bundles/AssetBundleManager.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/core/logging/Log.h"
#include "framework/core/utils/Format.h"
#include "framework/core/utils/IReadFollower.h"
#include "framework/core/utils/SeededRandom.h"
#include "framework/core/utils/Unicode.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/runtime/scheduler/IUpdateScheduler.h"

namespace Lexmoor {
namespace {

constexpr float kUpdateInterval = 1;

std::int64_t Now() { return DateUtils::NowLocalTimestamp(); }

std::string TextOf(const AttrDic& row, const char* key) { return row.GetValue(key).ToString(); }

// SetConfig downloads these and CanStart waits for them. Both must use the same list, or an event
// could wait for a picture that was never requested.
std::array<std::string, 4> PicturesOf(const CatchTheKeyEventModel& event) {
    return {event.BackgroundId, event.Skin.ObjectVisual, event.Skin.StartPopupBg, event.Skin.StartPopupImage};
}

} // namespace

void CatchTheKeyFeature::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_assets);
    injector.Required(_scheduler);
    Feature::InjectMembers(injector);
}

void CatchTheKeyFeature::SetConfig(const AttrDic& featureConfig, const AttrDic& globals) {
    LogMissingKeys(ConfigTableName(), featureConfig, {"schedule", "skins"});
    LogMissingKeys(ConfigTableName() + "/globals", globals, {"ignored_symbols"});
    _ignoredSymbols.clear();
    for (const std::string& symbol : SplitCharacters(globals.GetValue("ignored_symbols").ToString()))
        _ignoredSymbols.insert(symbol);

    std::map<std::string, CatchTheKeySkin> skins;
    for (const Attr& node : featureConfig["skins"].AsList()) {
        const AttrDic row = node.AsDic();
        skins[TextOf(row, "skin_id")] = {TextOf(row, "object_visual"),     TextOf(row, "reward_visual_id"),
                                         TextOf(row, "start_popup_bg"),    TextOf(row, "start_popup_image"),
                                         TextOf(row, "start_popup_title"), TextOf(row, "start_popup_desc")};
    }

    std::set<std::string> pictures; // hundreds of events share a few
    // Pointers returned by RunningEvent, LastStartedEvent and EventToStart point into this vector,
    // so they don't outlive a new config.
    _events.clear();
    ForEachRow(ConfigTableName(), featureConfig["schedule"], [&](const AttrDic& row) {
        // An unknown skin is logged but the event is kept, with the "default" skin. If the table
        // has no such row either, the lookup creates a skin of empty strings.
        const std::string skinId = TextOf(row, "skin_id");
        if (!skins.contains(skinId))
            Log::e("CatchTheKeySkin " + skinId + " not found");
        Color textColor;
        ColorParser::DeserializeColor(row["text_color"], textColor);
        _events.push_back({.Id = row.GetValue("id").ToInt(),
                           .StartTimestamp = row.GetValue("start_timestamp").ToLong(),
                           .EndTimestamp = row.GetValue("end_timestamp").ToLong(),
                           .Duration = row.GetValue("duration").ToLong(),
                           .Cooldown = row.GetValue("cooldown").ToLong(),
                           .Reward = ResourcePoolParser::Parse(row["reward"]),
                           .ObjectsToComplete = row.GetValue("objects_to_complete").ToInt(),
                           .Sentence = TextOf(row, "sentence"),
                           .Author = TextOf(row, "author"),
                           .BackgroundId = TextOf(row, "background_id"),
                           .Skin = skins[skins.contains(skinId) ? skinId : "default"],
                           .TextColor = textColor});
        if (_events.back().Duration < 1)
            NoteMisread(TextOf(row, "duration"), "time in which a key can be caught");
        if (Now() < _events.back().EndTimestamp)
            for (const std::string& picture : PicturesOf(_events.back()))
                pictures.insert(picture);
    });
    for (const std::string& picture : pictures)
        _assets->DownloadPngAsyncRequestAndForget(picture);
    _tutorial.SetConfig(featureConfig, *_assets);
}

// --- Runs ------------------------------------------------------------------------------------------------------------

const CatchTheKeyEventModel* CatchTheKeyFeature::LastStartedEvent() const {
    // Null also when the table no longer has the event that was started last, for instance after a
    // new config.
    const auto event = std::ranges::find(_events, _starts.LastId(), &CatchTheKeyEventModel::Id);
    return event == _events.end() ? nullptr : &*event;
}

// A run is measured by its duration from its start. EndTimestamp only limits when it may begin, so
// a run started shortly before that goes on past it.
const CatchTheKeyEventModel* CatchTheKeyFeature::RunningEvent() const {
    const CatchTheKeyEventModel* event = LastStartedEvent();
    return event && _starts.SecondsLeft(event->Duration) > 0 ? event : nullptr;
}

// The 0 without a run also brings Points and UnseenPoints to 0 and makes IsPrizeDue and
// IsCompleted false, whatever counts are still stored.
int CatchTheKeyFeature::MaxPoints() const {
    const CatchTheKeyEventModel* event = RunningEvent();
    return event ? event->ObjectsToComplete : 0;
}

std::int64_t CatchTheKeyFeature::RemainingRunningTime() const {
    const CatchTheKeyEventModel* event = RunningEvent();
    return event ? _starts.SecondsLeft(event->Duration) : 0;
}

std::optional<std::int64_t> CatchTheKeyFeature::SecondsLeft() const {
    return RunningEvent() && !IsCompleted() ? std::optional(RemainingRunningTime()) : std::nullopt;
}

// Both timestamps are included. An event whose pictures haven't all arrived is passed over for now
// and can be chosen at a later level.
bool CatchTheKeyFeature::CanStart(const CatchTheKeyEventModel& event) const {
    return event.StartTimestamp <= Now() && Now() <= event.EndTimestamp &&
           _starts.MayStart(event.Id, event.Duration, event.Cooldown) &&
           std::ranges::all_of(PicturesOf(event),
                               [this](const std::string& picture) { return _assets->IsPngDownloaded(picture); });
}

// When several events could start, the first in the order of the table wins.
const CatchTheKeyEventModel* CatchTheKeyFeature::EventToStart() const {
    const auto event = std::ranges::find_if(_events, [this](const auto& each) { return CanStart(each); });
    return event == _events.end() ? nullptr : &*event;
}

// Needs a board remembered by CanModifyTilesCustomCheck, so the tiles must have been offered to
// this feature before the popup is asked for. With onlyCheck it answers without opening anything
// or starting a run.
bool CatchTheKeyFeature::TryShowPopup(ScreenCallback onCreated, OfferPopupSpotType type, bool onlyCheck) {
    if (type != OfferPopupSpotType::OnStartLevel || !IsUnlocked() || RunningEvent() || _newBoard.empty())
        return false;
    const CatchTheKeyEventModel* event = EventToStart();
    // The popup's callback gets a copy of the event, since a pointer into _events could be stale
    // by the time the screen is created.
    if (event && !onlyCheck)
        PushPopup(CatchTheKeyStartPopupController::kTemplate, [this, event = *event, onCreated](UIScreen& screen) {
            screen.Get<CatchTheKeyStartPopupController>()->Init(event);
            Start(event);
            onCreated(screen);
        });
    return event;
}

void CatchTheKeyFeature::Start(const CatchTheKeyEventModel& event) {
    _points = _showedPoints = 0;
    // Set to false, not left empty: empty means unknown, and AfterGameWasLoaded would then work it
    // out from the points.
    _isPaid = false;
    _starts.Start(event.Id);

    // Taking the tiles out means that a board gets its first key only once. If any tile has gone
    // by now, no key is laid, but the run begins all the same.
    const auto tiles = std::exchange(_newBoard, {});
    if (!tiles.empty() && std::ranges::all_of(tiles, [](const Ref<Tile>& tile) { return bool(tile); })) {
        PlaceKey(tiles, _newBoardLevel);
        // The board was made before it had a key, so its saved data is written again.
        tiles.front()->Board().UpdateSavedLevelData();
    }
    Changed();
    Track("catch_the_key.event_started");
}

Routine CatchTheKeyFeature::AfterGameWasLoaded() {
    // Tests whether the value is known, not whether it is true. For older saves the prize counts
    // as given if all keys had been shown: 10 of 10 gives true, 7 of 10 false. Needs the table and
    // the saved data, hence after loading.
    if (!_isPaid)
        _isPaid = MaxPoints() > 0 && _showedPoints >= MaxPoints();
    _scheduler->Add(this, kUpdateInterval);
    co_return;
}

void CatchTheKeyFeature::OnGameWillRestart() {
    _scheduler->Remove(this);
    _wasRunning = false; // another player may come
}

void CatchTheKeyFeature::Update() {
    const bool isRunning = RunningEvent();
    // Goes on only in the one update where a run was on before and is no longer. A run that ended
    // while the game was closed isn't reported, as _wasRunning begins as false.
    if (!std::exchange(_wasRunning, isRunning) || isRunning)
        return;
    if (!LastStartedEvent())
        Log::e("CatchTheKey",
               Format("Warning: Stopping Catch The Key without valid event model for Id: {0}", _starts.LastId()));
    Changed();
    Track("catch_the_key.event_ended");
}

// --- Keys ------------------------------------------------------------------------------------------------------------

void CatchTheKeyFeature::RewardPoint(bool invokeUnseenPointsChanged) {
    // The stored count has no upper limit; Points caps it. With 9 keys caught and a table that now
    // asks for 8, Points gives 8.
    ++_points;
    // A caller that passes false can announce the change later through InvokeUnseenPointsChanged.
    if (invokeUnseenPointsChanged)
        Changed();
    Track("catch_the_key.reward_point");
}

int CatchTheKeyFeature::OnShowedPoints() {
    _showedPoints = _points;
    Changed();
    return _points;
}

std::string CatchTheKeyFeature::ObjectVisual() const {
    // A key may still lie on a board when its run is over.
    const CatchTheKeyEventModel* event = LastStartedEvent();
    return event ? event->Skin.ObjectVisual : _events.empty() ? "" : _events.front().Skin.ObjectVisual;
}

bool CatchTheKeyFeature::CanModifyTilesCustomCheck(const std::vector<Ref<Tile>>& tiles, GameType gameType,
                                                   const LevelModel& levelModel) {
    // Cleared on each call, so only the latest board can start a run, and a replayed level leaves
    // none behind.
    _newBoard.clear();
    const bool isNewLevel =
        gameType == GameType::SAGA_MAP_INFINITE ||
        (gameType == GameType::SAGA_MAP && levelModel.Level == Service<PlayerModel>().HighestLevelNotCompleted());
    if (!isNewLevel || tiles.empty() || !tiles.front()->Board().BoardScene().IsSagaLevel())
        return false;
    // Once enough keys are caught, new boards get no more of them.
    if (RunningEvent())
        return Points() < MaxPoints();
    _newBoard = tiles;
    _newBoardLevel = levelModel.Level;
    return false;
}

void CatchTheKeyFeature::ModifyTilesImpl(const std::vector<Ref<Tile>>& tiles, const LevelModel& levelModel) {
    PlaceKey(tiles, levelModel.Level);
}

void CatchTheKeyFeature::PlaceKey(const std::vector<Ref<Tile>>& tiles, int level) {
    const auto freeTiles = GetValidTilesToPlaceCollectibles(tiles);
    if (freeTiles.empty())
        return;
    // Seeded with the level, so the same level with the same free tiles gets its key in the same
    // place.
    Tile* chosen =
        freeTiles[static_cast<size_t>(SeededRandom(level).Next(0, static_cast<std::int32_t>(freeTiles.size())))];

    // The key runs along its word: from the first letter that is free, across and then down.
    const auto at = [](const std::vector<Ref<Tile>>& list, GridPosition position) -> Tile* {
        const auto tile =
            std::ranges::find_if(list, [position](const Ref<Tile>& each) { return each->BoardPosition() == position; });
        return tile == list.end() ? nullptr : tile->Get();
    };
    for (const GridPosition step : {GridPosition{0, 1}, GridPosition{1, 0}}) {
        GridPosition position = chosen->BoardPosition();
        const auto goBack = [&] { position = {position.Row - step.Row, position.Column - step.Column}; };
        // Steps back over all tiles, not just the free ones, so an occupied letter doesn't end the
        // walk. If columns 2 to 5 hold a word and column 4 was drawn, it passes 3 and 2 and stops
        // at 1, where there is no tile; the key goes to 2, or to 3 if 2 is taken. The second pass
        // then goes up from there.
        for (goBack(); at(tiles, position); goBack())
            if (Tile* earlier = at(freeTiles, position))
                chosen = earlier;
    }
    Lay(std::make_shared<CollectionItemModel<FeatureCatchTheKeyCollectible>>(chosen->BoardPosition()), *chosen);
}

std::shared_ptr<Template> CatchTheKeyFeature::BoardWidget(const BaseBoardController&) const {
    return IsActive() ? Resources::Require<Template>(CatchTheKeyButtonController::kTemplate) : nullptr;
}

// --- What is kept ----------------------------------------------------------------------------------------------------

void CatchTheKeyFeature::CustomParseData(const AttrDic& data) {
    _starts.Parse(data["last_events"].AsList());
    _points = data.GetValue("points").ToInt();
    _showedPoints = data.GetValue("showed_points").ToInt();
    _isPaid = data.ContainsKey("paid") ? std::optional(data.GetValue("paid").ToBool()) : std::nullopt;
}

void CatchTheKeyFeature::CustomSerializeData(AttrDic& data) const {
    data.Set("last_events", _starts.Serialize());
    data.SetValue("points", _points);
    data.SetValue("showed_points", _showedPoints);
    // While the value is unknown the key is left out, so that loading again still finds it unknown
    // and not false.
    if (_isPaid)
        data.SetValue("paid", *_isPaid);
}

void CatchTheKeyFeature::Track(const std::string& event, AttrDic fields) const {
    // At the end of a run there is no running event any more, so "event_ended" is sent without
    // these fields.
    if (const CatchTheKeyEventModel* running = RunningEvent()) {
        fields.SetValue("time_left", RemainingRunningTime());
        fields.SetValue("points", Points());
        fields.SetValue("event_id", running->Id);
    }
    TrackEvent(event, "catch_the_key", fields);
}

void CatchTheKeyFeature::TrackMainScreenOpen(const std::string& source) const {
    AttrDic fields;
    fields.SetValue("source", source);
    // Unseen keys come first, even when the run is completed. With all keys seen but the prize not
    // yet given, the status is "active".
    fields.SetValue("screen_status", UnseenPoints() >= 1 ? "fill_points" : IsCompleted() ? "completed" : "active");
    Track("catch_the_key.main_screen_open", fields);
}

} // namespace Lexmoor
