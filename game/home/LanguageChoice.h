#pragma once

#include "framework/dependency/ServiceLazyResolve.h"
#include "game/Forward.h"

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <string>

namespace Brindle::Locale {
class ILocalizationManager;
}

namespace Lexmoor {

/// One of the languages that the player can choose. The active one carries a mark.
class LanguageChoice : public Component {
public:
    void Choose();

    void OnEnable() override;
    void OnDisable() override { _languageChanged.Reset(); }
    void VisitFields(FieldVisitor& fields) override;

private:
    void ShowMark();

    Dependency::ServiceLazyResolve<Locale::ILocalizationManager> _languages;
    std::string _language;
    Ref<SceneObject> _mark;
    Subscription _languageChanged;
};

} // namespace Lexmoor
