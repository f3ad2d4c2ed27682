/*
 * Connects the screen's controls to the editor's state and keeps the two in step. Text fields and
 * sliders write straight into strings and weights of the workbench and the import and export
 * controller; buttons and panels go through Run, which performs the action and then shows
 * everything anew. If an action leaves a longer operation behind, a routine advances it once a
 * frame until it ends. OnStart must come first, since it creates the Editor that the other methods
 * use.
 */
#include "tools/level_editor/screen/LevelEditorController.h"

#include "tools/level_editor/screen/Panels.h"
#include "tools/level_editor/workbench/LevelEditorImportExportController.h"
#include "tools/level_editor/workbench/Workbench.h"

#include "framework/backend/http/CurlHttpClient.h"
#include "framework/core/utils/Format.h"

#include "engine/base/Fields.h"
#include "engine/base/Random.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Dropdown.h"
#include "engine/ui/controls/InputField.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/input/Closing.h"

namespace Lexmoor::LevelEditor {

// Holds the state behind the screen. Members are built in the order they are declared, and Levels
// is given Bench and Client, so both must stay above it; they are also destroyed after it.
struct LevelEditorController::Editor {
    Network::CurlHttpClient Client;
    Workbench Bench{WordFreqDictionary(), Random::Shared()};
    LevelEditorImportExportController Levels{Bench, Client, ServiceSettings::FromEnvironment(),
                                             DifficultyHelper(DictionariesFolder())};
    /// Each field with the text that it edits.
    std::vector<std::pair<Ref<InputField>, std::string*>> Fields;
    // Matches no option of the dropdown, so the first call with language 0 is not taken for a
    // repeat.
    int LanguageId = -1;
};

LevelEditorController::LevelEditorController() = default;
// The hook set in OnStart captures this controller, so it has to be cleared before the controller
// is gone. Both constructor and destructor are defined here because unique_ptr needs the complete
// Editor.
LevelEditorController::~LevelEditorController() { Closing::isAllowed = {}; }

void LevelEditorController::OnStart() {
    _editor = std::make_unique<Editor>();
    std::vector<std::string> languages;
    for (const LanguageConfig& language : WordFreqDictionary::LanguagesConfig())
        languages.emplace_back(language.Name);
    // The order matters from here on: options before a value is chosen, and links before the first
    // language is loaded, because loading ends in Show, which fills the linked fields. The closing
    // hook comes last, when there is an editor to ask.
    _langDropdown->SetOptions(std::move(languages));
    LinkControls();
    OnLanguageChanged(0);
    Closing::isAllowed = [this] { return MayClose(); };
}

bool LevelEditorController::MayClose() {
    // The answer is kept in a variable so that the screen can be refreshed between asking and
    // returning.
    const bool mayClose = _editor->Levels.MayDropChanges();
    Show();
    return mayClose;
}

void LevelEditorController::LinkControls() {
    Workbench& bench = _editor->Bench;
    LevelEditorImportExportController& levels = _editor->Levels;
    // The pointers lead to members of the same Editor, which lives on the heap and is not moved,
    // so they hold for as long as the list does.
    _editor->Fields = {
        {_inputWord, &bench.InputWord},
        {_inputNumLetters, &bench.NumLetters},
        {_inputMainFreqLimit, &bench.MainFreqLimit},
        {_inputNumWords, &bench.NumWords},
        {_inputFreqLimit, &bench.FreqLimit},
        {_logText, &bench.LogText},
        {_inputBoardId, &levels.BoardId},
        {_inputFromLevel, &levels.FromLevel},
        {_inputToLevel, &levels.ToLevel},
        {_inputBranch, &levels.Branch},
    };
    // The lambda copies the pointer, not the loop's variable, so it still points to the right
    // string after the loop.
    for (const auto& [field, text] : _editor->Fields)
        field->changed.Add(Bind(this, [text](const std::string& typed) { *text = typed; }));

    // The array itself ends with this method; each listener keeps its own copy of the weight's
    // pointer. The slider takes the stored weight before it is listened to, so setting up changes
    // nothing.
    const std::pair<Slider*, float*> weights[] = {{_squareShapeSlider, &bench.Layout.SquareShapeWeight},
                                                  {_smallBoardSlider, &bench.Layout.SmallBoardWeight},
                                                  {_intersectionsSlider, &bench.Layout.IntersectionsWeight}};
    for (const auto& [slider, weight] : weights) {
        slider->SetValue(*weight);
        slider->changed.Add(Bind(this, [weight](float value) { *weight = value; }));
    }
    _langDropdown->changed.Add(Bind<&LevelEditorController::OnLanguageChanged>(this));
    // Gives each panel a way to act without knowing this class: the panel hands over an action,
    // and it is run on the workbench with the same refresh as a button's.
    for (WorkbenchPanel* panel : _panels)
        panel->Run = [this, &bench](const WorkbenchPanel::Action& action) { Run([&] { action(bench); }); };
}

void LevelEditorController::OnLanguageChanged(int languageId) {
    // Show sets the dropdown too, and this test stops that from loading the same language again.
    if (languageId != _editor->LanguageId)
        Run([&] {
            // The new id is stored only after consent. If the designer picks 2 while 0 is loaded
            // and then refuses, LanguageId stays 0 and the Show at the end of Run puts the
            // dropdown back to 0.
            if (_editor->Levels.MayDropChanges())
                _editor->Levels.OnLanguageChanged(_editor->LanguageId = languageId);
        });
}

// The action is a template argument, so each button gets a function of its own without parameters,
// as VisitFields needs. This variant asks nothing first.
template <void (Workbench::*Action)()>
void LevelEditorController::Edit() {
    Run([this] { (_editor->Bench.*Action)(); });
}

// For actions that put another board in place of the present one. The question is asked inside
// Run, so the screen is refreshed even when the answer is no.
template <void (Workbench::*Action)()>
void LevelEditorController::ReplaceBoard() {
    Run([this] {
        if (_editor->Bench.MayReplaceBoard())
            (_editor->Bench.*Action)();
    });
}

// The same for actions of the import and export controller, which get no question from here.
template <void (LevelEditorImportExportController::*Action)()>
void LevelEditorController::Manage() {
    Run([this] { (_editor->Levels.*Action)(); });
}

// The action comes first and Show second, so the screen has its result. A routine is started only
// if none is under way; two would advance the same operation twice in a frame.
void LevelEditorController::Run(const std::function<void()>& action) {
    _editor->Levels.Run(action);
    Show();
    if (_editor->Levels.IsBusy() && _following.IsOver())
        _following = StartRoutine(FollowOperation());
}

Routine LevelEditorController::FollowOperation() {
    // Waits a frame before the first step, because Run has just shown the state. As Show follows
    // each Advance, the last pass also puts the finished state on the screen.
    do {
        co_await NextFrame();
        _editor->Levels.Advance();
        Show();
    } while (_editor->Levels.IsBusy());
}

void LevelEditorController::Show() {
    // Must precede the loop below, which copies the log into its field and would make the two
    // texts equal. Comparing them avoids scrolling when nothing was added, so a designer reading
    // further up is left in place.
    if (_logText->GetText() != _editor->Bench.LogText)
        StartRoutine(ScrollLogToEnd());
    // Should a field report this as a change, its listener merely writes the same text back.
    for (const auto& [field, text] : _editor->Fields)
        field->SetText(*text);
    for (WorkbenchPanel* panel : _panels)
        panel->Show(_editor->Bench);
    _langDropdown->SetValue(_editor->LanguageId);
    _redoGrid->SetActive(_editor->Levels.OffersRedoGrid());

    const auto [min, max, value] = _editor->Levels.Progress();
    // The bar shows the share of the range that is done: from 10 to 20, a value of 15 gives 0.5.
    // An empty range gives 0 instead of a division by zero.
    _progressBar->SetValue(max > min ? static_cast<float>(value - min) / static_cast<float>(max - min) : 0);
    // The text counts from zero, not from min, so the same case reads "15 of 20". With max at 0
    // there is no message.
    _progressMessage->SetText(max > 0 ? Format("{0} of {1}", value, max) : "");
}

Routine LevelEditorController::ScrollLogToEnd() {
    co_await EndOfFrame(); // The text has its height then.
    _logScroll->SetPosition(Axis::Vertical, 0);
}

void LevelEditorController::VisitFields(FieldVisitor& fields) {
    fields.Required("panels", _panels);
    fields.Required("langDropdown", _langDropdown);
    fields.Required("inputWord", _inputWord);
    fields.Required("inputNumLetters", _inputNumLetters);
    fields.Required("inputMainFreqLimit", _inputMainFreqLimit);
    fields.Required("inputNumWords", _inputNumWords);
    fields.Required("inputFreqLimit", _inputFreqLimit);
    fields.Required("squareShapeSlider", _squareShapeSlider);
    fields.Required("smallBoardSlider", _smallBoardSlider);
    fields.Required("intersectionsSlider", _intersectionsSlider);
    fields.Required("inputBoardId", _inputBoardId);
    fields.Required("inputFromLevel", _inputFromLevel);
    fields.Required("inputToLevel", _inputToLevel);
    fields.Required("inputBranch", _inputBranch);
    fields.Required("redoGrid", _redoGrid);
    fields.Required("logText", _logText);
    fields.Required("logScroll", _logScroll);
    fields.Required("progressBar", _progressBar);
    fields.Required("progressMessage", _progressMessage);

    using Self = LevelEditorController;
    using Levels = LevelEditorImportExportController;
    // The strings are the names by which buttons call these operations, so renaming one here
    // breaks its button. The wrapper decides what surrounds the action: ReplaceBoard asks before
    // the board is lost, Edit and Manage go straight to it.
    fields.Operation<&Self::Edit<&Workbench::OnCheckPossibleWords>>("OnCheckPossibleWords", this);
    fields.Operation<&Self::ReplaceBoard<&Workbench::GenerateBoard>>("GenerateBoard", this);
    fields.Operation<&Self::ReplaceBoard<&Workbench::GenerateRandomBoard>>("GenerateRandomBoard", this);
    fields.Operation<&Self::ReplaceBoard<&Workbench::AddRandomWordsToBoard>>("AddRandomWordsToBoard", this);
    fields.Operation<&Self::ReplaceBoard<&Workbench::GenerateBoardKeepingLayout>>("GenerateBoardKeepingLayout", this);
    fields.Operation<&Self::ReplaceBoard<&Workbench::GenerateUncrossedLevel>>("GenerateUncrossedLevel", this);
    fields.Operation<&Self::ReplaceBoard<&Workbench::ResetBoard>>("ResetBoard", this);
    fields.Operation<&Self::Edit<&Workbench::AddLine>>("AddLine", this);
    fields.Operation<&Self::Edit<&Workbench::RemoveLine>>("RemoveLine", this);
    fields.Operation<&Self::Edit<&Workbench::UpdateBonusWords>>("UpdateBonusWords", this);
    fields.Operation<&Self::Manage<&Levels::SetBranch>>("SetBranch", this);
    fields.Operation<&Self::Manage<&Levels::LoginConfigManager>>("LoginConfigManager", this);
    fields.Operation<&Self::Manage<&Levels::SaveAllLevels>>("SaveAllLevels", this);
    fields.Operation<&Self::Manage<&Levels::LoadBoard>>("LoadBoard", this);
    fields.Operation<&Self::Manage<&Levels::LoadNextLevel>>("LoadNextLevel", this);
    fields.Operation<&Self::Manage<&Levels::LoadPreviousLevel>>("LoadPreviousLevel", this);
    fields.Operation<&Self::Manage<&Levels::UpdateLevel>>("UpdateLevel", this);
    fields.Operation<&Self::Manage<&Levels::ExportBoard>>("ExportBoard", this);
    fields.Operation<&Self::Manage<&Levels::ImportBoard>>("ImportBoard", this);
    fields.Operation<&Self::Manage<&Levels::GenerateBoardKeepingRules>>("GenerateBoardKeepingRules", this);
    fields.Operation<&Self::Manage<&Levels::RandomizeCollectibles>>("RandomizeCollectibles", this);
    fields.Operation<&Self::Manage<&Levels::ExportAllBoards>>("ExportAllBoards", this);
    fields.Operation<&Self::Manage<&Levels::ExportRangeBoards>>("ExportRangeBoards", this);
    fields.Operation<&Self::Manage<&Levels::FindWrongWords>>("FindWrongWords", this);
    fields.Operation<&Self::Manage<&Levels::UpdateLanguage>>("UpdateLanguage", this);
    fields.Operation<&Self::Manage<&Levels::UpdateLanguageFast>>("UpdateLanguageFast", this);
    fields.Operation<&Self::Manage<&Levels::DoUpdateLanguage>>("DoUpdateLanguage", this);
    fields.Operation<&Self::Manage<&Levels::TransformAllLevelsToUncrossed>>("TransformAllLevelsToUncrossed", this);
}

} // namespace Lexmoor::LevelEditor
