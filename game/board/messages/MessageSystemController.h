#pragma once

#include "game/board/Forward.h"

#include "engine/animation/Tween.h"

#include <string>
#include <vector>

namespace Lexmoor {

/// A short message in a coloured bubble.
class MessageSystemController : public Component {
public:
    /// The parameters are keys of texts, too. `appearTime` is how long it stays between coming and fading.
    void Animate(const std::string& msgKey, const std::vector<std::string>& parameters, const Color& backgroundColor,
                 float appearTime);

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Image> _messageBackground;
    Ref<SceneObject> _messageContainer;
    Ref<Locale::LocalizedTextMesh> _messageLabel;
};

/// Fits a bubble to its text, lets it spring up, stay and fade.
Tween PopUpMessage(SceneObject& container, Image& background, Text& label, const Color& color, float staySeconds);

} // namespace Lexmoor
