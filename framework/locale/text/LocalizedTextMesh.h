#pragma once

#include "framework/locale/text/LocalizedTextBase.h"

namespace Engine {
class Text;
}

namespace Brindle::Locale {

/// On the label of the same object. Templates call it `LocalizedText`.
class LocalizedTextMesh : public LocalizedTextBase {
public:
    Engine::Text& Label() const;

    std::string Text() const override;
    void SetText(const std::string& text) override;
    /// Texts that run from the right go to the label's other side.
    bool OverrideHorizontalAlignmentForRtlTexts() const { return _overrideHorizontalAlignmentForRtlTexts; }

    void OnCreate() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void ChooseSide();

    bool _hasChosenSide = false;
    bool _keepHorizontalAlignmentForRtlTexts = false;
    bool _overrideHorizontalAlignmentForRtlTexts = false;
    mutable Ref<Engine::Text> _label;
};

} // namespace Brindle::Locale
