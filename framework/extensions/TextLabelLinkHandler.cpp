/*
 * Finds the link under a click and opens that link's id as an address.
 */
#include "framework/extensions/TextLabelLinkHandler.h"

#include "engine/base/Fields.h"
#include "engine/ui/canvas/Text.h"
#include "platform/OpenUrl.h"

namespace Brindle::EngineExtensions {

void TextLabelLinkHandler::OnPointerClick(PointerData& pointer) {
    // -1 means no link and also covers a missing text, so the text is used below only when there
    // is one.
    const int link = _textWithLinks ? _textWithLinks->LinkAt(pointer.position) : -1;
    if (link >= 0)
        OpenUrl(_textWithLinks->LinkId(link));
}

void TextLabelLinkHandler::VisitFields(FieldVisitor& fields) { fields.Field("textWithLinks", _textWithLinks); }

} // namespace Brindle::EngineExtensions
