#pragma once

#include "framework/core/logging/Log.h"

#include "engine/base/Clock.h"
#include "engine/base/TypeName.h"
#include "engine/scene/SceneObject.h"

#include <string>

namespace Brindle::EngineExtensions {

class EngineObjectExtensions {
public:
    /// Returns the object; its absence is logged.
    template <class T>
    static T* BreakIfNull(T* object, const std::string& optionalMessage = {}) {
        if (!object)
            Log::e("[ERROR] [" + std::to_string(Clock::Current().FrameCount()) + "] object [" + TypeName<T>() +
                   "] is null" + (optionalMessage.empty() ? "" : " --> " + optionalMessage));
        return object;
    }
    template <class T>
    static T* GetComponentBreakIfNull(const SceneObject& object) {
        return BreakIfNull(object.Get<T>(), object.Name() + " requires a component of type " + ShortTypeName<T>());
    }

    /// Where the child stood and looked in the world, it now does in its new parent.
    static SceneObject& AddAsChildRelative(SceneObject& parent, SceneObject& child) {
        const Vector3 position = child.GetTransform().Position();
        const float angle = child.GetTransform().Angle();
        child.SetParent(&parent, Placement::KeepWorld);
        child.GetTransform().SetLocalPosition(position);
        child.GetTransform().SetLocalAngle(angle);
        return child;
    }

    static SceneObject& InstantiateWithName(const SceneObject& obj, std::string name) {
        SceneObject& copy = obj.Clone();
        copy.SetName(std::move(name));
        return copy;
    }
    /// A copy with the original's name.
    static SceneObject& Copy(const SceneObject& obj) { return InstantiateWithName(obj, obj.Name()); }
};

} // namespace Brindle::EngineExtensions
