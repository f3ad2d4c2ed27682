/*
 * Shows a localized message in a bubble that hides itself when its animation ends. Animate() sets
 * the text first and then hands the parts to PopUpMessage(), which measures the label to size the
 * bubble. That function keeps no state, so other bubbles can use it too.
 */
#include "game/board/messages/MessageSystemController.h"

#include "framework/locale/text/LocalizedTextMesh.h"

#include "engine/animation/Sequence.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"

namespace Lexmoor {

Tween PopUpMessage(SceneObject& container, Image& background, Text& label, const Color& color, float staySeconds) {
    constexpr float kMargins = 100;
    container.GetTransform().SetWidth(label.PreferredWidth() + kMargins);
    container.GetTransform().SetLocalScale(0);
    // Colour and label alpha are set anew because the previous run faded both to zero.
    background.SetColor(color);
    label.SetAlpha(1);
    // The fades run together, so a stay of 2 seconds makes 0.5 + 2 + 0.2 = 2.7 seconds in all.
    return Sequence(&container)
        .Append(Tween::ScaleTo(container, 1, 0.5f).SetEase(Ease::OutBack))
        .Wait(staySeconds)
        .Append(Tween::FadeTo(background, 0, 0.2f))
        .Join(Tween::FadeTo(label, 0, 0.2f));
}

void MessageSystemController::Animate(const std::string& msgKey, const std::vector<std::string>& parameters,
                                      const Color& backgroundColor, float appearTime) {
    Object().SetActive(true);
    Locale::LocalizeTextKey text(msgKey);
    for (const std::string& parameter : parameters)
        text.AddParamKey(parameter);
    _messageLabel->SetLocalizedTextKey(std::move(text));
    PopUpMessage(*_messageContainer, *_messageBackground, _messageLabel->Label(), backgroundColor, appearTime)
        .OnComplete([this] { Object().SetActive(false); });
}

void MessageSystemController::VisitFields(FieldVisitor& fields) {
    fields.Required("background", _messageBackground);
    fields.Required("container", _messageContainer);
    fields.Required("label", _messageLabel);
}

} // namespace Lexmoor
