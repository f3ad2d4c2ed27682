/*
 * Throws on behalf of `Load`, whose class stands before the exception type in the header.
 */
#include "framework/dependency/settings/BuildTimeSettings.h"

namespace Brindle::Dependency {

void BuildTimeSettings::RaiseMissing(const std::string& name) {
    throw BuildTimeSettingsException("BuildTimeSettings not found for '" + name +
                                     "'. Make sure a Build Configuration is properly applied in the project.");
}

} // namespace Brindle::Dependency
