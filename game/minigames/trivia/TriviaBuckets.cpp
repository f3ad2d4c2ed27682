/*
 * Turns bucket rows into lists of question kinds, draws a question for a kind and fills up its
 * wheel with random letters. A draw is fixed by kind, seed and index, so saving a seed and an
 * index per kind is enough to go on in the same order later.
 */
#include "game/minigames/trivia/TriviaBuckets.h"

#include "game/model/dates/DateUtils.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/core/logging/Log.h"
#include "framework/core/utils/RandomUtils.h"
#include "framework/core/utils/Unicode.h"

namespace Lexmoor {

TriviaBucket::TriviaBucket(const AttrDic& row) : Id(row.GetValue("id").ToString()) {
    const AttrList difficulties = row["level_difficulties"].AsList();
    for (const Attr& entry : row["trivia_types"].AsList())
        if (const auto type = ReadTriviaType(entry))
            Questions.push_back({difficulties[static_cast<int>(Questions.size())].AsValue().ToInt(), *type});
}

TriviaLevelPtr TriviaQuestionDraws::Draw(TriviaKind kind) {
    const auto now = static_cast<int>(DateUtils::NowServerTimestamp());
    TriviaLevelIndexInfo& place = _places.try_emplace(kind, now, 0).first->second;
    if (auto question = _questions.TryGetLevel(kind, place.Seed, place.Index)) {
        ++place.Index;
        return question;
    }
    // The order under the old seed has run out, so the server time seeds a new one. Question 0 is
    // handed out at once by the next line, hence the stored index 1. place refers into the map, so
    // this is also what Serialize saves.
    place = {now, 1};
    return _questions.TryGetLevel(kind, now, 0);
}

void TriviaQuestionDraws::Parse(const AttrList& data) {
    _places.clear();
    for (const Attr& entry : data) {
        const AttrDic row = entry.AsDic();
        const TriviaKind kind{row.GetValue("difficulty").ToInt(),
                              ReadTriviaType(row["trivia_type"]).value_or(TriviaType::NORMAL)};
        // A negative index is raised to 0, and a row without a readable type counts as NORMAL.
        _places[kind] = {row.GetValue("seed").ToInt(), std::max(row.GetValue("index").ToInt(), 0)};
    }
}

AttrList TriviaQuestionDraws::Serialize() const {
    AttrList data;
    for (const auto& [kind, place] : _places) {
        AttrDic row;
        row.SetValue("difficulty", kind.Difficulty);
        row.SetValue("seed", place.Seed);
        row.SetValue("index", place.Index);
        row.SetValue("trivia_type", EnumName(kind.Type));
        data.Add(row);
    }
    return data;
}

void FillWheel(LevelModel& level, int letters, const std::string& language) {
    const bool isKnown = AlphabetConstraints::HasLang(language);
    if (!isKnown)
        Log::e("Trivia: language " + language + " not handled. Working with en");
    const AlphabetConstraints& alphabet = AlphabetConstraints::Lang(isKnown ? language : "en");
    // The alphabet is its OtherChars plus as many letters following CharacterOffset as it takes to
    // reach Size.
    std::u32string all = alphabet.OtherChars;
    for (char32_t letter = alphabet.CharacterOffset + 1; std::ssize(all) < alphabet.Size; ++letter)
        all += letter;
    std::ranges::replace(all, U'\u0450', U'\u0451'); // where a row of Cyrillic letters ends, Russian has another one
    all = ToCodePoints(ToUpper(FromCodePoints(all)));
    // A wheel that has enough letters stays as it is. The target is capped at the size of the
    // alphabet, and a letter may be drawn twice.
    while (std::ssize(level.Letters) < std::min<std::ptrdiff_t>(letters, std::ssize(all)))
        level.Letters += all[RandomUtils::Range(0, static_cast<int>(all.size()))];
}

} // namespace Lexmoor
