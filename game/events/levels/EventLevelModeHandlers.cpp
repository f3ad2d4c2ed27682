/*
 * Fits the usual level flow to an event with its own levels and look. The constructor builds the
 * handlers, which share one record, one event and one collection of levels. The record's Level is
 * the last level won, and the next one to play is that plus one. The save handler moves the record
 * on after a win, and level provider, map model and map modifier read it when asked, so they
 * follow without being told.
 */
#include "game/events/levels/EventLevelModeHandlers.h"

#include "game/board/level/BaseBoardController.h"
#include "game/board/level/BoardStrategies.h"
#include "game/map/campaign/StandardStrategies.h"
#include "game/model/levels/LevelCollections.h"
#include "game/model/levels/LevelModel.h"
#include "game/model/map/MapConfig.h"
#include "game/model/map/MapModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/tracking/TrackingManager.h"

#include "framework/dependency/Service.h"

namespace Lexmoor {
namespace {

using Record = std::shared_ptr<PlayerEventLevelsModel>;
using LevelEvent = std::shared_ptr<const LevelEventModel>;
using Levels = std::shared_ptr<LevelModelCollection>;

// Notes each win in the record and adds the trophy with the first win of the last level.
class LevelEventEndLevelSaveHandler : public IEndLevelSaveHandler {
public:
    LevelEventEndLevelSaveHandler(Record record, LevelEvent event, Levels levels)
        : _record(std::move(record)), _event(std::move(event)), _levels(std::move(levels)) {}

    /// With the last one the trophy is the player's: the event may end before its map shows it.
    void OnLevelCompleted(const LevelModel& levelModel) override {
        // Must be read before the record hears of the win, or the level would no longer look new.
        // With 20 levels and the record at 19, winning 20 is new and last, and gives the trophy.
        // Playing 20 again is not new, and adds nothing.
        const bool isNew = levelModel.Level > _record->Level;
        _record->OnLevelCompleted(levelModel.Level);
        const bool isLast = levelModel.Level == _levels->GetNumOfLevels();
        if (isNew && isLast && !_record->Rewarded) // another language may have had fewer levels
            Service<PlayerEventsModel>().AddTrophy(_event->EventTrophy);
    }

private:
    Record _record;
    LevelEvent _event;
    Levels _levels;
};

class LevelEventLevelEndPopupHandler : public EndLevelPopupHandler {
public:
    LevelEventLevelEndPopupHandler(LevelEvent event, Levels levels)
        : _event(std::move(event)), _levels(std::move(levels)) {}

    // The event can end while a level is being played, so the time is asked again here. Of 20
    // levels, 19 can lead on and 20 cannot.
    bool CanPlayNextLevel(BaseBoardController&, const LevelModel& levelModel, bool) override {
        return _event->IsRunning() && levelModel.Level < _levels->GetNumOfLevels();
    }
    void ShowPopup(BaseBoardController& board, const BoardConfigData& config, BoardResult result) override {
        ShowPopupStandard(board, config, result);
    }

private:
    LevelEvent _event;
    Levels _levels;
};

class EventLevelProvider : public DefaultLevelProvider {
public:
    EventLevelProvider(Record record, Levels levels) : _record(std::move(record)), _levels(std::move(levels)) {}

    // A record at 4 plays level 5. After the last level this is one more than the collection has.
    int NextLevel() const override { return _record->Level + 1; }
    std::shared_ptr<LevelModel> GetLevel(int currentLevel, int currentLevelModelIndex) override {
        return _levels->GetLevel(currentLevel, currentLevelModelIndex);
    }
    int GetNextModelIndexToPlay(int currentLevel, int currentLevelModelIndex) override {
        return _levels->GetNextModelIndexToPlay(currentLevel, currentLevelModelIndex);
    }

private:
    Record _record;
    Levels _levels;
};

// Keeps the rewarding of a level apart from its completion: the save handler reports the win, and
// this one the reward, both to the same record.
class LevelEventLevelRewardProvider : public DefaultLevelRewardProvider {
public:
    explicit LevelEventLevelRewardProvider(Record record) : _record(std::move(record)) {}
    void OnRewarded(int level) override { _record->OnLevelRewarded(level); }

private:
    Record _record;
};

class EventLevelTrackingHandler : public LevelTrackingHandler {
public:
    explicit EventLevelTrackingHandler(Record record) : LevelTrackingHandler("event"), _record(std::move(record)) {}

    // The flag that comes in is ignored, and the base is told false for each start.
    void LevelStart(BaseBoardController& board, LevelTrackingData level, bool) override {
        LevelTrackingHandler::LevelStart(board, std::move(level), false);
    }

protected:
    void Describe(BaseBoardController& board, LevelTrackingData& level) const override {
        // The base fills the data first. The other way round it could overwrite the two values set
        // below.
        LevelTrackingHandler::Describe(board, level);
        level.FirstTime = !board.IsRepeatingLevel; // the record may have counted it already
        level.EventId = _record->EventId;
    }

private:
    Record _record;
};

/// What the event doesn't say, the map shows as usual.
class EventLevelMapModifier : public IMapModifier {
public:
    EventLevelMapModifier(LevelEvent event, Record record) : _event(std::move(event)), _record(std::move(record)) {}

