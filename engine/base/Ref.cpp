/*
 * Keeps the counted `Life` record by which handles notice that their object is gone. The object
 * holds one count itself, so the record is freed by whoever lets go last, object or handle.
 */
#include "engine/base/Ref.h"

#include "engine/base/Exception.h"
#include "engine/base/TypeName.h"

namespace Engine {

namespace Detail {

void Release(Life* life) {
    if (--life->holders == 0)
        delete life;
}

void RaiseNone(const std::type_info& type, bool isDestroyed) {
    throw InvalidOperationException("This " + ShortTypeName(type) +
                                    (isDestroyed ? " is destroyed" : " was never set: the reference is empty"));
}

} // namespace Detail

EngineObject::EngineObject() : _life(new Detail::Life{this, 1}) {
    static std::int32_t lastId = 0;
    _instanceId = ++lastId;
}

EngineObject::~EngineObject() {
    // Must come first: `Release` may free the record.
    EndLife();
    Detail::Release(_life);
}

void EngineObject::VisitFields(FieldVisitor&) {}

void EngineObject::EndLife() { _life->object = nullptr; }

} // namespace Engine
