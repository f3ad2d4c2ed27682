#pragma once

#include "framework/dependency/IDisposable.h"
#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"

#include "engine/base/Enum.h"
#include "engine/base/Ref.h"

namespace Engine {
class SceneObject;
class Template;
} // namespace Engine

namespace Brindle::UI {

class UIScreenManagerCanvas;

/// Whether every action on screens is allowed, or only those that keep a strict stack with a history.
enum class UIScreenManagerMode { Normal, Stack };
ENUM_NAMES(UIScreenManagerMode, Normal, Stack)

/// Makes the canvas under which all screens live, and what the screen managers need.
class UIScreenManagerInstaller : public Dependency::Installer,
                                 public Dependency::IInitializable,
                                 public Dependency::IDisposable {
public:
    struct SettingsData {
        std::shared_ptr<Template> ScreenManagerCanvasTemplate;
        /// Spaces the screens apart in depth.
        bool Enable3DSupport = true;
        int ZDistanceBetween3DElements = 500;
        bool ApplyToFirstScreen = false;
        UIScreenManagerMode Mode = UIScreenManagerMode::Normal;
        /// Off: the game handles the back key itself.
        bool ProcessBackButtonPresses = true;
    };

    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
    /// The screens go while the services that listen to them are still there.
    void Dispose() override;
    void VisitFields(FieldVisitor& fields) override;

    SettingsData Settings;

private:
    void InstallMode(Dependency::IBindingContainer& container) const;
    UIScreenManagerCanvas* GetOrCreateCanvas();

    Ref<SceneObject> _root;
};

} // namespace Brindle::UI
