#pragma once

// One serializer for everybody who reads and writes data of the configuration. Whoever has a type that it should read
// in a way of its own binds a `JsonConverter`; for single members, an `IJsonContractListener`.

#include "framework/core/json/JsonSerializer.h"
#include "framework/dependency/Installer.h"

#include <string>
#include <vector>

namespace Brindle::Json {

/// A field for JSON of any kind. Only the shared serializer reads and writes it as such.
struct JsonText {
    std::string Text = "null";
    std::string& SavedValue() { return Text; }
};

class IJsonSerializerProvider {
public:
    virtual ~IJsonSerializerProvider() = default;
    virtual const JsonSerializer& Serializer() const = 0;
};

class JsonSerializerProvider : public Object, public IJsonSerializerProvider, public Dependency::IInjectable {
public:
    const JsonSerializer& Serializer() const override { return _serializer; }
    /// The member that unknown values of enumerations become.
    void SetUnknownValueFallback(std::string name) { _serializer.UnknownValueFallback = std::move(name); }

    void InjectMembers(Dependency::Injector& injector) override;

private:
    void OnInjected();

    std::vector<JsonConverter*> _children;
    std::vector<IJsonContractListener*> _listeners;
    JsonSerializer _serializer;
};

class JsonInstaller : public Dependency::Installer {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
};

} // namespace Brindle::Json
