/*
 * Spawns effects below scene objects in two ways. `InstantiateFx` makes one at once from a
 * template in memory, lets the parent's modifiers adjust it and may start a countdown to its end.
 * `UIParticleEffect` works through a loader component on the object: `Init` drops the earlier load
 * and effect, then a routine awaits the template, starts its emitters and calls back.
 */
#include "game/ui/effects/Fx.h"

#include "game/model/player/PlayerModel.h"
#include "game/ui/parts/SmallComponents.h"

#include "framework/dependency/Service.h"

#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/scene/World.h"
#include "engine/ui/effects/ParticleEmitter.h"

namespace Lexmoor {
namespace {

bool WantsEffects() {
    const auto* player = FindService<PlayerModel>();
    // Without a player model, effects are shown.
    return !player || player->Settings.VisualEffectsEnabled;
}

} // namespace

SceneObject* TransformFxExtension::InstantiateFx(SceneObject* parent, const std::shared_ptr<Template>& fx,
                                                 float lifeTime, bool ignoreUserFXSettings) {
    if (!fx || (!ignoreUserFXSettings && !WantsEffects()))
        return nullptr;
    SceneObject* effect = InstantiateElement(parent, fx);
    if (parent)
        for (IFxModifier* modifier : parent->GetAll<IFxModifier>())
            modifier->ModifyFx(*effect);
    // The default of -1 starts no countdown, so the caller has to end the effect.
    if (lifeTime > 0)
        effect->Add<AutoDestroy>().StartCountdown(lifeTime);
    return effect;
}

// With a reference of 200 x 100 and a rectangle of 300 x 400, the width is shorter and the scale
// is 300 / 200 = 1.5. Equal sides go by height. A reference side of 0 or less gives scale 1, which
// also avoids a division by zero.
void FxPreserveAspectRatioScaler::ModifyFx(SceneObject& fx) {
    const Vector2 size = GetTransform().GetRect().Size();
    if (_refSize.x <= 0 || _refSize.y <= 0)
        fx.GetTransform().SetLocalScale(1);
    else
        fx.GetTransform().SetLocalScale(size.x < size.y ? size.x / _refSize.x : size.y / _refSize.y);
}

void FxPreserveAspectRatioScaler::VisitFields(FieldVisitor& fields) {
    Component::VisitFields(fields);
    fields.Field("refSize", _refSize);
}

void UIParticleEffect::Load(const std::string& path, SceneObject& obj, Callback<SceneObject&> onSuccess) {
    obj.GetOrAdd<UIParticleEffectLoader>().Init(path, std::move(onSuccess));
}

void UIParticleEffectLoader::Init(const std::string& path, Callback<SceneObject&> onSuccess) {
    if (path.empty())
        return;
    // The old load has to stop first, or it could still add its effect beside the new one.
    _load.Stop();
    if (_fxInstantiated)
        std::exchange(_fxInstantiated, nullptr)->Destroy();
    // Screens ask before they are shown, while no routine of their own can run.
    _load = World::Current().StartRoutine(Load(path, std::move(onSuccess)));
}

// The path is taken by value because the routine outlives the call, and a reference could dangle
// after the wait.
Routine UIParticleEffectLoader::Load(std::string path, Callback<SceneObject&> onSuccess) {
    // The component may be gone when the wait ends; this reference tells, which plain `this` could
    // not.
    const Ref<UIParticleEffectLoader> self = this;
    const std::shared_ptr<Template> fx = co_await Resources::LoadAsync<Template>(path);
    if (!self || !fx)
        co_return;
    _fxInstantiated = &fx->Instantiate(&Object());
    for (ParticleEmitter* emitter : _fxInstantiated->GetAllInChildren<ParticleEmitter>())
        if (!emitter->IsPlaying()) // it doesn't by itself
            emitter->Play();
    onSuccess(*_fxInstantiated);
}

} // namespace Lexmoor
