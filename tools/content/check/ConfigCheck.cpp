#include "tools/content/check/ConfigCheck.h"

#include "game/minigames/quiz/BonusGameChoiceQuestions.h"
#include "game/model/config/ConfigParser.h"
#include "game/model/languages/Languages.h"
#include "game/model/levels/LevelFiles.h"
#include "game/model/utils/Documents.h"
#include "game/social/inbox/InboxManager.h"
#include "tools/content/check/TableReadings.h"
#include "tools/content/pack/TextTable.h"

#include "framework/content/bundles/AssetBundleList.h"
#include "framework/core/utils/Numbers.h"
#include "framework/core/utils/StringUtils.h"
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

enum class Kind { Text, Picture, Figure, Atlas, Template, Tutorial, Sound, Colour };
ENUM_TEXTS(Kind, (Text, "text"), (Picture, "picture"), (Figure, "figure"), (Atlas, "figure's atlas"),
           (Template, "template"), (Tutorial, "tutorial"), (Sound, "sound"), (Colour, "colour"))

/// What a value names is told by the key it stands under, in whatever table. The first that fits counts; a feature's
/// own keys come before them, from its `columns.json`.
const std::pair<Kind, std::vector<std::string_view>> kColumns[] = {
    {Kind::Text, {"tid", "tid_*", "*_tid", "place_name", "noti_desc"}},
    {Kind::Colour, {"color", "*_color"}},
    {Kind::Picture,
     {"image", "*_image", "*image_path", "*image_paths", "*thumbnail", "icon", "*_icon", "icon_closed", "icon_opened",
      "texture", "textures", "*_texture", "picture", "*_picture", "sprite", "*_sprite"}},
    {Kind::Figure, {"json"}},
    {Kind::Atlas, {"atlas"}},
    {Kind::Template, {"particles", "*_particles"}},
    {Kind::Sound, {"sound", "*_sound", "sfx", "*_sfx", "music", "*_music"}},
};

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

/// By what stands between "Get" and "Global".
const std::map<std::string, std::string> kGlobalsTables = {
    {"", "globals"},           {"Economy", "economy"}, {"Booster", "boosters"},
    {"Tutorial", "tutorials"}, {"Banner", "banners"},  {"AppsflyerEvents", "client_appsflyer_events"}};

const fs::path& Assets() { return Application::Current().packagedFolder; }

AttrDic ReadJson(const fs::path& file) { return Documents::FromJson(ReadWholeFile(file).value_or("{}")).AsDic(); }

/// What the features say of their own columns.
struct FeatureColumns {
    /// {"Picture": ["card"], "None": ["shop_icon"]}
    std::map<std::string, std::optional<Kind>, std::less<>> Kinds;
    /// The texts that each row of a table needs: {"TextsOf": {"stickers": ["curiosity_{id}"]}}
    AttrDic TextsOf;

    FeatureColumns() {
        for (const auto& entry : fs::recursive_directory_iterator(Assets())) {
            if (entry.path().filename() != "columns.json")
                continue;
            for (const auto& [kind, names] : ReadJson(entry.path()))
                if (kind == "TextsOf")
                    for (const auto& [table, texts] : names.AsDic())
                        TextsOf.Set(table, texts);
                else
                    for (const Attr& name : names.AsList())
                        Kinds[name.ToString()] = ParseEnum<Kind>(kind);
        }
    }
};

const FeatureColumns& Columns() {
    static const FeatureColumns columns;
    return columns;
}

std::optional<Kind> KindOf(std::string_view column) {
    const auto& kinds = Columns().Kinds;
    if (const auto found = kinds.find(column); found != kinds.end())
        return found->second;
    for (const auto& [kind, patterns] : kColumns)
        for (const std::string_view pattern : patterns)
            if (StringUtils::GlobMatch(pattern, column))
                return kind;
    return {};
}

class Checker {
public:
    Checker(const TextTable& texts, const TableReadings::ReadFile& readFile)
        : _texts(texts),
          _tables([this](const std::string& place, const std::string& fault) { Fault(place, fault); }, readFile) {
        for (const Attr& bundle : ReadJson(Assets() / "local_bundle_data.json")["local_bundle_data"].AsList())
            _bundles.insert(bundle.AsDic().GetValue("name").ToString());
    }

