/*
 * Drives the editor's workbench and its level controller without a scene, against a fake service
 * that holds the stored levels in memory. Loading copies the stored section into the controller's
 * table and one board onto the grid; updating puts the grid into the table, and saving sends the
 * table back. The tests compare these three states to show what an action changes, what it leaves
 * alone and what it says in the log. Actions can span several steps, so Press advances the
 * controller until it is idle.
 */
#include "tests/support/Warnings.h"
#include "tests/tools/FakeService.h"
#include "tests/tools/level_editor/EditorTest.h"
#include "tools/level_editor/levels/LevelValidation.h"
#include "tools/level_editor/workbench/LevelEditorImportExportController.h"
#include "tools/level_editor/workbench/Workbench.h"

#include "engine/base/Application.h"
#include "engine/base/Preferences.h"
#include "engine/ui/input/Clipboard.h"

namespace Lexmoor::LevelEditor {
namespace {

using testing::EndsWith;
using testing::HasSubstr;
using testing::Not;
using Controller = LevelEditorImportExportController;

// The position is row 0, column 1, which is the a of "cat" in level 1.
const JsonText kSquirrel = R"([{"squirrel":{"pos":[0,1],"amount":3}}])";

// Fixture with four stored levels and an opened controller. Tests may change _stored before the
// first load, since the table is not downloaded until an action needs it.
class Editor : public EditorTest {
protected:
    void SetUp() override {
        Application::Current().persistentFolder = Folder.Path();
        Preferences::Reload();
        // The lambda reads _stored at the time of the request, so a test can change the levels
        // after SetUp. A request other than GET replaces the stored section with its body.
        _service.Answer = [this](const Tests::FakeService::Request& request) -> Tests::FakeService::Response {
            if (request.Method == Network::HttpMethod::GET)
                return {.StatusCode = 200, .Body = _stored.ToJson()};
            _stored = SectionData::FromJson(request.Body);
            return {204};
        };
        Open();
    }

    // Calling this again replaces the controller but keeps the bench and the folder, much like
    // restarting the editor: what was not written to the preferences is gone.
    void Open() {
        _levels.emplace(_bench, _service, ServiceSettings{.ConfigManagerUrl = "http://manager", .Token = "secret"},
                        DifficultyHelper(Folder.Path()));
        _levels->OutputFolder = Folder.Path();
        _levels->OnLanguageChanged(0);
    }

    /// As a button does; returns when the action has ended.
    void Press(void (Controller::*action)()) {
        _levels->Run([&] { (*_levels.*action)(); });
        // A held service gives no answer until it is released, so waiting for the end would loop
        // forever. In that case the test advances the controller itself.
        while (_levels->IsBusy() && !_service.IsHeld)
            _levels->Advance();
    }

    void Load(int level) {
        _levels->BoardId = std::to_string(level);
        Press(&Controller::LoadBoard);
    }

    void SetRange(int from, int to) {
        _levels->FromLevel = std::to_string(from);
        _levels->ToLevel = std::to_string(to);
    }

    // The word has to be among the candidates; for another one the index would be their number,
    // one past the last.
    void Select(const Letters& word) {
        const auto& candidates = _bench.Candidates();
        _bench.ToggleWord(static_cast<int>(
            std::ranges::find(candidates, word, [](auto& each) { return each.Word.Text; }) - candidates.begin()));
    }

    // Cropping removes the empty border, so comparisons don't depend on where the board lies in
    // the grid.
    LetterGrid Shown() const { return _bench.Grid().Cropped(); }
    // Refers into the table, which has to be loaded. A test that compares with an earlier state
    // takes a copy before the next action.
    const LetterGrid& BoardOf(int level) const { return _levels->Table()->Level(level).Data->Board; }

