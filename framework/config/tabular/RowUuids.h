#pragma once

// Tools may number the rows of tables, so that a row stays itself whatever becomes of its id.

#include "framework/core/json/JsonToken.h"

#include <optional>
#include <string>
#include <vector>

namespace Brindle::TabularData {

using Json::JsonToken;

/// Where a row has its number. Never a column.
constexpr const char* kRowUuid = "__bsid";

class JsonObjectWithUuid {
public:
    explicit JsonObjectWithUuid(JsonToken& object) : _object(object) {}

    std::optional<std::string> Uuid() const;
    /// Becomes the row's first member.
    void SetUuid(const std::string& uuid) const;

    /// The entries of a table that are objects.
    static std::vector<JsonObjectWithUuid> RowsOf(JsonToken& table);

private:
    JsonToken& _object;
};

/// Brought by the tool.
class IUuidUpdater {
public:
    virtual ~IUuidUpdater() = default;
    /// True when it changed any row. `taken` are used elsewhere.
    virtual bool Update(const std::vector<JsonObjectWithUuid>& rows, const std::vector<std::string>& taken) = 0;
};

} // namespace Brindle::TabularData
