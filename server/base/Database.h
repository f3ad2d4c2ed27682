#pragma once

// The server's memory: one SQLite file.
//
//     for (const Row& row : database.Query("SELECT name FROM pushes WHERE user_id = ?", userId))
//         Send(row.Text(0));

#include <concepts>
#include <cstdint>
#include <filesystem>
#include <memory>
#include <mutex>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

struct sqlite3;

namespace Server {

/// Bytes that are no text.
struct Blob {
    std::string_view Bytes;
};

class Row {
public:
    /// Empty for NULL.
    const std::string& Text(size_t column) const { return _columns.at(column); }
    /// 0 for NULL. Ids come back as they went in, although SQLite knows only signed numbers.
    std::uint64_t Number(size_t column) const;

private:
    friend class Database;
    std::vector<std::string> _columns;
};

/// The disk is full, or the file is locked, damaged or out of reach: no request is to blame.
struct StoreUnavailable : std::runtime_error {
    using runtime_error::runtime_error;
};

/// SQLite calls the file corrupt, or no database.
struct StoreDamaged : StoreUnavailable {
    using StoreUnavailable::StoreUnavailable;
};

/// Failures raise `std::runtime_error`.
class Database {
public:
    /// Puts a damaged file aside, and begins anew.
    explicit Database(const std::filesystem::path& file);
    Database(const Database&) = delete;
    ~Database();

    /// What was put aside at this start, to read what is left there; mostly none.
    std::unique_ptr<Database> TakeDamaged() { return std::move(_damaged); }

    /// Runs several statements that take no values.
    void Define(const char* sql);
    /// For a table that older versions made without it.
    void AddColumn(const std::string& table, const std::string& column, const std::string& kind);

    template <class... Values>
    std::vector<Row> Query(const char* sql, const Values&... values) {
        return Run(sql, {ToValue(values)...});
    }
    /// The first row.
    template <class... Values>
    std::optional<Row> Find(const char* sql, const Values&... values) {
        std::vector<Row> rows = Query(sql, values...);
        return rows.empty() ? std::nullopt : std::optional(std::move(rows.front()));
    }

    /// What the transaction deletes leaves no copy in the write-ahead file either.
    void EraseTraces() { _erasesTraces = true; }

    /// Every request is handled inside one: requests take turns, and one that fails has changed nothing.
    class Transaction {
    public:
        explicit Transaction(Database& database);
        ~Transaction();
        /// Returns when the changes are on the disk.
        void Commit();

    private:
        Database& _database;
        std::lock_guard<std::mutex> _turn;
    };

private:
    using Value = std::variant<std::int64_t, std::string_view, Blob>;

    template <class T>
    static Value ToValue(const T& value) {
        if constexpr (std::integral<T> || std::is_enum_v<T>)
            return static_cast<std::int64_t>(value);
        else
            return Value(value);
    }

    Database() = default;
    void Open(const std::filesystem::path& file);
    bool IsDamaged();
    void PutAside(const std::filesystem::path& file);

    std::vector<Row> Run(const char* sql, std::initializer_list<Value> values);
    void Check(int result) const;

    sqlite3* _connection = nullptr;
    std::unique_ptr<Database> _damaged;
    std::mutex _mutex;
    bool _erasesTraces = false;
};

} // namespace Server
