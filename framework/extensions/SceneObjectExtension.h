#pragma once

// What screens ask of whole trees of objects, beyond the engine's own look-ups. Inactive objects count.

#include "framework/core/logging/Log.h"

#include "engine/base/TypeName.h"
#include "engine/scene/SceneObject.h"

#include <string>
#include <string_view>
#include <vector>

namespace Brindle::EngineExtensions {

class SceneObjectExtension {
public:
    static void SetRecursiveActive(SceneObject& obj, bool active);
    static void SetLayerRecursively(SceneObject& obj, int layer);
    /// Destroys all that lies below the object.
    static void RemoveChildren(SceneObject& obj, bool includeInactive = true);

    /// The first one of that name, the object itself included; none when there is none.
    static SceneObject* GetChildRecursive(SceneObject& obj, std::string_view name);
    static SceneObject& FindOrCreateChildSceneObject(SceneObject& obj, const std::string& name);
    /// Append everything that fits, the object itself included, parents before their children.
    static void GetChildrenRecursive(SceneObject& obj, std::string_view name, std::vector<SceneObject*>& list);
    static void GetChildrenWithTagRecursive(SceneObject& obj, std::string_view tag, std::vector<SceneObject*>& list);

    /// "/Root/Panel/Button".
    static std::string GetFullPath(const SceneObject& obj);

    /// The component; its absence is logged.
    template <class T>
    static T* GetSafeComponent(const SceneObject& obj) {
        T* found = obj.Get<T>();
        if (!found)
            Log::e("Expected to find component of type " + TypeName<T>() + " but found none. " + obj.Name(), &obj);
        return found;
    }
};

} // namespace Brindle::EngineExtensions