    void Run() {
        CheckLanguages();
        for (const auto& entry : fs::recursive_directory_iterator(Assets())) {
            const fs::path& file = entry.path();
            if (file.extension() == ".json")
                NoteNames(file, _namesOfTables);
            else if (file.extension() == ".asset")
                NoteNames(file, _names);
            else if (file.extension() == ".template" || file.extension() == ".scene")
                CheckLines(file, &Checker::CheckTemplateLine);
        }
        for (const char* folder : {"framework", "game"})
            for (const auto& entry : fs::recursive_directory_iterator(Assets().parent_path() / folder))
                if (entry.is_regular_file())
                    CheckLines(entry.path(), &Checker::CheckCodeLine);
        for (const auto& entry : fs::recursive_directory_iterator(Assets().parent_path() / "server"))
            NoteNames(entry.path(), _names);
        CheckTextsAreShown();
        CheckQuizzes();

        CheckValues(_tables.Data(), {});
        _tables.LetGameRead([this] { ReadRest(); });
        _tables.ForEachUnread([this](const Attr& value, const std::string& key,
                                     const std::vector<std::string>& missing) { CheckUnread(value, key, missing); });
    }

    const std::set<std::string>& Faults() const { return _faults; }

private:
    using LineCheck = void (Checker::*)(const std::string& place, const std::string& line, const std::string& file);

    void Fault(const std::string& place, const std::string& fault) { _faults.insert(place + ": " + fault); }

    /// Of grammar, in each language.
    void CheckQuizzes() {
        for (const auto& entry : fs::directory_iterator(Assets() / "levels")) {
            if (!entry.path().filename().string().ends_with("_bonus_game_choice_bundle_data.json"))
                continue;
            BonusGameChoiceQuestionModelCollection questions;
            questions.HandleData(Documents::FromJson(ReadWholeFile(entry.path()).value()).AsList());
            if (const int broken = questions.ValidateQuestionsData())
                Fault(entry.path(), std::to_string(broken) + " questions are broken");
        }
    }

    bool HasBundle(const std::string& name, std::string_view ending) const {
        return _bundles.contains(AssetBundlesClient::BundleNameOf(name, ending));
    }

    bool Has(Kind kind, const std::string& name) const {
        switch (kind) {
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
            return std::ranges::count(_tutorials->Tutorials, name, [](const auto& it) { return it->Name; }) > 0;
        case Kind::Sound:
            return _sounds->FindGroup(name) || _sounds->FindPlaylist(name);
        case Kind::Colour:
            return ParseColor(name).has_value();
        }
        return false;
    }

    void Require(const std::string& place, Kind kind, const std::string& name) {
        if (!name.empty() && !Has(kind, name))
            Fault(place, "there is no " + std::string(EnumEntries<Kind>()[static_cast<size_t>(kind)].description) +
                             " '" + name + "'");
    }

    void CheckValues(const Attr& data, std::optional<Kind> kind) {
        if (data.IsDic())
            for (const auto& [column, value] : data.AsDic()) {
                if (_names.contains(column))
                    _knownKeys.insert(column);
                CheckValues(value, KindOf(column));
                if (column == "store_id")
                    CheckProduct(data.AsDic(), value.ToString());
                if (column == "reward_visual_id")
                    CheckBox(data.AsDic(), value.ToString());
                for (const Attr& text : Columns().TextsOf[column].AsList())
                    RequireTextOfRows(value.AsList(), text.ToString());
            }
        else if (data.IsList())
            for (const Attr& item : data.AsList()) {
                CheckValues(item, kind);
                CheckGlobal(item.AsDic());
            }
        else if (data.AsValue().ValueType() != Attributes::AttrValueType::STRING)
            return;
        else if (const std::string name = data.ToString(); kind || name.starts_with("tid_"))
            Require(_tables.PlaceOf(data), kind.value_or(Kind::Text), name);
    }

    /// In a list of them, {"key": "enabled", "value": true}, no reader asks by name.
    void CheckGlobal(const AttrDic& row) {
        for (const char* key : {"key", "variable"})
            if (row.Count() == 2 && row.ContainsKey("value") && row.ContainsKey(key))
                CheckUnread(row, row[key].ToString(), {});
    }

    /// The shop shows the price of the platform's store; analytics get that of the table.
    void CheckProduct(const AttrDic& row, const std::string& id) {
        const auto product = std::ranges::find(_products->Items, id, &Purchase::SandboxItem::Id);
        const double price = ParseNumber<double>(row["price"].ToString()).value_or(-1);
        if (product == _products->Items.end())
            Fault(_tables.PlaceOf(row), "purchase/sandbox.asset doesn't sell '" + id + "'");
        else if (std::llround(price * 1e6) != product->Price)
            Fault(_tables.PlaceOf(row), "'" + row["price"].ToString() +
                                            "' is not the price that purchase/sandbox.asset has for '" + id + "'");
    }

