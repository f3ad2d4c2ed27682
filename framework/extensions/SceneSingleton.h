#pragma once

// The base of components of which the program has one:
//
//     class Fireworks : public SceneSingleton<Fireworks> { ... };
//     Fireworks::Instance()->Launch();
//
// The first one that is created, or asked for, is the instance; it survives scene loads.

#include "framework/Forward.h"

#include "engine/base/TypeName.h"
#include "engine/scene/World.h"

namespace Brindle::EngineExtensions {

template <class T>
class SceneSingleton : public Component {
public:
    /// Made when there is none yet. Once it was destroyed there is none until another one is created.
    static T* Instance();

    static inline bool IsAwakened = false;
    static inline bool IsStarted = false;
    static inline bool IsDestroyed = false;
    static void ResetBaseStatics();

    void OnCreate() final;
    void OnStart() final;
    void OnDestroy() final;

protected:
    virtual void SingletonAwakened() {}
    virtual void SingletonStarted() {}
    virtual void SingletonDestroyed() {}
    /// Called on a second one.
    virtual void NotifyInstanceRepeated() { Destroy(); }

private:
    static inline Ref<Component> _instance;
};

// ---------------------------------------------------------------------------------------------------------------------

template <class T>
T* SceneSingleton<T>::Instance() {
    if (!_instance && !IsDestroyed) {
        T* found = World::Current().FindComponent<T>();
        _instance = found ? found : &SceneObject::Create("__" + ShortTypeName<T>() + " (Singleton)").template Add<T>();
    }
    return As<T>(_instance.Get());
}

template <class T>
void SceneSingleton<T>::ResetBaseStatics() {
    IsAwakened = IsStarted = IsDestroyed = false;
    _instance = nullptr;
}

template <class T>
void SceneSingleton<T>::OnCreate() {
    IsDestroyed = false;
    if (!_instance)
        _instance = this;
    if (_instance != this) // it may have been asked for before it was created
        return NotifyInstanceRepeated();
    Object().KeepAcrossScenes();
    if (!IsAwakened)
        SingletonAwakened();
    IsAwakened = true;
}

template <class T>
void SceneSingleton<T>::OnStart() {
    if (_instance != this || IsStarted)
        return;
    SingletonStarted();
    IsStarted = true;
}

template <class T>
void SceneSingleton<T>::OnDestroy() {
    if (_instance != this)
        return;
    IsDestroyed = true;
    IsAwakened = IsStarted = false;
    SingletonDestroyed();
}

} // namespace Brindle::EngineExtensions
