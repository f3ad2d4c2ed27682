#pragma once

// Particle effects below the objects of a screen.

#include "game/ui/Forward.h"

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <memory>
#include <string>

namespace Lexmoor {

/// For a component that adjusts every effect which is spawned below its object.
class IFxModifier {
public:
    virtual ~IFxModifier() = default;
    virtual void ModifyFx(SceneObject& fx) = 0;
};

class TransformFxExtension {
public:
    /// None without a template, and when the player has switched effects off. A `lifeTime` above 0 ends it.
    static SceneObject* InstantiateFx(SceneObject* parent, const std::shared_ptr<Template>& fx, float lifeTime = -1,
                                      bool ignoreUserFXSettings = false);
};

/// Scales effects with its rectangle's shorter side.
class FxPreserveAspectRatioScaler : public Component, public IFxModifier {
public:
    void ModifyFx(SceneObject& fx) override;
    void VisitFields(FieldVisitor& fields) override;

private:
    Vector2 _refSize;
};

class UIParticleEffect {
public:
    /// Loads a template of the package in the background, and plays it in place of the effect that `obj` got before. An
    /// empty path changes nothing; a missing template calls nobody.
    static void Load(const std::string& path, SceneObject& obj, Callback<SceneObject&> onSuccess = {});
};

class UIParticleEffectLoader : public Component {
public:
    void Init(const std::string& path, Callback<SceneObject&> onSuccess);

    void OnDestroy() override { _load.Stop(); }

private:
    Routine Load(std::string path, Callback<SceneObject&> onSuccess);

    Ref<SceneObject> _fxInstantiated;
    RoutineHandle _load;
};

} // namespace Lexmoor