    /// A prize comes out of the box that is shown for it.
    void CheckBox(const AttrDic& row, const std::string& id) {
        const AttrDic visuals = _tables.Data()["config"].AsDic()["rewards_visuals"].AsDic();
        for (const Attr& box : visuals["rewards_config"].AsList())
            if (const std::string picture = box.AsDic()["icon_closed"].ToString();
                box.AsDic()["id"].ToString() != id && Holds(row, picture))
                Fault(_tables.PlaceOf(row), "'" + picture + "' is not the box '" + id + "' that opens");
    }

    static bool Holds(const Attr& data, const std::string& text) {
        const auto holds = [&text](const Attr& part) { return Holds(part, text); };
        if (data.IsDic())
            return std::ranges::any_of(data.AsDic(), holds, &Attributes::AttrEntry::Node);
        return data.IsList() ? std::ranges::any_of(data.AsList(), holds) : data.ToString() == text;
    }

    /// `text` has a column's name in braces.
    void RequireTextOfRows(const AttrList& rows, const std::string& text) {
        const size_t start = text.find('{'), end = text.find('}');
        for (const Attr& row : rows) {
            const std::string id = row.AsDic()[text.substr(start + 1, end - start - 1)].ToString();
            Require(_tables.PlaceOf(row), Kind::Text, text.substr(0, start) + id + text.substr(end + 1));
        }
    }

    /// What the game reads only when it needs it, and what the server hands on.
    void ReadRest() {
        for (const Attr& letter : _tables.Data()["config"].AsDic()["inbox_letters"].AsDic()["inbox_letters"].AsList()) {
            letter.AsDic().GetValue("id").ToString();
            letter.AsDic().GetValue("level").ToInt();
            Service<InboxManager>().ParseMessages(AttrList(std::vector<Attr>{letter}));
        }
        for (const auto& [table, name, type] : _globals)
            for (const Attr& value : GlobalsNamed(table, name))
                if (type == "int" || type == "std::int64_t")
                    value.AsValue().ToLong();
                else if (type == "float" || type == "double")
                    value.AsValue().ToDouble();
                else if (type == "bool")
                    value.AsValue().ToBool();
                else if (type == "ResourcePool")
                    ResourcePoolParser::TryParse(value);
    }

    /// Much is read only later, so a key that some code names is a slip only beside one that was missed.
    void CheckUnread(const Attr& value, const std::string& key, const std::vector<std::string>& missing) {
        std::string hint = DidYouMean(key, missing);
        if (_names.contains(key) ? hint.empty() : hint.empty() && IsPutTogether(key))
            return;
        if (hint.empty())
            hint = DidYouMean(key, {_knownKeys.begin(), _knownKeys.end()});
        Fault(_tables.PlaceOf(value), "nothing reads '" + key + "'" + hint);
    }

