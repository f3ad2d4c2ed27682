#include "game/model/config/TableRows.h"

#include "framework/core/attributes/AttrList.h"
#include "framework/core/logging/Log.h"

#include "engine/base/Exception.h"

namespace Lexmoor {

void ForEachRow(std::string_view table, const Attr& rows, const std::function<void(const AttrDic& row)>& read) {
    for (const Attr& row : rows.AsList()) {
        try {
            read(row.AsDic());
        } catch (const InvalidDataException&) {
            throw;
        } catch (const std::exception& error) {
            Log::e("A row of " + std::string(table) + " can't be read, and is left out: " + error.what() + ": " +
                   row.ToString());
        }
    }
}

} // namespace Lexmoor
