#include "game/model/player/PlayerParser.h"

#include "game/model/config/ConfigModel.h"
#include "game/model/config/GameModel.h"
#include "game/model/goals/GoalsModel.h"
#include "game/model/levels/LevelModel.h"
#include "game/model/levels/SavedLevelModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/player/PlayerServices.h"
#include "game/model/player/UserNameUtils.h"
#include "game/model/resources/ResourceType.h"

#include "framework/core/logging/Log.h"
#include "framework/core/utils/EnumUtils.h"
#include "framework/core/utils/Format.h"
#include "framework/core/utils/IReadFollower.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/runtime/device/IDeviceInfo.h"

#include "engine/base/TypeName.h"

namespace Lexmoor {
namespace {

constexpr const char* kMultiplayerAnimationKey = "must_display_multiplayer_unlock_animation";

/// The keys that are a field as they stand.
void VisitPlainFields(PlayerState& player, const auto& field) {
    // CoreDataOf reads and Serialize writes through this one list, so a key added here is handled
    // both ways. Changing a key loses the value in documents already saved.
    field("gdpr_version", player.GDPRVersion);
    field("avatar", player.AvatarId);
    field("bonus_words_progression", player.BonusWordsProgression);
    field("last_save_ts", player.LastSaveTimestamp);
    field(kMultiplayerAnimationKey, player.MustDisplayMultiPlayerUnlockAnimation);
    field("showed_daily_puzzle_alert", player.ShowedDailyPuzzleAlert);
    field("showed_daily_grammar_alert", player.ShowedDailyGrammarAlert);
    field("showed_achievements_alert", player.ShowedAchievementsAlert);
    // Holds the index after the last unlocked sticker: SetLastStickerUnlocked(4) makes this 5, and
    // 5 is what is written and read back.
    field("last_sticker_unlocked", player.NextStickerToUnlock);
    field("share_popup_last_shown_time", player.SharePopupLastShown);
    field("last_time_facebook_popup_auto_show", player.LastTimeFacebookPopupAutoShow);
    field("screen_shot_index", player.ScreenShotIndex);
    field("time_resources_last_saved_timestamp", player.TimeResourcesLastSaveTimestamp);
    field("current_random_background_index", player.CurrentRandomBackgroundIndex);
    field("current_random_background_count", player.CurrentRandomBackgroundCount);
    field("using_guest_name", player.UsingGuestName);
    field("marketing_campaign", player.MarketingCampaign);
    field("media_source", player.MarketingMediaSource);
    field("last_time_instagram_reminder_show", player.LastTimeInstagramReminderShow);
    field("instagram_link_pressed", player.InstagramLinkPressed);
}

ResourcePool BalanceOf(const Attr& resources) {
    ResourcePool balance;
    for (const auto& [name, value] : resources.IsDic() ? resources.AsDic() : AttrDic()) {
        const std::int64_t amount = value.AsValue().ToLong();
        if (IReadFollower::Current && LXResourcesUtils::ResourceNameToType(name) == ResourceType::NONE)
            NoteMisread(name, "resource");
        // An amount of -5 is logged and becomes 0; the other resources are still read.
        if (amount < 0)
            Log::e("The player's amount of " + std::string(name) + " is negative, and read as 0");
        balance.Set(name, std::max<std::int64_t>(amount, 0));
    }
    return balance;
}

LanguagesProgressionData ProgressionOf(const AttrDic& document) {
    // Without the flag, a document that has a `level` at its top is taken as a single-language
    // one, even if `language_progression` is there too. One with just `level` 12 becomes English
    // at level 12, and nothing but the level is carried over.
    if (document.GetValue("multi_language_saved").ToBool() ||
        (document.ContainsKey("language_progression") && !document.ContainsKey("level")))
        return LanguagesProgressionData(document);
    LanguagesProgressionData converted; // from the days when there was only English
    converted.GetLanguageStoredData("en").Level = LanguageStoredData::Parse(document).Level;
    return converted;
}

PlayerModel::Data CoreDataOf(const AttrDic& document) {
    PlayerModel::Data data;
    VisitPlainFields(data, [&]<class T>(const char* key, T& field) { field = ReadAs<T>(document[key]); });
    data.Name = document.GetValue("name").ToString();
    // The full name is believed only while its short form is still the saved `name`. If the two
    // don't belong together, `name` wins.
    if (const std::string fullName = document.GetValue("full_name").ToString();
        UserNameUtils::GetShortDisplayName(fullName) == data.Name)
        data.Name = fullName;
    // Documents without the key are judged by the name: one that contains "Guest" anywhere counts
    // as a guest's. This replaces what the field list has read from the missing key.
    if (!document.ContainsKey("using_guest_name"))
        data.UsingGuestName = data.Name.find("Guest") != std::string::npos;
    data.Resources = BalanceOf(document["resources"]);
    data.Settings = PlayerSettings::Deserialize(document["settings"].AsDic());
    data.Links = PlayerLinks::Deserialize(document["links_info"].AsDic());
    data.LastConfigVersionUsed = document.GetValue("last_config_version_used").ToLong();
    data.TriggeredTutorialsCompleted = document["triggered_tutorials_completed"].AsList().ToList<std::string>();
    data.PlayerDynamicDifficulty =
        LevelModelShared::GetDifficultyFromString(document.GetValue("player_dynamic_difficulty").ToString());
    return data;
}

/// Reads a document part by part.
class PartReader {
public:
    using Reading = std::function<void(const AttrDic& document)>;

