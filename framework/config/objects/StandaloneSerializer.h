#pragma once

#include "framework/config/objects/ConfigNode.h"
#include "framework/core/json/setup/JsonInstaller.h"

namespace Brindle::GameData {

/// Writes plain objects as {"type": "ShopSettings", "value": {...}}, in both formats. Their classes must have names
/// (PlainObject.h).
class StandaloneSerializer : public Object, public IStandaloneSerializerService, public Dependency::IInjectable {
public:
    std::string Serialize(const PlainObject& object, DataFormatEnum format) const override;
    void Deserialize(const PlainObject& object, std::string_view text, DataFormatEnum format) const override;
    PlainObject DeserializeWeak(std::string_view text, DataFormatEnum format) const override;
    using IStandaloneSerializerService::Deserialize;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    Json::IJsonSerializerProvider* _jsonSerializer = nullptr;
};

} // namespace Brindle::GameData
