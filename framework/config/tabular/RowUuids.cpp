/*
 * Reads and sets the number of a row through a reference to the row itself, so the table must keep
 * its entries in place while these wrappers are in use.
 */
#include "framework/config/tabular/RowUuids.h"

#include "framework/core/json/JsonExtensions.h"

#include <nlohmann/json.hpp>

namespace Brindle::TabularData {

std::optional<std::string> JsonObjectWithUuid::Uuid() const {
    const auto found = _object.find(kRowUuid);
    if (found == _object.end() || Json::IsNullOrEmpty(&*found)) // an empty cell
        return std::nullopt;
    return found->is_string() ? found->get<std::string>() : found->dump();
}

void JsonObjectWithUuid::SetUuid(const std::string& uuid) const {
    JsonToken row{{kRowUuid, uuid}};
    // The old number is left out, or it would overwrite the new one just set.
    for (const auto& [name, value] : _object.items())
        if (name != kRowUuid)
            row[name] = value;
    _object = std::move(row);
}

std::vector<JsonObjectWithUuid> JsonObjectWithUuid::RowsOf(JsonToken& table) {
    std::vector<JsonObjectWithUuid> rows;
    for (JsonToken& row : table)
        if (row.is_object())
            rows.emplace_back(row);
    return rows;
}

} // namespace Brindle::TabularData
