/*
 * Declares a factory that holds the usual dialog template and a dictionary of special ones by
 * type. Views share ownership of their template, so they can outlive the factory.
 */
#pragma once

#include "framework/core/collections/EngineSerializedDictionary.h"
#include "framework/ui/alerts/IAlertView.h"

#include "engine/base/Object.h"

namespace Engine {
class Template;
}

namespace Brindle::Alert {

/// Dialogs for special types.
using EngineAlertViewTemplateDictionary =
    Collections::EngineSerializedDictionary<std::string, std::shared_ptr<Template>>;

class EngineAlertViewFactory : public Object, public IAlertViewFactory {
public:
    // A null `dialog` is accepted here and raises an exception only when a view is made from it.
    EngineAlertViewFactory(std::shared_ptr<Template> dialog, EngineAlertViewTemplateDictionary alternatives)
        : _template(std::move(dialog)), _alternativeTemplates(std::move(alternatives)) {}

    std::unique_ptr<IAlertView> Create(const std::string& type) override;

private:
    std::shared_ptr<Template> _template;
    EngineAlertViewTemplateDictionary _alternativeTemplates;
};

} // namespace Brindle::Alert
