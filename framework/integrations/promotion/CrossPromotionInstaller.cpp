/*
 * Connects the campaign's manager with its views. The manager decides when something is to appear
 * and raises hooks; the installer answers them by making a button or a popup from its templates,
 * and by destroying both. The manager thus needs no knowledge of templates, and each view gets the
 * manager as the source of its data.
 */
#include "framework/integrations/promotion/CrossPromotionInstaller.h"

#include "framework/backend/http/CurlHttpClient.h"

#include "engine/assets/Template.h"
#include "engine/base/Fields.h"

namespace Brindle::CrossPromotion {

void CrossPromotionInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);
    // The tag must be the one that CrossPromotionManager asks for in InjectMembers.
    container.BindDefault<Network::IHttpClient>(CrossPromotionManager::kHttpClientTag)
        .ToSingle<Network::CurlHttpClient>();
    // The hooks are attached while the manager is being set up, before it can raise them. They
    // live inside the manager, so the reference they capture lasts as long as they do.
    container.Bind<CrossPromotionManager>().ToSingle([this](auto&, CrossPromotionManager& manager) {
        manager.AutoStart = AutoStart;
        manager.CreateIcon.Add([this, &manager] { CreateButton(manager); });
        manager.CreatePopup.Add([this, &manager] { CreatePopup(manager); });
        manager.DestroyPopup.Add(Bind<&CrossPromotionInstaller::DestroyViews>(this));
    });
    // Both lookups lead to the same single manager, so it is the one that gets login data and is
    // disposed.
    container.Bind<Dependency::IDisposable>().ToLookup<CrossPromotionManager>();
    container.Bind<Login::ILoginDataListener>().ToLookup<CrossPromotionManager>();
}

void CrossPromotionInstaller::Initialize(Dependency::IResolutionContainer& container) {
    // Creates the manager early, so that it is listening before the game has loaded.
    container.Resolve<CrossPromotionManager>();
}

void CrossPromotionInstaller::CreateButton(CrossPromotionManager& manager) {
    // The manager raises CreateIcon on every successful Start, so an existing button is kept.
    if (_buttonTemplate && !_button)
        _button = &CrossPromoButtonController::Create(manager, manager, manager, *_buttonTemplate);
}

void CrossPromotionInstaller::CreatePopup(CrossPromotionManager& manager) {
    if (!_popupTemplate)
        return;
    SceneObject& view = _popupTemplate->Instantiate(nullptr, CopyName::Same);
    // The popup must survive a change of scene; it goes away through DestroyViews.
    view.KeepAcrossScenes();
    _popup = view.Get<CrossPromoPopupController>();
    _popup->Init({&manager, &manager, &manager, &manager}, _theme, Bind<&CrossPromotionInstaller::DestroyViews>(this));
}

void CrossPromotionInstaller::DestroyViews() {
    // Takes the button away along with the popup. Either may be absent, as a missing template
    // creates no view.
    if (_button)
        _button->Object().Destroy();
    if (_popup)
        _popup->Object().Destroy();
}

void CrossPromotionInstaller::VisitFields(FieldVisitor& fields) {
    fields.Field("autoStart", AutoStart);
    fields.Field("button", _buttonTemplate);
    fields.Field("popup", _popupTemplate);
    fields.Field("theme", _theme);
    Installer::VisitFields(fields);
}

} // namespace Brindle::CrossPromotion
