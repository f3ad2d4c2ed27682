#pragma once

// Makes a first table for a language, where there is no level to take as a model, and mends one whose words have
// changed. Dictionaries/README.md describes the curve file.

#include "tools/level_editor/generation/DifficultyHelper.h"
#include "tools/level_editor/generation/LevelSearch.h"
#include "tools/level_editor/generation/WordUseHelper.h"

#include "engine/base/Random.h"

#include <map>
#include <unordered_set>

namespace Lexmoor::LevelEditor {

struct CampaignCurve {
    /// What one level should be like.
    struct Beat {
        int WheelSize = 0;
        int Words = 0;
        std::string Difficulty;
    };

    /// Levels that repeat one rhythm of beats.
    struct Stretch {
        int LastLevel = 0;
        float MinFrequency = 0;
        std::vector<Beat> Rhythm;
    };

    /// Something that lies on the board of every so many levels.
    struct Feature {
        std::string Kind;
        int FirstLevel = 0;
        int Every = 1;
        /// Beyond one for each word of the level.
        int SpareTries = 0;
        int Gold = 0;
    };

    static CampaignCurve Read(const std::filesystem::path& file, std::string_view languageCode);
    /// The first that is due; none where nothing is.
    const Feature* FeatureOf(int level) const;

    int Seed = 0;
    /// A word stays off the boards for so many levels after it stood on one.
    int RestLevels = 0;
    /// The levels are puzzles for the days of a leap year.
    bool IsCalendar = false;
    /// The levels of one event, whose numbers begin anew; 0 is one long campaign.
    int EventLevels = 0;
    /// Words that are another word and this ending stand on boards only as master words.
    Letters PluralEnding;
    /// The words of the first levels, chosen by hand.
    std::vector<std::vector<Letters>> Opening;
    std::vector<Stretch> Stretches;
    std::vector<Feature> Features;
};

class CampaignGenerator {
public:
    CampaignGenerator(const WordFreqDictionary& dictionary, CampaignCurve curve, DifficultyHelper difficulties);

    /// The table's levels stay as they are, but for those with a word that may no longer stand on a board and those
    /// with many forms of one word: they get other words for their wheel. Where there are none, the forms stay. What is
    /// new in the curve's features comes to levels without any.
    void Keep(const SectionData& table);
    /// No level gets a wheel of this table, which is another tab's. Comes before `Keep`.
    void Avoid(const SectionData& table);
    int LastLevel() const { return _curve.Stretches.back().LastLevel; }
    bool IsDone() const { return _table.Count() >= LastLevel(); }
    /// Raises an `InvalidOperationException` when the language has no wheel left for it.
    void AddLevel();
    const SectionData& Table() const { return _table; }

private:
    void AppendOld(LevelData row, const CampaignCurve::Feature* feature);
    void Append(LevelData row);
    BestGeneratedGrid LayOut(const std::vector<Letters>& words, int level);
    BestGeneratedGrid Search(const CampaignCurve::Stretch& stretch, CampaignCurve::Beat beat, int level);
    /// Looks for other words that the level's wheel spells.
    BestGeneratedGrid Mend(const LevelData& row, const CampaignCurve::Stretch& stretch);
    LevelRequest RequestFor(const CampaignCurve::Stretch& stretch, int level);
    bool IsPlural(const Letters& word) const;
    bool HasOnlyBoardWords(const LevelData& row) const;
    void AddFeature(const CampaignCurve::Feature& feature, BestGeneratedGrid& grid, LevelData& row);
    LevelSearch Searcher();

    const WordFreqDictionary& _dictionary;
    CampaignCurve _curve;
    DifficultyHelper _difficulties;
    Random _random{0};
    SectionData _table;
    WordUseHelper _wordUse;
    std::unordered_set<Letters> _usedWheels;
    std::map<int, LevelData> _kept;
    std::map<int, LevelData> _toMend;
};

} // namespace Lexmoor::LevelEditor
