#pragma once

#include "framework/Forward.h"

#include "engine/scene/Component.h"

#include <memory>

namespace Engine {
class Template;
}

namespace Brindle::UI {

/// Puts the first screen on the stack when its scene starts.
class ScreenToLoadOnStart : public Component {
public:
    void VisitFields(FieldVisitor& fields) override;
    void OnStart() override;

private:
    std::shared_ptr<Template> _screen;
};

} // namespace Brindle::UI
