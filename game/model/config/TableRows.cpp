/*
 * Reads table rows one by one through a callback, so that a bad row need not cost the others, and
 * logs keys that a table lacks.
 */
#include "game/model/config/TableRows.h"

#include "framework/core/attributes/AttrList.h"
#include "framework/core/logging/Log.h"
#include "framework/core/utils/IReadFollower.h"

#include "engine/base/Exception.h"

namespace Lexmoor {

void ForEachRow(std::string_view table, const Attr& rows, const std::function<void(const AttrDic& row)>& read) {
    for (const Attr& row : rows.AsList()) {
        try {
            read(row.AsDic());
        } catch (const InvalidDataException& error) {
            // With nobody following the read, the exception ends the loop and reaches the caller.
            // A follower is told of the row instead, and the next one is read.
            if (!IReadFollower::Current)
                throw;
            IReadFollower::Current->OnRefused(row, error.what());
        } catch (const std::exception& error) {
            // Nothing is rolled back: what the callback changed before it threw stays changed.
            Log::e("A row of " + std::string(table) + " can't be read, and is left out: " + error.what() + ": " +
                   row.ToString());
        }
    }
}

void LogMissingKeys(std::string_view table, const AttrDic& entries, std::initializer_list<const char*> keys) {
    for (const char* key : keys)
        if (!entries.ContainsKey(key))
            Log::e("The table " + std::string(table) + " has no '" + key + "'");
}

} // namespace Lexmoor
