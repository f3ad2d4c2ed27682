#pragma once

#include "framework/Forward.h"

#include "engine/ui/input/Handlers.h"

namespace Engine {
class Text;
}

namespace Brindle::EngineExtensions {

/// Opens the address of a text's link when that link is tapped.
class TextLabelLinkHandler : public Component, public IPointerClickHandler {
public:
    void OnPointerClick(PointerData& pointer) override;
    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Text> _textWithLinks;
};

} // namespace Brindle::EngineExtensions
