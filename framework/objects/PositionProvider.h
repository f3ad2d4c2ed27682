#pragma once

#include "framework/Forward.h"

#include "engine/base/Exception.h"
#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"

namespace Brindle::Utils {

/// A place in the world: a fixed point, or wherever an object is.
class PositionProvider {
public:
    PositionProvider() = default;
    PositionProvider(Vector3 position) : _position(position) {}
    PositionProvider(SceneObject& object) : _object(&object) {}

    /// False when its object is gone.
    bool IsValid() const { return !_object.IsDestroyed(); }
    Vector3 Position() const {
        if (!IsValid())
            throw InvalidOperationException("The object that gives the position is gone");
        return _object ? _object->GetTransform().Position() : _position;
    }

    void VisitFields(FieldVisitor& fields) {
        fields.Field("object", _object);
        fields.Field("position", _position);
    }

private:
    Ref<SceneObject> _object;
    Vector3 _position;
};

} // namespace Brindle::Utils
