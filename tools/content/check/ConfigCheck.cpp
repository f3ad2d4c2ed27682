/*
 * Compares the configuration's tables, the levels, texts, assets and code with one another and
 * returns what doesn't fit together as a set of messages. Checker::Run first scans the files,
 * which fills sets of the names they quote, the sounds, the theme's values and the globals that
 * code asks for. Then it walks the tables, where ColumnOf tells what a value must name, and lets
 * the game's own parsers read what is left. Last come the checks that need the results of the
 * earlier ones, such as keys that nothing read, so the order in Run matters.
 */
#include "tools/content/check/ConfigCheck.h"

#include "game/minigames/quiz/BonusGameChoiceQuestions.h"
#include "game/minigames/word_row/WordRowFeature.h"
#include "game/model/config/ConfigParser.h"
#include "game/model/languages/Languages.h"
#include "game/model/levels/LevelFiles.h"
#include "game/model/levels/LevelModel.h"
#include "game/model/utils/Documents.h"
#include "game/social/inbox/InboxManager.h"
#include "tools/content/check/Columns.h"
#include "tools/content/check/TableReadings.h"
#include "tools/content/pack/JsonFaults.h"
#include "tools/content/pack/TextTable.h"
#include "tools/level_editor/words/WordFreq.h"

#include "framework/content/bundles/AssetBundleList.h"
#include "framework/core/utils/Numbers.h"
#include "framework/core/utils/StringUtils.h"
#include "framework/core/utils/Unicode.h"
#include "framework/dependency/Service.h"
#include "framework/purchase/sandbox/SandboxSheet.h"
#include "framework/ui/tutorials/TutorialConfig.h"

#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/assets/language/Faults.h"
#include "engine/audio/SoundBank.h"
#include "engine/base/Application.h"
#include "engine/base/ColorText.h"
#include "engine/base/Files.h"
#include "engine/graphics/Sprite.h"

#include <regex>
#include <set>

using namespace Lexmoor;
using Brindle::Tutorial::TutorialManagerConfig;
namespace fs = std::filesystem;

namespace {

/// What names a row of a table.
constexpr const char* kIds[] = {"id", "item_id"};

/// A name as code gives it: `("name", ...`, or a constant. One that goes on with a plus is only the beginning.
const std::string kName = R"re(\s*(?:"([^"]+)"|(\w+))\s*[,)}])re";

