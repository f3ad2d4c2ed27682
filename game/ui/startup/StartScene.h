#pragma once

// The small components of the scenes that the game starts with.

#include "game/Forward.h"

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Lexmoor {

/// Stays until there is something else to look at.
class GameLoadStaticLogoController : public Component {
public:
    enum class DestroyWhen { EngineSceneLoaded, ScreenLoaded };

    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override;
    void OnStart() override;

private:
    DestroyWhen _destroyWhen = DestroyWhen::EngineSceneLoaded;
};
ENUM_NAMES(GameLoadStaticLogoController::DestroyWhen, EngineSceneLoaded, ScreenLoaded)

/// Loads the main scene beside its own.
class SceneAdditiveLoader : public Component {
public:
    void VisitFields(FieldVisitor& fields) override;
    void OnStart() override;

private:
    std::string _mainGameScene;
};

/// Outlives scene loads; of two the newer one stays.
class SingletonAudioListener : public Component {
public:
    void OnCreate() override;
};

/// All emitters on its object and below throw alike.
class InheritSeed : public Component {
public:
    void OnStart() override;
};

void RegisterStartScene(Registry& registry);

} // namespace Lexmoor
