#include "framework/extensions/Register.h"

#include "framework/extensions/CopyToClipboard.h"
#include "framework/extensions/TextLabelLinkHandler.h"

namespace Brindle::EngineExtensions {

void Register(ComponentRegistry& components) {
    components.Add<CopyToClipboard>("CopyToClipboard");
    components.Add<TextLabelLinkHandler>("TextLabelLinkHandler");
}

} // namespace Brindle::EngineExtensions
