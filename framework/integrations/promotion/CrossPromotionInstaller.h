/*
 * Holds the settings and templates for the campaign's views, together with references to the views
 * made from them.
 */
#pragma once

#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"
#include "framework/integrations/promotion/CrossPromotionViews.h"

#include "engine/assets/Forward.h"

namespace Brindle::CrossPromotion {

/// Gives the campaign its button and its popup.
class CrossPromotionInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;

    // Copied into the manager when that is created; changing it afterwards has no effect on it.
    bool AutoStart = true;

private:
    void CreateButton(CrossPromotionManager& manager);
    void CreatePopup(CrossPromotionManager& manager);
    void DestroyViews();

    // Both templates are optional. Without one, the matching view is simply not made.
    std::shared_ptr<Template> _buttonTemplate;
    std::shared_ptr<Template> _popupTemplate;
    PopupThemeConfig _theme;
    Ref<CrossPromoButtonController> _button;
    Ref<CrossPromoPopupController> _popup;
};

} // namespace Brindle::CrossPromotion
