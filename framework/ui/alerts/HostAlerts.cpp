/*
 * Answers the static bridge call that AndroidAlertView makes, by drawing the dialog with an
 * EngineAlertView. The returned handle stands for the Java dialog: it owns the view, and its
 * "dismiss" destroys it. The parameters have to keep the order in which CreateDialog passes them.
 */
#include "framework/ui/alerts/HostAlerts.h"

#include "framework/ui/alerts/AndroidAlertView.h"
#include "framework/ui/alerts/EngineAlertView.h"

#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "platform/HostRuntime.h"

namespace Brindle::Alert {

void AddHostAlerts(HostRuntime& runtime, std::shared_ptr<Template> dialog) {
    using Texts = std::vector<std::string>;
    const auto show = [dialog = std::move(dialog)](const std::string& title, const std::string& message,
                                                   const std::string& signature, const Texts& buttons, bool input,
                                                   const JavaObjectPtr& listener) {
        const auto view = std::make_shared<std::unique_ptr<EngineAlertView>>(
            std::make_unique<EngineAlertView>(dialog ? dialog : Resources::Require<Template>("alerts/dialog")));
        (*view)->SetTitle(title);
        (*view)->SetMessage(message);
        (*view)->SetSignature(signature);
        (*view)->SetButtons(buttons);
        (*view)->SetInput(input);
        const auto handle = std::make_shared<JavaProxy>();
        handle->Method("dismiss", [view] { view->reset(); });
        (*view)->Show([shown = view->get(), listener, weakHandle = std::weak_ptr(handle)](int button) {
            // The handle is held weakly because it already owns the view, which owns this
            // callback; a strong pointer would close a cycle. The text is read before the call,
            // while the view is sure to exist.
            listener->Call("onClick", JavaObjectPtr(weakHandle.lock()), button, shown->InputText());
        });
        return JavaObjectPtr(handle);
    };
    runtime.Class(AndroidAlertView::AndroidBridge).Statics().Method("show", show);
}

} // namespace Brindle::Alert
