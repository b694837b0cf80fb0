#pragma once
// A thin coat over SQLite: texts with values bound to them, rows, transactions. Whatever fails throws.
#include <cstdint>
#include <filesystem>
#include <initializer_list>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <variant>

struct sqlite3;
struct sqlite3_stmt;

namespace engine {

/// The file is no database, or parts of it are lost.
struct DamagedDatabase : std::runtime_error {
    using runtime_error::runtime_error;
};

/// Somebody else has been writing for longer than one waits.
struct LockedDatabase : std::runtime_error {
    using runtime_error::runtime_error;
};

class Database {
public:
    using Value = std::variant<std::monostate, int64_t, double, std::string_view>;

    explicit Database(const std::filesystem::path& file);
    void Check();  ///< Throws `DamagedDatabase`.

    /// The rows of a query; also runs what has none, with one call of `Next`.
    class Row {
    public:
        bool Next();
        bool IsWhole(int column) const;
        bool IsText(int column) const;
        int64_t Whole(int column) const;
        double Number(int column) const;          ///< Not a number where nothing is stored.
        std::string_view Text(int column) const;  ///< Until `Next`.

    private:
        friend class Database;
        struct Finish {
            void operator()(sqlite3_stmt* statement) const;
        };
        std::unique_ptr<sqlite3_stmt, Finish> _statement;
    };

    /// `values` take the places of the question marks; they never become part of the text.
    template <class... Values>
    Row Query(std::string_view sql, const Values&... values) {
        return Prepare(sql, {ToValue(values)...});
    }
    void Run(std::string_view sql) { Prepare(sql, {}).Next(); }

    class Transaction {
    public:
        explicit Transaction(Database& database) : _database(database) { _database.Run("BEGIN IMMEDIATE"); }
        ~Transaction();  ///< Undoes what was not committed.
        void Commit();

    private:
        Database& _database;
        bool _isOpen = true;
    };

private:
    static Value ToValue(int value) { return int64_t(value); }
    static Value ToValue(int64_t value) { return value; }
    static Value ToValue(float value) { return double(value); }
    static Value ToValue(double value) { return value; }
    static Value ToValue(std::string_view value) { return value; }
    Row Prepare(std::string_view sql, std::initializer_list<Value> values);

    struct Close {
        void operator()(sqlite3* database) const;
    };
    std::unique_ptr<sqlite3, Close> _database;
};

}  // namespace engine
