#include "tools/content/check/ConfigCheck.h"

#include "game/minigames/quiz/BonusGameChoiceQuestions.h"
#include "game/model/config/ConfigParser.h"
#include "game/model/languages/Languages.h"
#include "game/model/levels/LevelFiles.h"
#include "game/model/utils/Documents.h"
#include "tools/content/pack/TextTable.h"

#include "framework/content/bundles/AssetBundleList.h"
#include "framework/core/utils/StringUtils.h"
#include "framework/ui/tutorials/TutorialConfig.h"

#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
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

/// Which of a feature's columns hold what: {"Picture": ["card"], "None": ["shop_icon"]}.
std::map<std::string, std::optional<Kind>, std::less<>> ReadFeatureColumns() {
    std::map<std::string, std::optional<Kind>, std::less<>> columns;
    for (const auto& entry : fs::recursive_directory_iterator(Assets())) {
        if (entry.path().filename() != "columns.json")
            continue;
        for (const auto& [kind, names] : ReadJson(entry.path()))
            for (const Attr& name : names.AsList())
                columns[name.ToString()] = ParseEnum<Kind>(kind);
    }
    return columns;
}

std::optional<Kind> KindOf(std::string_view column) {
    static const auto features = ReadFeatureColumns();
    if (const auto found = features.find(column); found != features.end())
        return found->second;
    for (const auto& [kind, patterns] : kColumns)
        for (const std::string_view pattern : patterns)
            if (StringUtils::GlobMatch(pattern, column))
                return kind;
    return {};
}

class Checker {
public:
    explicit Checker(const TextTable& texts) : _texts(texts) {
        for (const Attr& bundle : ReadJson(Assets() / "local_bundle_data.json")["local_bundle_data"].AsList())
            _bundles.insert(bundle.AsDic().GetValue("name").ToString());
    }

    int Run() {
        CheckLanguages();
        for (const auto& entry : fs::recursive_directory_iterator(Assets())) {
            const fs::path& file = entry.path();
            if (file.extension() == ".json" || file.extension() == ".asset")
                NoteNames(file);
            if (file.extension() == ".json" && file.parent_path().filename() == "config")
                CheckValues(file, ReadJson(file), {});
            else if (file.extension() == ".template" || file.extension() == ".scene")
                CheckLines(file, &Checker::CheckTemplateLine);
        }
        for (const char* folder : {"framework", "game"})
            for (const auto& entry : fs::recursive_directory_iterator(Assets().parent_path() / folder))
                if (entry.is_regular_file())
                    CheckLines(entry.path(), &Checker::CheckCodeLine);
        CheckTextsAreShown();
        return static_cast<int>(_faults.size()) + CheckQuizzes();
    }

private:
    using LineCheck = void (Checker::*)(const std::string& place, const std::string& line, const std::string& file);

    void Fault(const std::string& place, const std::string& fault) {
        if (const auto [line, isNew] = _faults.insert(place + ": " + fault); isNew)
            std::fprintf(stderr, "%s\n", line->c_str());
    }

    /// Of grammar, in each language.
    static int CheckQuizzes() {
        int faults = 0;
        for (const auto& entry : fs::directory_iterator(Assets() / "levels")) {
            if (!entry.path().filename().string().ends_with("_bonus_game_choice_bundle_data.json"))
                continue;
            BonusGameChoiceQuestionModelCollection questions;
            questions.HandleData(Documents::FromJson(ReadWholeFile(entry.path()).value()).AsList());
            faults += questions.ValidateQuestionsData();
        }
        return faults;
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

    void CheckValues(const std::string& file, const Attr& data, std::optional<Kind> kind) {
        if (data.IsDic())
            for (const auto& [column, value] : data.AsDic())
                CheckValues(file, value, KindOf(column));
        else if (data.IsList())
            for (const Attr& item : data.AsList())
                CheckValues(file, item, kind);
        else if (data.AsValue().ValueType() != Attributes::AttrValueType::STRING)
            return;
        else if (const std::string name = data.ToString(); kind || name.starts_with("tid_"))
            Require(file, kind.value_or(Kind::Text), name);
    }

    void CheckLanguages() {
        for (const LanguageModel& language : LanguageModelCollection(_config).LanguageModels) {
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
    void NoteNames(const fs::path& file) {
        if (file.filename() == "texts.json" || file.parent_path() == Assets() / "texts")
            return;
        const std::string text = ReadWholeFile(file).value_or("");
        for (size_t end = 0, start; (start = text.find('"', end)) != std::string::npos; ++end) {
            end = std::min(text.find_first_of("\"\n", start + 1), text.size());
            _names.insert(text.substr(start + 1, end - start - 1));
        }
    }

    /// Keys take many ways to the screen. One that was renamed, or is misspelled where it is used, stands nowhere else.
    void CheckTextsAreShown() {
        const auto isJoint = [](char letter) { return letter == '.' || letter == '_'; };
        std::vector<std::string> parts; // of keys that are put together
        std::ranges::copy_if(_names, std::back_inserter(parts), [&](const std::string& name) {
            return name.size() > 4 && (isJoint(name.front()) || isJoint(name.back()));
        });
        for (const std::string& key : _texts.Keys()) {
            const auto isPart = [&](const std::string& part) {
                return isJoint(part.back()) ? key.starts_with(part) : key.ends_with(part);
            };
            if (!_names.contains(key) && std::ranges::none_of(parts, isPart))
                Fault("texts.json", "nothing shows the text '" + key + "'");
        }
    }

    void CheckLines(const fs::path& file, LineCheck check) {
        NoteNames(file);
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
        static const std::regex global(R"re(\bGet(\w*)Global(?:<[\w:]+>)?\((?:"(\w+)"|(\w+))\))re");
        if (!Mentions(line,
                      {"Global", "Audio::", "Locali", "Popup", "Screen", "Template", "TutorialId", "TUTORIAL_ID"}))
            return;
        for (const auto& [kind, request] : kRequests)
            for (std::sregex_iterator match(line.begin(), line.end(), request), end; match != end; ++match)
                Require(place, kind, (*match)[1].matched ? match->str(1) : ValueOfConstant(match->str(2), file));
        for (std::sregex_iterator match(line.begin(), line.end(), global), end; match != end; ++match) {
            const auto table = kGlobalsTables.find(match->str(1));
            const std::string name = (*match)[2].matched ? match->str(2) : ValueOfConstant(match->str(3), file);
            if (table != kGlobalsTables.end() && !name.empty() && !HasGlobal(table->second, name))
                Fault(place, "there is no global '" + name + "' in the table \"" + table->second + "\"");
        }
    }

    bool HasGlobal(const std::string& table, const std::string& name) const {
        if (ConfigParser::ParseGlobalJson(_config["globals"].AsDic()[table]).ContainsKey(name))
            return true;
        // A feature's table may have globals of its own, and a `GetGlobal` for them.
        for (const auto& [key, feature] : _config)
            if (table == "globals" && ConfigParser::ParseGlobalJson(feature.AsDic()["globals"]).ContainsKey(name))
                return true;
        return false;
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
    const AttrDic _config = ReadJson(Assets() / "game.json")["config"].AsDic();
    const std::shared_ptr<TutorialManagerConfig> _tutorials =
        Resources::Require<TutorialManagerConfig>("tutorials/menu_tutorials");
    const std::shared_ptr<SoundBank> _sounds = SoundBank::OfAllFeatures();
    std::set<std::string> _bundles;
    std::set<std::string, std::less<>> _names;
    std::set<std::string> _faults;
};

} // namespace

int CheckConfiguration(const TextTable& texts) { return Checker(texts).Run(); }
