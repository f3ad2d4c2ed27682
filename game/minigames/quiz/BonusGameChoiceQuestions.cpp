/*
 * Keeps the rows of choice questions by id and turns a row into a question only when one is asked
 * for. The tab hands its rows to HandleData, and lookups go through Rows(), which has the tab read
 * first. Since each request builds a fresh question, its answers are shuffled anew every time.
 */
#include "game/minigames/quiz/BonusGameChoiceQuestions.h"

#include "framework/core/collections/ListExtensions.h"
#include "framework/core/logging/Log.h"
#include "framework/core/utils/Format.h"
#include "framework/dependency/Injector.h"

namespace Lexmoor {

// The valid answer goes in first and the wrong ones follow with IsValid left at false. The shuffle
// then hides that order, so the flag is the one way to tell them apart.
BonusGameChoiceQuestionModel::BonusGameChoiceQuestionModel(const AttrDic& row)
    : QuestionTid(row.GetValue("question_tid").ToString()),
      Answers{{row.GetValue("valid_answer_tid").ToString(), true}} {
    for (const Attr& wrong : row["invalid_answers_tids"].AsList())
        Answers.push_back({wrong.AsValue().ToString()});
    Collections::Shuffle(Answers);
}

// The type given here is what the tracking handler checks before it describes a question.
BonusGameChoiceLevelModel::BonusGameChoiceLevelModel(BonusGameChoiceQuestionModel question, int position)
    : LevelModel(0, position, std::make_shared<LevelModelShared>(LevelType::BONUS_GAME_CHOICE)),
      Question(std::move(question)) {}

const std::map<int, AttrDic>& BonusGameChoiceQuestionModelCollection::Rows() const {
    _tab.Read();
    return _rows;
}

bool BonusGameChoiceQuestionModelCollection::ContainsQuestion(int id) const { return Rows().contains(id); }

std::optional<BonusGameChoiceQuestionModel> BonusGameChoiceQuestionModelCollection::TryGetQuestion(int id) const {
    const auto row = Rows().find(id);
    return row == _rows.end() ? std::nullopt : std::optional<BonusGameChoiceQuestionModel>(row->second);
}

// Replaces the whole table. Rows whose id isn't above 0 are dropped, and of two rows with the same
// id the first one stays, because emplace doesn't overwrite.
void BonusGameChoiceQuestionModelCollection::HandleData(const AttrList& rows) {
    _rows.clear();
    for (const Attr& row : rows)
        if (const int id = row.AsDic().GetValue("id").ToInt(); id > 0)
            _rows.emplace(id, row.AsDic());
}

int BonusGameChoiceQuestionModelCollection::ValidateQuestionsData() const {
    int faults = 0;
    for (const auto& [id, row] : Rows()) {
        // The try is inside the loop, so a row that throws is counted and the rest are still
        // checked.
        try {
            const size_t answers = BonusGameChoiceQuestionModel(row).Answers.size();
            // The count includes the valid answer: one wrong answer makes 2 and three make 4,
            // while two wrong ones make 3 and are reported.
            if (answers == 2 || answers == 4)
                continue;
            Log::e(Format("Error: Choice Question has invalid number of answers ({0}). Expected 2 or 4", answers));
        } catch (const std::exception& error) {
            Log::e(Format("Error: Invalid Choice Question Data {0}. Exception: {1}", id, error.what()));
        }
        ++faults;
    }
    return faults;
}

void BonusGameChoiceQuestionModelCollection::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_levels);
    // Listen dereferences _levels, so it is registered as an initializer and not called straight
    // from here.
    injector.Initializer<&BonusGameChoiceQuestionModelCollection::Listen>(this);
}

void BonusGameChoiceQuestionModelCollection::Listen() {
    _tab.Register(*_levels, LevelManager::LevelType::BonusGameChoice,
                  [this](const AttrList& rows) { HandleData(rows); });
}

} // namespace Lexmoor