    // The node's state plays no part: all nodes share one picture, and differ by the text colour
    // chosen in DoWithNodeColor.
    void DoWithNodeLevelImage(NodeState, const LevelModelShared*, WithImage action) override {
        With(Look().NodeImage, action);
    }
    void DoWithEndPathImage(WithImage action) override { With(Look().EndPathNodeImage, action); }
    bool NeedToHideComingSoonText() override { return true; }
    void DoWithButtomImagePressed(NodeState, const LevelModelShared*, WithImage action) override {
        With(Look().NodeImagePressed, action);
    }
    void DoWithPortraitContainerImage(WithImage action) override { With(Look().PortraitContainerImage, action); }
    void DoWithTimerBackground(WithImage action) override { With(Look().TimerBackground, action); }
    // A state that is neither blocked nor playing gets the plain text colour. If the chosen colour
    // isn't set, the action isn't called; there is no fallback from one colour to another.
    void DoWithNodeColor(NodeState state, Callback<Color> action) override {
        With(state == NodeState::Blocked   ? Look().NodeBlockedTextColor
             : state == NodeState::Playing ? Look().NodeActiveTextColor
                                           : Look().NodeTextColor,
             action);
    }
    // Unlike the pictures and colours this is not optional: the action runs each time, with normal
    // size.
    void DoWithNodeScale(const LevelModelShared*, Callback<float> action) override { action(1); }
    void DoWithTimerColor(Callback<Color> action) override { With(Look().TimerTextColor, action); }
    // Exactly one of the two callbacks runs. The user id is ignored, as nobody but the player
    // stands on this map.
    void DoIfPlayer(int level, const std::string&, Callback<> ifPlayer, Callback<> ifNot) override {
        (IsPlayerOn(level) ? ifPlayer : ifNot)();
    }
    bool ShowsFriends() const override { return false; }

    bool TryDisplayFakeUser(int, const std::string&, Image&) override { return false; }
    std::string GetUserName(int level, const std::string&, bool) override {
        return IsPlayerOn(level) ? Service<PlayerModel>().Name() : "";
    }
    // An assignment, not a comparison: it sets the level to 0 and returns that 0 as false, so no
    // neighbour is found.
    bool TryDisplayNextFakeUser(int, Image&, int& userLevel) override { return userLevel = 0; }
    bool TryDisplayPreviousFakeUser(int, Image&, int& userLevel) override { return userLevel = 0; }

private:
    const LevelEventModel::EventVisualConfig& Look() const { return _event->EventVisual; }
    // The same sum as in NextLevel and in the map model below. The three must agree, or the player
    // would be shown on another node than the one to be played.
    bool IsPlayerOn(int level) const { return level == _record->Level + 1; }
    // For a picture that isn't set the action is skipped altogether, which leaves the map's own in
    // place. The overload below does the same for colours.
    static void With(const std::string& image, const WithImage& action) {
        if (!image.empty())
            action(image);
    }
    static void With(const std::optional<Color>& color, const Callback<Color>& action) {
        if (color)
            action(*color);
    }

    LevelEvent _event;
    Record _record;
};

class EventLevelModeMapModelProvider : public IMapConfigProvider {
public:
    // The lambda holds the record itself, not a number, so the map can ask for the current level
    // after further wins. The event is needed just here, to make the map.
    EventLevelModeMapModelProvider(const LevelEventModel& event, Record record)
        : _map(MapModelLoader::LoadMapData(*event.MakeMap(), [record] { return record->Level + 1; }, false)) {}

    // The type needs its namespace because the method has the same name. The pointer is valid as
    // long as this provider lives.
    Lexmoor::MapModel* MapModel() const override { return &_map; }

private:
    // Mutable, since the const method above hands out a pointer through which the map can be
    // changed.
    mutable Lexmoor::MapModel _map;
};

} // namespace

// The base gets a plain pointer into the record. The handlers made here own the record together,
// and so keep its boards alive. The arguments are copied, not moved, because several handlers need
// each of them.
EventLevelModeHandlers::EventLevelModeHandlers(Record record, LevelEvent event, Levels levels)
    : EventModeHandlers(&record->UnwonBoards) {
    const auto& look = event->EventVisual;
    // Save handler, popup handler and level provider must get the same levels, or they would
    // disagree about which one is last.
    EndLevelSaveHandler = std::make_shared<LevelEventEndLevelSaveHandler>(record, event, levels);
    StartLevelPopupHandler = std::make_shared<StandardStartLevelPopupHandler>();
    EndLevelPopupHandler = std::make_shared<LevelEventLevelEndPopupHandler>(event, levels);
    LevelProvider = std::make_shared<EventLevelProvider>(record, levels);
    LevelRewardProvider = std::make_shared<LevelEventLevelRewardProvider>(record);
    SaveLevelHander = std::make_shared<StandardSaveLevelHandler>(false);
    LevelTrackingHandler = std::make_shared<EventLevelTrackingHandler>(record);
    MapModifier = std::make_shared<EventLevelMapModifier>(event, record);
    BoardModifier = std::make_shared<StaticBoardModifier>(look.BoardColor, look.TextColor, look.WheelLetterColor);
    MapModelProvider = std::make_shared<EventLevelModeMapModelProvider>(*event, record);
    GameModeFactory = std::make_shared<StandardGameModeFactory>();
    ContentHandler = std::make_shared<EmptyContentHandler>();
}

} // namespace Lexmoor
