/*
 * Turns the event tables into a list of events ordered by start time, and answers from it which
 * event is running, next or last. Parse sorts the rows by date, ReadRow builds the event that fits
 * each row's kind, and Insert puts it in its place. Tournament blueprints are kept apart: they
 * have no place in time until AddEvent copies one with an id and dates. Prize tables are stored by
 * name. The questions about time rely on the order that Insert keeps, so events must enter the
 * list through it.
 */
#include "game/events/model/EventsModel.h"

#include "game/model/config/ConfigModel.h"
#include "game/model/config/ConfigValues.h"
#include "game/model/config/TableRows.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/player/PlayerModel.h"
#include "game/ui/parts/ColorParser.h"

#include "framework/core/attributes/AttrList.h"
#include "framework/core/logging/Log.h"
#include "framework/core/utils/Unicode.h"
#include "framework/core/utils/UnknownNames.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/runtime/device/IAppInfo.h"

#include "engine/assets/language/Faults.h"

#include <set>

namespace Lexmoor {
namespace {

/// Most of what begins later is read at a later start of the game: the table reaches decades ahead.
constexpr std::int64_t kHorizon = 100 * 86'400;

std::string TextOf(const AttrDic& row, std::string_view key) { return row.GetValue(key).ToString(); }

bool IsBluePrint(const AttrDic& row) { return row.GetValue("blue_print").ToBool(); }
std::int64_t StartOf(const Attr& row) { return row.AsDic().GetValue("starting_timestamp").ToLong(); }

// Takes the kind by name, in upper or lower case, or by its number written as text, so "levels"
// and "Levels" both give LEVELS. Anything else throws, with the known names at hand for a
// suggestion.
EventModel::Type TypeOf(const AttrDic& row) {
    const std::string name = TextOf(row, "type");
    std::vector<std::string> known;
    for (const auto& kind : EnumEntries<EventModel::Type>()) {
        if (ToUpper(name) == kind.name || name == std::to_string(static_cast<int>(kind.value)))
            return kind.value;
        known.push_back(ToLower(kind.name));
    }
    throw InvalidDataException("There is no kind of event '" + name + "'" + DidYouMean(name, known));
}

bool IsForThisVersion(const AttrDic& row) {
    const std::string minVersion = TextOf(row, "min_version");
    try {
        // A row without a minimum version is for everyone. A malformed version is turned into the
        // exception for bad data, with its message kept.
        return minVersion.empty() ||
               VersionUtils::IsValidVersion(Service<Hardware::IAppInfo>().ShortVersion(), minVersion, {});
    } catch (const FormatException& error) {
        throw InvalidDataException(error.what());
    }
}

/// The row that completes an event; none when there is none.
std::optional<AttrDic> FindRow(const Attr& tab, const std::string& configName) {
    const auto nameOf = [](const Attr& row) { return TextOf(row.AsDic(), "config_name"); };
    const AttrList rows = tab.AsList();
    const auto found = std::ranges::find(rows, configName, nameOf);
    if (found != rows.end())
        return (*found).AsDic();
    // The unknown name is reported rather than thrown. The callers then return null, and only this
    // one event is lost.
    NoteUnknownName(configName, rows, nameOf);
    return {};
}

void ReadCommon(const AttrDic& row, EventModel& event) {
    event.EventId = TextOf(row, "id");
    event.StartTimestamp = row.GetValue("starting_timestamp").ToLong();
    // The table holds a length, not an end: a start of 1000 with a duration of 600 ends at 1600.
    event.EndTimestamp = event.StartTimestamp + row.GetValue("duration").ToLong();
    event.EventBanner = TextOf(row, "banner");
    event.EventTrophy = TextOf(row, "trophy");
    event.EventBannerText = TextOf(row, "banner_text_tid");
    event.DescriptionTid = TextOf(row, "description_tid");
    event.RibbonText = TextOf(row, "ribbon_text");
    ColorParser::DeserializeColor(row["color_elements"], kBlack, event.ColorElements);
    event.TutoTitleTid = TextOf(row, "tuto_title");
    // Each page adds one entry to all three lists, even if its text is empty, so the same index
    // means the same page in each.
    for (const char* page : {"1", "2", "3"}) {
        event.TutoSubtitleTids.push_back(TextOf(row, std::string("tuto_subtitle") + page));
        event.TutoExplanationsTids.push_back(TextOf(row, std::string("tuto_explanation") + page));
        event.TutoImages.push_back(TextOf(row, std::string("tuto_image") + page));
    }
}

std::shared_ptr<LevelEventModel> MakeLevelEvent(const AttrDic& config, const AttrDic& row) {
    auto event = std::make_shared<LevelEventModel>();
    ReadCommon(row, *event);
    const auto look = FindRow(config["events"].AsDic()["level_events"], TextOf(row, "config_name"));
    if (!look)
        return nullptr;
    event->EventType = EventModel::Type::LEVELS;
    // MakeLevels and MakeMap read from this later, which is why the event carries the
    // configuration with it.
    event->Tables = config;
    event->DataModels = TextOf(*look, "data_models");
    event->Map = TextOf(*look, "map");
    event->EventVisual = {
        .NodeImage = TextOf(*look, "node_image"),
        .NodeImagePressed = TextOf(*look, "node_image_pressed"),
        .EndPathNodeImage = TextOf(*look, "end_path_image"),
        .TimerBackground = TextOf(*look, "timer_background"),
        .PortraitContainerImage = TextOf(*look, "portrait_container_image"),
        .NodeTextColor = ColorHelper::GetColor(*look, "node_text_color"),
        .NodeActiveTextColor = ColorHelper::GetColor(*look, "node_active_text_color"),
        .NodeBlockedTextColor = ColorHelper::GetColor(*look, "node_blocked_text_color"),
        .TimerTextColor = ColorHelper::GetColor(*look, "timer_text_color"),
        .BoardColor = ColorHelper::GetColor(*look, "board_color"),
        .TextColor = ColorHelper::GetColor(*look, "board_text_color"),
        .WheelLetterColor = ColorHelper::GetColor(*look, "wheel_letter_color"),
    };
    return event;
}

// RewardConfig is not filled from the row; AddEvent sets it on the copy it makes.
std::shared_ptr<TournamentEventModel> MakeTournament(const AttrDic& config, const AttrDic& row) {
    auto event = std::make_shared<TournamentEventModel>();
    ReadCommon(row, *event);
    const auto look = FindRow(config["events"].AsDic()["tournament_events"], TextOf(row, "config_name"));
    if (!look)
        return nullptr;
    event->EventType = EventModel::Type::TOURNAMENT;
    event->EventBackgroundFinished = TextOf(*look, "ranking_background_finished");
    event->EventBackgroundPlaying = TextOf(*look, "ranking_background_playing");
    event->EventBigIcon = TextOf(*look, "event_big_icon");
    event->EventSmallIcon = TextOf(*look, "event_small_icon");
    event->EventCardBg = TextOf(*look, "event_card_background");
    event->EventRibbon = TextOf(*look, "event_ribbon");
    event->PopupTitleTid = TextOf(*look, "event_title");
    event->PreviewPopupDescriptionTid = TextOf(*look, "preview_description");
    ColorGradientParser::DeserializeColorGradient((*look)["intro_title_gradient"], kWhite, event->IntroTitleGradient);
    ColorParser::DeserializeColor((*look)["intro_title_underlay_color"], event->IntroTitleUnderlayColor);
    const auto buttonColor = ColorHelper::GetColor(*look, "button_ranking_color");
    // A tournament can't do without this colour, so its absence throws, while a missing look
    // merely drops the event.
    if (!buttonColor)
        throw InvalidDataException("The look '" + TextOf(*look, "config_name") + "' has no \"button_ranking_color\"");
    event->ButtonPositionColor = *buttonColor;
    return event;
}

/// Of two that run at the same time only the earlier one is on.
void NoteHidden(const std::vector<std::shared_ptr<const EventModel>>& events) {
    std::int64_t end = 0;
    for (const auto& event : events) {
        if (event->StartTimestamp < end)
            NoteMisread(event->EventId, "event that shows from its beginning: an earlier one still runs");
        // The latest end so far is kept, not that of the event just before. With events at 0-100,
        // 10-20 and 50-60, the third is still found to be hidden by the first. This needs the list
        // in order of start; an event that begins exactly at the end of another is not noted.
        end = std::max(end, event->EndTimestamp);
    }
}

/// A single value is a list of one.
std::vector<Attr> ListOf(const Attr& data) {
    if (!data.IsList())
        return {data};
    // An empty list stays empty, so callers have to expect no entries.
    const AttrList list = data.AsList();
    return {list.begin(), list.end()};
}

} // namespace

void EventsModel::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_config);
    injector.Required(_player);
}

