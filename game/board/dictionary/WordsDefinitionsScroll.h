#pragma once

#include "game/model/definitions/Dictionary.h"
#include "game/ui/parts/PageScroll.h"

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

class WordsDefinitionsScroll : public PageScroll {
public:
    void Show(std::vector<DictionaryWordData> words);

private:
    void Fill(SceneObject& row, int index) override;

    std::vector<DictionaryWordData> _wordsDefinitions;
};

} // namespace Lexmoor
