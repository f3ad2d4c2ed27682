/*
 * Sets single parts of a transform's position or scale and looks up positions by object name. The
 * setters for one axis read the whole vector, replace one part in a copy and write the whole back,
 * because the transform is set by vector.
 */
#include "framework/extensions/TransformExtension.h"

#include "framework/extensions/SceneObjectExtension.h"

namespace Brindle::EngineExtensions {
namespace {

// The vector comes in by value, so the caller's stays as it was; the member pointer picks the
// axis. {1, 2, 3} with &Vector3::y and 7 gives {1, 7, 3}.
Vector3 With(Vector3 vector, float Vector3::* part, float value) {
    vector.*part = value;
    return vector;
}

} // namespace

void TransformExtension::ResetLocalTransform(Transform& transform) {
    transform.SetLocalPosition({});
    transform.SetLocalAngles({});
    transform.SetLocalScale(1);
}

void TransformExtension::SetPositionX(Transform& transform, float x) {
    // Keeps the other two world coordinates; under a rotated parent more than one local coordinate
    // may change.
    transform.SetPosition(With(transform.Position(), &Vector3::x, x));
}

void TransformExtension::SetPositionY(Transform& transform, float y) {
    transform.SetPosition(With(transform.Position(), &Vector3::y, y));
}

void TransformExtension::SetPositionZ(Transform& transform, float z) {
    transform.SetPosition(With(transform.Position(), &Vector3::z, z));
}

void TransformExtension::SetLocalPositionX(Transform& transform, float x) {
    // Counts in the parent's space, so the same x means another world position under another
    // parent.
    transform.SetLocalPosition(With(transform.LocalPosition(), &Vector3::x, x));
}

void TransformExtension::SetLocalPositionY(Transform& transform, float y) {
    transform.SetLocalPosition(With(transform.LocalPosition(), &Vector3::y, y));
}

void TransformExtension::SetLocalPositionZ(Transform& transform, float z) {
    transform.SetLocalPosition(With(transform.LocalPosition(), &Vector3::z, z));
}

void TransformExtension::SetLocalScaleX(Transform& transform, float x) {
    transform.SetLocalScale(With(transform.LocalScale(), &Vector3::x, x));
}

void TransformExtension::SetLocalScaleY(Transform& transform, float y) {
    transform.SetLocalScale(With(transform.LocalScale(), &Vector3::y, y));
}

void TransformExtension::SetLocalScaleZ(Transform& transform, float z) {
    transform.SetLocalScale(With(transform.LocalScale(), &Vector3::z, z));
}

std::optional<Vector3> TransformExtension::FindPosition(const Transform& transform, std::string_view name) {
    // The search takes parents before their children and includes inactive objects, so a hidden
    // object can supply the position. Without a match the result is empty, which differs from a
    // position of zero.
    const SceneObject* found = SceneObjectExtension::GetChildRecursive(transform.Object(), name);
    return found ? std::optional(found->GetTransform().Position()) : std::nullopt;
}

} // namespace Brindle::EngineExtensions