// --- The configuration -----------------------------------------------------------------------------------------------

void EventsModel::Parse(const AttrDic& config) {
    // This also drops the tournaments that AddEvent put in, since they live in the same list.
    _events.clear();
    _bluePrints.clear();
    const AttrDic tables = config["events"].AsDic();
    const std::int64_t now = DateUtils::NowServerTimestamp();
    std::vector<Attr> later;
    ForEachRow("events/events", tables["events"], [&](const AttrDic& row) {
        // The kind is read before any date is looked at, so an unknown one is noticed even in a
        // row that is long over.
        const EventModel::Type type = TypeOf(row);
        const std::int64_t start = StartOf(row);
        // A blueprint is read whatever its dates are, since AddEvent gives its copies their own.
        if (IsBluePrint(row) || IReadFollower::Current) // the content check reads all
            ReadRow(config, row, type);
        else if (start >= now + kHorizon)
            later.push_back(row);
        else if (now <= start + row.GetValue("duration").ToLong())
            ReadRow(config, row, type);
    });

    // The next one of each kind is known, however far it is.
    std::ranges::sort(later, {}, StartOf);
    std::set<EventModel::Type> known;
    ForEachRow("events/events", AttrList(std::move(later)), [&](const AttrDic& row) {
        const EventModel::Type type = TypeOf(row);
        // A kind counts as known only once a row of it was stored. If the nearest row fails, the
        // one after it gets its turn.
        if (!known.contains(type) && ReadRow(config, row, type))
            known.insert(type);
    });
    // Has to wait until the distant events are in as well, for it compares each event with those
    // before it.
    NoteHidden(_events);
    ParseRewards(tables["rewards_events"]);
}

