#pragma once

#include "game/ui/Forward.h"

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Lexmoor {

class SkeletalAnimationController;
struct EventSkinData;

/// Dresses the main menu for the running event. What fails to load falls back to the default skin.
class MainMenuThemeController : public Component {
public:
    void VisitFields(FieldVisitor& fields) override;
    void OnStart() override;
    void OnDisable() override;

private:
    void LoadSplashScreen(const std::string& name, Callback<> onError);
    void LoadLogo(const std::string& name, Callback<> onError);
    void LoadDefaultSplashScreen();
    /// The one that the player has reached.
    void LoadWorld();
    void LoadDefaultLogo();
    void ShowAnimatedLogo();

    Ref<RawImage> _backgroundImage;
    Ref<Image> _logoImage;
    Ref<SkeletalAnimationController> _animatedLogo;
    Ref<SceneObject> _fxBackgroundContainer;
    Ref<SceneObject> _fxFrontContainer;
};

} // namespace Lexmoor
