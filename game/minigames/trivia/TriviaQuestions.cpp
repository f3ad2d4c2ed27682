/*
 * Turns rows of the level config into trivia questions and hands them out. Two tabs are
 * registered: one fills heaps of questions sorted by difficulty and type, the other a table of
 * further gaps looked up by id. Both are filled by the tabs' row handlers, so each lookup reads
 * its tab before it searches. A question is chosen by seed and index, which gives the same
 * question each time as long as the content stays the same.
 */
#include "game/minigames/trivia/TriviaQuestions.h"

#include "framework/content/bundles/AssetBundleManager.h"
#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/core/collections/ListExtensions.h"
#include "framework/core/logging/Log.h"
#include "framework/core/utils/Format.h"
#include "framework/core/utils/RandomUtils.h"
#include "framework/core/utils/Unicode.h"

namespace Lexmoor {

// The number is the place in the enum, counted from 0: "fill_the_gaps" and "2" both give
// FILL_THE_GAPS. Names are compared in upper case, so the enum's own names have to stay in
// capitals.
std::optional<TriviaType> ReadTriviaType(const Attr& data) {
    const std::string text = ToUpper(data.AsValue().ToString());
    for (const auto& entry : EnumEntries<TriviaType>())
        if (entry.name == text || std::to_string(static_cast<int>(entry.value)) == text)
            return entry.value;
    return {};
}

// A type that can't be read makes the row a NORMAL question instead of dropping it. After that,
// only the extra data that belongs to the type is read, and the other fields stay empty.
TriviaLevelModel::TriviaLevelModel(const AttrDic& row, int index)
    : LevelModel(row, index, row.GetValue("level_id").ToInt(), nullptr, LevelType::TRIVIA),
      Kind{row.GetValue("trivia_difficulty").ToInt(), ReadTriviaType(row["trivia_type"]).value_or(TriviaType::NORMAL)},
      QuestionTid(row.GetValue("question").ToString()), _time(row.GetValue("time").ToLong()) {
    const AttrDic extra = row["extra_data"].AsDic();
    switch (Kind.Type) {
    case TriviaType::NORMAL:
        break;
    case TriviaType::IDENTIFY_PICTURE:
        PictureBundle = extra.GetValue("picture_bundle").ToString();
        break;
    case TriviaType::FIND_WORD_COMMON:
        WordRelated = extra["relate_words"].AsList().ToList<std::string>();
        break;
    case TriviaType::FILL_THE_GAPS:
        NextQuestions = extra["trivia_extra_question"].AsList().ToList<int>();
        GapsIndex = extra["gap_index"].AsList().ToList<int>();
        // Gap questions have a title and a final text as well, so they go on into the next case.
        [[fallthrough]];
    case TriviaType::FIX_MISSPELLED_WORD:
        QuestionTitle = extra.GetValue("question_title").ToString();
        FinalTextTid = extra.GetValue("final_text").ToString();
        break;
    }
}

void TriviaLevelModelCollection::Register(LevelManager& levels, AssetBundlesClient::AssetBundleManager& assets) {
    _tab.Register(levels, LevelManager::LevelType::Trivia, [this, &assets](const AttrList& rows) {
        // The handler fills the heaps from nothing, as a repeated read would otherwise add each
        // question a second time.
        _questions.clear();
        int index = 0;
        for (const Attr& row : rows) {
            auto question = std::make_shared<TriviaLevelModel>(row.AsDic(), index++);
            _questions[question->Kind].push_back(question);
            if (question->Kind.Type == TriviaType::IDENTIFY_PICTURE)
                assets.DownloadPngAsyncRequestAndForget(question->PictureBundle);
        }
    });
    _extraTab.Register(levels, LevelManager::LevelType::TriviaExtraQuestion, [this](const AttrList& rows) {
        _extraQuestions.clear();
        for (const Attr& row : rows) {
            auto question = std::make_shared<TriviaLevelModel>(row.AsDic(), 0);
            // If two rows share an id, emplace keeps the first.
            _extraQuestions.emplace(question->Level, question);
        }
    });
}

const std::vector<TriviaLevelPtr>* TriviaLevelModelCollection::QuestionsOf(TriviaKind kind) const {
    _tab.Read();
    const auto found = _questions.find(kind);
    return found == _questions.end() ? nullptr : &found->second;
}

TriviaLevelPtr TriviaLevelModelCollection::TryGetLevel(TriviaKind kind, int seed, int index) const {
    if (const auto* questions = QuestionsOf(kind)) {
        // A copy is shuffled, so the heap keeps the order of its rows and a seed gives the same
        // order on each call. Counting the index up then walks through the heap without repeats:
        // with three questions, 0 to 2 give one each and 3 gives none.
        auto order = *questions;
        Collections::Shuffle(order, seed);
        return index < std::ssize(order) ? order[index] : nullptr;
    }
    Log::e(Format("CONFIG PROBLEM: No trivial_difficulty ({0}, {1}) in levels config. Returning an easy random level",
                  kind.Difficulty, kind.Type));
    // The default kind is difficulty 1, NORMAL. Seed and index play no part in this choice, so
    // questions may repeat.
    const auto* easy = QuestionsOf({});
    return easy ? (*easy)[RandomUtils::Range(0, static_cast<int>(easy->size()))] : nullptr;
}

TriviaLevelPtr TriviaLevelModelCollection::GetTriviaLevelExtraModel(int id) const {
    _extraTab.Read();
    const auto found = _extraQuestions.find(id);
    return found == _extraQuestions.end() ? nullptr : found->second;
}

} // namespace Lexmoor
