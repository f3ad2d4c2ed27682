#pragma once

#include "framework/locale/text/ITextLabelExtensions.h"

namespace Brindle::Locale {

/// The way to set a label's text that is right in every language.
class TextLabelExtensions {
public:
    static void Set(Text& label, const std::string& text, bool overrideHorizontalAlignmentForRtlTexts = true);
    static bool IsRightToLeft();

private:
    /// None before the services exist.
    static ITextLabelExtensions* Extensions();
};

} // namespace Brindle::Locale