    PartReader(const AttrDic& document, const PlayerParser::StandIns& standIns)
        : _document(document), _standIns(standIns) {}

    void Read(std::string_view part, const Reading& read) const {
        Try(part, [&] { read(_document); }, read);
    }
    void Read(IPlayerSection& section) const {
        Read(NameOf(section), [&](const AttrDic& document) { section.Parse(document); });
    }
    /// A step that follows when all is read. When it fails, the section is read anew.
    void Finish(IPlayerSection& section, const std::function<void()>& step) const {
        Try(NameOf(section), step, [&](const AttrDic& document) {
            section.Parse(document);
            step();
        });
    }

private:
    static const std::string& NameOf(const IPlayerSection& section) { return ShortTypeName(typeid(section)); }

    void Try(std::string_view part, const std::function<void()>& read, const Reading& readStandIn) const {
        try {
            read();
        } catch (const std::exception& error) {
            Log::e(Format("The player's {0} can't be read, and comes from another document: {1}", part, error.what()));
            if (!IsReplaced(readStandIn))
                throw;
        }
    }

    bool IsReplaced(const Reading& read) const {
        return std::ranges::any_of(_standIns ? _standIns() : std::vector<AttrDic>(), [&](const AttrDic& document) {
            try {
                read(document);
                return true;
            } catch (const std::exception&) {
                return false;
            }
        });
    }

    // Both are references, so the reader must not outlive the document and the function that Parse
    // holds.
    const AttrDic& _document;
    const PlayerParser::StandIns& _standIns;
};

} // namespace

void PlayerParser::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_player);
    injector.Required(_game);
    injector.OptionalList(_sections);
    injector.Initializer<&PlayerParser::OnDependencyReady>(this);
}

void PlayerParser::OnDependencyReady() {
    for (IPlayerSection* section : _sections)
        _player->AddSection(*section);
}

PlayerModel& PlayerParser::Parse(const Attr& data, const StandIns& standIns) {
    const AttrDic document = data.AsDic();
    const PartReader parts(document, standIns);
    PlayerModel::Data core = CoreDataOf(document);
    parts.Read("progress", [&](const AttrDic& it) { core.LanguagesProgressionData = ProgressionOf(it); });
    parts.Read("collectibles", [&](const AttrDic& it) { core.UnwonBoards = UnwonBoards(it); });
    parts.Read("saved level", [&](const AttrDic& it) {
        core.SavedLevel =
            it["saved_level"].IsDic() ? SavedLevelParser::Deserialize(it["saved_level"].AsDic()) : nullptr;
    });
    core.CampaignLanguage = CampaignLanguageOf(document);
    const std::string savedLanguage = document.GetValue("campaign_language").ToString();
    // A saved language that CampaignLanguageOf didn't give back is no longer playable. If "sv" was
    // saved and "en" comes back, the saved level is dropped here and the sections are told below.
    // An empty one is a player without a choice yet, not a withdrawal.
    const bool isLanguageWithdrawn = !savedLanguage.empty() && savedLanguage != core.CampaignLanguage;
    if (isLanguageWithdrawn)
        core.SavedLevel = nullptr;
    // From here on parts are read straight into the model, ahead of Init. Its name, language,
    // resources and progress are still those from before this load, so parsing must not rely on
    // them.
    parts.Read("goals", [this](const AttrDic& it) { ParseGoals(it["goals"]); });
    _player->PlayerStatistics.Parse(document["player_statistics"].AsDic());
    for (IPlayerSection* section : _player->Sections())
        parts.Read(*section);

    _player->Init(core, [&](IPlayerSection& section) {
        parts.Finish(section, [&] { section.InitServiceDependencies(*_player); });
    });

    // Has to follow Init, which overwrites the field. When the key is missing, the animation is
    // still due only if multiplayer is locked; having no lock service counts as locked.
    if (!document.ContainsKey(kMultiplayerAnimationKey)) {
        const auto* multiplayer = FindService<IMultiplayerLock>();
        _player->MustDisplayMultiPlayerUnlockAnimation = !multiplayer || !multiplayer->IsMultiplayerUnlocked();
    }
    // A pass of its own: the sections have been through InitServiceDependencies by now, so
    // AfterInit can build on the others.
    for (IPlayerSection* section : _player->Sections())
        parts.Finish(*section, [&] {
            if (isLanguageWithdrawn)
                section->OnCampaignLanguageChanged(*_player);
            section->AfterInit(*_player);
        });
    return *_player;
}

