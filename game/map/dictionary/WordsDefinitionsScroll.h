#pragma once

#include "game/model/definitions/Dictionary.h"
#include "game/ui/Forward.h"

#include "engine/ui/controls/RecyclingList.h"

namespace Lexmoor {

/// One page. A hidden word shows only how long it is.
class WordDefinitionCellView : public Component {
public:
    void Show(const DictionaryWordData& data);

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Text> _wordLabel;
    Ref<Text> _definitionLabel;
    Ref<ScrollView> _definitionScroll;
};

/// Pages side by side, each as wide as the view. It comes to rest on a whole one.
class WordsDefinitionsScroll : public RecyclingList {
public:
    Callback<int> OnPageChanged;

    void Show(std::vector<DictionaryWordData> words);
    void NextPage() { ChangePage(_currentPageIndex + 1); }
    void PreviousPage() { ChangePage(_currentPageIndex - 1); }
    bool IsFirstPage() const { return _currentPageIndex == 0; }
    bool IsLastPage() const { return _currentPageIndex + 1 == Count(); }

    void OnLateUpdate() override;
    void OnEndDrag(PointerData& pointer) override;
    void OnScroll(PointerData&) override {} // a wheel would leave it between two pages

private:
    float LengthOf(int) override { return GetTransform().Width(); }
    void Fill(SceneObject& row, int index) override;
    void ChangePage(int page);

    std::vector<DictionaryWordData> _wordsDefinitions;
    int _currentPageIndex = 0;
};

} // namespace Lexmoor
