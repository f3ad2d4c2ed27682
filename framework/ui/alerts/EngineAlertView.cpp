/*
 * Shows a dialog by copying a template into the scene and letting the controller on it fill itself
 * from the view. The controller reports the pressed button to OnControllerResult, which saves the
 * typed text, runs the callback and then hides the dialog. Showing the view again first hides the
 * earlier dialog without an answer.
 */
#include "framework/ui/alerts/EngineAlertView.h"

#include "framework/extensions/MissingReferenceException.h"
#include "framework/ui/alerts/BaseEngineAlertViewController.h"

#include "engine/assets/Template.h"

namespace Brindle::Alert {

EngineAlertView::EngineAlertView(std::shared_ptr<Template> dialog) : _template(std::move(dialog)) {
    if (!_template)
        throw MissingReferenceException("Could not load template.");
}

EngineAlertView::~EngineAlertView() { Hide(); }

void EngineAlertView::Show(std::function<void(int button)> callback) {
    Hide();
    _inputText.clear();
    SceneObject& dialog = _template->Instantiate(nullptr, CopyName::Same);
    try {
        auto* controller = dialog.Get<BaseEngineAlertViewController>();
        if (!controller)
            throw MissingComponentException("Template does not have a BaseEngineAlertViewController component.");
        // Setup may throw, as the usual controller does without buttons. The copy is then
        // destroyed, and the view keeps neither controller nor callback.
        controller->Setup(*this);
        _controller = controller;
    } catch (...) {
        dialog.Destroy();
        throw;
    }
    _callback = std::move(callback);
    _controller->Show();
}

void EngineAlertView::OnControllerResult(int button) {
    const Ref self(this);
    const Ref answered = _controller;
    // Saved while the dialog still exists, since InputText falls back to this copy after Hide.
    _inputText = InputText();
    if (const auto callback = std::exchange(_callback, nullptr))
        callback(button);
    if (self && _controller == answered) // the callback may have destroyed the view, or shown it again
        Hide();
}

void EngineAlertView::Hide() {
    const auto forgotten = std::exchange(_callback, nullptr); // may hold the view itself
    if (_controller)
        _controller->Remove();
    _controller = nullptr;
}

std::string EngineAlertView::InputText() const { return _controller ? _controller->InputText() : _inputText; }

} // namespace Brindle::Alert