// Returns whether the row was stored, as an event or as a blueprint. Parse uses the answer to
// decide whether it must go on looking for that kind.
bool EventsModel::ReadRow(const AttrDic& config, const AttrDic& row, EventModel::Type type) {
    if (type == EventModel::Type::FOR_OTHER_VERSION)
        return false;
    if (!IsForThisVersion(row)) {
        // Only the common fields are read and no look is sought. The event still takes its place
        // in time, so it can be the running or the next one.
        const auto event = std::make_shared<EventModel>();
        ReadCommon(row, *event);
        Insert(event);
        return true;
    }
    EventPtr event;
    if (type == EventModel::Type::TOURNAMENT) {
        const auto tournament = MakeTournament(config, row);
        // Blueprints go to their own list and never into the order of events, so they can't be
        // found as running or next.
        if (tournament && IsBluePrint(row)) {
            _bluePrints.push_back(tournament);
            return true;
        }
        event = tournament;
    } else if (!IsBluePrint(row)) {
        event = MakeLevelEvent(config, row);
    }
    // There is no event when its look is missing, or when a blueprint is of a kind other than a
    // tournament. Of two rows with the same id, the one read first stays.
    if (!event || HasEventStored(event->EventId))
        return false;
    Insert(event);
    return true;
}

void EventsModel::ParseRewards(const Attr& rows) {
    _rewards.clear();
    ForEachRow("events/rewards_events", rows, [this](const AttrDic& row) {
        EventRewardsModel table;
        const AttrList segments = row["rewards_segments"].AsList();
        for (int index = 0; index < segments.Count(); ++index) {
            // The columns run beside the segments: entry two of "rewards" belongs to segment two.
            // A column that is too short gives an empty list instead of reading past its end.
            const auto entry = [&row, index](const char* column) {
                const AttrList list = row[column].AsList();
                return index < list.Count() ? ListOf(list[index]) : std::vector<Attr>();
            };
            const std::vector<Attr> ends = ListOf(segments[index]);
            // Checked before front and back are taken, which an empty list doesn't have.
            if (ends.empty())
                throw FormatException("A segment has no places");
            // A segment of 4 and 10 covers places 4 to 10. A single value such as 1 is both first
            // and last, and so covers place 1 alone.
            EventRewardsModel::Prize prize{.Segment = {ends.front().AsValue().ToInt(), ends.back().AsValue().ToInt()},
                                           .RewardVisuals = {},
                                           .Rewards = {}};
            for (const Attr& reward : entry("rewards"))
                prize.Rewards.push_back(ResourcePoolParser::Parse(reward));
            for (const Attr& picture : entry("rewards_visuals"))
                prize.RewardVisuals.push_back(picture.ToString());
            // Makes one name for each pool: three rewards with one picture get two empty names,
            // and surplus pictures are cut off.
            prize.RewardVisuals.resize(prize.Rewards.size());
            // A segment without rewards is logged and left out; the other segments of the table
            // still count.
            if (prize.Rewards.empty())
                Log::e("The prizes '" + TextOf(row, "config_name") + "' have none for place " +
                       std::to_string(prize.Segment.From));
            else
                table.Prizes.push_back(std::move(prize));
        }
        // The emplace doesn't overwrite, so a second table of the same name is noticed here
        // instead of silently replacing the first.
        if (const std::string name = TextOf(row, "config_name"); !_rewards.emplace(name, std::move(table)).second)
            throw InvalidDataException("The prizes '" + name + "' stand twice");
    });
}

