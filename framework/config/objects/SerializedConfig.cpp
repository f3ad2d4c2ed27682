/*
 * Turns configs into records that carry their own class name, format and date, and turns such
 * records back into configs. Init is the common path for filling a record, and it strips engine
 * references from JSON data on the way. The registry supplies the class name when a record is made
 * and the object when it is read. Config nodes choose and read their own format, while other
 * configs go through their visited fields as JSON.
 */
#include "framework/config/objects/SerializedConfig.h"

#include "framework/config/objects/ConfigNode.h"
#include "framework/core/json/JsonToken.h"
#include "framework/core/logging/Log.h"
#include "framework/core/time/SharedTimeUtils.h"
#include "framework/core/utils/Numbers.h"

#include "engine/assets/DataAssets.h"

#include <nlohmann/json.hpp>

#include <algorithm>

namespace Brindle::GameData {
namespace {

using Json::JsonToken;

// The member names must match exactly and hold integers: {"instanceID": 12} is a reference, but
// {"instanceID": 12, "name": "x"} is ordinary data.
bool IsEngineReference(const JsonToken& token) {
    static const std::vector<std::vector<std::string>> kShapes{{"instanceID"}, {"m_FileID", "m_PathID"}};
    return token.is_object() && std::ranges::any_of(kShapes, [&](const std::vector<std::string>& names) {
               return token.size() == names.size() && std::ranges::all_of(names, [&](const std::string& name) {
                          return token.contains(name) && token[name].is_number_integer();
                      });
           });
}

/// True when the value was nothing but a reference: its owner drops it.
bool RemoveReferences(JsonToken& token) {
    if (IsEngineReference(token))
        return true;
    if (token.is_object()) {
        // Erasing yields the next member, so the iterator stays valid. An object that loses all
        // its members stays as {}.
        for (auto member = token.begin(); member != token.end();)
            member = RemoveReferences(*member) ? token.erase(member) : std::next(member);
    } else if (token.is_array()) {
        for (auto item = token.begin(); item != token.end();) {
            // An array whose last remaining item is a reference goes as a whole: of
            // [{"instanceID": 1}, {"instanceID": 2}] the first is erased, then the size is 1 and
            // the owner drops the array. One that was empty from the start stays.
            if (!RemoveReferences(*item))
                ++item;
            else if (token.size() == 1)
                return true;
            else
                item = token.erase(item);
        }
    }
    return false;
}

std::string Write(const JsonToken& token, JsonLayout layout) {
    return Json::WriteToken(token,
                            layout == JsonLayout::Indented ? Json::JsonLayout::Indented : Json::JsonLayout::Compact);
}

std::string WithoutReferences(const std::string& json, JsonLayout layout) {
    JsonToken root = Json::ParseToken(json);
    // The result is ignored because a root has no owner to drop it. A root that is an array or a
    // plain value is written back untouched.
    if (root.is_object())
        RemoveReferences(root);
    return Write(root, layout);
}

bool IsConfig(const DataAsset& asset) { return As<const BaseConfig>(&asset) != nullptr; }

} // namespace

SerializedConfig::SerializedConfig(std::string identifier, std::string data, DataFormatEnum format,
                                   std::string typeName, std::int64_t dateModified, JsonLayout layout) {
    Init(std::move(identifier), std::move(data), format, std::move(typeName),
         dateModified < 1 ? Time::SharedTimeUtils::Timestamp() : dateModified, layout);
}

void SerializedConfig::Init(std::string identifier, std::string data, DataFormatEnum format, std::string typeName,
                            std::int64_t dateModified, JsonLayout layout) {
    // Identifier and DateModified come first: ReadableDate parses the one and names the other in
    // its error message.
    Identifier = std::move(identifier);
    DateModified = std::to_string(dateModified);
    HumanReadableDateModified = ReadableDate();
    // Empty data skips the parser, and binary data is kept byte for byte.
    Data = format == DataFormatEnum::Json && !data.empty() ? WithoutReferences(data, layout) : std::move(data);
    _dataFormat = format;
    _fullyQualifiedTypeName = std::move(typeName);
}

std::int64_t SerializedConfig::DateModifiedLong() const {
    if (const auto date = ParseNumber<std::int64_t>(DateModified))
        return *date;
    Log::e("SerializedConfig", "Failed to parse DateModified = " + DateModified + " for config " + Identifier);
    return 0;
}

std::string SerializedConfig::ReadableDate() const {
    try {
        return DateTime::FromUnixSeconds(DateModifiedLong()).ToString("%d-%m-%y %H:%M:%S");
    } catch (...) {
        Log::x(std::current_exception());
        return "<ERROR-PARSING-DATE>";
    }
}

const SerializedConfig& SerializedConfig::GetNewer(const SerializedConfig& a, const SerializedConfig& b) {
    // An unreadable date counts as 0 here. The result refers to one of the arguments, so it lives
    // no longer than they do.
    return a.DateModifiedLong() > b.DateModifiedLong() ? a : b;
}

std::string SerializedConfig::ToJson(JsonLayout layout) const {
    // The names are the same as in VisitFields, so a change to one belongs in the other. The
    // format is written as a number: 0 for Json, 1 for Binary.
    return Write({{"Identifier", Identifier},
                  {"DateModified", DateModified},
                  {"HumanReadableDateModified", HumanReadableDateModified},
                  {"Data", Data},
                  {"_dataFormat", static_cast<int>(_dataFormat)},
                  {"_fullyQualifiedTypeName", _fullyQualifiedTypeName}},
                 layout);
}

std::string SerializedConfig::ToString() const {
    return "Id: " + Identifier + " - Type: " + _fullyQualifiedTypeName +
           " - LastModified: " + HumanReadableDateModified;
}

void SerializedConfig::VisitFields(FieldVisitor& fields) {
    fields.Field("Identifier", Identifier);
    fields.Field("DateModified", DateModified);
    fields.Field("HumanReadableDateModified", HumanReadableDateModified);
    fields.Field("Data", Data);
    fields.Field("_dataFormat", _dataFormat);
    fields.Field("_fullyQualifiedTypeName", _fullyQualifiedTypeName);
}

EngineSerializedConfig::EngineSerializedConfig(const std::string& identifier, BaseConfig* config, JsonLayout layout) {
    if (!config)
        throw ArgumentNullException("config");
    std::string data;
    DataFormatEnum format = DataFormatEnum::Json;
    // A node reports the format it wrote, which decides whether Init strips references.
    if (auto* node = As<ConfigNode>(config))
        format = node->Serialize(data);
    else
        data = WriteFieldJson(*config, layout, IsConfig);
    // Init is called directly, so a config's date of 0 stays 0 here instead of becoming the
    // current time.
    Init(identifier, std::move(data), format, std::string(DataAssetRegistry::Current().NameOf(*config)),
         config->DateModified, layout);
}

bool EngineSerializedConfig::IsTypeCompatibleWith(const BaseConfig& config) const {
    return DataAssetRegistry::Current().NameOf(config) == TypeName();
}

// The trial run uses the class named in the record, while the real read goes into the class of the
// given config. It only proves something when both are the same, which IsTypeCompatibleWith tells.
void EngineSerializedConfig::OverwriteConfig(BaseConfig& config) const {
    CreateConfig(); // reading stops where the data is damaged, which must not happen in the middle of the real one
    if (auto* node = As<ConfigNode>(&config))
        node->Overwrite(Data, DataFormat());
    else
        ReadFieldJson(config, Data);
}

ConfigPtr EngineSerializedConfig::CreateConfig() const {
    const auto config = std::dynamic_pointer_cast<BaseConfig>(DataAssetRegistry::Current().Make(TypeName()));
    // The cast gives null both when nothing was made and when the object made is no config.
    if (!config)
        throw InvalidOperationException("'" + TypeName() + "' is no config class");
    // Only nodes look at the format; for other classes the data is read as JSON whatever the
    // record says.
    if (auto* node = As<ConfigNode>(config.get()))
        node->Deserialize(Data, DataFormat());
    else
        ReadFieldJson(*config, Data);
    return config;
}

} // namespace Brindle::GameData
