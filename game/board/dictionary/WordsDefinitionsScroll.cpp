/*
 * Fills the pages of the definitions popup and masks what would give away a word that is not found
 * yet. WordsDefinitionsScroll keeps the list and asks its base for as many pages as there are
 * entries; Fill then hands the entry at a page's index to that row's cell. The cell takes its text
 * from TextOf, which chooses between the excuse for a missing definition, the plain text and the
 * text with blanks.
 */
#include "game/board/dictionary/WordsDefinitionsScroll.h"

#include "framework/core/utils/Unicode.h"
#include "framework/locale/text/LocalizeTextKey.h"
#include "framework/locale/text/TextEscapes.h"
#include "framework/locale/text/TextLabelExtensions.h"

#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/canvas/Text.h"

#include <regex>
#include <set>

namespace Lexmoor {
namespace {

// The form in which words are compared, so that neither capitals nor accents keep a hidden word
// from being recognised.
std::string Plain(std::string_view word) { return WithoutAccents(ToLower(word)); }

/// With blanks for the word, and for the base forms that stand before what they mean: "1. (mouse) a small animal".
std::string WithBlanks(const std::string& definition, const std::string& word) {
    // Takes a bracketed term at the start of the text or of a line, after an optional one-digit
    // number. The term may hold no space, so "(of animals)" is not taken for a base form.
    static const std::regex baseForm(R"((?:^|\n)(?:\d\. )?\(([^ )]+)\))");
    std::set<std::string> hidden{Plain(word)};
    for (std::sregex_iterator found(definition.begin(), definition.end(), baseForm), none; found != none; ++found)
        hidden.insert(Plain(found->str(1)));

    // Works on code points, so that a letter of several bytes is one letter and gets one blank.
    std::u32string text = ToCodePoints(definition);
    // Goes from one run of letters to the next and blanks those that match as a whole. For the
    // word "mice", "1. (mouse) a small animal" gives the hidden set mice and mouse, and the text
    // becomes "1. (_____) a small animal"; "mousetrap" would stay.
    for (auto end = text.begin(); end != text.end();) {
        const auto start = std::find_if(end, text.end(), IsLetter);
        end = std::find_if_not(start, text.end(), IsLetter);
        if (hidden.contains(Plain(FromCodePoints({start, end}))))
            std::fill(start, end, U'_');
    }
    return FromCodePoints(text);
}

std::string TextOf(const DictionaryWordData& data) {
    if (data.Definition.empty())
        return LocalizeTextKey("dictionary.no_definition").Localize();
    // Unescaped before the blanks go in, so that the pattern and the runs of letters are sought in
    // the text as it will be shown.
    const std::string definition = Locale::Unescape(data.Definition);
    return data.Hidden ? WithBlanks(definition, data.Word) : definition;
}

} // namespace

void WordDefinitionCellView::Show(const DictionaryWordData& data) {
    std::string definition = TextOf(data);
    const size_t letters = CountCharacters(data.Word);
    if (data.Hidden)
        definition = "<align=\"center\">" +
                     LocalizeTextKey("tid_number_of_letters").AddParamText(std::to_string(letters)).Localize() +
                     "</align>\n\n" + definition;
    _wordLabel->SetText(data.Hidden ? std::string(letters, '_') : data.Word);
    // Definitions run as the puzzles' language does; only the excuse for a missing one is in that of the menus.
    const bool isFromRight = data.Definition.empty() && Locale::TextLabelExtensions::IsRightToLeft();
    TextStyle style = _definitionLabel->Style();
    style.isRightToLeft = isFromRight;
    style.horizontal = isFromRight ? HorizontalAlignment::Right : HorizontalAlignment::Left;
    _definitionLabel->SetStyle(style);
    _definitionLabel->SetText(std::move(definition));
    // The movement is stopped first, so that a scroll still under way cannot carry the new text
    // off from its start.
    _definitionScroll->StopMovement();
    _definitionScroll->Content()->GetTransform().SetAnchoredPosition({});
}

void WordDefinitionCellView::VisitFields(FieldVisitor& fields) {
    fields.Required("wordLabel", _wordLabel);
    fields.Required("definitionLabel", _definitionLabel);
    fields.Required("definitionScroll", _definitionScroll);
}

void WordsDefinitionsScroll::Show(std::vector<DictionaryWordData> words) {
    _wordsDefinitions = std::move(words);
    ShowPages(static_cast<int>(_wordsDefinitions.size()));
}

void WordsDefinitionsScroll::Fill(SceneObject& row, int index) {
    row.Get<WordDefinitionCellView>()->Show(_wordsDefinitions[static_cast<size_t>(index)]);
}

} // namespace Lexmoor
