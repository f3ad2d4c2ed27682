/*
 * Binds the shared serializer's provider and equips the serializer with the converters and
 * listeners bound elsewhere. `InstallBindings` makes the bindings; `InjectMembers` then requests
 * both lists and names `OnInjected` as the initializer, which passes their entries to the
 * serializer.
 */
#include "framework/core/json/setup/JsonInstaller.h"

#include "framework/dependency/Injector.h"

#include <nlohmann/json.hpp>

namespace Brindle::Json {
namespace {

// Keeps a member's JSON as text: reading writes the token out, writing parses the text again.
// `Text` therefore has to be valid JSON, as its initial "null" is.
class JsonTextConverter : public Object, public JsonConverter {
public:
    bool CanConvert(const std::type_info& type) const override { return type == typeid(JsonText); }
    void ReadJson(const JsonToken& token, void* value, const JsonSerializer&) const override {
        static_cast<JsonText*>(value)->Text = WriteToken(token);
    }
    JsonToken WriteJson(const void* value, const JsonSerializer&) const override {
        return ParseToken(static_cast<const JsonText*>(value)->Text);
    }
};

} // namespace

void JsonSerializerProvider::InjectMembers(Dependency::Injector& injector) {
    injector.OptionalList(_children);
    injector.OptionalList(_listeners);
    injector.Initializer<&JsonSerializerProvider::OnInjected>(this);
}

void JsonSerializerProvider::OnInjected() {
    for (const JsonConverter* converter : _children)
        _serializer.AddConverter(*converter);
    for (const IJsonContractListener* listener : _listeners)
        _serializer.AddListener(*listener);
}

void JsonInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<JsonSerializerProvider>().ToSingle();
    // The interface is looked up through the class's binding, so that both lead to one provider.
    container.Bind<IJsonSerializerProvider>().ToLookup<JsonSerializerProvider>();
    container.Bind<JsonConverter>().ToSingle<JsonTextConverter>();
}

} // namespace Brindle::Json
