/*
 * Binds the services that the screen managers share and owns the root canvas, which outlives
 * single scenes. The canvas is made from its template when it is first asked for, at the latest in
 * Initialize, and destroyed in Dispose. The settings choose the validation and history, the depth
 * spacing and whether the back key is handled here.
 */
#include "framework/ui/screens/UIScreenManagerInstaller.h"

#include "framework/extensions/MissingReferenceException.h"
#include "framework/ui/screens/IBackButtonDelegate.h"
#include "framework/ui/screens/UIScreenManagerHistory.h"
#include "framework/ui/screens/UIScreenManagerValidation.h"
#include "framework/ui/screens/canvas/CanvasExtruder.h"
#include "framework/ui/screens/canvas/EscapeKeyBackButtonInputService.h"
#include "framework/ui/screens/canvas/UIScreenManagerCanvas.h"

#include "engine/assets/Template.h"
#include "engine/base/Fields.h"

namespace Brindle::UI {

void UIScreenManagerInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);
    container.Bind<IDisposable>().ToInstance(this);
    // The bindings hold `this`, so the installer must live as long as the container may call them.
    container.Bind<UIScreenManagerCanvas>().ToMethod([this] { return GetOrCreateCanvas(); });
    container.Bind<IUIScreenManagerHandler>().ToLookup<UIScreenManagerCanvas>();
    // The extruder keeps its own copies of these values and doesn't read `Settings`, so they have
    // to be handed over here.
    container.BindDefault<ICanvasExtruder>().ToSingle<CanvasExtruder>([this](auto&, CanvasExtruder& extruder) {
        extruder.SetEnabled(Settings.Enable3DSupport);
        extruder.SetZDistanceBetween3DElements(Settings.ZDistanceBetween3DElements);
        extruder.SetApplyToFirstScreen(Settings.ApplyToFirstScreen);
    });
    InstallMode(container);
    if (Settings.ProcessBackButtonPresses)
        container.Bind<IBackButtonInputService>().ToSingle<EscapeKeyBackButtonInputService>();
    // A delegate that turns up before Initialize makes the canvas at this point; `_root` then
    // keeps Initialize from making a second one.
    container.Listen<IBackButtonDelegate>().Then(
        [](Dependency::IResolutionContainer& services, IBackButtonDelegate* delegate) {
            services.Resolve<UIScreenManagerCanvas>()->AddBackButtonDelegate(delegate);
        });
}

// Validation and history must be chosen together: the stack history restores what lay under a
// pushed screen, which fits only the actions that the stack validation lets through. Normal mode
// allows everything and remembers nothing.
void UIScreenManagerInstaller::InstallMode(Dependency::IBindingContainer& container) const {
    if (Settings.Mode == UIScreenManagerMode::Normal) {
        container.Bind<IUIScreenManagerValidation>().ToSingle<UIScreenManagerNormalValidation>();
        container.Bind<IUIScreenManagerHistory>().ToSingle<UIScreenManagerEmptyHistory>();
    } else {
        container.Bind<IUIScreenManagerValidation>().ToSingle<UIScreenManagerStackValidation>();
        container.Bind<IUIScreenManagerHistory>().ToSingle<UIScreenManagerStackHistory>();
    }
}

// The result isn't needed. Resolving makes the canvas now instead of when something first asks for
// it.
void UIScreenManagerInstaller::Initialize(Dependency::IResolutionContainer& container) {
    container.Resolve<UIScreenManagerCanvas>();
}

void UIScreenManagerInstaller::Dispose() {
    // Nothing is there to destroy if the canvas was never made.
    if (_root)
        _root->DestroyImmediately();
}

// May be called any number of times: only a call that finds `_root` empty makes an object. The
// template is checked first, so a missing one raises an error even when the canvas exists.
UIScreenManagerCanvas* UIScreenManagerInstaller::GetOrCreateCanvas() {
    if (!Settings.ScreenManagerCanvasTemplate)
        throw MissingReferenceException("The template of the screens' root canvas is missing");
    if (!_root) {
        _root = &Settings.ScreenManagerCanvasTemplate->Instantiate(nullptr, CopyName::Same);
        _root->KeepAcrossScenes();
    }
    return _root->Get<UIScreenManagerCanvas>();
}

// The names in quotes are separate from the members' names, such as "canvas" for
// `ScreenManagerCanvasTemplate`, so renaming a member doesn't change them.
void UIScreenManagerInstaller::VisitFields(FieldVisitor& fields) {
    fields.Field("canvas", Settings.ScreenManagerCanvasTemplate);
    fields.Field("enable3DSupport", Settings.Enable3DSupport);
    fields.Field("zDistance", Settings.ZDistanceBetween3DElements);
    fields.Field("applyToFirstScreen", Settings.ApplyToFirstScreen);
    fields.Field("mode", Settings.Mode);
    fields.Field("processBackButton", Settings.ProcessBackButtonPresses);
    Installer::VisitFields(fields);
}

} // namespace Brindle::UI
