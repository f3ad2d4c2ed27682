#pragma once

// What the words of a level mean, one on each page.

#include "game/board/screen/BoardNeighbours.h"
#include "game/model/definitions/Dictionary.h"
#include "game/ui/popups/PopupBehaviours.h"

namespace Lexmoor {

class PaginationWidget;
class WordsDefinitionsScroll;

class DictionaryViewController : public InOutAnimatedPopupController, public IDictionaryView {
public:
    using InOutAnimatedPopupController::Init;
    void Init(std::vector<std::string> words, DictionaryRequestSource source, SceneObject* from, SceneObject* to,
              std::vector<std::string> hiddenWords) override;
    void Close() override;
    void NextPage();
    void PreviousPage();

    void VisitFields(FieldVisitor& fields) override;

private:
    /// The words show when the screen has appeared and the answer is there, in either order.
    enum class FetchingState { FETCHING, APPEARED, FETCH_DONE, DONE };

    void OnScreenShown(UIScreen& screen) override;
    void OnInAnimationCompleted() override;
    void OnQueryFinished(const DictionaryQuery& query);
    void ShowWords();
    void OnPageChanged(int page);

    Ref<WordsDefinitionsScroll> _scroll;
    Ref<SceneObject> _loadingContainer;
    Ref<SceneObject> _noWordsContainer;
    Ref<PaginationWidget> _pagination;
    Ref<SceneObject> _leftArrow;
    Ref<SceneObject> _rightArrow;

    std::shared_ptr<DictionaryQuery> _query;
    FetchingState _state = FetchingState::FETCHING;
    std::vector<std::string> _hiddenWords;
};

} // namespace Lexmoor