void PlayerParser::InheritFrom(const AttrDic& beaten) const {
    for (IPlayerSection* section : _player->Sections()) {
        try {
            section->InheritFrom(beaten, *_player);
        } catch (const std::exception&) {
            Log::x(std::current_exception());
        }
    }
}

void PlayerParser::ParseGoals(const Attr& data) {
    const auto& types = _game->Config->Goals();
    _player->Goals().Init(types ? GoalsModelParser::Parse(data, *types) : std::vector<GoalPtr>(), types,
                          FindService<IScriptEventProcessor>(), *_player);
}

std::string PlayerParser::CampaignLanguageOf(const AttrDic& document) const {
    std::string id = document.GetValue("campaign_language").ToString();
    if (id.empty())
        id = InitialCampaignLanguage();
    const LanguageModelCollection& languages = _game->LanguageModelCollection;
    // A language has to be known and open for the campaign. Otherwise the first campaign language
    // is taken, and the id stays as it was only when there is none.
    if (const LanguageModel* language = languages.GetLanguage(id); language && language->EnabledCampaign)
        return id;
    Log::e("Language not available: " + id);
    const LanguageModel* first = languages.FirstCampaignLanguage();
    return first ? first->Id : id;
}

std::string PlayerParser::InitialCampaignLanguage() const {
    auto* device = FindService<Hardware::IDeviceInfo>();
    const std::string spoken = device ? device->Language() : "en";
    // With "pt" and "BR" the lookup gets "pt" and "pt-BR"; without a country the second is empty.
    // Without a device service the language is "en".
    const std::string country = device ? device->Country() : "";
    const LanguageModel* language = _game->LanguageModelCollection.GetCampaignFallbackGivenLanguage(
        spoken, country.empty() ? "" : spoken + "-" + country);
    return language ? language->Id : "en";
}

AttrDic PlayerParser::Serialize(PlayerModel& player) const {
    AttrDic document;
    // Makes ProgressionOf read the progress by language at the next load.
    document.SetValue("multi_language_saved", true);
    document.SetValue("total_levels_completed", player.GetTotalCompletedLevelsAllLanguages());
    document.SetValue("name", player.Name());
    if (player.FullName() != player.Name())
        document.SetValue("full_name", player.FullName());
    VisitPlainFields(player, [&](const char* key, const auto& field) { document.SetValue(key, field); });
    document.Set("resources", ResourcePoolParser::Serialize(player.Resources()));
    document.Set("settings", player.Settings.Serialize());
    document.Set("links_info", player.Links.Serialize());
    // The version comes from the config in use, not from the player's LastConfigVersionUsed, so
    // after a load that field tells which config the document was saved under.
    document.Set("last_config_version_used", _game->Config->GetGlobal("config_version"));
    document.Set("player_statistics", player.PlayerStatistics.Serialize());
    document.SetValue("campaign_language", player.CampaignLanguage());
    player.LanguagesProgressionData.Serialize(document);
    if (player.SavedLevel)
        document.Set("saved_level", SavedLevelParser::Serialize(*player.SavedLevel));
    player.UnwonBoards.Serialize(document);
    document.Set("triggered_tutorials_completed", AttrList::Of(player.TriggeredTutorialsCompleted));
    document.SetValue("player_dynamic_difficulty", EnumUtils::GetDescription(player.PlayerDynamicDifficulty));

    // The sections write into the same document as the fields above, so their keys must differ
    // from those and from each other's.
    for (const IPlayerSection* section : player.Sections())
        section->Serialize(document);
    return document;
}

} // namespace Lexmoor