    // A slash separates rows and a dot is an empty cell. Across and down, the levels read cat and
    // car, gold and god, stop and opt, team and ate.
    SectionData _stored{{LevelOf(1, U"cat/a../r..", kSquirrel), LevelOf(2, U"gold/o.../d..."),
                         LevelOf(3, U"stop/..p./..t."), LevelOf(4, U"team/..t./..e.")}};
    Tests::FakeService _service;
    Workbench _bench{WordFreqDictionary(Folder.Path()), Draws};
    // Declared after the service and the bench that it is given, so it is destroyed before them.
    std::optional<Controller> _levels;
};

TEST_F(Editor, BuildsABoardFromTheSelectedWords) {
    // The spaces and the capital have to go before the letters are looked up.
    _bench.InputWord = " Cart ";
    _bench.OnCheckPossibleWords();
    Select(U"cat");
    Select(U"rat");
    // Two words are selected, but the word that gives the letters counts as well.
    EXPECT_EQ(_bench.Stats().NumBoardWords, 3);
    _bench.GenerateBoard();
    EXPECT_THAT(Shown().GetWordsFromBoard(), testing::UnorderedElementsAre(U"cart", U"cat", U"rat"));

    const std::vector<Cell> layout = Shown().FilledCells();
    _bench.GenerateBoardKeepingLayout();
    EXPECT_EQ(Shown().FilledCells(), layout);
    // Keeping the layout keeps the filled cells and not the words: "cart" has given way to another
    // word that fits the same cells.
    EXPECT_TRUE(_bench.Scan().IsValidBoard() && !_bench.Scan().HasFound(U"cart"));
    EXPECT_EQ(_bench.Stats().NumBoardWords, 3);
}

TEST_F(Editor, KnowsTheTableThatItHasSaved) {
    Load(1);
    // Set after the load, because this answer has no levels in its body. The table has to take
    // over the metadata from the header of the reply.
    _service.Answer = [](const auto&) {
        return Tests::FakeService::Response{.StatusCode = 204, .Headers = {{"X-Metadata", R"({"hash":"new"})"}}};
    };
    Press(&Controller::SaveAllLevels);
    EXPECT_EQ(_levels->Table()->Metadata, R"({"hash":"new"})");
}

TEST_F(Editor, SelectsTheClosestWords) {
    _bench.InputWord = "stop";
    _bench.OnCheckPossibleWords();
    const auto isEqual = [](const Letters& word, const Letters& candidate) { return word == candidate; };
    const auto isAsLong = [](const Letters& word, const Letters& candidate) { return word.size() == candidate.size(); };
    const auto selected = [this] {
        return std::ranges::count_if(_bench.Candidates(), [](const Candidate& each) { return each.IsSelected; });
    };
    // "top" has an equal candidate. "cat" has none, so the second comparison picks another word of
    // three letters. "horse" fails both, as "stop" has too few letters for a word of five.
    EXPECT_TRUE(_bench.SelectClosestWords({U"top", U"cat"}, isEqual, isAsLong));
    EXPECT_EQ(selected(), 3); // and the letter set
    EXPECT_FALSE(_bench.SelectClosestWords({U"horse"}, isEqual, isAsLong));
    EXPECT_THAT(_bench.Stats().ExportStats(), testing::MatchesRegex("%[0-9.]+%[0-9.]+%[0-9.]+"));
}

TEST_F(Editor, DrawsRandomBoardsAndReportsWhatDoesNotFit) {
    _bench.NumLetters = "4";
    _bench.NumWords = "3";
    _bench.GenerateRandomBoard();
    EXPECT_EQ(_bench.Scan().ValidCrossWords.size(), 3u);

    _bench.NumWords = "99";
    _bench.GenerateRandomBoard();
    EXPECT_THAT(_bench.LogText, EndsWith("No word of 4 letters is common enough and spells 99 words"));
    // Cleared so that the next comparison sees the new message alone.
    _bench.LogText.clear();

    _bench.NumWords = "many";
    // Run turns the failure into a line in the log. The board keeps its three words, so a bad
    // number costs nothing.
    _levels->Run([&] { _bench.AddRandomWordsToBoard(); });
    EXPECT_EQ(_bench.LogText, "'many' is not a whole number");
    EXPECT_EQ(_bench.Scan().ValidCrossWords.size(), 3u);

    // "cat" and "dog" share no letter and can't cross, so one of them finds no place.
    _bench.InputWord = "catdog";
    _bench.OnCheckPossibleWords();
    Select(U"cat");
    Select(U"dog");
    _bench.GenerateBoard();
    EXPECT_EQ(_bench.LogText, "Missing 1 word/s from the words selected");
}

TEST_F(Editor, ThePanelPlacesEditsReplacesAndDeletes) {
    CollectiblesController& panel = _bench.Collectibles;
    Load(2);
    _bench.CellClicked({1, 1});
    panel.Place(CollectibleType::Bomb);
    EXPECT_EQ(_bench.GetCurrentCollectibles(), "") << "that cell is empty";

    _bench.CellClicked({0, 3});
    panel.Place(CollectibleType::Bomb);
    // The bag takes the place of the bomb on the same cell, and the later settings apply to the
    // bag.
    panel.Place(CollectibleType::Bag);
    panel.SetTries(4);
    panel.SetBagType(BagType::Gold);
    panel.SetRewardQuantity(9);
    EXPECT_EQ(_bench.GetCurrentCollectibles(), R"([{"bag":{"pos":[0,3],"tries":4,"reward":{"gold":9}}}])");

    // Deleting also ends the choice of the cell, so the next two calls have nothing to act on.
    panel.Delete();
    panel.SetTries(5);
    panel.Place(CollectibleType::Bag);
    EXPECT_EQ(_bench.GetCurrentCollectibles(), "") << "until a cell is chosen again";
}

TEST_F(Editor, SavesAMovedBoardCroppedWithAllItsCollectibles) {
    Load(1);
    // The board starts in the corner, so the step to the left does nothing. One step right and two
    // down then bring the c from (0,0) to (2,1).
    for (const Cell step : {Cell{0, -1}, Cell{0, 1}, Cell{1, 0}, Cell{1, 0}})
        _bench.MoveBoard(step);
    EXPECT_EQ(_bench.Grid().At({2, 1}), U'c');
    // This is the r. Cropping takes off two rows and one column, so the bomb is saved at [2,0],
    // while the squirrel stays at [0,1].
    _bench.CellClicked({4, 1});
    _bench.Collectibles.Place(CollectibleType::Bomb);
    _bench.Collectibles.SetTries(6);
    Press(&Controller::SaveAllLevels);

    EXPECT_THAT(_bench.LogText, EndsWith("Saving levels...\nAll Levels Saved!"));
    EXPECT_EQ(_stored.Level(1), LevelOf(1, U"cat/a../r..",
                                        R"([{"squirrel":{"pos":[0,1],"amount":3}},{"bomb":{"pos":[2,0],"tries":6}}])"));
    EXPECT_EQ(_service.Requests.back().Url,
              "http://manager/products/lm/branches/master/files/language_english_v3/sections/levels");
    EXPECT_EQ(_stored.File, "language_english_v3");
}

TEST_F(Editor, SavesANewBoardWithoutALoadButNotAcrossAChangeOfLanguage) {
    // The board comes from no level, so the save fetches the table first and puts the board at the
    // typed number.
    _bench.Show(GridOf(U"dog"), "");
    _levels->BoardId = "2";
    Press(&Controller::SaveAllLevels);
    EXPECT_EQ(_stored.Level(2).Data->Board, GridOf(U"dog"));

    // Even the same language drops the table, so the next save has nothing to send.
    _levels->OnLanguageChanged(0);
    Press(&Controller::SaveAllLevels);
    EXPECT_THAT(_bench.LogText, EndsWith("Levels to save are empty"));
}

TEST_F(Editor, ABoardOfAnotherLanguageTakesNoLevelOfThisOne) {
    Load(1);
    // The grid still shows level 1 here, but its board no longer belongs to the language, so the
    // number 2 must not send it there.
    _levels->OnLanguageChanged(0);
    _levels->BoardId = "2";
    Press(&Controller::SaveAllLevels);
    EXPECT_EQ(BoardOf(2), GridOf(U"gold/o.../d..."));

    _levels->OnLanguageChanged(0);
    Press(&Controller::FindWrongWords); // the table is there, but none of its boards
    _levels->BoardId = "2";
    Press(&Controller::LoadNextLevel);
    EXPECT_EQ(BoardOf(2), GridOf(U"gold/o.../d..."));
}

TEST_F(Editor, WhatOnlyReadsLeavesAHandmadeBoardOnTheGrid) {
    LetterGrid handmade;
    char32_t last = U'a'; // another board each time, since a second press may drop one
    for (const auto action : {&Controller::FindWrongWords, &Controller::ExportAllBoards, &Controller::ImportBoard,
                              &Controller::GenerateBoardKeepingRules, &Controller::RandomizeCollectibles}) {
        // Loading drops the handmade board of the previous round, and the letter typed next makes
        // a new one.
        Load(1);
        _bench.Type({2, 2}, last++);
        handmade = Shown();
        _levels->BoardId = "2"; // not that of the grid
        // Importing reads its board from the log, so the text has to be there before the press.
        _bench.LogText = R"({"board":[["C","A","T"]]})";
        Press(action);
        EXPECT_EQ(Shown(), handmade) << _bench.LogText;
    }

    _bench.LogText = R"({"board":[["C","A","T"]]})";
    Press(&Controller::ImportBoard);
    EXPECT_EQ(Shown(), handmade);
    Press(&Controller::ImportBoard);
    EXPECT_EQ(Shown(), GridOf(U"cat")) << "the second press, with the warning behind the pasted text";
}

TEST_F(Editor, TheCoinsThatASaveLaysStay) {
    _stored.Level(2) = LevelOf(2, U"cat/a../r../.../art", R"([{"bomb":{"pos":[4,0],"tries":3}}])");
    Load(2);
    Press(&Controller::SaveAllLevels);
    const JsonText saved = _stored.Level(2).Collectibles;
    EXPECT_THAT(saved, HasSubstr("gold"));
    // The save adds gold to the table. The panel has to show it too, or stepping to the next level
    // would write the old collectibles back over it.
    EXPECT_EQ(_bench.GetCurrentCollectibles(), saved);
    Press(&Controller::LoadNextLevel);
    EXPECT_EQ(_levels->Table()->Level(2).Collectibles, saved);
    EXPECT_TRUE(_levels->MayDropChanges());
}

TEST_F(Editor, NewWordsKeepWhatOnlyTheTableCanPlace) {
    Load(1);
    // The bomb comes from the panel and goes with the old words, whereas the squirrel of the table
    // survives them.
    _bench.CellClicked({0, 0});
    _bench.Collectibles.Place(CollectibleType::Bomb);
    _bench.GenerateBoardKeepingLayout();
    Press(&Controller::LoadNextLevel);
    EXPECT_EQ(_levels->Table()->Level(1).Collectibles, kSquirrel);
}

TEST_F(Editor, NoSavedWheelShowsItsLongestWord) {
    _stored.Data.clear();
    for (int level = 1; level <= 40; ++level) {
        _stored.Data.push_back(LevelOf(level, U"steam/t..../e..../a...."));
        _stored.Data.back().Data->Wheel = U"steam"; // as a remade level has it
    }
    Load(1);
    Press(&Controller::SaveAllLevels);
    // The copy leaves the stored level untouched. Mixing a saved wheel again must change nothing,
    // which shows that the save has already mixed those that spelled "steam".
    for (LevelData level : _stored.Data) {
        const Letters wheel = level.Data->Wheel;
        MixWheel(level);
        EXPECT_EQ(level.Data->Wheel, wheel) << level.LevelId;
    }
}

TEST_F(Editor, ClearingTheGridOrARowKeepsTheLetterSet) {
    _bench.NumWords = "3";
    _bench.FreqLimit = "0";
    // Neither way of clearing may forget the letters: the random words are added without another
    // call of OnCheckPossibleWords, and the word itself has to be among the three.
    for (const auto& [letters, clear] : {std::pair("cart", &Workbench::ResetBoard), {"stop", &Workbench::RemoveLine}}) {
        _bench.InputWord = letters;
        _bench.OnCheckPossibleWords();
        (_bench.*clear)();
        _bench.AddRandomWordsToBoard();
        EXPECT_EQ(_bench.Stats().NumBoardWords, 3);
        EXPECT_TRUE(_bench.Scan().HasFound(ToLetters(letters)));
    }
}

TEST_F(Editor, StepsAroundTheTableAndAppendsAfterIt) {
    Load(1);
    // Going back from level 1 wraps to the last level, 4, and below, going on from 5 wraps to 1.
    Press(&Controller::LoadPreviousLevel);
    EXPECT_EQ(_levels->BoardId, "4");
    // The failed load leaves the board of level 4 on the grid and 5 in the field. Updating
    // therefore appends a copy, as 5 is the number right after the last level.
    Load(5);
    EXPECT_THAT(_bench.LogText, EndsWith("Board ID 5 not found! Max board is 4"));
    Press(&Controller::UpdateLevel);
    Press(&Controller::LoadNextLevel);
    EXPECT_EQ(_levels->BoardId, "1");
    EXPECT_EQ(BoardOf(5), BoardOf(4));
}

TEST_F(Editor, ATypedNumberTakesTheBoardOfAnotherLevelOnlyByUpdate) {
    // In each round the grid holds level 1 while the field says 2. Stepping or saving must not
    // take the typed number as the board's new place.
    for (const auto action : {&Controller::LoadNextLevel, &Controller::SaveAllLevels, &Controller::LoadPreviousLevel}) {
        Load(1);
        _levels->BoardId = "2";
        Press(action);
        EXPECT_EQ(BoardOf(2), GridOf(U"gold/o.../d..."));
        EXPECT_THAT(_bench.LogText, HasSubstr("\"Update\" makes it level 2"));
    }
    Load(1);
    _levels->BoardId = "2";
    Press(&Controller::UpdateLevel);
    EXPECT_EQ(BoardOf(2), BoardOf(1));
}

TEST_F(Editor, NextAndPreviousStayWhileChangesWouldBeLost) {
    for (const auto action : {&Controller::LoadNextLevel, &Controller::LoadPreviousLevel}) {
        Load(1);
        _bench.Type({0, 3}, U's');
        // With another number in the field, the changed board can't be put back into level 1
        // without asking, so stepping would lose it.
        _levels->BoardId = "2"; // no longer that of the board
        Press(action);
        EXPECT_EQ(Shown().At({0, 3}), U's');
        EXPECT_EQ(_levels->BoardId, "2");
        EXPECT_THAT(_bench.LogText, EndsWith("\"Load\" drops them"));

        // Here the number fits, but a board without a word can't go into the table, so the step is
        // refused again. Loading the level drops the board and frees the way.
        _bench.Show(GridOf(U"xz"), ""); // no word, so that no level can take it
        _levels->BoardId = "1";
        Press(action);
        EXPECT_EQ(Shown(), GridOf(U"xz"));
        Press(&Controller::LoadBoard);
        Press(action);
        EXPECT_NE(_levels->BoardId, "1");
    }
}

TEST_F(Editor, ATableOfAnotherBranchIsSavedAtTheSecondPress) {
    Load(1);
    _levels->Branch = "draft";
    Press(&Controller::SetBranch);
    EXPECT_THAT(_bench.LogText, EndsWith("come from the branch 'master'"));
    const auto saves = [this] {
        return std::ranges::count(_service.Requests, Network::HttpMethod::PUT, [](auto& each) { return each.Method; });
    };
    // The first press warns and sends nothing, the second sends the table, and the third needs no
    // warning, since the table now counts as that of "draft".
    Press(&Controller::SaveAllLevels);
    EXPECT_EQ(saves(), 0);
    EXPECT_THAT(_bench.LogText, EndsWith("Save once more to replace those of 'draft'"));
    Press(&Controller::SaveAllLevels);
    EXPECT_EQ(saves(), 1);
    Press(&Controller::SaveAllLevels);
    EXPECT_EQ(saves(), 2) << "now the table is that branch's";
}

TEST_F(Editor, NamesBothLevelsWhoseWheelsHaveTheSameLetters) {
    // "cat" and "car" need the letters c, a, r and t, the same as "cart". The message stands under
    // the later level and names the earlier one.
    _stored.Level(4) = LevelOf(4, U"cart");
    Load(1);
    Press(&Controller::SaveAllLevels);
    EXPECT_THAT(_bench.LogText, HasSubstr("Level 4: its wheel has the letters of level 1"));
    EXPECT_THAT(_bench.LogText, Not(HasSubstr("Level 1: its wheel")));
}

TEST_F(Editor, SavesAllAndNamesEachLevelThatBreaksARule) {
    _stored.Level(2) = LevelOf(2, U"xqz/a../r..");
    // Four words lie apart here. The messages don't stop the save, and level 2 is stored with its
    // wrong word.
    _stored.Level(4) = LevelOf(4, U"cat.dog/......./top.tea");
    Load(1);
    Press(&Controller::SaveAllLevels);
    EXPECT_THAT(_bench.LogText, HasSubstr("Level 2: 'xqz' is no board word"));
    EXPECT_THAT(_bench.LogText, HasSubstr("Level 4: only one word may lie apart"));
    EXPECT_THAT(_bench.LogText, Not(HasSubstr("Level 3:")));
    EXPECT_THAT(_bench.LogText, EndsWith("All Levels Saved!"));
    EXPECT_EQ(_stored.Level(2).Data->Board, GridOf(U"xqz/a../r.."));
}

TEST_F(Editor, TheCampaignHasNoLevelBeyondTheMap) {
    // The table is filled to the limit with copies of level 4, so one more level, by update or by
    // a range, is refused and the count stays.
    _stored.Data.resize(kCampaignLevels, _stored.Level(4));
    Load(1);
    _levels->BoardId = std::to_string(kCampaignLevels + 1);
    Press(&Controller::UpdateLevel);
    EXPECT_THAT(_bench.LogText, HasSubstr("the map has no place for level 2001"));
    SetRange(kCampaignLevels + 1, kCampaignLevels + 11);
    Press(&Controller::DoUpdateLanguage);
    EXPECT_THAT(_bench.LogText, HasSubstr("the map has no place for more"));
    EXPECT_EQ(_levels->Table()->Count(), kCampaignLevels);
}

TEST_F(Editor, WhatWouldBeLostIsSaidFirst) {
    Load(1);
    EXPECT_TRUE(_bench.MayReplaceBoard()) << "a level has it";
    _bench.Type({0, 3}, U's');
    // The first call says what would be lost and refuses; the second, for the same board, agrees.
    // Another letter makes it a new board, which is asked about again.
    EXPECT_FALSE(_bench.MayReplaceBoard());
    EXPECT_THAT(_bench.LogText, EndsWith("Press once more to drop it"));
    EXPECT_TRUE(_bench.MayReplaceBoard());
    _bench.Type({0, 4}, U's');
    EXPECT_FALSE(_bench.MayReplaceBoard()) << "that is more";

    Press(&Controller::UpdateLevel);
    // The two questions differ: after the update the table has the board, so the grid may go, but
    // the table itself has a change that is not saved.
    EXPECT_TRUE(_bench.MayReplaceBoard());
    EXPECT_FALSE(_levels->MayDropChanges());
    EXPECT_THAT(_bench.LogText, HasSubstr("level 1"));
    _bench.Type({0, 5}, U's');
    Press(&Controller::UpdateLevel);
    EXPECT_FALSE(_levels->MayDropChanges()) << "the same level, but changed again";
    EXPECT_TRUE(_levels->MayDropChanges());
    Press(&Controller::SaveAllLevels);
    EXPECT_TRUE(_levels->MayDropChanges()) << "all is saved";
}

TEST_F(Editor, ErrorsOnTheConsoleStandInTheLog) {
    // Expects the error on the console for as long as the test runs, so it has to exist before the
    // save.
    const Tests::ExpectedLog error("has more than 8 letters");
    // The three words need ten different letters, two more than a wheel may have.
    _stored.Level(2) = LevelOf(2, U"cat.dog.slim");
    Load(1);
    Press(&Controller::SaveAllLevels);
    EXPECT_THAT(_bench.LogText, HasSubstr("Master word for level 2 has more than 8 letters"));
}

TEST_F(Editor, ALevelThatCannotBeLoadedIsNotSavedOver) {
    _stored.Level(2) = LevelOf(2, U"abcdefghijkl");
    _stored.Level(3).Collectibles = R"([{"bomb":{}}])";
    const SectionData before = _stored;
    Load(1);
    for (const char* message : {"doesn't fit in the grid", "has no \"pos\""}) {
        // Each failed step still moves the number on, from 2 to 3 and then to 4, while the old
        // board must not be written into the levels that were passed.
        Press(&Controller::LoadNextLevel);
        EXPECT_THAT(_bench.LogText, HasSubstr(message));
    }
    Press(&Controller::LoadNextLevel);
    EXPECT_EQ(Shown(), BoardOf(4));
    EXPECT_EQ(_levels->Table()->Data, before.Data);
}

TEST_F(Editor, ExportsEachRowWithItsOwnCollectiblesAndImportsALine) {
    Load(3);
    // The end of the range is left out: levels 1 and 2 are written, 3 is not.
    SetRange(1, 3);
    Press(&Controller::ExportRangeBoards);
    // After the board come the collectibles, the number of words, the number of letters and the
    // words, with percent signs between them. Level 2 has no collectibles, so that part is empty.
    const std::string first = R"({"letters":["C","A","R","T"],"board":[["C","A","T"],["A","",""],["R","",""]]}%)" +
                              kSquirrel + "%2%4%%CAT,CAR,\n";
    EXPECT_EQ(
        Read("exported_levels.txt"),
        first +
            R"({"letters":["G","O","L","D"],"board":[["G","O","L","D"],["O","","",""],["D","","",""]]}%%2%4%%GOLD,GOD,)"
            "\n");
    EXPECT_EQ(Shown(), BoardOf(3));

    _bench.LogText = first;
    Press(&Controller::ImportBoard);
    _bench.MoveBoard({1, 1});
    Press(&Controller::ExportBoard);
    // The import takes the board without the squirrel. Having moved it makes no difference, as the
    // export is cropped.
    EXPECT_THAT(Clipboard::Current().read(), EndsWith(R"(["R","",""]]}%%2%4%%CAT,CAR,)"));
}

TEST_F(Editor, APastedBoardFillsNoMoreThanTheGrid) {
    // The first row has twelve letters and is cut at the width of the grid; the second row is
    // still read.
    _bench.LogText = R"({"board":[["T","E","A","M","T","E","A","M","T","E","A","M"],["O"]]}%%)";
    Press(&Controller::ImportBoard);
    EXPECT_EQ(Shown().Columns(), _bench.Layout.Columns);
    EXPECT_EQ(Shown().Rows(), 2);
}

TEST_F(Editor, RepairFillsEveryPlaceOrKeepsTheBoard) {
    // Down the first column stands "gxz", which other words can replace. In level 3 it is "ox",
    // and as no word of two letters is playable, nothing can fill that place.
    _stored.Level(2) = LevelOf(2, U"gold/x.../z...");
    _stored.Level(3) = LevelOf(3, U"stop/..x.");
    const SectionData before = _stored;
    Load(2);
    Press(&Controller::FindWrongWords);
    EXPECT_THAT(_bench.LogText, EndsWith("Level 2 has te invalid word 'gxz'\nLevel 3 has te invalid word 'ox'"));

    SetRange(1, 99);
    Press(&Controller::UpdateLanguageFast);
    EXPECT_THAT(_bench.LogText, EndsWith("'ox'\nUpdate level 2\nFail to generate another board for level 3"));
    // The end of the range comes down from 99 to the last level.
    EXPECT_EQ(_levels->ToLevel, "4");
    EXPECT_EQ(BoardOf(2).FilledCells(), before.Level(2).Data->Board.FilledCells());
    EXPECT_EQ(BoardOf(3), before.Level(3).Data->Board);
    EXPECT_TRUE(Shown() == BoardOf(2) && _bench.Scan().IsValidBoard());
}

TEST_F(Editor, RepairDropsLettersOfNoWordAndMovesTheCollectibles) {
    // The q belongs to no word. Without it the first row is empty and gets cropped, so the
    // squirrel moves from [1,1] to [0,1] and stays on the o.
    _stored.Level(2) = LevelOf(2, U"....q/gold./x..../z....", R"([{"squirrel":{"pos":[1,1],"amount":3}}])");
    SetRange(2, 3);
    Press(&Controller::UpdateLanguageFast);
    EXPECT_EQ(BoardOf(2).FilledCells(), GridOf(U"gold/x.../z...").FilledCells());
    EXPECT_EQ(_levels->Table()->Level(2).Collectibles, kSquirrel);
}

TEST_F(Editor, APassLeavesNoOldBoardForALevelThatItHasChanged) {
    Load(2);
    // With no number in the field, the pass changes level 2 in the table while the grid may still
    // hold the old board. Typing 2 afterwards must not save that one over the new.
    _levels->BoardId.clear();
    SetRange(2, 3);
    Press(&Controller::TransformAllLevelsToUncrossed);
    const LetterGrid uncrossed = BoardOf(2);
    _levels->BoardId = "2";
    Press(&Controller::SaveAllLevels);
    EXPECT_EQ(BoardOf(2), uncrossed);
}

TEST_F(Editor, ALevelWithoutABoardTakesNoCollectibles) {
    Load(2);
    Press(&Controller::GenerateBoardKeepingRules);
    // The table already holds level 3 with its board, so the language is set again to make the
    // next load fetch the changed section.
    _stored.Level(3).Data.reset();
    _levels->OnLanguageChanged(0);
    Load(2);
    Press(&Controller::GenerateBoardKeepingRules);
    Load(3);
    Press(&Controller::RandomizeCollectibles);
    EXPECT_THAT(_bench.LogText, EndsWith("Level 3 has no board"));
}

TEST_F(Editor, AnotherBoardFollowsTheLevelAsItsDesignerHasLeftIt) {
    Load(1);
    Press(&Controller::GenerateBoardKeepingRules);
    Load(2);
    // The level now has one word instead of two. The new board must follow this state of the
    // table, not the level as it was downloaded, and so has one word too.
    _bench.Show(GridOf(U"gold"), "");
    Press(&Controller::UpdateLevel);
    Press(&Controller::GenerateBoardKeepingRules);
    EXPECT_THAT(_bench.LogText, HasSubstr("difficulty"));
    EXPECT_EQ(_bench.Scan().ValidCrossWords.size(), 1u);
}

TEST_F(Editor, RemakingARangeChangesNoOtherLevel) {
    const SectionData before = _stored;
    Load(3);
    SetRange(2, 4);
    // Remaking saves by itself, so the stored levels change without another press. Level 4 is the
    // end of the range and stays as it was.
    Press(&Controller::DoUpdateLanguage);

    EXPECT_EQ(_stored.Level(1), before.Level(1));
    EXPECT_EQ(_stored.Level(4), before.Level(4));
    EXPECT_NE(_stored.Level(2), before.Level(2));
    EXPECT_EQ(Shown(), _stored.Level(3).Data->Board);
    EXPECT_THAT(Read("generation_report.txt"),
                testing::MatchesRegex("2,125,0,1[.0-9]*,False\n3,125,0,1[.0-9]*,False\n"));
}

TEST_F(Editor, RemakingSaysFirstWhatItWouldDrop) {
    Load(1);
    _bench.Type({0, 3}, U's');
    Press(&Controller::UpdateLevel);
    const LetterGrid changed = BoardOf(1);
    Load(2);
    SetRange(3, 4);
    Press(&Controller::DoUpdateLanguage);
    EXPECT_THAT(_bench.LogText, EndsWith("Not saved: level 1. Once more drops this"));
    EXPECT_EQ(BoardOf(1), changed);

    // The second press fetches the stored levels again, so the change to level 1 is gone although
    // the range doesn't include it.
    Press(&Controller::DoUpdateLanguage);
    EXPECT_THAT(_bench.LogText, EndsWith("All Levels Saved!"));
    EXPECT_NE(BoardOf(1), changed);
}

TEST_F(Editor, TheLevelBeingMadeIsShownBeforeItsSearch) {
    Load(3);
    SetRange(2, 4);
    // Started without Press, which would run to the end, so that the test can stop while level 2
    // is in progress and its old board is still in the table.
    _levels->Run([&] { _levels->DoUpdateLanguage(); });
    while (_levels->Progress().Value != 2)
        _levels->Advance();
    // The remaining steps are run as well, so that no action is left unfinished when the fixture
    // goes.
    EXPECT_EQ(BoardOf(2), GridOf(U"gold/o.../d..."));
    while (_levels->IsBusy())
        _levels->Advance();
}

TEST_F(Editor, RedoingAndUncrossingChangeTheShownLevel) {
    Load(2);
    Press(&Controller::GenerateBoardKeepingRules);
    EXPECT_THAT(_bench.LogText, EndsWith("difficulty : 0"));
    EXPECT_FALSE(_bench.Scan().HasFound(U"gold"));

    SetRange(2, 3);
    Press(&Controller::TransformAllLevelsToUncrossed);
    // Uncrossed, the two words stand side by side in a single row.
    EXPECT_TRUE(Shown().Rows() == 1 && _bench.Scan().ValidCrossWords.size() == 2);
}

TEST_F(Editor, DownloadsOnceAtATime) {
    _service.IsHeld = true;
    Load(1);
    // The first download is still open, so this press sends no second request. After the release,
    // one step finishes the load.
    Press(&Controller::FindWrongWords);
    EXPECT_EQ(_service.Requests.size(), 1u);
    _service.Release();
    _levels->Advance();
    EXPECT_EQ(Shown(), BoardOf(1));
}

TEST_F(Editor, ShowsWhatTheServiceRefuses) {
    Press(&Controller::SaveAllLevels);
    EXPECT_THAT(_bench.LogText, EndsWith("Levels to save are empty"));

    // The exchange keeps the working answer, which is put back for the load that the last case
    // needs.
    const auto working = std::exchange(
        _service.Answer, [](auto&) { return Tests::FakeService::Response{.StatusCode = 401, .Body = "Who?"}; });
    Load(1);
    EXPECT_THAT(_bench.LogText, EndsWith("Error: Unauthorized\nResponse: Who?"));

    _service.Answer = working;
    Load(1);
    _service.Answer = [](auto&) { return Tests::FakeService::Response{.StatusCode = 200, .Body = "Hm"}; };
    Press(&Controller::SaveAllLevels);
    // A save that is answered with 200 and a text, not with 204, is reported with that text
    // instead of as saved.
    EXPECT_THAT(_bench.LogText, EndsWith("StatusCode: OK\nResponse: Hm"));
}

TEST_F(Editor, KeepsTheBranchButNotAPastedToken) {
    _levels->Branch = "new words";
    Press(&Controller::SetBranch);
    // The token is cut out of the pasted command, up to the closing quote, and replaces that of
    // the settings for later requests.
    _bench.LogText = "curl -X GET url -H 'Authorization: Bearer a.b.c' -H more";
    Press(&Controller::LoginConfigManager);
    EXPECT_EQ(_bench.LogText, "New token saved");
    Load(1);
    EXPECT_EQ(_service.Requests.back().GetHeader("Authorization"), "Bearer a.b.c");

    // The new controller reads the branch from the preferences but has the token of its settings
    // again. The bare text below is not taken as a token, and the log must not repeat it.
    Open();
    _bench.LogText = "a.b.c";
    Press(&Controller::LoginConfigManager);
    EXPECT_THAT(_bench.LogText, Not(HasSubstr("a.b.c")));
    Load(1);
    EXPECT_THAT(_service.Requests.back().Url, HasSubstr("/branches/new%20words/"));
    EXPECT_EQ(_service.Requests.back().GetHeader("Authorization"), "Bearer secret");
}

} // namespace
} // namespace Lexmoor::LevelEditor
