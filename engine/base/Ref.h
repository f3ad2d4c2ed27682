#pragma once

// Weak handles to things the engine owns: scene objects and components.
// A handle reads as none once its object is destroyed, so keeping one is always safe. Reading is for the main thread.

#include "engine/base/Object.h"

#include <atomic>
#include <cstdint>
#include <functional>
#include <string_view>
#include <typeinfo>
#include <utility>

namespace Engine {

class EngineObject;
class FieldVisitor;

namespace Detail {

/// Outlives the object for as long as somebody holds a handle.
struct Life {
    EngineObject* object;
    std::atomic<std::uint32_t> holders; // callbacks that travel between threads hold handles
};

void Release(Life* life);
[[noreturn]] void RaiseNone(const std::type_info& type, bool isDestroyed);

} // namespace Detail

/// What a `Ref` can point to.
class EngineObject : public Object {
public:
    EngineObject();
    ~EngineObject() override;
    EngineObject(const EngineObject&) = delete;
    EngineObject& operator=(const EngineObject&) = delete;

    /// Unique in this process, also after the object is gone.
    std::int32_t InstanceId() const { return _instanceId; }
    /// By which a line of the log says what it is about; scene objects and their components have one.
    virtual std::string_view LogName() const { return {}; }

    /// Names the saved fields and callable operations (Fields.h).
    virtual void VisitFields(FieldVisitor& fields);

protected:
    /// Makes every handle read as none; called when the object's destruction has run.
    void EndLife();

private:
    template <class T>
    friend class Ref;

    Detail::Life* _life;
    std::int32_t _instanceId;
};

/// A weak handle to an engine object, or to an interface that one implements.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}

    Ref(T* object) : _object(object) {
        static_assert(!std::is_base_of_v<Object, T> || std::is_base_of_v<EngineObject, T>,
                      "A Ref only holds scene objects and components. Keep a service as a plain pointer.");
        if (auto* engineObject = As<const EngineObject>(object)) {
            _life = engineObject->_life;
            ++_life->holders;
        } else {
            _object = nullptr;
        }
    }

    template <class U>
        requires std::is_convertible_v<U*, T*> && (!std::is_same_v<U, T>)
    Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.Get())) {}

    Ref(const Ref& other) : _object(other._object), _life(other._life) {
        if (_life)
            ++_life->holders;
    }
    Ref(Ref&& other) noexcept
        : _object(std::exchange(other._object, nullptr)), _life(std::exchange(other._life, nullptr)) {}
    Ref& operator=(Ref other) noexcept {
        std::swap(_object, other._object);
        std::swap(_life, other._life);
        return *this;
    }
    ~Ref() {
        if (_life)
            Detail::Release(_life);
    }

    T* Get() const { return _life && _life->object ? _object : nullptr; }
    operator T*() const { return Get(); }

    // To use what reads as none is an `InvalidOperationException`.
    T* operator->() const { return &**this; }
    T& operator*() const {
        if (T* object = Get()) [[likely]]
            return *object;
        Detail::RaiseNone(typeid(T), IsDestroyed());
    }

    /// True for a handle that was given an object which is gone by now.
    bool IsDestroyed() const { return _life && !_life->object; }

private:
    T* _object = nullptr;
    Detail::Life* _life = nullptr;
};

} // namespace Engine

template <class T>
struct std::hash<Engine::Ref<T>> {
    size_t operator()(const Engine::Ref<T>& ref) const { return std::hash<T*>()(ref.Get()); }
};
