#pragma once

// Objects and classes of the phone's Java side:
//
//     const auto model = JavaClass::Find("android.os.Build").Get<std::string>("MODEL");
//     const JavaObjectPtr hardware = JavaClass::Find("es.brindle.keystone.hardware.KeystoneHardware").New();
//     const auto bytes = hardware->Call<std::uint64_t>("freeStorage");
//
// Errors of the Java side, unknown names among them, arrive as a `JavaException`.

#include "platform/JavaValue.h"

namespace Engine {

class JavaObject {
public:
    virtual ~JavaObject() = default;

    template <class T = void, class... Args>
    T Call(std::string_view method, const Args&... arguments) {
        return Invoke(method, {JavaValue(arguments)...}).template As<T>();
    }
    template <class T>
    T Get(std::string_view field) {
        return Read(field).template As<T>();
    }

    virtual JavaValue Invoke(std::string_view method, const JavaValue::Array& arguments) = 0;
    virtual JavaValue Read(std::string_view field) = 0;
};

/// Its calls and fields are the static ones.
class JavaClass : public JavaObject {
public:
    /// The class of that name in the current runtime.
    static JavaClass& Find(std::string_view name);

    template <class... Args>
    JavaObjectPtr New(const Args&... arguments) {
        return Construct({JavaValue(arguments)...});
    }

    virtual JavaObjectPtr Construct(const JavaValue::Array& arguments) = 0;
};

} // namespace Engine
