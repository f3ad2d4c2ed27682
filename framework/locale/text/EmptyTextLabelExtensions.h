#pragma once

#include "framework/locale/text/ITextLabelExtensions.h"

#include "engine/base/Object.h"

namespace Brindle::Locale {

/// For games without languages that run from the right.
class EmptyTextLabelExtensions : public Object, public ITextLabelExtensions {
public:
    void SetText(Text& label, const std::string& text, bool overrideHorizontalAlignmentForRtlTexts) override;
};

} // namespace Brindle::Locale
