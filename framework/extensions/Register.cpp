/*
 * Adds two component types to the registry that the caller passes in, each under a string equal to
 * its class name.
 */
#include "framework/extensions/Register.h"

#include "framework/extensions/CopyToClipboard.h"
#include "framework/extensions/TextLabelLinkHandler.h"

#include "engine/assets/Registry.h"

namespace Brindle::EngineExtensions {

void RegisterExtensions(Registry& registry) {
    registry.Add<CopyToClipboard>("CopyToClipboard");
    registry.Add<TextLabelLinkHandler>("TextLabelLinkHandler");
}

} // namespace Brindle::EngineExtensions
