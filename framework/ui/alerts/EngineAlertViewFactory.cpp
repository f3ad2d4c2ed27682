/*
 * Makes a view from the template listed for its type, or from the usual one if the type is empty
 * or not listed.
 */
#include "framework/ui/alerts/EngineAlertViewFactory.h"

#include "framework/ui/alerts/EngineAlertView.h"

#include "engine/assets/Template.h"

namespace Brindle::Alert {

std::unique_ptr<IAlertView> EngineAlertViewFactory::Create(const std::string& type) {
    std::shared_ptr<Template> alternative;
    // A type listed with a null template does not fall back: the view's constructor throws.
    const bool isSpecial = !type.empty() && _alternativeTemplates.TryGetValue(type, alternative);
    return std::make_unique<EngineAlertView>(isSpecial ? alternative : _template);
}

} // namespace Brindle::Alert
