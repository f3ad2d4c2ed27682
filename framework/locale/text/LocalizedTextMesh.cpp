#include "framework/locale/text/LocalizedTextMesh.h"

#include "framework/locale/text/TextLabelExtensions.h"

#include "engine/base/Fields.h"
#include "engine/ui/canvas/Text.h"

#include <utility>

namespace Brindle::Locale {

Engine::Text& LocalizedTextMesh::Label() const {
    if (!_label)
        _label = &GetOrAdd<Engine::Text>();
    return *_label;
}

std::string LocalizedTextMesh::Text() const { return Label().GetText(); }

void LocalizedTextMesh::SetText(const std::string& text) {
    ChooseSide(); // a label can get its text before it was ever active
    TextLabelExtensions::Set(Label(), text, _overrideHorizontalAlignmentForRtlTexts);
}

void LocalizedTextMesh::OnCreate() {
    LocalizedTextBase::OnCreate();
    ChooseSide();
}

void LocalizedTextMesh::ChooseSide() {
    if (std::exchange(_hasChosenSide, true))
        return;
    // A copy may be made of a label that has changed sides. One that never does says so in `keepAlignment`.
    const TextStyle& style = Label().Style();
    const auto side = style.isRightToLeft ? HorizontalAlignment::Right : HorizontalAlignment::Left;
    _overrideHorizontalAlignmentForRtlTexts = !_keepHorizontalAlignmentForRtlTexts && style.horizontal == side;
    _keepHorizontalAlignmentForRtlTexts = !_overrideHorizontalAlignmentForRtlTexts;
}

void LocalizedTextMesh::VisitFields(FieldVisitor& fields) {
    fields.Field("keepAlignment", _keepHorizontalAlignmentForRtlTexts);
    LocalizedTextBase::VisitFields(fields);
}

} // namespace Brindle::Locale
