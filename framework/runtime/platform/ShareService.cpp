/*
 * Passes share requests on to a Java component that is fetched once, on construction. Without that
 * component Share does nothing.
 */
#include "framework/runtime/platform/ShareService.h"

#include "framework/runtime/platform/AndroidContext.h"

namespace Brindle::Platform {

AndroidShareService::AndroidShareService()
    : _shareUtils(AndroidContext::GetKeystoneComponent("es.brindle.keystone.base.KeystoneShareUtils")) {}

void AndroidShareService::Share(const std::string& body, const std::vector<std::string>& attachments,
                                const ShareOptions& options) {
    // The order counts: caption and subject go ahead of the body.
    if (_shareUtils)
        _shareUtils->Call("share", options.ChooserCaption, options.Subject, body, attachments);
}

} // namespace Brindle::Platform
