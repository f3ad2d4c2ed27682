/*
 * Declares the popup that announces a tournament, and keeps handles to its two animations so that
 * closing it can stop both.
 */
#pragma once

#include "game/ui/BackButtonManager.h"
#include "game/ui/Forward.h"

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"

namespace Engine {
class CanvasGroup;
}

namespace Lexmoor {

/// "The tournament has begun": goes by itself, or at a touch.
class TournamentEventIntroPopupController : public Component, public ICloseScreen {
public:
    static constexpr const char* kTemplate = "TournamentEventIntroPopup";

    void Skip();
    void CloseScreen() override;

    void VisitFields(FieldVisitor& fields) override;
    void OnStart() override;

private:
    Tween LabelAnimation();

    Ref<Image> _background;
    Ref<LocalizedTextBase> _title;
    Ref<CanvasGroup> _group;
    Ref<SceneObject> _hasStartedLabel;
    Ref<Image> _icon;
    Tween _animation;
    Tween _labelAnimation;
    // True from the end of the fade-in until the first touch. CloseScreen doesn't ask for it.
    bool _allowSkip = false;
};

} // namespace Lexmoor