    void CheckLanguages() {
        for (const LanguageModel& language : LanguageModelCollection(_tables.Data()["config"].AsDic()).LanguageModels) {
            if (!language.EnabledCampaign)
                continue;
            const std::string place = "the language " + language.Id;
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
        if (file.filename() == "texts.json" || file.parent_path() == Assets() / "texts")
            return;
        const std::string text = ReadWholeFile(file).value_or("");
        for (size_t end = 0, start; (start = text.find('"', end)) != std::string::npos; ++end) {
            end = std::min(text.find_first_of("\"\n", start + 1), text.size());
            // A path, or the beginning of a name that is filled: "/inbox_letters/inbox_letters", "first_word_{0}".
            const auto quoted = std::string_view(text).substr(start + 1, end - start - 1);
            for (const std::string_view name : StringUtils::Split(quoted, '/'))
                names.emplace(name.substr(0, name.find('{')));
        }
    }

    /// Keys take many ways to the screen. One that was renamed, or is misspelled where it is used, stands nowhere else.
    void CheckTextsAreShown() {
        for (const std::string& key : _texts.Keys())
            if (!_names.contains(key) && !_namesOfTables.contains(key) && !IsPutTogether(key))
                Fault("texts.json", "nothing shows the text '" + key + "'");
    }

    /// Of something in quotes that begins or ends with a dot or a low line.
    bool IsPutTogether(const std::string& key) const {
        const auto isJoint = [](char letter) { return letter == '.' || letter == '_'; };
        return std::ranges::any_of(_names, [&](const std::string& part) {
            return part.size() > 4 &&
                   ((isJoint(part.back()) && key.starts_with(part)) || (isJoint(part.front()) && key.ends_with(part)));
        });
    }

    void CheckLines(const fs::path& file, LineCheck check) {
        NoteNames(file, _names);
        const std::string text = ReadWholeFile(file).value_or("");
        int number = 0;
        std::string begun; // a call whose arguments stand on the next line
        for (const std::string_view line : StringUtils::Split(text, '\n')) {
            ++number;
            const std::string_view content = StringUtils::Trim(line);
            if (content.starts_with("//") || content.starts_with('#'))
                continue;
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
        if (!Mentions(line, {"ound", "fx", "usic", "json", "atlas"}))
            return;
        for (std::sregex_iterator match(line.begin(), line.end(), field), end; match != end; ++match) {
            const auto kind = KindOf(StringUtils::ToSnakeCase(match->str(1)));
            if (kind == Kind::Sound || kind == Kind::Figure)
                Require(place, *kind, match->str(2));
        }
    }

    void CheckCodeLine(const std::string& place, const std::string& line, const std::string& file) {
        static const std::regex global(R"re(\bGet(\w*)Global(?:<([\w:]+)>)?\((?:"(\w+)"|(\w+))\))re");
        if (!Mentions(line,
                      {"Global", "Audio::", "Locali", "Popup", "Screen", "Template", "TutorialId", "TUTORIAL_ID"}))
            return;
        for (const auto& [kind, request] : kRequests)
            for (std::sregex_iterator match(line.begin(), line.end(), request), end; match != end; ++match)
                Require(place, kind, (*match)[1].matched ? match->str(1) : ValueOfConstant(match->str(2), file));
        for (std::sregex_iterator match(line.begin(), line.end(), global), end; match != end; ++match) {
            const auto table = kGlobalsTables.find(match->str(1));
            const std::string name = (*match)[3].matched ? match->str(3) : ValueOfConstant(match->str(4), file);
            if (table == kGlobalsTables.end() || name.empty())
                continue;
            _globals.insert({table->second, name, match->str(2)});
            if (GlobalsNamed(table->second, name).empty())
                Fault(place, "there is no global '" + name + "' in the table \"" + table->second + "\"");
        }
    }

    std::vector<Attr> GlobalsNamed(const std::string& table, const std::string& name) const {
        std::vector<Attr> found;
        const auto look = [&](const Attr& globals) {
            if (const auto global = ConfigParser::ParseGlobalJson(globals).TryGet(name))
                found.push_back(*global);
        };
        const AttrDic config = _tables.Data()["config"].AsDic();
        look(config["globals"].AsDic()[table]);
        // A feature's table may have globals of its own, and a `GetGlobal` for them.
        if (found.empty() && table == "globals")
            for (const auto& [key, feature] : config)
                look(feature.AsDic()["globals"]);
        return found;
    }

    /// Empty unless the file itself gives it a text, and nothing adds to that.
    static std::string ValueOfConstant(const std::string& constant, const std::string& file) {
        for (const char* equals : {" = \"", "[] = \""}) {
            const std::string definition = " " + constant + equals;
            const size_t start = constant.empty() ? std::string::npos : file.find(definition);
            const size_t end = file.find("\";", start);
            if (start == std::string::npos || end == std::string::npos)
                continue;
            const std::string value = file.substr(start + definition.size(), end - start - definition.size());
            return value.find('"') == std::string::npos ? value : "";
        }
        return {};
    }

    static bool Mentions(const std::string& line, std::initializer_list<std::string_view> words) {
        return std::ranges::any_of(words, [&](std::string_view word) { return line.find(word) != std::string::npos; });
    }

    const TextTable& _texts;
    TableReadings _tables;
    const std::shared_ptr<TutorialManagerConfig> _tutorials =
        Resources::Require<TutorialManagerConfig>("tutorials/menu_tutorials");
    const std::shared_ptr<SoundBank> _sounds = SoundBank::OfAllFeatures();
    std::set<std::string> _bundles;
    const std::shared_ptr<Purchase::SandboxCatalogue> _products =
        Resources::Require<Purchase::SandboxCatalogue>("purchase/sandbox");
    std::set<std::string, std::less<>> _names; // in quotes in code and templates
    std::set<std::string, std::less<>> _namesOfTables;
    std::set<std::string> _knownKeys;              // of tables
    std::set<std::array<std::string, 3>> _globals; // that code reads: their table, name and type
    std::set<std::string> _faults;
};

} // namespace

std::set<std::string> CheckConfiguration(const TextTable& texts, const ReadContentFile& readFile) {
    Checker checker(texts, readFile);
    checker.Run();
    return checker.Faults();
}
