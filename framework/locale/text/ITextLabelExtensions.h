#pragma once

#include "framework/Forward.h"

#include <string>

namespace Engine {
class Text;
}

namespace Brindle::Locale {

/// Puts texts on labels the way the active language wants it.
class ITextLabelExtensions {
public:
    virtual ~ITextLabelExtensions() = default;

    /// The flag lets texts that run from the right move to the label's other side.
    virtual void SetText(Text& label, const std::string& text, bool overrideHorizontalAlignmentForRtlTexts) = 0;
    /// The active language runs from the right.
    virtual bool IsRightToLeft() const { return false; }
};

} // namespace Brindle::Locale
