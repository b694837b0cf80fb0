/*
 * Wraps an SQLite file: `Prepare` compiles a statement and binds its values, `Row` steps through
 * the results, and `Transaction` undoes its work unless it is committed. Errors from opening,
 * preparing and stepping go through `Fail`, which sorts them into damaged, locked and other.
 */
#include "engine/platform/Database.h"

#include <sqlite3.h>

#include <limits>

namespace engine {

namespace {

constexpr int PatienceInMilliseconds = 2000;  // while another run of the game writes

[[noreturn]] void Fail(sqlite3* database) {
    // The low byte is the primary code; extended ones such as SQLITE_BUSY_SNAPSHOT (517) become
    // SQLITE_BUSY (5). There is no handle at all when memory ran out on opening.
    const int code = database ? sqlite3_errcode(database) & 0xff : SQLITE_NOMEM;
    const std::string text = database ? sqlite3_errmsg(database) : "out of memory";
    if (code == SQLITE_CORRUPT || code == SQLITE_NOTADB) throw DamagedDatabase(text);
    if (code == SQLITE_BUSY) throw LockedDatabase(text);
    throw std::runtime_error(text);
}

}  // namespace

// The `_v2` form puts off the closing until the last statement is finalized, so a `Row` may
// outlive its database.
void Database::Close::operator()(sqlite3* database) const { sqlite3_close_v2(database); }
void Database::Row::Finish::operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }

Database::Database(const std::filesystem::path& file) {
    sqlite3* opened = nullptr;
    const int result = sqlite3_open_v2(file.c_str(), &opened, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE, nullptr);
    // Owned before the result is looked at: a failed opening usually leaves a handle too, which
    // holds the message and must be closed.
    _database.reset(opened);
    if (result != SQLITE_OK) Fail(opened);
    sqlite3_busy_timeout(opened, PatienceInMilliseconds);
}

void Database::Check() {
    Row row = Query("PRAGMA quick_check(1)");
    if (!row.Next() || row.Text(0) != "ok") throw DamagedDatabase(std::string(row.Text(0)));
}

Database::Row Database::Prepare(std::string_view sql, std::initializer_list<Value> values) {
    Row row;
    sqlite3_stmt* statement = nullptr;
    if (sqlite3_prepare_v2(_database.get(), sql.data(), int(sql.size()), &statement, nullptr) != SQLITE_OK)
        Fail(_database.get());
    row._statement.reset(statement);
    int place = 0;
    // Places count from 1. A value of none of these three kinds stays unbound, which SQLite reads
    // as NULL. Text is copied by SQLITE_TRANSIENT, so the views need not outlive this call; a null
    // pointer would bind NULL in place of an empty text.
    for (const Value& value : values) {
        ++place;
        if (const int64_t* whole = std::get_if<int64_t>(&value))
            sqlite3_bind_int64(statement, place, *whole);
        else if (const double* number = std::get_if<double>(&value))
            sqlite3_bind_double(statement, place, *number);
        else if (const std::string_view* text = std::get_if<std::string_view>(&value))
            sqlite3_bind_text64(statement, place, text->data() ? text->data() : "", text->size(), SQLITE_TRANSIENT,
                                SQLITE_UTF8);
    }
    return row;
}

bool Database::Row::Next() {
    const int result = sqlite3_step(_statement.get());
    if (result == SQLITE_ROW) return true;
    if (result != SQLITE_DONE) Fail(sqlite3_db_handle(_statement.get()));
    return false;
}

bool Database::Row::IsWhole(int column) const {
    return sqlite3_column_type(_statement.get(), column) == SQLITE_INTEGER;
}
bool Database::Row::IsText(int column) const { return sqlite3_column_type(_statement.get(), column) == SQLITE_TEXT; }
int64_t Database::Row::Whole(int column) const { return sqlite3_column_int64(_statement.get(), column); }

double Database::Row::Number(int column) const {
    // SQLite would give 0 for NULL; this keeps the two apart.
    if (sqlite3_column_type(_statement.get(), column) == SQLITE_NULL) return std::numeric_limits<double>::quiet_NaN();
    return sqlite3_column_double(_statement.get(), column);
}

std::string_view Database::Row::Text(int column) const {
    // The text is fetched before its size, because fetching may convert the value and change the
    // length. The view holds until the row steps on or is gone.
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(_statement.get(), column));
    return text ? std::string_view(text, size_t(sqlite3_column_bytes(_statement.get(), column))) : std::string_view();
}

Database::Transaction::~Transaction() {
    if (!_isOpen) return;
    // A destructor must not throw, least of all while another exception is under way.
    try {
        _database.Run("ROLLBACK");
    } catch (const std::exception&) {}  // the file is as before; it will be rolled back by whoever opens it
}

void Database::Transaction::Commit() {
    _database.Run("COMMIT");
    // Reached only when COMMIT succeeded; if it throws, the destructor still rolls back.
    _isOpen = false;
}

}  // namespace engine
