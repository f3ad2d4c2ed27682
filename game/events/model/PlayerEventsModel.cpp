/*
 * Keeps the player's event records in one list and moves them between memory and the "events" part
 * of the player document. Parse picks a record's class from its "type" text and Write puts that
 * text back, so the two must agree. GetPlayerEventModel makes a record when none fits, while the
 * other lookups only search. Records are handed out as shared pointers and changed in place, so
 * the next Serialize sees a change without a further call.
 */
#include "game/events/model/PlayerEventsModel.h"

#include "game/events/model/EventsModel.h"
#include "game/model/config/ConfigModel.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/ui/parts/ColorParser.h"

#include "framework/core/logging/Log.h"
#include "framework/core/utils/Format.h"
#include "framework/dependency/Injector.h"

#include "engine/base/ColorText.h"

namespace Lexmoor {
namespace {

/// The keys of a tournament's record that are a field as they stand.
void VisitPlainFields(auto& record, const auto& field) {
    // Read and Write both walk this list, so a key added here is loaded and saved alike. The two
    // colours need a conversion and are handled there.
    field("discovered", record.Discovered);
    field("enter_level_tutorial_shown", record.EnterLevelTutorialShown);
    field("ribbon", record.EventRibbon);
    field("big_icon", record.EventBigIcon);
    field("event_banner", record.EventBanner);
    field("event_card_background", record.EventCardBg);
    field("ribbon_text", record.RibbonText);
    field("ranking_background_finished", record.RankingBackgroundFinished);
    field("reward_config", record.RewardConfig);
    field("end_timestamp", record.EndTimestamp);
}

/// #RRGGBBAA
std::string LongColorText(const Color& color) {
    std::string text = ColorText(color);
    // A text of seven characters, such as #102030, grows to #102030FF, which is opaque; one of
    // nine stays as it is.
    text.resize(9, 'F');
    return text;
}

std::shared_ptr<PlayerEventModel> RecordOf(const std::string& type) {
    if (type == EnumName(EventModel::Type::LEVELS))
        return std::make_shared<PlayerEventLevelsModel>();
    if (type == EnumName(EventModel::Type::TOURNAMENT))
        return std::make_shared<PlayerEventTournamentModel>();
    // For any other text Parse logs an error and skips the entry, so it is also gone from the next
    // Serialize.
    return nullptr;
}

} // namespace

// --- Records ---------------------------------------------------------------------------------------------------------

void PlayerEventModel::Read(const AttrDic& data) {
    EventId = data.GetValue("event_id").ToString();
    Rewarded = data.GetValue("rewarded").ToBool();
}

AttrDic PlayerEventModel::Write() const {
    AttrDic data;
    data.SetValue("event_id", EventId);
    data.SetValue("rewarded", Rewarded);
    // Not a field but the answer of the derived class; RecordOf needs it to choose the class on
    // the next Parse.
    data.SetValue("type", EnumName(EventType()));
    return data;
}

void PlayerEventLevelsModel::OnLevelCompleted(int completedLevel) {
    // One step at a time is expected: with Level 4, completing 5 is silent and completing 6 is
    // logged. The log doesn't stop the update below.
    if (completedLevel - Level > 1)
        Log::e(Format("a player completed a level in an event that he shouldn't have done. Previous last level {0}, "
                      "level completed {1}",
                      Level, completedLevel));
    // Playing a lower level again must not take progress back.
    Level = std::max(Level, completedLevel);
}

void PlayerEventLevelsModel::OnLevelRewarded(int level) {
    if (level > Level)
        Log::e(Format("a player received a reward for a level higher than its advancement. Rewarded level {0}, "
                      "level completed {1}",
                      level, Level));
    // Stored as it comes, also after the error above, and unlike Level it may go down.
    _lastLevelRewarded = level;
}

void PlayerEventLevelsModel::Read(const AttrDic& data) {
    PlayerEventModel::Read(data);
    Level = data.GetValue("level").ToInt();
    EndTimestamp = data.GetValue("end_timestamp").ToLong();
    _lastLevelRewarded = data.GetValue("last_level_rewarded").ToInt();
    UnwonBoards = Lexmoor::UnwonBoards(data);
}

AttrDic PlayerEventLevelsModel::Write() const {
    AttrDic data = PlayerEventModel::Write();
    data.SetValue("level", Level);
    data.SetValue("end_timestamp", EndTimestamp);
    data.SetValue("last_level_rewarded", _lastLevelRewarded);
    // The boards write into the record's own dictionary, and Read builds them from it, so their
    // keys must not clash with those above.
    UnwonBoards.Serialize(data);
    return data;
}

const EventRewardsModel& PlayerEventTournamentModel::Prizes(const EventsModel& events) const {
    // A record without a name of its own falls back on the prizes called "default".
    return events.GetRewardsFromConfig(RewardConfig.empty() ? "default" : RewardConfig);
}

void PlayerEventTournamentModel::UpdateEventModel(const TournamentEventModel& event) {
    // Only the look, the prizes' name and the end are taken over. EventId, Rewarded, Discovered
    // and the tutorial flag stay, so a repeated call loses nothing that the player has done.
    EventBigIcon = event.EventBigIcon;
    EventRibbon = event.EventRibbon;
    EventBanner = event.EventBanner;
    EventCardBg = event.EventCardBg;
    RankingBackgroundFinished = event.EventBackgroundFinished;
    RibbonText = event.RibbonText;
    ColorElements = event.ColorElements;
    ButtonPositionColor = event.ButtonPositionColor;
    RewardConfig = event.RewardConfig;
    EndTimestamp = event.EndTimestamp;
}

void PlayerEventTournamentModel::Read(const AttrDic& data) {
    PlayerEventModel::Read(data);
    // The type of each field picks its conversion, so a new plain field needs no change here.
    VisitPlainFields(*this, [&data]<class T>(const char* key, T& field) { field = ReadAs<T>(data[key]); });
    // One that can't be read is black, as in the configuration.
    ColorParser::DeserializeColor(data["color_elements"], data.ContainsKey("color_elements") ? kBlack : kWhite,
                                  ColorElements);
    ColorParser::DeserializeColor(data["button_ranking_color"], ButtonPositionColor);
}

AttrDic PlayerEventTournamentModel::Write() const {
    AttrDic data = PlayerEventModel::Write();
    VisitPlainFields(*this, [&data](const char* key, const auto& field) { data.SetValue(key, field); });
    data.Set("color_elements", ColorParser::SerializeColor(ColorElements));
    data.SetValue("button_ranking_color", LongColorText(ButtonPositionColor));
    return data;
}

// --- All of them -----------------------------------------------------------------------------------------------------

void PlayerEventsModel::InjectMembers(Dependency::Injector& injector) { injector.Required(_player); }

void PlayerEventsModel::Parse(const AttrDic& document) {
    const AttrDic events = document["events"].AsDic();
    _trophies = events["trophies"].AsList().ToList<std::string>();
    // Records handed out before live on with their holders, but are no longer in the list, so
    // changes to them aren't saved any more.
    _savedEvents.clear();
    for (const Attr& data : events["player_events"].AsList()) {
        const std::string type = data.AsDic().GetValue("type").ToString();
        if (const auto record = RecordOf(type)) {
            record->Read(data.AsDic());
            _savedEvents.push_back(record);
        } else {
            Log::e("The player has a record of an event of the unknown kind '" + type + "'");
        }
    }
}

void PlayerEventsModel::Serialize(AttrDic& document) const {
    // A tournament that is Rewarded is left out here but stays in the list until the next Parse;
    // level events are written in any case.
    AttrList records;
    for (const auto& record : _savedEvents)
        if (record->ShouldBeSaved())
            records.Add(record->Write());
    AttrDic events;
    events.Set("trophies", AttrList::Of(_trophies));
    events.Set("player_events", records);
    document.Set("events", events);
}

template <class Record>
std::shared_ptr<Record> PlayerEventsModel::Find(const std::string& eventId) const {
    // The first record with the id decides. If it is of the other kind the cast gives null, and
    // the search doesn't go on.
    for (const auto& record : _savedEvents)
        if (record->EventId == eventId)
            return std::dynamic_pointer_cast<Record>(record);
    return nullptr;
}

/// An id that begins again after its end is another event's.
std::shared_ptr<PlayerEventLevelsModel> PlayerEventsModel::FindLevels(const LevelEventModel& event) const {
    const auto record = Find<PlayerEventLevelsModel>(event.EventId);
    // A record that ends at 1000 belongs to an earlier event when this one starts at 1000 or
    // later, and to this one when it starts at 900. An end of 0 is unknown, so such a record is
    // taken as this event's.
    const bool isAnother = record && record->EndTimestamp != 0 && record->EndTimestamp <= event.StartTimestamp;
    return isAnother ? nullptr : record;
}

std::shared_ptr<PlayerEventLevelsModel> PlayerEventsModel::GetPlayerEventModel(const LevelEventModel& event) {
    if (auto record = FindLevels(event))
        return record;
    // What Find still returns here is the outdated record of the same id. If it stayed, Find would
    // keep meeting it first and the new one would never be reached.
    std::erase(_savedEvents, Find<PlayerEventLevelsModel>(event.EventId));
    auto record = std::make_shared<PlayerEventLevelsModel>();
    record->EventId = event.EventId;
    record->EndTimestamp = event.EndTimestamp;
    _savedEvents.push_back(record);
    return record;
}

std::shared_ptr<PlayerEventTournamentModel> PlayerEventsModel::GetPlayerEventModel(const TournamentEventModel& event) {
    auto record = FindTournament(event.EventId);
    if (!record) {
        // Only a record made here resets the points. One that is found, also one put in by
        // AddTournament, leaves them alone.
        ResetEventPoints(*_player);
        record = std::make_shared<PlayerEventTournamentModel>();
        record->EventId = event.EventId;
        _savedEvents.push_back(record);
    }
    // Done for a found record too, so that a changed end, look or prize name reaches it.
    record->UpdateEventModel(event);
    return record;
}

// Asks without making a record, and one left from an earlier event of the same id doesn't count.
bool PlayerEventsModel::HasBegun(const LevelEventModel& event) const { return FindLevels(event) != nullptr; }

bool PlayerEventsModel::HasWon(const LevelEventModel& event) const {
    const auto record = FindLevels(event);
    return record && record->Rewarded;
}

std::shared_ptr<PlayerEventTournamentModel> PlayerEventsModel::FindTournament(const std::string& eventId) const {
    return Find<PlayerEventTournamentModel>(eventId);
}

std::shared_ptr<PlayerEventTournamentModel> PlayerEventsModel::UnsettledTournament(bool isOver) const {
    // A tournament that ends at this very second is over: with an end of 1000 it still runs at 999
    // and has ended at 1000.
    const std::int64_t now = DateUtils::NowServerTimestamp();
    std::shared_ptr<PlayerEventTournamentModel> latest;
    // The last match wins, so the latest is the one added last to the list, not the one with the
    // latest end.
    for (const auto& record : _savedEvents)
        if (auto tournament = std::dynamic_pointer_cast<PlayerEventTournamentModel>(record);
            tournament && !tournament->Rewarded && (tournament->EndTimestamp <= now) == isOver)
            latest = std::move(tournament);
    return latest;
}

void PlayerEventsModel::AutoClaimPastTournaments(const std::string& runningEventId) {
    // Sets the mark without handing out a prize. Closed tournaments then drop out of
    // UnsettledTournament at once and out of the document at the next Serialize. An id that
    // matches no record closes them all.
    for (const auto& record : _savedEvents)
        if (record->EventType() == EventModel::Type::TOURNAMENT && record->EventId != runningEventId)
            record->Rewarded = true;
}

void ResetEventPoints(PlayerModel& player) {
    LXResourcesUtils::SetResource(player, ResourceType::EVENT_POINTS, 0);
    LXResourcesUtils::SetResource(player, ResourceType::CURRENT_LEVEL_EVENT_POINTS, 0);
}

} // namespace Lexmoor
