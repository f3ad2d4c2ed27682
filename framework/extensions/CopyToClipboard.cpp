/*
 * Writes the current content of a linked text to the clipboard when its "Copy" operation is
 * called.
 */
#include "framework/extensions/CopyToClipboard.h"

#include "engine/base/Fields.h"
#include "engine/ui/input/Clipboard.h"

namespace Brindle::EngineExtensions {

void CopyToClipboard::DoCopyToClipBoard() {
    // Without a linked text the clipboard stays as it was.
    if (_textToCopy)
        Clipboard::Current().write(_textToCopy->GetText());
}

void CopyToClipboard::VisitFields(FieldVisitor& fields) {
    fields.Required("textToCopy", _textToCopy);
    fields.Operation<&CopyToClipboard::DoCopyToClipBoard>("Copy", this);
}

} // namespace Brindle::EngineExtensions
