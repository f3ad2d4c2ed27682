#pragma once

#include "framework/dependency/IInjectable.h"
#include "framework/locale/text/ITextLabelExtensions.h"

#include "engine/base/Object.h"

#include <string_view>

namespace Brindle::Locale {

class ILocalizationManager;

/// For games with languages that run from the right. Texts stay in reading order: the engine's text layout joins and
/// orders their letters, so this only tells it the direction and moves the text to the label's other side.
class RtlTextLabelExtensions : public Object, public ITextLabelExtensions, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    void SetText(Text& label, const std::string& text, bool overrideHorizontalAlignmentForRtlTexts) override;
    bool IsRightToLeft() const override;

    /// The text runs from the right, and so does the active language.
    bool IsRtlText(const std::string& text) const;
    /// The input has letters that run from the right, outside of tags.
    static bool IsRtlInput(std::string_view input);

private:
    ILocalizationManager* _localizationManager = nullptr;
};

} // namespace Brindle::Locale
