/*
 * Keeps the grid, the scan of its words and the list of candidate words in step while boards are
 * generated, edited and shown. `OnCheckPossibleWords` lists the words that `InputWord` spells, the
 * selection picks from them, and the generators lay the selected words out. Letters get onto the
 * grid through `SetGrid`, which renews the scan and resets `_letterSet`, so methods that must keep
 * the letter set save it around that call. Generated and shown boards are followed by `NoteBoard`,
 * and `MayReplaceBoard` asks before a board that differs from the noted one is dropped.
 */
#include "tools/level_editor/workbench/Workbench.h"

#include "tools/level_editor/generation/BoardGenerators.h"

#include "framework/core/utils/Format.h"
#include "framework/core/utils/Numbers.h"
#include "framework/core/utils/StringUtils.h"

#include "engine/base/Console.h"
#include "engine/base/Exception.h"
#include "engine/base/MainThread.h"
#include "engine/base/Random.h"

#include <algorithm>
#include <numeric>

namespace Lexmoor::LevelEditor {
namespace {

constexpr int kGenerationAttempts = 10;

// A limit of 0.1 or less switches the filter off. With a limit of 0.5, a frequency of 0.4 is too
// rare and 0.5 is not.
bool IsTooRare(const WordFreq& word, float minFreq) { return minFreq > 0.1f && word.Frequency < minFreq; }

// Counts the invalid words too, so a board whose words are all unknown to the dictionary still
// gets a wheel.
Letters MasterWordOf(const BoardScan& scan) {
    std::vector<Letters> words = WordsOf(scan.ValidCrossWords);
    std::ranges::copy(WordsOf(scan.InvalidCrossWords), std::back_inserter(words));
    return FindMasterWord(words);
}

// Puts a comma after each word, the last included: `CAT,DOG,`.
std::string WordListText(const CrossWords& crossWords) {
    std::string text;
    for (const CrossWord& crossWord : crossWords)
        text += ToUpperText(crossWord.Word) + ",";
    return text;
}

} // namespace

// Shifts the collectibles so that they count from the first cell of the board's limits, as the
// cropped board does. With that cell at row 2, column 3, a bomb at row 4, column 5 moves to row 2,
// column 2. A board without letters has no limits and gives an empty text.
JsonText CroppedCollectibles(const LetterGrid& board, const Collectibles& collectibles) {
    const auto limits = board.GetBoardLimits();
    return limits ? WriteCollectibles(Moved(collectibles, -limits->First)) : "";
}

int ToInt(const std::string& field) {
    if (const auto number = ParseNumber<int>(field))
        return *number;
    throw FormatException(Format("'{0}' is not a whole number", field));
}

float ToFloat(const std::string& field) {
    if (const auto number = ParseNumber<float>(field))
        return *number;
    throw FormatException(Format("'{0}' is not a number", field));
}

std::string ExportLine(const LetterGrid& board, const Collectibles& collectibles,
                       const WordFreqDictionary& dictionary) {
    const BoardScan scan(board, dictionary);
    const LevelLayoutData layout{MasterWordOf(scan), board.Cropped()};
    // `ImportBoard` cuts at the first `%`, so the layout has to stay in front.
    return Format("{0}%{1}%{2}%{3}%{4}%{5}", layout.ToJson(), CroppedCollectibles(board, collectibles),
                  scan.ValidCrossWords.size() + scan.InvalidCrossWords.size(), layout.Wheel.size(),
                  WordListText(scan.InvalidCrossWords), WordListText(scan.ValidCrossWords));
}

// Console messages other than warnings and plain logs go to the log text, and only from the main
// thread, as `LogText` has no lock. The listener holds `this`, so the workbench must not move
// while it listens.
Workbench::Workbench(WordFreqDictionary dictionary, Random& random)
    : _dictionary(std::move(dictionary)), _random(random),
      _consoleErrors(Console::Listen([this](std::string_view text, std::string_view, Console::Kind kind) {
          if (kind != Console::Kind::Warning && kind != Console::Kind::Log && MainThread::IsCurrent())
              AppendLogText(std::string(text));
      })) {}

void Workbench::AppendLogText(const std::string& message) { LogText += LogText.empty() ? message : "\n" + message; }

void Workbench::LoadLanguage(int languageId) { AppendLogText(_dictionary.OnLanguageChanged(languageId)); }

void Workbench::UpdateBonusWords() {
    _dictionary.ExportDictionary();
    AppendLogText(Format("The {0} word sets are in {1}", _dictionary.Language().Name, WordSetsFolder().string()));
}

// Builds the list anew, so earlier selections are lost; only the word equal to the whole letter
// set starts selected. The most frequent words come first, and `SelectMatches` prefers them for
// that reason.
void Workbench::OnCheckPossibleWords() {
    _letterSet = ToLetters(StringUtils::Trim(InputWord));
    _candidates.clear();
    for (const WordFreq* word : _dictionary.SpelledBy(_letterSet))
        _candidates.push_back({*word, word->Text == _letterSet});
    std::ranges::sort(_candidates, std::greater(), [](const Candidate& candidate) { return candidate.Word.Frequency; });
}

void Workbench::ToggleWord(int index) { _candidates.at(index).IsSelected ^= true; }

// The second test is tried only if the first can't match all the words. Each try starts from a
// fresh selection.
bool Workbench::SelectClosestWords(const std::vector<Letters>& words, const IsAcceptableWord& firstPass,
                                   const IsAcceptableWord& secondPass) {
    return SelectMatches(words, firstPass) || SelectMatches(words, secondPass);
}

bool Workbench::SelectMatches(std::vector<Letters> words, const IsAcceptableWord& accepts) {
    // Too few candidates can't match; the old selection then stays.
    if (_candidates.size() < words.size())
        return false;
    for (Candidate& candidate : _candidates)
        candidate.IsSelected &= candidate.Word.Text == _letterSet;
    // Each candidate uses up at most one of `words`, which is why they are passed by value and
    // erased. The letter set's own word, if already selected, uses up none. A failed try leaves
    // its partial selection behind.
    for (Candidate& candidate : _candidates) {
        const auto match =
            std::ranges::find_if(words, [&](const Letters& word) { return accepts(word, candidate.Word.Text); });
        if (candidate.IsSelected || match == words.end())
            continue;
        candidate.IsSelected = true;
        words.erase(match);
    }
    return words.empty();
}

std::string FrequencyText(float frequency) { return Format(Culture::Invariant(), "{0:0.00}", frequency); }

std::string WordStats::ExportStats() const {
    return Format("%{0}%{1}%{2}", FrequencyText(AvgFreq), FrequencyText(MainFreq), FrequencyText(LowestFreq));
}

WordStats Workbench::Stats() const {
    WordStats stats;
    float sum = 0;
    for (const auto& [word, isSelected] : _candidates) {
        if (!isSelected)
            continue;
        sum += word.Frequency;
        // The first selected word sets the minimum, so the initial value plays no part.
        // Frequencies 3 and 1 give a lowest of 1 and an average of 2. The count is at least 1
        // here, so the division below is defined.
        stats.LowestFreq = ++stats.NumBoardWords == 1 ? word.Frequency : std::min(stats.LowestFreq, word.Frequency);
        stats.AvgFreq = sum / static_cast<float>(stats.NumBoardWords);
        if (word.Text == _letterSet)
            stats.MainFreq = word.Frequency;
    }
    return stats;
}

std::vector<Letters> Workbench::SelectedWords() const {
    std::vector<Letters> words;
    for (const Candidate& candidate : _candidates)
        if (candidate.IsSelected)
            words.push_back(candidate.Word.Text);
    return words;
}

// Each attempt puts its board on the grid. If all of them fail, the last one stays there with its
// messages.
void Workbench::GenerateBoard() {
    const std::vector<Letters> words = SelectedWords();
    for (int attempt = 0; attempt < kGenerationAttempts; ++attempt)
        if (TryGenerateBoard(words))
            return;
}

bool Workbench::TryGenerateBoard(const std::vector<Letters>& words) {
    const BoardAttempt attempt(words, _dictionary, Layout, _random);
    // Drops the messages of the attempt before, so the log speaks of the board that is on the
    // grid.
    LogText.clear();
    Collectibles.ClearPlaceable();
    SetGrid(attempt.Grid);
    NoteBoard();
    if (attempt.MissingWords > 0)
        AppendLogText(Format("Missing {0} word/s from the words selected", attempt.MissingWords));
    ReportWordOutside(attempt.WordOutside);
    return attempt.HasSucceeded();
}

void Workbench::GenerateRandomBoard() {
    // The fields are parsed before a new master word is chosen, so a bad number leaves the word
    // list alone.
    const int numWords = ToInt(NumWords);
    const float minFreq = ToFloat(FreqLimit);
    if (!GetRandomMasterWord(ToInt(NumLetters), ToFloat(MainFreqLimit), numWords))
        return AppendLogText(
            Format("No word of {0} letters is common enough and spells {1} words", NumLetters, numWords));
    SelectRandomWords(numWords, minFreq);
    GenerateBoard();
}

void Workbench::AddRandomWordsToBoard() {
    SelectRandomWords(ToInt(NumWords), ToFloat(FreqLimit));
    GenerateBoard();
}

// Takes the first word in random order that is common enough and spells at least `numWords` words,
// then lists its candidates for the selection that follows.
bool Workbench::GetRandomMasterWord(int numLetters, float minFreq, int numWords) {
    for (const WordFreq* word : _random.Shuffled(_dictionary.ByLength(numLetters))) {
        if (!IsTooRare(*word, minFreq) && std::ssize(_dictionary.SpelledBy(word->Text)) >= numWords) {
            InputWord = ToText(word->Text);
            OnCheckPossibleWords();
            return true;
        }
    }
    return false;
}

// The count is lowered before it is compared: a `wordsToAdd` of 5 selects four of the open
// candidates, and with 1 or less none is added.
void Workbench::SelectRandomWords(int wordsToAdd, float minFreq) {
    // Points into `_candidates`, which must not grow or be sorted while these are in use.
    std::vector<Candidate*> open;
    for (Candidate& candidate : _candidates) {
        candidate.IsSelected &= candidate.Word.Text == _letterSet;
        if (!candidate.IsSelected && !IsTooRare(candidate.Word, minFreq))
            open.push_back(&candidate);
    }
    // The letter set's own word is one of them.
    for (Candidate* candidate : _random.Shuffled(open))
        candidate->IsSelected = --wordsToAdd > 0;
}

void Workbench::GenerateBoardKeepingLayout() {
    // Scans again and takes the letter set from the longest word on the board, since typing
    // another input word may have changed it.
    SetGrid(_grid);
    InputWord = ToText(_letterSet);
    if (!HasGeneratedBoard())
        return AppendLogText("To generate another board keeping the layout, first we need an initial board");
    const auto layout = BoardLayoutGenerator::GetNewLayout(_letterSet, _scan.ValidCrossWords, _dictionary, _random);
    if (!layout)
        return AppendLogText("Fail to find another board with the same layout");
    Write(*layout);
    // Needs the scan that `Write` has renewed, to select the new words in the list.
    CheckLettersUsed();
}

void Workbench::GenerateUncrossedLevel() { Write(UncrossWordGenerator::Generate(SelectedWords(), Layout)); }

void Workbench::Write(const CrossWords& crossWords) {
    LetterGrid grid(Layout.Rows, Layout.Columns);
    ReportWordOutside(grid.FillBoardCells(crossWords));
    Collectibles.ClearPlaceable();
    SetGrid(std::move(grid));
    NoteBoard();
}

void Workbench::ReportWordOutside(const std::optional<Letters>& word) {
    if (word)
        AppendLogText(Format("Word {0} doesn't fit in the board", ToUpperText(*word)));
}

// Takes a copy, so callers can pass `_grid` itself after changing it. The scan reads the new grid,
// and the letter set comes from the scan, so the order is fixed.
void Workbench::SetGrid(LetterGrid grid) {
    _grid = std::move(grid);
    _scan = BoardScan(_grid, _dictionary);
    _letterSet = _scan.LongestBoardWord;
}

bool Workbench::MayReplaceBoard() {
    const Board board = BoardOnGrid();
    if (board == _notedBoard || board.first.FilledCells().empty() || board == _boardToDrop)
        return true;
    // Remembers the board itself: a further edit makes it differ, and the question is asked again.
    _boardToDrop = board;
    AppendLogText(Format("No level has what you made of this board ({0} letters). Press once more to drop it",
                         board.first.FilledCells().size()));
    return false;
}

void Workbench::Type(Cell cell, char32_t letter) {
    _grid.Set(cell, letter);
    SetGrid(_grid);
}

void Workbench::CellClicked(Cell cell) {
    if (_grid.HasLetter(cell))
        Collectibles.BoardClicked(cell);
}

void Workbench::ResetBoard() {
    // `Write` clears only what the panel can place; this also removes what came with a level's
    // row.
    Collectibles.Clear();
    const Letters letters = _letterSet;
    Write({});
    _letterSet = letters;
}

void Workbench::MoveBoard(Cell step) {
    LetterGrid moved = _grid.Placed(Layout.Rows, Layout.Columns, step);
    // Letters pushed over the edge are missing from the moved grid. The move is then refused as a
    // whole, before the collectibles are touched.
    if (moved.FilledCells().size() < _grid.FilledCells().size())
        return;
    Collectibles.RepositionAllCollectiblePos(step);
    SetGrid(std::move(moved));
}

// An empty row changes no word, so the scan and the letter set can stay.
void Workbench::AddLine() { _grid = _grid.Placed(++Layout.Rows, Layout.Columns); }

void Workbench::RemoveLine() {
    if (Layout.Rows < 2)
        return;
    // The lowered count is also the index of the row that goes: with 8 rows, row 7 is removed.
    Collectibles.RemoveRow(--Layout.Rows);
    const Letters letters = _letterSet;
    SetGrid(_grid.Placed(Layout.Rows, Layout.Columns));
    _letterSet = letters;
}

void Workbench::Show(const LetterGrid& board, const JsonText& collectibles) {
    // Comes before the check, so a board that doesn't fit leaves an empty grid behind the error.
    ResetBoard();
    if (!board.FitsInto(_grid))
        throw InvalidDataException(
            Format("A board of {0} rows and {1} columns doesn't fit in the grid", board.Rows(), board.Columns()));
    for (Collectible& collectible : LoadAllCollectibles(collectibles))
        Collectibles.SetCollectible(std::move(collectible));
    SetGrid(board.Placed(Layout.Rows, Layout.Columns));
    NoteBoard();
    CheckLettersUsed();
}

// Brings the input word, the candidates and the selection in line with the board. The list is
// rebuilt only if the letters differ or a valid word is missing from it; an input word with the
// same letters in another order stays as typed.
void Workbench::CheckLettersUsed() {
    _letterSet = MasterWordOf(_scan);
    const auto isListed = [this](const CrossWord& crossWord) {
        return std::ranges::any_of(_candidates,
                                   [&](const Candidate& each) { return each.Word.Text == crossWord.Word; });
    };
    if (OrderLetters(_letterSet) != OrderLetters(ToLetters(InputWord)) ||
        !std::ranges::all_of(_scan.ValidCrossWords, isListed)) {
        InputWord = ToText(_letterSet);
        OnCheckPossibleWords();
    }
    // Replaces the selection by hand: exactly the candidates found on the board are selected.
    for (Candidate& candidate : _candidates)
        candidate.IsSelected = _scan.HasFound(candidate.Word.Text);
}

// Without a word on the grid the wheel may be empty, which `StoreLevel` refuses.
LevelLayoutData Workbench::GetCurrentLevelLayoutData() const { return {MasterWordOf(_scan), _grid.Cropped()}; }

JsonText Workbench::GetCurrentCollectibles() const { return CroppedCollectibles(_grid, Collectibles.All()); }

} // namespace Lexmoor::LevelEditor
