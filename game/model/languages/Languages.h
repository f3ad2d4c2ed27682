#pragma once

// The languages that the game offers, and how far the player has come in each.

#include "game/model/Forward.h"

#include <deque>
#include <string>
#include <string_view>
#include <vector>

namespace Lexmoor {

struct LanguageModel {
    std::string Id;
    bool EnabledUi = false;
    bool EnabledCampaign = false;
    // Keys of its name, its short name and the code on the language buttons.
    std::string Tid;
    std::string TidShort;
    std::string TidCode;
    std::string Icon;
    /// Further device languages that choose it.
    std::vector<std::string> LanguageFallbacks;
    /// The name of its level content; always a plain file name.
    std::string Config;
    std::string DictionaryId;

    void Parse(const AttrDic& row);
};

class LanguageModelCollection {
public:
    LanguageModelCollection() = default;
    explicit LanguageModelCollection(const AttrDic& config) { Parse(config); }

    /// Of two rows with one id the first counts.
    void Parse(const AttrDic& config);

    /// In the configuration's order. Pointers into it last until the next load.
    std::vector<LanguageModel> LanguageModels;

    const LanguageModel* GetLanguage(std::string_view id) const;
    const LanguageModel* FirstCampaignLanguage() const;
    /// The campaign for a device that speaks "pt" and "pt-BR"; else English, else the first.
    const LanguageModel* GetCampaignFallbackGivenLanguage(std::string_view languageDevice,
                                                          std::string_view languageWithCountry) const;
};

struct LanguageStoredData {
    /// The next campaign level to play.
    int Level = 1;
    int NextRandomLevelIndex = 0;
    int CompletedRandomLevels = 0;

    static LanguageStoredData Parse(const AttrDic& record);
    AttrDic Serialize() const;
};

class LanguagesProgressionData {
public:
    using Records = std::deque<std::pair<std::string, LanguageStoredData>>;

    LanguagesProgressionData() = default;
    explicit LanguagesProgressionData(const AttrDic& document);
    void Serialize(AttrDic& document) const;

    /// Adds a fresh record for a language without one.
    LanguageStoredData& GetLanguageStoredData(std::string_view languageId);
    /// Adds no record.
    LanguageStoredData Of(std::string_view languageId) const;
    const Records& All() const { return _records; }

    /// The player's level, for whatever it unlocks. 0 without records.
    int MaxLevel() const;
    int MaxCompletedRandomLevels() const;
    /// The highest level as the player sees it, who goes on counting in the endless run.
    int MaxLevelShown() const;
    /// Over the configured languages, each of which has a record afterwards.
    int GetTotalCompletedLevelsAllLanguages(const LanguageModelCollection& languages);

private:
    Records _records;
};

} // namespace Lexmoor
