/*
 * Turns a row of level content into a board, the wheel's letters and the collectibles, and finds
 * the board's words on demand. The row constructor reads the collectibles before it settles the
 * level type, since the type can depend on them. The words aren't taken from the row as a list:
 * they are read off the grid when Words is first called and then kept, so the board has to be
 * complete by then. A cell of 0, like a place outside the grid, ends a word.
 */
#include "game/model/levels/LevelModel.h"

#include "game/model/levels/CollectibleModels.h"

#include "framework/core/attributes/AttrList.h"
#include "framework/core/logging/Log.h"
#include "framework/core/utils/EnumUtils.h"
#include "framework/core/utils/Unicode.h"

namespace Lexmoor {
namespace {

// Takes the first code point and drops the rest. A first byte below 0x80 is a whole UTF-8
// character by itself; for "é", bytes C3 A9, the text has to be decoded to get U+00E9.
char32_t FirstLetterOf(const Attr& cell) {
    const std::string text = cell.AsValue().ToString();
    if (text.empty())
        return 0;
    const auto first = static_cast<unsigned char>(text[0]);
    return first < 0x80 ? first : ToCodePoints(text)[0];
}

} // namespace

// Defines the EnumTable overload that LevelKinds.h declares for a type. The table is static, so it
// is still there for the returned list after the call.
#define KIND_NAMES(Type, Entry, ...)                                                                                   \
    EnumEntryList<Type> EnumTable(Type) {                                                                              \
        static constexpr EnumEntry<Type> kTable[] = {ENUM_EACH(Entry, Type, __VA_ARGS__)};                             \
        return kTable;                                                                                                 \
    }

KIND_NAMES(LevelType, ENUM_NAME_ENTRY, DAILY_PUZZLE, BOMB, NORMAL, SQUIRREL, TRIVIA, BONUS_GAME_CHOICE, WORDROW,
           RIDOZUD)
KIND_NAMES(LevelDifficulty, ENUM_TEXT_ENTRY, (Easy, "easy"), (Normal, "normal"), (Hard, "hard"))
KIND_NAMES(CollectibleType, ENUM_NAME_ENTRY, BOMB, BAG, POWER_UP, ROCKET, RESOURCE, BUTTERFLY, BLOCKED, KEY, LOCK,
           EXTRA_SCORE, SQUIRREL, FEATURE_COLLECTIBLE, NONE)
KIND_NAMES(WordValidationResult, ENUM_NAME_ENTRY, Invalid, InBoard, InBonus, InBoardAlready, InBonusAlready,
           BonusCanNotBeCollected, BlockedWord, TooShort, Offensive, NotInDictionary, Repeated, NO_RESULT)

int WordData::Length() const { return static_cast<int>(ToCodePoints(Word).size()); }

// Also takes -1, the place before the word, which AddWordAt relies on. For a word that starts at
// row 2, column 1, letter 3 is at (2, 4) when horizontal and at (5, 1) when vertical.
GridPosition WordData::PositionOf(int letter) const {
    return Direction == WordDirection::HORIZONTAL ? GridPosition{Row, Column + letter}
                                                  : GridPosition{Row + letter, Column};
}

std::string GameModeInfo::GetLoseTid(LevelType type) {
    return type == LevelType::BOMB ? "bomb_mode_lose_description" : "tries_mode_lose_description";
}

LevelModelShared::LevelModelShared(const AttrDic& data, int level, LevelType type)
    : Level(level), KeepLettersOrder(data.GetValue("keep_letters_order").ToBool()),
      BackToMapOnFinish(data.GetValue("return_map_on_finish_level").ToBool()), Type(type),
      Difficulty(GetDifficultyFromString(data.GetValue("difficulty").ToString())) {}

// Empty text gives Normal, while a LevelModelShared made from a type alone keeps Easy, the field's
// default.
LevelDifficulty LevelModelShared::GetDifficultyFromString(std::string_view difficulty) {
    return difficulty.empty() ? LevelDifficulty::Normal : EnumUtils::FromDescription<LevelDifficulty>(difficulty);
}

std::string LevelModelShared::ConcatValidNodeVisuals() { return "easy, hard, normal"; }

LevelModel::LevelModel(int levelModelIndex, int level, std::shared_ptr<LevelModelShared> levelModelShared)
    : SharedData(std::move(levelModelShared)), Level(level), LevelModelIndex(levelModelIndex) {}

LevelModel::LevelModel(const AttrDic& model, int levelModelIndex, int level,
                       std::shared_ptr<LevelModelShared> levelModelShared, std::optional<LevelType> forcedLevelType)
    : LevelModel(levelModelIndex, level, std::move(levelModelShared)) {
    LevelHash = level;
    const AttrDic data = model["data"].AsDic();
    ReadLetters(data["letters"].AsList());
    ReadBoard(data["board"].AsList());
    ReadCollectibles(model["collectibles"]);
    // Shared data that was handed in wins: the forced type then has no effect.
    if (!SharedData)
        SharedData = std::make_shared<LevelModelShared>(model, level, forcedLevelType.value_or(TypeByCollectibles()));
}

LevelModel::LevelModel(const AttrDic& data, int level) : LevelModel(data, 0, level, nullptr, LevelType::DAILY_PUZZLE) {}

void LevelModel::ReadLetters(const AttrList& letters) {
    for (const Attr& letter : letters) {
        OriginalLetters += FirstLetterOf(letter);
        // An empty letter is logged but stays in as 0, so the later letters keep their indexes.
        if (IsEmpty(OriginalLetters.back()))
            Log::e("ERROR: Level " + std::to_string(Level) + " contains null or empty letters");
    }
    Letters = OriginalLetters;
}

void LevelModel::ReadBoard(const AttrList& board) {
    Rows = board.Count();
    // The first row sets the width for all; what a longer row has beyond it is left out.
    Columns = board[0].AsList().Count();
    Board.assign(Rows, std::u32string(Columns, 0));
    for (int row = 0; row < Rows; ++row) {
        const AttrList cells = board[row].AsList();
        for (int column = 0; column < Columns; ++column)
            Board[row][column] = FirstLetterOf(cells[column]);
    }
}

void LevelModel::ReadCollectibles(const Attr& collectibles) {
    if (collectibles.IsValue())
        return;
    // A single dictionary is read as a list of one, and entries for which Parse gives nothing are
    // left out.
    for (const Attr& entry : collectibles.IsDic() ? AttrList(std::vector<Attr>{collectibles}) : collectibles.AsList())
        if (auto collectible = BaseCollectibleModel::Parse(entry.AsDic()))
            _collectibles.push_back(std::move(collectible));
}

// The first bomb or squirrel in the list decides: KEY, SQUIRREL, BOMB gives SQUIRREL.
LevelType LevelModel::TypeByCollectibles() const {
    for (const auto& collectible : _collectibles) {
        if (collectible->Type == CollectibleType::BOMB)
            return LevelType::BOMB;
        if (collectible->Type == CollectibleType::SQUIRREL)
            return LevelType::SQUIRREL;
    }
    return LevelType::NORMAL;
}

char32_t LevelModel::LetterAt(int row, int column) const {
    const bool isInside = row >= 0 && row < std::ssize(Board) && column >= 0 && column < std::ssize(Board[row]);
    return isInside ? Board[row][column] : 0;
}

// Fills a cache inside a const call, and nothing here empties it, so a board changed afterwards
// would still give the old words. A board without words is searched again at each call.
const std::vector<WordData>& LevelModel::Words() const {
    if (_words.empty())
        FindWords();
    return _words;
}

std::vector<std::string> LevelModel::GetWordsList() const {
    std::vector<std::string> texts;
    for (const WordData& word : Words())
        texts.push_back(word.Word);
    return texts;
}

// The pointer leads into the cached list, so it must not outlive the model. The comparison is
// exact, byte for byte.
const WordData* LevelModel::FindWord(std::string_view word) const {
    const auto& words = Words();
    const auto found = std::ranges::find(words, word, &WordData::Word);
    return found == words.end() ? nullptr : &*found;
}

void LevelModel::FindWords() const {
    for (int row = 0; row < Rows; ++row)
        for (int column = 0; column < Columns; ++column) {
            AddWordAt(row, column, WordData::WordDirection::HORIZONTAL);
            AddWordAt(row, column, WordData::WordDirection::VERTICAL);
        }
}

void LevelModel::AddWordAt(int row, int column, WordData::WordDirection direction) const {
    WordData word{row, column, direction, {}};
    const auto letterAt = [&](int letter) {
        const GridPosition at = word.PositionOf(letter);
        return LetterAt(at.Row, at.Column);
    };
    // A word starts where no letter precedes it and at least one follows. In the row CAT the C at
    // column 0 passes; the A at column 1 has C before it, so AT isn't taken for a word.
    if (letterAt(-1) || !letterAt(0) || !letterAt(1))
        return;
    std::u32string letters;
    while (const char32_t letter = letterAt(static_cast<int>(letters.size())))
        letters += letter;
    word.Word = FromCodePoints(letters);
    // A repeated word keeps the position and direction of its first find.
    if (std::ranges::count(_words, word.Word, &WordData::Word) == 0)
        _words.push_back(std::move(word));
}

std::shared_ptr<BaseCollectibleModel> LevelModel::GetCollectibleAtPos(GridPosition pos) const {
    const auto found = std::ranges::find(_collectibles, pos, &BaseCollectibleModel::Position);
    return found == _collectibles.end() ? nullptr : *found;
}

} // namespace Lexmoor
