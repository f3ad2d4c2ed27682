/*
 * Runs SQL over one SQLite connection and turns its result codes into exceptions. A start opens
 * the file, checks it, moves a damaged one away and then sets how changes are written. Queries end
 * in Run, which binds the values, copies the rows out as strings and passes the result codes to
 * Check. A Transaction holds the mutex until its commit or rollback is over; Query and Define take
 * no lock themselves.
 */
#include "server/base/Database.h"

#include "server/base/Basics.h"

#include <sqlite3.h>

namespace Server {
namespace {

int Bind(sqlite3_stmt* statement, int index, std::int64_t number) {
    return sqlite3_bind_int64(statement, index, number);
}

// An empty view may hold a null pointer, which SQLite would bind as NULL, hence the "".
// SQLITE_STATIC makes no copy, so the bytes must outlive the statement.
int Bind(sqlite3_stmt* statement, int index, std::string_view text) {
    return sqlite3_bind_text64(statement, index, text.empty() ? "" : text.data(), text.size(), SQLITE_STATIC,
                               SQLITE_UTF8);
}

int Bind(sqlite3_stmt* statement, int index, Blob blob) {
    return sqlite3_bind_blob64(statement, index, blob.Bytes.empty() ? "" : blob.Bytes.data(), blob.Bytes.size(),
                               SQLITE_STATIC);
}

std::string Column(sqlite3_stmt* statement, int index) {
    const auto* bytes = static_cast<const char*>(sqlite3_column_blob(statement, index));
    return bytes ? std::string(bytes, sqlite3_column_bytes(statement, index)) : "";
}

} // namespace

// An id above the signed range is kept as a negative number: 2^64 - 1 is stored as -1, and the
// conversion to unsigned restores it.
std::uint64_t Row::Number(size_t column) const { return Text(column).empty() ? 0 : std::stoll(Text(column)); }

Database::Database(const std::filesystem::path& file) : Database() {
    Open(file);
    if (IsDamaged()) {
        PutAside(file);
        Open(file);
    }
    sqlite3_db_config(_connection, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 0, nullptr);
    Define("PRAGMA wal_checkpoint(TRUNCATE); PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL;"
           "PRAGMA foreign_keys = ON; PRAGMA secure_delete = ON;");
}

Database::~Database() { sqlite3_close(_connection); }

void Database::Open(const std::filesystem::path& file) {
    Check(sqlite3_open(file.c_str(), &_connection));
    sqlite3_busy_timeout(_connection, 5000);
    // A damaged file, and what SQLite keeps beside it, shall stay as they are.
    sqlite3_db_config(_connection, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
}

// A file that is merely locked or out of reach raises StoreUnavailable, which passes this catch,
// so a sound store isn't put aside for it.
bool Database::IsDamaged() {
    try {
        return Find("PRAGMA integrity_check(1)")->Text(0) != "ok";
    } catch (const StoreDamaged&) {
        return true;
    }
}

void Database::PutAside(const std::filesystem::path& file) {
    sqlite3_close(std::exchange(_connection, nullptr));
    std::string aside;
    for (int number = 1; aside.empty() || std::filesystem::exists(aside); ++number)
        aside = file.string() + ".damaged" + std::to_string(number);
    // The main file goes last. Were it moved first and the next step failed, a later start would
    // create a new store beside the old write-ahead file.
    for (const char* part : {"-wal", "-shm", ""})
        if (std::filesystem::exists(file.string() + part))
            std::filesystem::rename(file.string() + part, aside + part);
    Report("The store was damaged, and begins anew. The old one is " + aside);
    _damaged.reset(new Database);
    _damaged->Open(aside);
    sqlite3_db_config(_damaged->_connection, SQLITE_DBCONFIG_WRITABLE_SCHEMA, 1,
                      nullptr); // reads a file that was cut, too
}

void Database::Define(const char* sql) { Check(sqlite3_exec(_connection, sql, nullptr, nullptr, nullptr)); }

// SQLite can't bind names in ALTER TABLE, so these strings become part of the SQL and must not
// come from a request.
void Database::AddColumn(const std::string& table, const std::string& column, const std::string& kind) {
    if (!Find("SELECT 1 FROM pragma_table_info(?) WHERE name = ?", table, column))
        Define(("ALTER TABLE " + table + " ADD COLUMN " + column + ' ' + kind).c_str());
}

std::vector<Row> Database::Run(const char* sql, std::initializer_list<Value> values) {
    sqlite3_stmt* statement = nullptr;
    Check(sqlite3_prepare_v2(_connection, sql, -1, &statement, nullptr));
    const std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> owner(statement, sqlite3_finalize);

    int index = 0;
    for (const Value& value : values)
        Check(std::visit([&](auto each) { return Bind(statement, ++index, each); }, value));

    std::vector<Row> rows;
    int result;
    while ((result = sqlite3_step(statement)) == SQLITE_ROW) {
        Row& row = rows.emplace_back();
        for (int column = 0; column < sqlite3_column_count(statement); ++column)
            row._columns.push_back(Column(statement, column));
    }
    // The loop ends on errors too; the throw then drops the rows read so far.
    Check(result);
    return rows;
}

void Database::Check(int result) const {
    if (result == SQLITE_OK || result == SQLITE_DONE)
        return;
    const std::string message = std::string("database: ") + sqlite3_errmsg(_connection);
    if (result == SQLITE_CORRUPT || result == SQLITE_NOTADB)
        throw StoreDamaged(message);
    for (const int outage : {SQLITE_FULL, SQLITE_IOERR, SQLITE_BUSY, SQLITE_READONLY, SQLITE_CANTOPEN})
        if (result == outage)
            throw StoreUnavailable(message);
    throw std::runtime_error(message);
}

// The mutex is locked before BEGIN, and isn't recursive: a second Transaction on the same thread
// would wait forever. IMMEDIATE takes SQLite's write lock now, so waiting for another process
// happens here and not halfway through.
Database::Transaction::Transaction(Database& database) : _database(database), _turn(database._mutex) {
    _database.Define("BEGIN IMMEDIATE");
}

// After a commit SQLite is back in autocommit mode, and nothing is rolled back. The result is
// ignored because a destructor must not throw; the mutex is released after this body.
Database::Transaction::~Transaction() {
    if (!sqlite3_get_autocommit(_database._connection))
        sqlite3_exec(_database._connection, "ROLLBACK", nullptr, nullptr, nullptr);
}

void Database::Transaction::Commit() {
    _database.Define("COMMIT");
    if (std::exchange(_database._erasesTraces, false)) // should it fail, the next start does it
        sqlite3_exec(_database._connection, "PRAGMA wal_checkpoint(TRUNCATE)", nullptr, nullptr, nullptr);
}

} // namespace Server
