#pragma once

#include "game/minigames/trivia/TriviaQuestions.h"

namespace Lexmoor {

/// One run of questions. Its row has their difficulties and their types in two lists.
struct TriviaBucket {
    explicit TriviaBucket(const AttrDic& row);

    std::string Id;
    std::vector<TriviaKind> Questions;
};

/// Draws questions. Those of one kind come in an order of their own, which the player document remembers.
class TriviaQuestionDraws {
public:
    explicit TriviaQuestionDraws(const TriviaLevelModelCollection& questions) : _questions(questions) {}

    /// None only when the language has no questions at all.
    TriviaLevelPtr Draw(TriviaKind kind);
    void Clear() { _places.clear(); }

    void Parse(const AttrList& data);
    AttrList Serialize() const;

private:
    struct TriviaLevelIndexInfo {
        int Seed = 0;
        /// Of the next question.
        int Index = 0;
    };

    const TriviaLevelModelCollection& _questions;
    std::map<TriviaKind, TriviaLevelIndexInfo> _places;
};

/// Adds letters of the language to the wheel until it has so many.
void FillWheel(LevelModel& level, int letters, const std::string& language);

} // namespace Lexmoor
