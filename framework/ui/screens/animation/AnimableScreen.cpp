/*
 * Holds the callback for the end of a screen animation, while derived classes do the playing and
 * call EndAnimation when they are through.
 */
#include "framework/ui/screens/animation/AnimableScreen.h"

#include "framework/ui/screens/UIScreen.h"

#include "engine/base/Fields.h"

namespace Brindle::UI {

void AnimableScreen::PlayAnimation(Callback<> onEnd) {
    // Stored before the animation starts, because an implementation may reach its end within the
    // call.
    _endAnimation = std::move(onEnd);
    UIScreen* screen = Object().GetInParents<UIScreen>();
    if (_enableInteractionsWhilePlayingAnimations && screen)
        screen->SetInteractionsEnabled(true);
    PlayAnimationImpl();
}

void AnimableScreen::SkipAnimation(Callback<> onEnd) {
    _endAnimation = std::move(onEnd);
    SkipAnimationImpl();
}

void AnimableScreen::StopAnimation() {
    _endAnimation = nullptr;
    StopAnimationImpl();
}

// The member is emptied before the call, so a second end reports nothing, and a callback that
// starts this animation again can store a new one without losing it.
void AnimableScreen::EndAnimation() { std::exchange(_endAnimation, nullptr)(); }

void AnimableScreen::VisitFields(FieldVisitor& fields) {
    fields.Field("enableInteractions", _enableInteractionsWhilePlayingAnimations);
}

} // namespace Brindle::UI
