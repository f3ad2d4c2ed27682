#pragma once

// The one level that the designer works on: its grid, its letter set, the words to choose from, and the log.
// Plain data; the screen shows it after every action. What can't be done raises an error or writes to the log.

#include "tools/level_editor/generation/CrossWordGenerator.h"
#include "tools/level_editor/levels/LevelTable.h"
#include "tools/level_editor/words/WordFreqDictionary.h"
#include "tools/level_editor/workbench/CollectiblesController.h"

#include "engine/base/Event.h"

namespace Lexmoor::LevelEditor {

/// A word that the letter set spells.
struct Candidate {
    WordFreq Word;
    bool IsSelected = false;
};

/// Of the selected words.
struct WordStats {
    int NumBoardWords = 0;
    float AvgFreq = 0;
    /// The frequency of the word that is the letter set.
    float MainFreq = 0;
    float LowestFreq = 0;

    /// "%4.83%4.12%3.90": the average, the main and the lowest frequency.
    std::string ExportStats() const;
};

/// As the editor shows it.
std::string FrequencyText(float frequency);

/// Collectibles move with the board when that is cropped.
JsonText CroppedCollectibles(const LetterGrid& board, const Collectibles& collectibles);

/// These raise a `FormatException` for a field that holds no number.
int ToInt(const std::string& field);
float ToFloat(const std::string& field);

class Workbench {
public:
    Workbench(WordFreqDictionary dictionary, Random& random);

    // What the fields hold.
    std::string InputWord;
    std::string NumLetters = "6";
    std::string MainFreqLimit = "4.5";
    std::string NumWords = "6";
    std::string FreqLimit = "4";
    /// Also holds the errors that the program writes to its console.
    std::string LogText;
    LayoutRules Layout;
    CollectiblesController Collectibles;

    void AppendLogText(const std::string& message);

    const WordFreqDictionary& Dictionary() const { return _dictionary; }
    Random& Draws() const { return _random; }
    void LoadLanguage(int languageId);
    void UpdateBonusWords();

    // The words.
    const std::vector<Candidate>& Candidates() const { return _candidates; }
    void OnCheckPossibleWords();
    void ToggleWord(int index);
    using IsAcceptableWord = std::function<bool(const Letters& word, const Letters& candidate)>;
    /// Selects a candidate for each word, by the second test when the first finds too few. False when both do.
    bool SelectClosestWords(const std::vector<Letters>& words, const IsAcceptableWord& firstPass,
                            const IsAcceptableWord& secondPass);
    WordStats Stats() const;

    // Crosswords from the words.
    void GenerateBoard();
    void GenerateRandomBoard();
    void AddRandomWordsToBoard();
    void GenerateBoardKeepingLayout();
    void GenerateUncrossedLevel();

    // The grid.
    const LetterGrid& Grid() const { return _grid; }
    using Board = std::pair<LetterGrid, JsonText>; // cropped, with its collectibles
    Board BoardOnGrid() const { return {_grid.Cropped(), GetCurrentCollectibles()}; }
    /// Of a board with handwork that no level has, false the first time: the log then says what would be lost.
    bool MayReplaceBoard();
    /// What is on the grid has nothing to lose: it was drawn by the program, or a level has it.
    void NoteBoard() { _notedBoard = BoardOnGrid(); }
    const BoardScan& Scan() const { return _scan; }
    void Type(Cell cell, char32_t letter);
    void CellClicked(Cell cell);
    void ResetBoard();
    /// Does nothing when a letter would leave the grid.
    void MoveBoard(Cell step);
    void AddLine();
    void RemoveLine();

    // The level as a whole.
    bool HasGeneratedBoard() const { return !InputWord.empty() && !_scan.ValidCrossWords.empty(); }
    /// Raises an error for a board larger than the grid or broken collectibles; the grid is empty then.
    void Show(const LetterGrid& board, const JsonText& collectibles);
    /// Sets the letter set and the selected words from the grid.
    void CheckLettersUsed();
    /// Cropped, as a row holds them.
    LevelLayoutData GetCurrentLevelLayoutData() const;
    JsonText GetCurrentCollectibles() const;

private:
    bool SelectMatches(std::vector<Letters> words, const IsAcceptableWord& accepts);
    bool TryGenerateBoard(const std::vector<Letters>& words);
    void SetGrid(LetterGrid grid);
    void Write(const CrossWords& crossWords);
    void ReportWordOutside(const std::optional<Letters>& word);
    std::vector<Letters> SelectedWords() const;
    /// Whether there is one.
    bool GetRandomMasterWord(int numLetters, float minFreq, int numWords);
    void SelectRandomWords(int wordsToAdd, float minFreq);

    WordFreqDictionary _dictionary;
    Random& _random;
    LetterGrid _grid{Layout.Rows, Layout.Columns};
    BoardScan _scan;
    Board _notedBoard;
    std::optional<Board> _boardToDrop; // the one that the designer has been warned about
    Letters _letterSet;
    std::vector<Candidate> _candidates;
    Subscription _consoleErrors;
};

/// One level as a line of six fields between "%": layout, collectibles, the numbers of words and letters, the invalid
/// and the valid words.
std::string ExportLine(const LetterGrid& board, const Collectibles& collectibles, const WordFreqDictionary& dictionary);

} // namespace Lexmoor::LevelEditor
