/*
 * Shows a dialog through a Java bridge class and brings its answer back to the game thread. Show
 * posts the creation to the main thread and the listener posts the click back, so either may
 * arrive late. Both carry the show count they were made under and do nothing once Hide has raised
 * it.
 */
#include "framework/ui/alerts/AndroidAlertView.h"

#include "framework/runtime/platform/AndroidContext.h"

#include "platform/JavaProxy.h"

namespace Brindle::Alert {

void AndroidAlertView::Show(std::function<void(int button)> callback) {
    if (Buttons().empty())
        throw ArgumentException("No buttons defined.");
    // Comes after the button check, so a refused call leaves the present dialog alone, and before
    // the callback is stored, since Hide clears it. Two quick calls on a new view give counts 1
    // and 2, and the creation posted under 1 is skipped.
    Hide();
    _inputText.clear();
    _callback = std::move(callback);
    Platform::AndroidContext::RunOnMainThread([self = Ref(this), show = _showCount] {
        if (self && self->_showCount == show)
            self->CreateDialog();
    });
}

void AndroidAlertView::CreateDialog() {
    _dialog = JavaClass::Find(AndroidBridge)
                  .Call<JavaObjectPtr>("show", Title(), Message(), Signature(), Buttons(), Input(), MakeListener());
}

JavaObjectPtr AndroidAlertView::MakeListener() {
    auto listener = std::make_shared<JavaProxy>();
    listener->Method("onClick",
                     [self = Ref(this), show = _showCount](const JavaObjectPtr&, int which, const std::string& input) {
                         Platform::AndroidContext::RunOnGameThread([=] {
                             if (self && self->_showCount == show)
                                 self->OnClick(which, input);
                         });
                     });
    return listener;
}

void AndroidAlertView::OnClick(int which, const std::string& input) {
    _inputText = input;
    const auto callback = std::move(_callback);
    Hide(); // before the callback, which may show or destroy the view
    if (callback)
        callback(which);
}

void AndroidAlertView::Hide() {
    ++_showCount;
    // Lives to the end of the method, so that a view owned by its callback is not destroyed while
    // its members are still in use.
    const auto forgotten = std::exchange(_callback, nullptr); // may hold the view itself
    if (const JavaObjectPtr dialog = std::exchange(_dialog, nullptr))
        dialog->Call("dismiss");
}

} // namespace Brindle::Alert
