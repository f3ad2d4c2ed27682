#pragma once

// Questions that are small crosswords: rows of the tab "trivia". Those of "trivia_extra_question" are further gaps of
// another question.
//
//     {"level_id": 115, "data": {"letters": [...], "board": [[...]]}, "trivia_type": "NORMAL", "trivia_difficulty": 1,
//      "question": "...", "time": 30, "extra_data": {...}}

#include "game/model/levels/LevelModel.h"
#include "game/model/levels/LevelTab.h"

#include <map>
#include <tuple>

namespace Brindle::AssetBundlesClient {
class AssetBundleManager;
}

namespace Lexmoor {

enum class TriviaType { NORMAL, IDENTIFY_PICTURE, FILL_THE_GAPS, FIND_WORD_COMMON, FIX_MISSPELLED_WORD };
ENUM_NAMES(TriviaType, NORMAL, IDENTIFY_PICTURE, FILL_THE_GAPS, FIND_WORD_COMMON, FIX_MISSPELLED_WORD)

/// By its name in any case, or by its number; none for anything else.
std::optional<TriviaType> ReadTriviaType(const Attr& data);

/// Questions of one kind are drawn from one heap.
struct TriviaKind {
    int Difficulty = 1;
    TriviaType Type = TriviaType::NORMAL;

    auto operator<=>(const TriviaKind&) const = default;
};

class TriviaLevelModel : public LevelModel {
public:
    TriviaLevelModel(const AttrDic& row, int index);

    TriviaKind Kind;
    /// The keys of the question's texts.
    std::string QuestionTid;
    std::string QuestionTitle;
    /// What it says once it is answered.
    std::string FinalTextTid;
    std::string PictureBundle;
    std::vector<std::string> WordRelated;
    /// The further gaps, by their ids.
    std::vector<int> NextQuestions;
    /// Of the gap's first and last character in the text.
    std::vector<int> GapsIndex;

    std::int64_t Time() const override { return _time; }

private:
    std::int64_t _time;
};

using TriviaLevelPtr = std::shared_ptr<TriviaLevelModel>;

class TriviaLevelModelCollection {
public:
    void Register(LevelManager& levels, AssetBundlesClient::AssetBundleManager& assets);
    /// Fetches the questions' pictures, too. Asking for a question does this by itself; earlier is better.
    void Read() const { _tab.Read(); }

    /// By its place in the order that the seed gives its kind; none behind the last one. A kind that the content lacks
    /// is logged, and replaced by an easy question.
    TriviaLevelPtr TryGetLevel(TriviaKind kind, int seed, int index) const;
    /// None for an unknown id.
    TriviaLevelPtr GetTriviaLevelExtraModel(int id) const;

private:
    const std::vector<TriviaLevelPtr>* QuestionsOf(TriviaKind kind) const;

    LevelTab _tab, _extraTab;
    std::map<TriviaKind, std::vector<TriviaLevelPtr>> _questions;
    std::map<int, TriviaLevelPtr> _extraQuestions;
};

} // namespace Lexmoor
