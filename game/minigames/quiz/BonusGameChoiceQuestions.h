#pragma once

// Sentences with a blank and what may fill it: rows of the tab "bonus_game_choice".
//
//     {"id": 1, "question_tid": "...", "valid_answer_tid": "...", "invalid_answers_tids": ["..."]}

#include "game/model/levels/LevelModel.h"
#include "game/model/levels/LevelTab.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/dependency/IInjectable.h"

#include <map>
#include <optional>

namespace Lexmoor {

struct BonusGameChoiceAnswerModel {
    std::string AnswerTid;
    bool IsValid = false;
};

struct BonusGameChoiceQuestionModel {
    explicit BonusGameChoiceQuestionModel(const AttrDic& row);

    /// The question's text has "{0}" for the blank.
    std::string QuestionTid;
    /// Each time in another order.
    std::vector<BonusGameChoiceAnswerModel> Answers;
};

/// A question on its place in a run.
class BonusGameChoiceLevelModel : public LevelModel {
public:
    BonusGameChoiceLevelModel(BonusGameChoiceQuestionModel question, int position);

    const BonusGameChoiceQuestionModel Question;
};

class BonusGameChoiceQuestionModelCollection : public Object, public Dependency::IInjectable {
public:
    bool ContainsQuestion(int id) const;
    std::optional<BonusGameChoiceQuestionModel> TryGetQuestion(int id) const;

    void HandleData(const AttrList& rows);
    /// Reports each question that can't be shown. The content check asks this of every language.
    int ValidateQuestionsData() const;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    void Listen();
    const std::map<int, AttrDic>& Rows() const;

    LevelManager* _levels = nullptr;
    LevelTab _tab;
    std::map<int, AttrDic> _rows;
};

} // namespace Lexmoor
