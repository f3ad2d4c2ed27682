/*
 * Routes label texts through the bound `ITextLabelExtensions`, looked up anew at each call. Where
 * none is found, the text is set directly, the alignment flag has no effect and the direction
 * counts as left-to-right.
 */
#include "framework/locale/text/TextLabelExtensions.h"

#include "framework/dependency/Service.h"

#include "engine/ui/canvas/Text.h"

namespace Brindle::Locale {

ITextLabelExtensions* TextLabelExtensions::Extensions() { return FindService<ITextLabelExtensions>(); }

void TextLabelExtensions::Set(Text& label, const std::string& text, bool overrideHorizontalAlignmentForRtlTexts) {
    if (auto* extensions = Extensions())
        extensions->SetText(label, text, overrideHorizontalAlignmentForRtlTexts);
    else
        label.SetText(text);
}

bool TextLabelExtensions::IsRightToLeft() {
    const auto* extensions = Extensions();
    return extensions && extensions->IsRightToLeft();
}

} // namespace Brindle::Locale
