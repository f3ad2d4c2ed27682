/*
 * Puts content settings into an installer, where they are visited as fields and can, if the flag
 * says so, serve as the game's content configuration.
 */
#pragma once

#include "framework/content/ContentConfig.h"
#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"

namespace Brindle::ContentAssets {

class ContentAssetsInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    struct StaticContentConfig : Object, ContentConfig, IContentConfigProvider {
        // The settings are their own provider, so the reference lives as long as this object and
        // shows later changes.
        const ContentConfig& Config() const override { return *this; }
    };

    struct SettingsData {
        /// Off: somebody else must bind an `IContentConfigProvider`.
        bool UseStaticContentConfiguration = false;
        StaticContentConfig StaticContentConfiguration;
    };

    SettingsData Settings;

    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;
};

} // namespace Brindle::ContentAssets
