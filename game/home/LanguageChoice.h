#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <string>

namespace Lexmoor {

/// One of the languages that the player can choose. The active one carries a mark.
class LanguageChoice : public Engine::Component {
public:
    void Choose();

    void OnEnable() override;
    void OnDisable() override { _languageChanged.Reset(); }
    void VisitFields(Engine::FieldVisitor& fields) override;

private:
    void ShowMark();

    std::string _language;
    Engine::Ref<Engine::SceneObject> _mark;
    Engine::Subscription _languageChanged;
};

} // namespace Lexmoor
