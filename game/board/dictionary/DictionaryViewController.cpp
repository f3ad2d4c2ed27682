/*
 * Shows the definitions of a level's words, one to a page, once two events have both come: the
 * query's answer and the screen being shown. Init starts the query and then the popup's own
 * opening; OnQueryFinished and OnScreenShown each move _state on, and whichever comes second calls
 * ShowWords. From there the scroll reports its page changes to OnPageChanged, which keeps the
 * arrows and the pagination in step with it.
 */
#include "game/board/dictionary/DictionaryViewController.h"

#include "game/board/dictionary/WordsDefinitionsScroll.h"
#include "game/ui/parts/PaginationWidget.h"

#include "framework/dependency/Service.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/canvas/Graphic.h"

namespace Lexmoor {

void DictionaryViewController::Init(std::vector<std::string> words, DictionaryRequestSource source, SceneObject* from,
                                    SceneObject* to, std::vector<std::string> hiddenWords) {
    _hiddenWords = std::move(hiddenWords);
    // An answer that came while StartQuery still runs would do no harm: OnQueryFinished then just
    // sets FETCH_DONE and leaves _query, not yet assigned, alone.
    _query =
        Service<DictionaryQueryManager>().StartQuery(words, Bind<&DictionaryViewController::OnQueryFinished>(this));
    DictionaryTracker::TrackDictionaryOpen(source);
    Init(from, to);
}

// In the states APPEARED and DONE neither branch applies, so a further call leaves the pages as
// they are.
void DictionaryViewController::OnScreenShown(UIScreen& screen) {
    Audio::Play("btn_main");
    _blurredBackground->Object().SetActive(false);
    InOutAnimatedPopupController::OnScreenShown(screen);
    if (_state == FetchingState::FETCH_DONE)
        ShowWords();
    else if (_state == FetchingState::FETCHING)
        _state = FetchingState::APPEARED;
}

void DictionaryViewController::OnInAnimationCompleted() { _blurredBackground->Object().SetActive(true); }

void DictionaryViewController::OnQueryFinished(const DictionaryQuery&) {
    if (_state == FetchingState::APPEARED)
        ShowWords();
    else
        _state = FetchingState::FETCH_DONE;
}

void DictionaryViewController::ShowWords() {
    _state = FetchingState::DONE;
    std::vector<DictionaryWordData> words = _query->SuccessfulWords();
    for (DictionaryWordData& word : words)
        word.Hidden = std::ranges::count(_hiddenWords, word.Word) > 0;
    // Taken before the list is moved into the scroll, since the words are not to be read
    // afterwards.
    const int count = static_cast<int>(words.size());

    _loadingContainer->SetActive(false);
    _noWordsContainer->SetActive(count == 0);
    _scroll->Object().SetActive(true);
    // Set before Show, so that a page change during the filling is already heard.
    _scroll->OnPageChanged = Bind<&DictionaryViewController::OnPageChanged>(this);
    _scroll->Show(std::move(words));
    if (count > 1) {
        _pagination->Object().SetActive(true);
        _pagination->Init(count);
        // Sets the arrows and the marker for the first page without waiting for a page change.
        // With no word or a single one this block is skipped, and pagination and arrows keep the
        // state they had.
        OnPageChanged(0);
    }
}

void DictionaryViewController::OnPageChanged(int page) {
    _leftArrow->SetActive(!_scroll->IsFirstPage());
    _rightArrow->SetActive(!_scroll->IsLastPage());
    _pagination->ActivatePage(page);
}

// Moves the scroll and nothing else; arrows and pagination follow when the scroll calls
// OnPageChanged.
void DictionaryViewController::NextPage() {
    _scroll->NextPage();
    Audio::Play("btn_close");
}

void DictionaryViewController::PreviousPage() {
    _scroll->PreviousPage();
    Audio::Play("btn_close");
}

void DictionaryViewController::Close() {
    _blurredBackground->Object().SetActive(false);
    InOutAnimatedPopupController::Close();
}

void DictionaryViewController::VisitFields(FieldVisitor& fields) {
    InOutAnimatedPopupController::VisitFields(fields);
    fields.Required("scroll", _scroll);
    fields.Required("loadingContainer", _loadingContainer);
    fields.Required("noWordsContainer", _noWordsContainer);
    fields.Required("pagination", _pagination);
    fields.Required("leftArrow", _leftArrow);
    fields.Required("rightArrow", _rightArrow);
    fields.Operation<&DictionaryViewController::NextPage>("NextPage", this);
    fields.Operation<&DictionaryViewController::PreviousPage>("PreviousPage", this);
}

} // namespace Lexmoor
