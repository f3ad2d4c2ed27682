/*
 * Builds a mailto address and has the platform open it.
 */
#include "framework/extensions/EmailUtils.h"

#include "framework/core/utils/StringUtils.h"

#include "platform/OpenUrl.h"

namespace Brindle::Utils {

void EmailUtils::SendEmail(const std::string& mailto, const std::string& subject, const std::string& body) {
    // Escaping keeps an "&" in the subject from starting another field.
    OpenUrl("mailto:" + mailto + "?subject=" + StringUtils::EscapeUriData(subject) +
            "&body=" + StringUtils::EscapeUriData(body));
}

} // namespace Brindle::Utils
