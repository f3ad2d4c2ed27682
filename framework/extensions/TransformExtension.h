#pragma once

#include "framework/Forward.h"

#include "engine/scene/Transform.h"

#include <optional>
#include <string_view>

namespace Brindle::EngineExtensions {

/// Changes one part of a placement and leaves the others.
class TransformExtension {
public:
    /// At its parent's pivot, upright, unscaled.
    static void ResetLocalTransform(Transform& transform);

    static void SetPositionX(Transform& transform, float x);
    static void SetPositionY(Transform& transform, float y);
    static void SetPositionZ(Transform& transform, float z);
    static void SetLocalPositionX(Transform& transform, float x);
    static void SetLocalPositionY(Transform& transform, float y);
    static void SetLocalPositionZ(Transform& transform, float z);
    static void SetLocalScaleX(Transform& transform, float x);
    static void SetLocalScaleY(Transform& transform, float y);
    static void SetLocalScaleZ(Transform& transform, float z);

    /// Where in the world the first object of that name stands, the transform's own object included.
    static std::optional<Vector3> FindPosition(const Transform& transform, std::string_view name);
};

} // namespace Brindle::EngineExtensions
