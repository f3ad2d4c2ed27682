/*
 * Puts the text on the label unchanged and ignores the alignment flag.
 */
#include "framework/locale/text/EmptyTextLabelExtensions.h"

#include "engine/ui/canvas/Text.h"

namespace Brindle::Locale {

void EmptyTextLabelExtensions::SetText(Text& label, const std::string& text, bool) { label.SetText(text); }

} // namespace Brindle::Locale
