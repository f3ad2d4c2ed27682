#pragma once

// Short pages inside the game, for what would be a publisher's web site. They are there offline, before the login and
// in every language. Their addresses begin with "/pages/":
//
//     OpenUrl("/pages/privacy");

#include "framework/dependency/IDisposable.h"
#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"
#include "framework/extensions/ScreenSpaceOverlayViewController.h"

#include "engine/assets/Forward.h"

namespace Brindle::Alert {
class IAlertView;
}
namespace Brindle::Locale {
class LocalizedTextBase;
}

namespace Brindle::Pages {

/// Shows one page, over everything else.
class PageReader : public EngineExtensions::ScreenSpaceOverlayViewController {
public:
    /// False when the address is none of a page.
    static bool Open(const std::shared_ptr<Template>& reader, std::string_view address);

    /// In the next frame, so that nobody below hears of the same key.
    void Close() { _isClosing = true; }

    void OnStart() override;
    void OnUpdate() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void SetPage(const std::string& page);

    Ref<SceneObject> _panel;
    Ref<Locale::LocalizedTextBase> _title;
    Ref<Locale::LocalizedTextBase> _text;
    /// Copies the text, on the page that says who the player is.
    Ref<SceneObject> _copyButton;
    bool _isClosing = false;
};

/// Lets the game's addresses open in the game, and says that there is no store page. Without pages it needs no reader.
class PagesInstaller : public Dependency::Installer, public Dependency::IInitializable, public Dependency::IDisposable {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
    void Dispose() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void ShowNoStore();

    std::shared_ptr<Template> _reader;
    std::shared_ptr<Alert::IAlertView> _noStore;
};

} // namespace Brindle::Pages
