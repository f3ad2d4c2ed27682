#pragma once

// The desktop in the role of the phone: stand-ins for the classes that the program asks for, by name.
//
//     HostRuntime phone;                                                   // in a test: a phone of its own
//     phone.Class("android.os.Build$VERSION").Statics().Field("SDK_INT", 25);

#include "platform/JavaProxy.h"
#include "platform/JavaRuntime.h"

#include <map>

namespace Engine {

class HostClass : public JavaClass {
public:
    using Constructor = std::function<JavaObjectPtr(const JavaValue::Array& arguments)>;

    JavaProxy& Statics() { return _statics; }
    void SetConstructor(Constructor constructor) { _constructor = std::move(constructor); }

    JavaObjectPtr Construct(const JavaValue::Array& arguments) override;
    JavaValue Invoke(std::string_view method, const JavaValue::Array& arguments) override {
        return _statics.Invoke(method, arguments);
    }
    JavaValue Read(std::string_view field) override { return _statics.Read(field); }

private:
    JavaProxy _statics;
    Constructor _constructor;
};

class HostRuntime : public JavaRuntime {
public:
    HostRuntime();

    /// The stand-in of that name, made when there is none.
    HostClass& Class(const std::string& name) { return _classes[name]; }

    bool Has(std::string_view name) const { return _classes.contains(name); }
    JavaClass& FindClass(std::string_view name) override;

private:
    std::map<std::string, HostClass, std::less<>> _classes;
};

} // namespace Engine
