#pragma once

// One config as a record that describes itself: what structured documents of the catalog hold, and saved files.

#include "framework/config/objects/BaseConfig.h"

#include "engine/assets/FieldJson.h"
#include "engine/base/Enum.h"

#include <cstdint>
#include <string>

namespace Brindle::GameData {

enum class DataFormatEnum { Json, Binary };
ENUM_NAMES(DataFormatEnum, Json, Binary)

class SerializedConfig {
public:
    std::string Identifier;
    /// Unix seconds.
    std::string DateModified;
    std::string HumanReadableDateModified;
    std::string Data;

    SerializedConfig() = default;
    /// A time below 1 stands for now.
    SerializedConfig(std::string identifier, std::string data, DataFormatEnum format, std::string typeName,
                     std::int64_t dateModified, JsonLayout layout = JsonLayout::Compact);

    DataFormatEnum DataFormat() const { return _dataFormat; }
    /// The class by its registered name.
    const std::string& TypeName() const { return _fullyQualifiedTypeName; }
    /// 0, and an error in the log, when it can't be read.
    std::int64_t DateModifiedLong() const;

    /// The second one of two that are equally old.
    static const SerializedConfig& GetNewer(const SerializedConfig& a, const SerializedConfig& b);

    std::string ToJson(JsonLayout layout = JsonLayout::Compact) const;
    std::string ToString() const;

    void VisitFields(FieldVisitor& fields);

protected:
    /// JSON data loses its references to objects of this process.
    void Init(std::string identifier, std::string data, DataFormatEnum format, std::string typeName,
              std::int64_t dateModified, JsonLayout layout);

private:
    std::string ReadableDate() const;

    DataFormatEnum _dataFormat = DataFormatEnum::Json;
    std::string _fullyQualifiedTypeName;
};

/// The record of a config in the tree.
class EngineSerializedConfig : public SerializedConfig {
public:
    EngineSerializedConfig() = default;
    explicit EngineSerializedConfig(const std::string& identifier, BaseConfig* config,
                                    JsonLayout layout = JsonLayout::Compact);

    bool IsNewerThan(const BaseConfig& config) const { return config.DateModified < DateModifiedLong(); }
    bool IsTypeCompatibleWith(const BaseConfig& config) const;

    /// Damaged data is an exception, and leaves the config as it was.
    void OverwriteConfig(BaseConfig& config) const;
    /// An unknown class is an exception, too.
    ConfigPtr CreateConfig() const;
};

} // namespace Brindle::GameData
