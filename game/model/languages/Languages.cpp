/*
 * Reads the configured languages, chooses a campaign language for a device, and keeps the player's
 * level progress by language. Rows and saved numbers are checked as they are read, so the later
 * sums and lookups work on values within known limits. Progress is loaded from and written to the
 * same key of the document. Maxima and totals are worked out from the records on each call.
 */
#include "game/model/languages/Languages.h"

#include "game/model/levels/LevelFiles.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/core/logging/Log.h"

namespace Lexmoor {
namespace {

/// Leaves room for the sums over levels and languages.
constexpr int kMostLevels = 10'000'000;

// The member pointer selects the field to compare, so one loop serves several maxima. Without
// records the result is 0.
int LargestOf(const LanguagesProgressionData::Records& records, int LanguageStoredData::* field) {
    int largest = 0;
    for (const auto& [id, record] : records)
        largest = std::max(largest, record.*field);
    return largest;
}

} // namespace

void LanguageModel::Parse(const AttrDic& row) {
    Id = row.GetValue("id").ToString();
    EnabledUi = row.GetValue("enabled_ui").ToBool();
    EnabledCampaign = row.GetValue("enabled_campaign").ToBool();
    Tid = row.GetValue("tid").ToString();
    TidShort = row.GetValue("tid_short").ToString();
    TidCode = row.GetValue("tid_code").ToString();
    Icon = row.GetValue("icon").ToString();
    LanguageFallbacks = row["fallbacks"].AsList().ToList<std::string>();
    Config = row.GetValue("config").ToString();
    DictionaryId = row.GetValue("dictionary_id").ToString();

    // A bad file name costs the language its campaign but not its place in the interface, as
    // `EnabledUi` is left alone. An empty name is an error only for a language with a campaign.
    if (!LevelFiles::IsPlainName(Config) || (EnabledCampaign && Config.empty())) {
        Log::e("The level content of the language " + Id + " has no plain file name: " + Config);
        Config.clear();
        EnabledCampaign = false;
    }
}

void LanguageModelCollection::Parse(const AttrDic& config) {
    LanguageModels.clear();
    for (const Attr& row : config["languages"].AsDic()["languages"].AsList()) {
        LanguageModel language;
        language.Parse(row.AsDic());
        // Of two rows with one id the first is kept.
        if (!GetLanguage(language.Id))
            LanguageModels.push_back(std::move(language));
    }
}

// The pointer leads into `LanguageModels`, so it must not be kept across another `Parse`.
const LanguageModel* LanguageModelCollection::GetLanguage(std::string_view id) const {
    const auto found = std::ranges::find(LanguageModels, id, &LanguageModel::Id);
    return found == LanguageModels.end() ? nullptr : &*found;
}

const LanguageModel* LanguageModelCollection::FirstCampaignLanguage() const {
    const auto found = std::ranges::find(LanguageModels, true, &LanguageModel::EnabledCampaign);
    return found == LanguageModels.end() ? nullptr : &*found;
}

const LanguageModel*
LanguageModelCollection::GetCampaignFallbackGivenLanguage(std::string_view languageDevice,
                                                          std::string_view languageWithCountry) const {
    // The whole list is tried for the language with country before the plain one. With pt-PT
    // listed before pt-BR, a device giving "pt-BR" and "pt" gets pt-BR, while "pt" alone gets
    // pt-PT, since part of an id is enough. For the same reason an empty string has to be skipped:
    // it is found in every id.
    for (const std::string_view spoken : {languageWithCountry, languageDevice})
        for (const LanguageModel& language : LanguageModels)
            if (!spoken.empty() && language.EnabledCampaign &&
                (language.Id.find(spoken) != std::string::npos ||
                 std::ranges::count(language.LanguageFallbacks, spoken) > 0))
                return &language;
    const LanguageModel* english = GetLanguage("en");
    // Null if there is neither an `en` row nor a language with a campaign.
    return english ? english : FirstCampaignLanguage();
}

LanguageStoredData LanguageStoredData::Parse(const AttrDic& record) {
    // The values are positional and must follow the order of the struct's fields. A saved level of
    // 0 becomes 1, and 20,000,000 is cut to 10,000,000. Level and random levels then add up to at
    // most 20,000,000 for a language, so a total over 100 languages still fits a 32-bit int.
    return {std::clamp(record.GetValue("level").ToInt(), 1, kMostLevels),
            std::clamp(record.GetValue("next_random_level_index").ToInt(), 0, kMostLevels),
            std::clamp(record.GetValue("completed_random_levels").ToInt(), 0, kMostLevels)};
}

AttrDic LanguageStoredData::Serialize() const {
    AttrDic record;
    record.SetValue("level", Level);
    record.SetValue("next_random_level_index", NextRandomLevelIndex);
    record.SetValue("completed_random_levels", CompletedRandomLevels);
    return record;
}

LanguagesProgressionData::LanguagesProgressionData(const AttrDic& document) {
    // Ids are not compared with the configured languages, so progress in a language that is no
    // longer offered survives loading and saving.
    for (const auto& [id, record] : document["language_progression"].AsDic())
        _records.emplace_back(id, LanguageStoredData::Parse(record.AsDic()));
}

void LanguagesProgressionData::Serialize(AttrDic& document) const {
    AttrDic records;
    for (const auto& [id, record] : _records)
        records.Set(id, record.Serialize());
    document.Set("language_progression", records);
}

LanguageStoredData& LanguagesProgressionData::GetLanguageStoredData(std::string_view languageId) {
    for (auto& [id, record] : _records)
        if (id == languageId)
            return record;
    // Asking for an unknown language adds a record, which is then saved too. `Of` answers the same
    // question without changing anything.
    return _records.emplace_back(languageId, LanguageStoredData()).second;
}

LanguageStoredData LanguagesProgressionData::Of(std::string_view languageId) const {
    for (const auto& [id, record] : _records)
        if (id == languageId)
            return record;
    return {};
}

int LanguagesProgressionData::MaxLevel() const { return LargestOf(_records, &LanguageStoredData::Level); }

int LanguagesProgressionData::MaxCompletedRandomLevels() const {
    return LargestOf(_records, &LanguageStoredData::CompletedRandomLevels);
}

int LanguagesProgressionData::MaxLevelShown() const {
    int highest = 0;
    // The sum is taken within one language. Level 50 with 0 random levels and level 10 with 45
    // give 55, whereas adding the separate maxima would give 95.
    for (const auto& [id, record] : _records)
        highest = std::max(highest, record.Level + record.CompletedRandomLevels);
    return highest;
}

int LanguagesProgressionData::GetTotalCompletedLevelsAllLanguages(const LanguageModelCollection& languages) {
    int total = 0;
    for (const LanguageModel& language : languages.LanguageModels) {
        // Adds a record for each configured language that lacks one, which is why this method is
        // not const. Records of languages that are not configured are left out of the total.
        const LanguageStoredData& record = GetLanguageStoredData(language.Id);
        // The current level is not completed yet: level 12 with 3 random levels counts as 11 + 3 =
        // 14.
        total += record.Level - 1 + record.CompletedRandomLevels;
    }
    return total;
}

} // namespace Lexmoor