/// How code asks for what the content defines.
const std::pair<Kind, std::regex> kRequests[] = {
    {Kind::Sound, std::regex(R"re(\bAudio::Play\()re" + kName)},
    {Kind::Text, std::regex(R"re(\b(?:LocalizeTextKey|Localized?|LocalizedTextFormat|SetTextKey)[({])re" + kName)},
    {Kind::Text, std::regex(R"re(\bSetTitleAndDescription\()re" + kName)},
    {Kind::Text, std::regex(R"re(\bSetTitleAndDescription\([^,]*,)re" + kName)},
    {Kind::Template,
     std::regex(R"re(\b(?:PushPopup|OpenScreen|Require<Template>|Load<Template>)(?:<[\w:]+>)?\()re" + kName)},
    {Kind::Template, std::regex(R"re(\w*Template\w*(?:\[\])? = "([^"]*[^"/])"(?=;))re")},
    {Kind::Tutorial, std::regex(R"re(\w*(?:TutorialId|TUTORIAL_ID)\w*(?:\[\])? = "([^"]+)"(?=;))re")},
    {Kind::Tutorial, std::regex(R"re(\w+(?:\[\])? = "(\w+_tutorial)"(?=;))re")},
    {Kind::Tutorial, std::regex(R"re(\bHasCompletedTutorial\()re" + kName)},
};

/// The start of 2001. An earlier date lacks a digit.
constexpr double kEarliestDate = 978'307'200;

/// By what stands between "Get" and "Global".
const std::map<std::string, std::string> kGlobalsTables = {
    {"", "globals"},           {"Economy", "economy"}, {"Booster", "boosters"},
    {"Tutorial", "tutorials"}, {"Banner", "banners"},  {"AppsflyerEvents", "client_appsflyer_events"}};

const fs::path& Assets() { return Application::Current().packagedFolder; }

// A file that can't be read counts as an empty dictionary.
AttrDic ReadJson(const fs::path& file) { return Documents::FromJson(ReadWholeFile(file).value_or("{}")).AsDic(); }

// Holds what one Run gathers. Apart from _table and _ownNames, which change with each table, the
// sets only grow, so a second Run would start with the findings of the first. The texts are held
// by reference and must outlive the checker.
class Checker {
public:
    Checker(const TextTable& texts, const TableReadings::ReadFile& readFile)
        : _texts(texts), _readFile(readFile), _tables(_faults, readFile) {
        for (const Attr& bundle : ReadJson(Assets() / "local_bundle_data.json")["local_bundle_data"].AsList())
            _bundles.insert(bundle.AsDic().GetValue("name").ToString());
    }

    // The scans of assets, code and server come first because nearly everything after them asks
    // what they noted. A check that asks whether a name is used belongs behind them, and one that
    // adds to _missingSounds belongs before CheckSounds.
    void Run() {
        CheckLanguages();
        for (const auto& entry : fs::recursive_directory_iterator(Assets())) {
            const fs::path& file = entry.path();
            // With a broken columns.json some declarations are missing, so CheckValue must not ask
            // for them; the slips in the file itself are reported here.
            if (file.filename() == "columns.json" && !IsSoundJson(file))
                _areColumnsKnown = false;
            // Names from tables go into a set of their own. Were they mixed with those from code
            // and templates, each key of a table would count as known to the code, and CheckUnread
            // would find few misspelt ones.
            if (file.extension() == ".json")
                NoteNames(file, _namesOfTables);
            else if (file.extension() == ".asset")
                CheckLines(file, &Checker::CheckAssetLine);
            else if (file.extension() == ".template" || file.extension() == ".scene")
                CheckLines(file, &Checker::CheckTemplateLine);
        }
        // The sources are expected in folders beside the assets folder, not inside it.
        for (const char* folder : {"framework", "game"})
            for (const auto& entry : fs::recursive_directory_iterator(Assets().parent_path() / folder))
                if (entry.is_regular_file())
                    CheckLines(entry.path(), &Checker::CheckCodeLine);
        // The server's files only lend their names, so that a key which only the server reads
        // counts as known; their lines are not checked.
        for (const auto& entry : fs::recursive_directory_iterator(Assets().parent_path() / "server"))
            NoteNames(entry.path(), _names);
        // Comes after the scans above, which gather the values used with a dollar sign. CheckLines
        // gathers those of the theme itself before it checks the first line, so values that refer
        // to one another count as used.
        CheckLines(Assets() / "theme.values", &Checker::CheckThemeLine);
        CheckTextsAreShown();
        CheckLevels();
        CheckDefinitions();

        for (const auto& [section, tables] : _tables.Data())
            for (const auto& [name, table] : tables.AsDic()) {
                // A column whose RowsOf is "." refers to the table it stands in, so the table is
                // kept here and the names cached for the one before are dropped.
                _table = table;
                _ownNames.clear();
                CheckEntry(name, table);
            }
        CheckSounds();
        // ReadRest must run before the unread keys are asked for, or what it reads would be
        // reported as read by nothing.
        _tables.LetGameRead([this] { ReadRest(); });
        _tables.ForEachUnread([this](const Attr& row, const std::string& key, const std::vector<std::string>& missing) {
            CheckUnread(row.AsDic(), key, missing);
        });
        CheckNeeds();
        CheckPuzzlesOfGames();
        CheckGoals();
        // Stays behind the search for unread keys, because it leaves out globals whose misspelling
        // has been reported by then.
        CheckGlobals();
    }

    const std::set<std::string>& Faults() const { return _faults.All(); }

private:
    using LineCheck = void (Checker::*)(const std::string& place, const std::string& line, const std::string& file);

    void Fault(const std::string& place, const std::string& fault) { _faults.Add(place, fault); }

    // Reports each slip with its line and returns whether there was none, so that callers parse
    // only what is well formed.
    bool IsSoundJson(const fs::path& file) {
        const std::vector<JsonFault> slips = FindJsonFaults(_readFile(file));
        for (const JsonFault& slip : slips)
            Fault(file.string() + ":" + std::to_string(slip.Line), slip.Text);
        return slips.empty();
    }

    /// The tables of all kinds, in each language, and the levels of events.
    void CheckLevels() {
        for (const auto& entry : fs::directory_iterator(Assets() / "levels")) {
            const std::string file = entry.path();
            // With an empty tab this fits any file of level data, and with "_wordrow" only names
            // that end in "_wordrow_bundle_data.json".
            const auto isOf = [&file](const std::string& tab) { return file.ends_with(tab + "_bundle_data.json"); };
            if (!isOf("") || !IsSoundJson(file))
                continue;
            const std::string text = _readFile(file);
            const AttrList rows = Documents::FromJson(text).AsList();
            // Notes the ids that each file has, for RequirePuzzles. Rows without an "id" are known
            // by their "level_id".
            for (const Attr& row : rows)
                _puzzles[entry.path().filename()].insert(
                    row.AsDic().GetValue(row.AsDic().ContainsKey("id") ? "id" : "level_id").ToInt());
            // Questions are checked by their own model, and the tabs _wordrow and _ridozud hold no
            // boards to win. Other files are tried on the rows already parsed, which have no
            // places; only if one of these can't be won is the file read again through _tables, so
            // that the fault can name a line.
            if (isOf("_bonus_game_choice"))
                CheckQuiz(file, rows);
            else if (!isOf("_wordrow") && !isOf("_ridozud") && !std::ranges::all_of(rows, CanBeWon))
                CheckBoards(_tables.Read(file, text)->AsList()); // finding the lines takes longer than all else
        }
        // These levels were read through _tables from the start, so their places are known and no
        // quick first try is needed.
        for (const auto& [event, levels] : _tables.Data()["config"].AsDic()["events_levels_v2"].AsDic())
            CheckBoards(levels.AsList());
    }

    void CheckQuiz(const std::string& file, const AttrList& rows) {
        BonusGameChoiceQuestionModelCollection questions;
        questions.HandleData(rows);
        // The model returns how many questions are broken; zero skips the fault.
        if (const int broken = questions.ValidateQuestionsData())
            Fault(file, std::to_string(broken) + " questions are broken");
    }

    // The rows must come from _tables, since PlaceOf is asked where they stand.
    void CheckBoards(const AttrList& levels) {
        for (const Attr& row : levels)
            if (!CanBeWon(row))
                Fault(_tables.PlaceOf(row), HindranceOf(row));
    }

    static bool CanBeWon(const Attr& row) { return HindranceOf(row).empty(); }

    /// What keeps a player from winning the level, who gets its letters as they stand.
    static std::string HindranceOf(const Attr& row) {
        // Returns the first hindrance found, or an empty text for a level that can be won. Sizes
        // are counted in code points and not in bytes: "für" has three letters, though it takes
        // four bytes in UTF-8.
        const LevelModel level(Documents::Wrap("data", row.AsDic()["data"]), 0,
                               row.AsDic().GetValue("level_id").ToInt());
        for (const std::string& word : level.GetWordsList())
            if (const std::u32string letters = ToCodePoints(word); letters.size() < LevelEditor::kMinWordSize)
                return "'" + word + "' is too short for a word";
            else if (!LevelEditor::CanBeGeneratedBy(letters, level.Letters))
                return "the wheel can't spell '" + word + "'";
        return level.Words().empty() ? "this level has no words" : "";
    }

    /// The server reads lines of a word, a tab and what it means, and steps over others.
    void CheckDefinitions() {
        for (const auto& entry : fs::directory_iterator(Assets() / "dictionary/definitions")) {
            int number = 0;
            const std::string text = _readFile(entry.path());
            for (const std::string_view line : StringUtils::Split(text, '\n')) {
                ++number;
                // The first blank in a line must be the tab. "cat", a tab and "a small pet"
                // passes; "cat a", a tab and "pet" is a fault because a space comes first, and so
                // is "cat" alone, where no blank is found. Empty lines are allowed.
                const size_t blank = line.find_first_of(" \t");
                if (!line.empty() && (blank == line.npos || line[blank] != '\t'))
                    Fault(entry.path().string() + ":" + std::to_string(number), "a tab must stand behind the word");
            }
        }
    }

    /// What the game takes for nothing, without a word, when a row lacks it.
    void CheckNeeds() {
        // A row that has a misspelt key is left out, because the slip probably is the very key
        // that seems to be missing and has a fault of its own. This relies on the tables having
        // been searched for unread keys before.
        const AttrDic config = _tables.Data()["config"].AsDic();
        for (const Attr& item : config["store_v11"].AsDic()["items"].AsList())
            if (!item.AsDic().ContainsKey("rewards") && !_tables.HasMisspeltKey(item))
                Fault(_tables.PlaceOf(item), "this item has no 'rewards'; write {} for one that gives none");
        // A missing timestamp reads as zero, so one that is written as 0 is reported as well.
        // Events marked as a blueprint need none.
        for (const Attr& row : config["events"].AsDic()["events"].AsList())
            if (const AttrDic event = row.AsDic(); !event.GetValue("blue_print").ToBool() &&
                                                   event.GetValue("starting_timestamp").ToLong() == 0 &&
                                                   !_tables.HasMisspeltKey(row))
                Fault(_tables.PlaceOf(row), "this event has no 'starting_timestamp'");
    }

    /// Where a language lacks a single word or question, the game that names it doesn't come, and nobody tells why.
    void CheckPuzzlesOfGames() {
        // WordRow works out its levels from the whole of "levels_info", while the bonus games list
        // their question ids directly.
        const AttrDic config = _tables.Data()["config"].AsDic();
        for (const Attr& run : config["feature_wordrow"].AsDic()["schedule"].AsList()) {
            const Attr words = run.AsDic()["levels_info"];
            RequirePuzzles("_wordrow", words, WordRowEvent::LevelsOf(words.AsDic()));
        }
        for (const char* table : {"placements", "daily_levels"})
            for (const Attr& game : config["feature_bonus_game"].AsDic()[table].AsList()) {
                const Attr ids = game.AsDic()["question_ids"];
                // The type of the level decides in which tab the ids must exist.
                RequirePuzzles(game.AsDic().GetValue("level_type") == "RIDOZUD" ? "_ridozud" : "_bonus_game_choice",
                               ids, ids.AsList().ToList<int>());
            }
    }

    // An id must be in each file of that tab which CheckLevels has noted, so one language that
    // lacks it is enough for a fault. It stops at the first gap, which gives at most one fault for
    // a list of ids.
    void RequirePuzzles(const std::string& tab, const Attr& data, const std::vector<int>& ids) {
        for (const auto& [file, known] : _puzzles)
            for (const int id : ids)
                if (file.ends_with(tab + "_bundle_data.json") && !known.contains(id))
                    return Fault(_tables.PlaceOf(data), "there is no '" + std::to_string(id) + "' in " + file);
    }

    /// Milestones are claimed by their goals, so that of two with the same one the second is never paid.
    void CheckGoals() {
        // Any column of a run that ends in "milestones" is taken for a list of ids, which are
        // looked up in the feature's own "milestones" table. Features without a schedule are
        // passed over.
        for (const auto& [name, feature] : _tables.Data()["config"].AsDic())
            if (const AttrDic tables = feature.AsDic(); tables.ContainsKey("schedule"))
                for (const Attr& run : tables["schedule"].AsList())
                    for (const auto& [column, ids] : run.AsDic())
                        if (column.ends_with("milestones"))
                            CheckGoalsOf(ids.AsList(), tables["milestones"].AsList());
    }

    // The set holds the goals met so far in one list. If the ids 1 and 2 both lead to a goal of
    // 50, the insertion for 2 fails and 2 is reported.
    void CheckGoalsOf(const AttrList& ids, const AttrList& milestones) {
        std::set<std::string> goals;
        for (const Attr& id : ids)
            for (const Attr& milestone : milestones)
                if (milestone.AsDic()["id"].ToString() == id.ToString() &&
                    !goals.insert(milestone.AsDic()["goal"].ToString()).second)
                    Fault(_tables.PlaceOf(id), "the milestone '" + id.ToString() + "' has the goal of another one");
    }

    /// One that is misspelt in its table was told there.
    void CheckGlobals() {
        for (const auto& [global, place] : _missingGlobals)
            if (const auto& [table, name] = global; !_faults.HaveMisspelt(name) && !_faults.HaveMisspelt(table))
                Fault(place, "there is no global '" + name + "' in the table \"" + table + "\"");
    }

    // The ending tells apart bundles of the same name: a picture is asked for with "_png", a
    // figure with "_json" and its atlas with "_txt".
    bool HasBundle(const std::string& name, std::string_view ending) const {
        return _bundles.contains(AssetBundlesClient::BundleNameOf(name, ending));
    }

    // Tells whether the content defines the name. Pictures and templates may come from a bundle or
    // from the resources, figures and atlases only from a bundle. None and Signed name nothing, so
    // they are always satisfied.
    bool Has(Kind kind, const std::string& name) const {
        switch (kind) {
        case Kind::None:
        case Kind::Signed:
            return true;
        case Kind::Text:
            return _texts.Has(name);
        case Kind::Picture:
            return HasBundle(name, "_png") || Resources::Load<Sprite>(name);
        case Kind::Figure:
            return HasBundle(name, "_json");
        case Kind::Atlas:
            return HasBundle(name, "_txt");
        case Kind::Template:
            return HasBundle(name, "_json") || Resources::Load<Template>(name);
        case Kind::Tutorial:
            return std::ranges::count(_tutorials->Tutorials.Configs, name, [](const auto& it) { return it->Name; }) > 0;
        case Kind::Sound:
            return _sounds->FindGroup(name) || _sounds->FindPlaylist(name);
        case Kind::Colour:
            return ParseColor(name).has_value();
        }
        return false;
    }

    // The value of the kind is used as an index, so ENUM_TEXTS in Columns.h must list the kinds in
    // the order of the enum.
    static std::string DescriptionOf(Kind kind) {
        return std::string(EnumEntries<Kind>()[static_cast<size_t>(kind)].description);
    }

    // An empty name is no fault, which lets callers pass on the empty result of ValueOfConstant.
    // Missing sounds are put aside for CheckSounds, and only the first place that asks for one is
    // kept.
    void Require(const std::string& place, Kind kind, const std::string& name) {
        if (name.empty() || Has(kind, name))
            return;
        if (kind == Kind::Sound)
            _missingSounds.try_emplace(name, place);
        else
            _faults.AddMissing(place, DescriptionOf(kind), name);
    }

    /// A single slip in a bank is missed wherever that sound is played.
    void CheckSounds() {
        std::vector<std::string> missing;
        // The missing names are collected before the unused ones are looked at, so they can serve
        // as suggestions: if a bank has "clik" and code plays "click", the fault for "clik" can
        // point to "click".
        for (const auto& [name, place] : _missingSounds) {
            _faults.AddMissing(place, DescriptionOf(Kind::Sound), name);
            missing.push_back(name);
        }
        for (const auto& [name, place] : _soundsInBanks)
            if (!_namesOfTables.contains(name) && !IsInCode(name))
                Fault(place, "nothing plays '" + name + "'" + DidYouMean(name, missing));
    }

    // Keys of tables that code also names are noted as known, and CheckUnread later offers them as
    // suggestions for misspelt ones.
    void CheckEntry(const std::string& column, const Attr& value) {
        if (_names.contains(column))
            _knownKeys.insert(column);
        CheckValues(value, column);
        for (const Attr& text : ColumnOf(column).TextsOf)
            RequireTextOfRows(value.AsList(), text.ToString());
    }

    // Goes down through dictionaries and lists until it reaches single values. The items of a list
    // are still judged by the key above the list, so in "icons": ["a", "b"] both are checked as
    // icons.
    void CheckValues(const Attr& data, const std::string& column) {
        if (data.IsDic())
            CheckRow(data.AsDic());
        else if (data.IsList())
            CheckList(data.AsList(), column);
        else
            CheckValue(data, column);
    }

    void CheckRow(const AttrDic& row) {
        const std::string global = NameOfGlobal(row);
        // In {"key": "button_color", "value": "red"} the value is checked as if it stood under
        // "button_color", since the word "value" says nothing about it.
        for (const auto& [column, value] : row) {
            if (column == "value" && !global.empty())
                CheckValues(value, global);
            else if (column == "config" && row.ContainsKey("type")) // {"type": "item_id", "config": 601}
                CheckValues(value, row["type"].ToString());
            else
                CheckEntry(column, value);
            if (column == "store_id")
                CheckProduct(row, value.ToString());
            if (column == "reward_visual_id")
                CheckBox(row, value.ToString());
            if (column == "goals")
                CheckTextsOfGoals(row);
            // Zero means that no date was set and passes. A date that lost a digit, such as
            // 178286400 for 1782864000, lies below the limit and is reported.
            if (const double date = column.ends_with("timestamp") ? MomentOf(column, value) : 0;
                date > 0 && date < kEarliestDate)
                Fault(_tables.PlaceOf(value), "this date lies before 2001");
            // The key of the end is made by putting "end" in place of the first five letters:
            // "start_timestamp" leads to "end_timestamp" and "starting_timestamp" to
            // "ending_timestamp". A missing end gives 0 and passes, while an end equal to the
            // start is a fault.
            if (column.starts_with("start"))
                if (const double start = MomentOf(column, value), end = MomentOf(column, row["end" + column.substr(5)]);
                    end > 0 && end <= start)
                    Fault(_tables.PlaceOf(value), "this ends before it begins");
        }
    }

    /// A point in time: {"start_timestamp": 1782864000} or {"start_time": {"timestamp": 1782864000}}
    static double MomentOf(const std::string& column, const Attr& value) {
        // A plain number counts only under a key that ends in "timestamp". Others, such as
        // "start_level": 5, give 0, which the callers take for no date.
        const Attr moment = value.IsDic() ? value.AsDic()["timestamp"] : value;
        return value.IsDic() || column.ends_with("timestamp") ? ParseNumber<double>(moment.ToString()).value_or(0) : 0;
    }

    void CheckList(const AttrList& list, const std::string& column) {
        // A new set for each list, so the same id may stand in two different tables.
        std::set<std::string> ids;
        for (const Attr& item : list) {
            CheckValues(item, column);
            const AttrDic row = item.AsDic();
            // The name of a global is a value and not a key of its row, so it is handed to
            // CheckUnread here as if it were one.
            if (const std::string global = NameOfGlobal(row); !global.empty())
                CheckUnread(row, global, {});
            for (const char* key : kIds)
                if (const Attr id = item.IsDic() ? row[key] : Attr();
                    !id.IsNullOrEmpty() && !ids.insert(id.ToString()).second)
                    Fault(_tables.PlaceOf(id), "the " + std::string(key) + " '" + id.ToString() + "' stands twice");
        }
    }

    // A column that refers to a table is checked against that table and nothing else. Otherwise
    // numbers are tested for their sign and strings for the thing they name, and only a string
    // that nobody has declared gets as far as the guess at the end.
    void CheckValue(const Attr& value, const std::string& column) {
        const std::string name = value.ToString();
        const std::string place = _tables.PlaceOf(value);
        if (name.empty())
            return;
        // Unpacks the members of Column by position, so a change to their order in Columns.h must
        // be made here too.
        const auto& [kind, table, texts] = ColumnOf(column);
        if (!table.empty())
            return RequireRow(place, table, name);
        if (value.AsValue().ValueType() != Attributes::AttrValueType::STRING) {
            // `kind` is an optional, and an empty one also differs from Signed, so numbers under
            // undeclared keys must not be negative either. Booleans don't parse as numbers and
            // pass as 0.
            if (kind != Kind::Signed && ParseNumber<double>(name).value_or(0) < 0)
                Fault(place, "'" + column + "' can't be below zero");
        } else if (kind || name.starts_with("tid_")) {
            // An optional that holds None still counts as set, so a key declared to name nothing
            // ends here, where Require accepts it, and doesn't reach the guess below. Without a
            // declaration the prefix "tid_" alone makes a value the key of a text.
            Require(place, kind.value_or(Kind::Text), name);
        } else if (_areColumnsKnown) {
            // The value happens to be the name of a text or picture, and code knows the column.
            // The insertion comes last in the condition, so a column is noted only when all else
            // fits, and is reported once however many rows have it.
            for (const Kind named : {Kind::Text, Kind::Picture})
                if (IsNameOf(named, name) && IsInCode(column) && _undeclared.insert(column).second)
                    Fault(place, "'" + column + "' names the " + DescriptionOf(named) + " '" + name +
                                     "': say so in the feature's columns.json, or that it names none");
        }
    }

    /// Whether a key that is undeclared leads there.
    bool IsNameOf(Kind kind, const std::string& name) const {
        // Looks for pictures among the bundles alone, unlike Has, which would also try to load a
        // sprite for each undeclared string.
        return kind == Kind::Text ? _texts.Has(name) : HasBundle(name, "_png");
    }

    void RequireRow(const std::string& place, const std::string& path, const std::string& name) {
        // The names of a table are gathered at its first use and kept by path. Those for "." are
        // kept apart, as they hold only for the table that Run is checking.
        auto& known = path == "." ? _ownNames : _namesOf[path];
        if (known.empty()) {
            Attr table = path == "." ? _table : _tables.Data()["config"];
            if (path != ".")
                for (const std::string_view part : StringUtils::Split(path, '/'))
                    table = table.AsDic()[part];
            AddNames(table, known);
        }
        if (std::ranges::find(known, name) == known.end())
            Fault(place,
                  "there is no '" + name + "' in " + (path == "." ? "this table" : path) + DidYouMean(name, known));
    }

    /// The ids of rows, and the keys under which tables stand.
    static void AddNames(const Attr& table, std::vector<std::string>& names) {
        // Dictionaries are followed to any depth and give their keys, lists give the ids of their
        // rows and are not searched deeper. From {"hats": [{"id": 7}]} come "hats" and "7".
        if (table.IsDic())
            for (const auto& [key, value] : table.AsDic()) {
                names.push_back(key);
                AddNames(value, names);
            }
        else if (table.IsList())
            for (const Attr& row : table.AsList())
                for (const char* key : kIds)
                    if (row.IsDic())
                        names.push_back(row.AsDic()[key].ToString());
    }

    /// Of a row like {"key": "enabled", "value": true}.
    static std::string NameOfGlobal(const AttrDic& row) {
        // Such a row has exactly two members; with a third it is an ordinary row, and the result
        // is empty.
        for (const char* key : {"key", "variable"})
            if (row.Count() == 2 && row.ContainsKey("value") && row.ContainsKey(key))
                return row[key].ToString();
        return {};
    }

    /// The shop shows the price of the platform's store; analytics get that of the table.
    void CheckProduct(const AttrDic& row, const std::string& id) {
        const auto product = std::ranges::find(_products->Items, id, &Purchase::SandboxItem::Id);
        // A price that isn't a number becomes -1 and so can't match that of a product.
        const double price = ParseNumber<double>(row["price"].ToString()).value_or(-1);
        if (product == _products->Items.end())
            Fault(_tables.PlaceOf(row), "purchase/sandbox.asset doesn't sell '" + id + "'");
        else if (std::llround(price * 1e6) != product->Price)
            Fault(_tables.PlaceOf(row), "'" + row["price"].ToString() +
                                            "' is not the price that purchase/sandbox.asset has for '" + id + "'");
    }

    /// A prize comes out of the box that is shown for it.
    void CheckBox(const AttrDic& row, const std::string& id) {
        // Looks through the whole row for the closed picture of any box other than the one it
        // names.
        const AttrDic visuals = _tables.Data()["config"].AsDic()["rewards_visuals"].AsDic();
        for (const Attr& box : visuals["rewards_config"].AsList())
            if (const std::string picture = box.AsDic()["icon_closed"].ToString();
                box.AsDic()["id"].ToString() != id && Holds(row, picture))
                Fault(_tables.PlaceOf(row), "'" + picture + "' is not the box '" + id + "' that opens");
    }

    // Searches dictionaries and lists to any depth and compares single values by their text, so a
    // number equals a string with the same digits.
    static bool Holds(const Attr& data, const std::string& text) {
        const auto holds = [&text](const Attr& part) { return Holds(part, text); };
        if (data.IsDic())
            return std::ranges::any_of(data.AsDic(), holds, &Attributes::AttrEntry::Node);
        return data.IsList() ? std::ranges::any_of(data.AsList(), holds) : data.ToString() == text;
    }

    /// An achievement with several goals says in its texts which one it is at.
    void CheckTextsOfGoals(const AttrDic& row) {
        const bool isChain = row["goals"].AsList().Count() > 1;
        for (const char* column : {"tid_title", "tid_decription"}) {
            // A text that doesn't exist is passed over, because CheckValue already reports a
            // "tid_" key without a text. For the others, having {0} must agree with having more
            // than one goal.
            const std::string key = row[column].ToString(), text = _texts.TextOf(key);
            if (text.empty() || isChain == (text.find("{0}") != std::string::npos))
                continue;
            return Fault(_tables.PlaceOf(row[column]),
                         "the text '" + key + "' " +
                             (isChain ? "of several goals needs a {0}" : "of a single goal can't have a {0}"));
        }
    }

    /// `text` has a column's name in braces.
    void RequireTextOfRows(const AttrList& rows, const std::string& text) {
        // With "curiosity_{id}" the braces are at 10 and 13, which leaves "id" as the column
        // between them; a row with the id 12 then needs the text "curiosity_12". What stands
        // behind the closing brace is kept.
        const size_t start = text.find('{'), end = text.find('}');
        for (const Attr& row : rows) {
            const std::string id = row.AsDic()[text.substr(start + 1, end - start - 1)].ToString();
            Require(_tables.PlaceOf(row), Kind::Text, text.substr(0, start) + id + text.substr(end + 1));
        }
    }

    /// What the game reads only when it needs it, and what the server hands on.
    void ReadRest() {
        // The results are thrown away: what matters is that each value is read as the game would
        // read it, so that it no longer counts as unread. Letters are parsed one at a time.
        for (const Attr& letter : _tables.Data()["config"].AsDic()["inbox_letters"].AsDic()["inbox_letters"].AsList()) {
            letter.AsDic().GetValue("id").ToString();
            letter.AsDic().GetValue("level").ToInt();
            Service<InboxManager>().ParseMessages(AttrList(std::vector<Attr>{letter}));
        }
        // The type is the one in the template argument with which code asks for the global. Where
        // it is none of those below, the global is looked up but not converted.
        for (const auto& [table, name, type] : _globals)
            if (const auto value = FindGlobal(table, name)) {
                if (type == "int" || type == "std::int64_t")
                    value->AsValue().ToLong();
                else if (type == "float" || type == "double")
                    value->AsValue().ToDouble();
                else if (type == "bool")
                    value->AsValue().ToBool();
                else if (type == "ResourcePool")
                    ResourcePoolParser::TryParse(*value);
            }
    }

    /// Much is read only later, so a key that some code names is a slip only beside one that was missed.
    void CheckUnread(const AttrDic& row, const std::string& key, const std::vector<std::string>& missing) {
        // `missing` has keys that were asked for in this row and not found. If one of them
        // resembles the key, it is a fault even when other code knows the key: with "rewards"
        // missing, a "reward" beside it is reported. Without such a likeness a key that appears in
        // code, whole or in parts, passes.
        std::string hint = DidYouMean(key, missing);
        if (_names.contains(key) ? hint.empty() : hint.empty() && IsPutTogether(key))
            return;
        // No missing key fits, so the suggestion comes from the keys that code and tables share.
        if (hint.empty())
            hint = DidYouMean(key, {_knownKeys.begin(), _knownKeys.end()});
        const Attr value = row[key];
        // For a value that is null or empty the place of its row is given instead.
        Fault(_tables.PlaceOf(value.IsNullOrEmpty() ? row : value), "nothing reads '" + key + "'" + hint);
    }

    void CheckLanguages() {
        const AttrDic config = _tables.Data()["config"].AsDic();
        const LanguageModelCollection languages(config);
        // The rest of the game needs a first campaign, so this is recorded as a refusal and not as
        // an ordinary fault.
        if (!languages.FirstCampaignLanguage())
            _faults.AddRefusal(_tables.PlaceOf(config["languages"]), "no language has a campaign");
        for (const LanguageModel& language : languages.LanguageModels) {
            // Languages without a campaign need neither levels nor word sets.
            if (!language.EnabledCampaign)
                continue;
            const std::string place = "the language " + language.Id;
            // An empty hash stands for a built-in copy that can't be used, so both tabs must come
            // with one.
            for (const char* tab : {"levels", "alt_levels"})
                if (LevelFiles::BuiltInCopy(language.Config, tab).Hash.empty())
                    Fault(place,
                          "there is no " + LevelFiles::GetBundleDataPath(language.Config, tab) + " with its hash");
            for (const char* set : {"wordvalues_", "offensive_"})
                if (!HasBundle(set + language.Id, "_bytes"))
                    Fault(place, "there is no word set " + (set + language.Id));
        }
    }

    /// All that stands in quotes.
    static void NoteNames(const fs::path& file, std::set<std::string, std::less<>>& names) {
        // These files define texts and sounds. If their own names were noted, each of them would
        // seem to be used, and CheckTextsAreShown and CheckSounds would find nothing.
        if (file.filename() == "texts.json" || file.parent_path() == Assets() / "texts" ||
            file.filename() == "bank.asset")
            return;
        const std::string text = ReadWholeFile(file).value_or("");
        for (size_t end = 0, start; (start = text.find('"', end)) != std::string::npos; ++end) {
            // A line's end also closes the quote, so a single stray quotation mark can't turn the
            // rest of the file inside out. The step in the loop then moves past the mark that was
            // found.
            end = std::min(text.find_first_of("\"\n", start + 1), text.size());
            // A path, or the beginning of a name that is filled: "/inbox_letters/inbox_letters", "first_word_{0}".
            const auto quoted = std::string_view(text).substr(start + 1, end - start - 1);
            // From "first_word_{0}" only "first_word_" is kept, the beginning by which
            // IsPutTogether recognizes "first_word_3".
            for (const std::string_view name : StringUtils::Split(quoted, '/'))
                names.emplace(name.substr(0, name.find('{')));
        }
    }

    /// Keys take many ways to the screen. One that was renamed, or is misspelled where it is used, stands nowhere else.
    void CheckTextsAreShown() {
        for (const std::string& key : _texts.Keys())
            if (!_namesOfTables.contains(key) && !IsInCode(key))
                Fault("texts.json", "nothing shows the text '" + key + "'");
    }

    bool IsInCode(const std::string& name) const { return _names.contains(name) || IsPutTogether(name); }

    /// Of something in quotes that begins or ends with a dot or a low line.
    bool IsPutTogether(const std::string& key) const {
        // "first_word_" stands for keys that begin with it, and "_title" for those that end with
        // it, such as "shop_title". Parts of four letters or fewer don't count, since "tid_" alone
        // would make nearly any key of a text seem used.
        const auto isJoint = [](char letter) { return letter == '.' || letter == '_'; };
        return std::ranges::any_of(_names, [&](const std::string& part) {
            return part.size() > 4 &&
                   ((isJoint(part.back()) && key.starts_with(part)) || (isJoint(part.front()) && key.ends_with(part)));
        });
    }

    // Prepares a file for one of the line checks. The names and the values with a dollar sign are
    // taken from the whole text, comments included, before the check sees the first line.
    void CheckLines(const fs::path& file, LineCheck check) {
        NoteNames(file, _names);
        const std::string text = _readFile(file);
        for (size_t at = 0; (at = text.find('$', at)) != std::string::npos;) {
            const size_t start = ++at;
            // The cast is needed because std::isalnum is undefined for negative values, which
            // bytes above 127 become where char is signed.
            while (at < text.size() && (std::isalnum(static_cast<unsigned char>(text[at])) || text[at] == '_'))
                ++at;
            _usedValues.insert(text.substr(start, at - start));
        }
        int number = 0;
        std::string begun; // a call whose arguments stand on the next line
        for (const std::string_view line : StringUtils::Split(text, '\n')) {
            ++number;
            const std::string_view content = StringUtils::Trim(line);
            if (content.starts_with("//") || content.starts_with('#'))
                continue;
            // A line that ends with an opening bracket is joined to the next, so that a call and
            // its first argument can be matched together. The check then gets the number of the
            // line that completes it.
            begun += content;
            if (content.ends_with('('))
                continue;
            (this->*check)(file.string() + ":" + std::to_string(number), begun, text);
            begun.clear();
        }
    }

    /// Fields that take an asset are checked when the template is read; those that take a name, here.
    void CheckTemplateLine(const std::string& place, const std::string& line, const std::string&) {
        static const std::regex field(R"re((\w+): "([^"/]+)")re");
        // A cheap search comes before the regular expression. The words lack their first letter
        // where it may be a capital, so "ound" finds both "Sound" and "sound".
        if (!Mentions(line, {"ound", "fx", "usic", "json", "atlas"}))
            return;
        for (std::sregex_iterator match(line.begin(), line.end(), field), end; match != end; ++match) {
            // Fields are named in another style than the keys of tables, so the name is converted
            // before the same patterns are asked.
            const auto kind = ColumnOf(StringUtils::ToSnakeCase(match->str(1))).Names;
            if (kind == Kind::Sound || kind == Kind::Figure)
                Require(place, *kind, match->str(2));
        }
    }

    /// What the framework calls the same would show in place of a value that is misspelt.
    void CheckThemeLine(const std::string& place, const std::string& line, const std::string&) {
        // A line without a colon is taken as a whole, and blank ones are passed over.
        const std::string name(StringUtils::Trim(std::string_view(line).substr(0, line.find(':'))));
        if (!name.empty() && !_usedValues.contains(name))
            Fault(place, "nothing uses '" + name + "'" + DidYouMean(name, {_usedValues.begin(), _usedValues.end()}));
    }

    void CheckAssetLine(const std::string& place, const std::string& line, const std::string&) {
        static const std::regex volume(R"re(\bvolume: (\S+))re");
        // A volume that isn't a plain number is taken for 1 and passes; both limits are allowed.
        if (std::smatch match; Mentions(line, {"volume"}) && std::regex_search(line, match, volume))
            if (const double value = ParseNumber<double>(match.str(1)).value_or(1); value < 0 || value > 1)
                Fault(place, "a volume lies between 0 and 1");
        static const std::regex name(R"re(\bname: "([^"]+)")re");
        // Only the names in a bank are those of sounds. They are kept with their place until
        // CheckSounds knows what is played.
        if (std::smatch match; place.find("/bank.asset:") != place.npos && std::regex_search(line, match, name))
            _soundsInBanks.emplace(match.str(1), place);
    }

    void CheckCodeLine(const std::string& place, const std::string& line, const std::string& file) {
        static const std::regex global(R"re(\bGet(\w*)Global(?:<([\w:]+)>)?\((?:"(\w+)"|(\w+))\))re");
        if (!Mentions(line,
                      {"Global", "Audio::", "Locali", "Popup", "Screen", "Template", "TutorialId", "TUTORIAL_ID"}))
            return;
        // The first group is a name in quotes, the second a constant whose text is looked up in
        // the same file. If it can't be found there the name is empty, and Require lets it pass.
        for (const auto& [kind, request] : kRequests)
            for (std::sregex_iterator match(line.begin(), line.end(), request), end; match != end; ++match)
                Require(place, kind, (*match)[1].matched ? match->str(1) : ValueOfConstant(match->str(2), file));
        for (std::sregex_iterator match(line.begin(), line.end(), global), end; match != end; ++match) {
            // The word in the middle of the call selects the table: GetEconomyGlobal<int>("x")
            // asks "economy" for "x", and GetGlobal asks "globals". Words that the map doesn't
            // know are ignored.
            const auto table = kGlobalsTables.find(match->str(1));
            const std::string name = (*match)[3].matched ? match->str(3) : ValueOfConstant(match->str(4), file);
            if (table == kGlobalsTables.end() || name.empty())
                continue;
            _globals.insert({table->second, name, match->str(2)});
            // Only noted for now, with the first place that asks; CheckGlobals reports it unless a
            // misspelling explains it.
            if (!FindGlobal(table->second, name))
                _missingGlobals.try_emplace({table->second, name}, place);
        }
    }

    // Parses the table at each call and gives nothing when it has no global of that name.
    std::optional<Attr> FindGlobal(const std::string& table, const std::string& name) const {
        const AttrDic tables = _tables.Data()["config"].AsDic()["globals"].AsDic();
        return ConfigParser::ParseGlobalJson(tables[table]).TryGet(name);
    }

    /// Empty unless the file itself gives it a text, and nothing adds to that.
    static std::string ValueOfConstant(const std::string& constant, const std::string& file) {
        // Knows both `kTitle = "..."` and `kTitle[] = "..."`. The space in front of the name keeps
        // a search for kTitle from stopping at the end of kMyTitle.
        for (const char* equals : {" = \"", "[] = \""}) {
            const std::string definition = " " + constant + equals;
            const size_t start = constant.empty() ? std::string::npos : file.find(definition);
            const size_t end = file.find("\";", start);
            if (start == std::string::npos || end == std::string::npos)
                continue;
            const std::string value = file.substr(start + definition.size(), end - start - definition.size());
            // A quotation mark inside means that the text is made of several pieces, as in "a" +
            // "b", so its value isn't known and the result is empty.
            return value.find('"') == std::string::npos ? value : "";
        }
        return {};
    }

    static bool Mentions(const std::string& line, std::initializer_list<std::string_view> words) {
        return std::ranges::any_of(words, [&](std::string_view word) { return line.find(word) != std::string::npos; });
    }

    // _tables is constructed with _faults, so it must stay declared after it: members are
    // initialized in the order of their declaration.
    ContentFaults _faults;
    const TextTable& _texts;
    const TableReadings::ReadFile _readFile;
    TableReadings _tables;
    const std::shared_ptr<TutorialManagerConfig> _tutorials =
        Resources::Require<TutorialManagerConfig>("tutorials/menu_tutorials");
    const std::shared_ptr<SoundBank> _sounds = SoundBank::OfAllFeatures();
    // std::map keeps one place for each name, the first that was found, so a sound missing in many
    // places gives one fault.
    std::map<std::string, std::string> _soundsInBanks, _missingSounds; // each with a place
    std::set<std::string> _bundles;
    std::set<std::string> _usedValues; // of the theme
    const std::shared_ptr<Purchase::SandboxCatalogue> _products =
        Resources::Require<Purchase::SandboxCatalogue>("purchase/sandbox");
    // Those of the server and of assets are here too. IsInCode asks this set, and the parts in it
    // that begin or end with a joint serve IsPutTogether.
    std::set<std::string, std::less<>> _names; // in quotes in code and templates
    std::set<std::string, std::less<>> _namesOfTables;
    std::set<std::string> _knownKeys;              // of tables
    std::set<std::array<std::string, 3>> _globals; // that code reads: their table, name and type
    /// By table and name, each with a place in the code.
    std::map<std::pair<std::string, std::string>, std::string> _missingGlobals;
    Attr _table; // that is being checked
    std::vector<std::string> _ownNames;
    // Filled by RequireRow when a path is first asked for.
    std::map<std::string, std::vector<std::string>> _namesOf; // by table
    std::map<std::string, std::set<int>> _puzzles;            // their ids, by file
    // Columns for which a declaration has been asked already.
    std::set<std::string> _undeclared;
    // Turned off by Run when a columns.json is broken.
    bool _areColumnsKnown = true;
};

} // namespace

// Returns a copy, as Faults refers to a member of the checker, which ends with this call. Being a
// set, it is sorted and has each message once.
std::set<std::string> CheckConfiguration(const TextTable& texts, const ReadContentFile& readFile) {
    Checker checker(texts, readFile);
    checker.Run();
    return checker.Faults();
}