const EventRewardsModel& EventsModel::GetRewardsFromConfig(const std::string& rewardConfig) const {
    // An unknown name gives a table without prizes, in which RewardOf finds nothing, so callers
    // need no null check. A table that was found belongs to _rewards, which the next Parse clears,
    // so the reference must not be kept beyond it.
    static const EventRewardsModel kNone;
    const auto found = _rewards.find(rewardConfig);
    return found == _rewards.end() ? kNone : found->second;
}

int EventsModel::MinimumLevelForEvents() const { return _config->GetGlobal<int>("event_player_minimum_level"); }

bool EventsModel::CheckPlayerLevel() const {
    // The highest level over the player's languages counts, and reaching the minimum exactly is
    // enough.
    return _player->LanguagesProgressionData.MaxLevel() >= MinimumLevelForEvents();
}

std::int64_t EventsModel::RankingRefreshTime() const {
    return _config->GetGlobal<std::int64_t>("event_ranking_refresh_seconds");
}

// --- What is on ------------------------------------------------------------------------------------------------------

EventsModel::EventPtr EventsModel::Running(bool checkPlayerLevel) const {
    if (checkPlayerLevel && !CheckPlayerLevel())
        return nullptr;
    // The list is in order of start, so of several running events the one that began first is
    // returned.
    const auto running = std::ranges::find_if(_events, [](const EventPtr& event) { return event->IsRunning(); });
    return running == _events.end() ? nullptr : *running;
}

std::vector<EventsModel::EventPtr>::const_iterator EventsModel::FirstOpen() const {
    return std::ranges::find_if(_events, [](const EventPtr& event) { return !event->IsFinished(); });
}

EventsModel::EventPtr EventsModel::NextEvent() const {
    const auto next = FirstOpen();
    // Null while the first unfinished event is running, even if others follow it. So null doesn't
    // mean that nothing is planned.
    return next == _events.end() || (*next)->IsRunning() ? nullptr : *next;
}

EventsModel::EventPtr EventsModel::LastEvent() const {
    const auto next = FirstOpen();
    // Takes the event just before the first unfinished one. When all are over, FirstOpen gives the
    // end of the list and the step back lands on its last event. At the beginning there is nothing
    // to step back to.
    return next == _events.begin() || Running(false) ? nullptr : *std::prev(next);
}

EventsModel::EventPtr EventsModel::FindEvent(const std::string& eventId) const {
    const auto found = std::ranges::find(_events, eventId, [](const EventPtr& event) { return event->EventId; });
    return found == _events.end() ? nullptr : *found;
}

void EventsModel::Insert(EventPtr event) {
    // An event goes behind those with the same start, so the one stored first stays in front and
    // is the one that Running finds.
    const auto place = std::ranges::upper_bound(_events, event->StartTimestamp, {},
                                                [](const EventPtr& each) { return each->StartTimestamp; });
    _events.insert(place, std::move(event));
}

std::shared_ptr<const TournamentEventModel> EventsModel::GetEventModelFromType(const std::string& look) const {
    // The look is compared with the blueprint's id, not with the name of its row among the looks.
    const auto found = std::ranges::find_if(_bluePrints, [&](const auto& event) { return event->EventId == look; });
    return found == _bluePrints.end() ? nullptr : *found;
}

void EventsModel::AddEvent(const std::string& tournamentId, std::int64_t startTimestamp, std::int64_t endTimestamp,
                           const std::string& look, const std::string& rewardConfig) {
    const auto bluePrint = GetEventModelFromType(look);
    // An unknown look or an id already stored leaves all as it was, and OnEventAdded isn't raised.
    if (!bluePrint || HasEventStored(tournamentId))
        return;
    // A copy, so that the blueprint keeps its own id and dates and can serve for further
    // tournaments.
    const auto event = std::make_shared<TournamentEventModel>(*bluePrint);
    event->EventId = tournamentId;
    event->StartTimestamp = startTimestamp;
    event->EndTimestamp = endTimestamp;
    event->RewardConfig = rewardConfig;
    Insert(event);
    // Raised after the insertion, so that listeners who ask the model already find the new event.
    OnEventAdded();
}

} // namespace Lexmoor
