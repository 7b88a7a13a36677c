#include "engine/services/database.h"

#include <sqlite3.h>

namespace engine
{

Database::Database(const std::string& path, Mode mode) : mHandle(nullptr, sqlite3_close)
{
    sqlite3* handle = nullptr;
    const int flags = mode == Mode::Read ? SQLITE_OPEN_READONLY : SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE;
    const int result = sqlite3_open_v2(path.c_str(), &handle, flags, nullptr);
    mHandle.reset(handle);
    if (result != SQLITE_OK)
        throw DatabaseError(path + ": " + sqlite3_errstr(result));
}

void Database::Run(const std::string& statements)
{
    if (sqlite3_exec(mHandle.get(), statements.c_str(), nullptr, nullptr, nullptr) != SQLITE_OK)
        throw DatabaseError(sqlite3_errmsg(mHandle.get()));
}

std::string Database::Quoted(std::string_view name)
{
    std::string quoted = "\"";
    for (const char c : name)
        quoted.append(c == '"' ? 2 : 1, c);
    return quoted + '"';
}

Statement::Statement(Database& database, const std::string& text)
    : mDatabase(database.mHandle.get()), mHandle(nullptr, sqlite3_finalize)
{
    sqlite3_stmt* handle = nullptr;
    const int result = sqlite3_prepare_v2(mDatabase, text.data(), static_cast<int>(text.size()), &handle, nullptr);
    mHandle.reset(handle);
    Check(result);
}

void Statement::Bind(int place, std::string_view text)
{
    // An address even for the empty text, which would count as no value otherwise.
    Check(sqlite3_bind_text64(mHandle.get(), place, text.data() ? text.data() : "", text.size(), SQLITE_TRANSIENT,
                              SQLITE_UTF8));
}

bool Statement::Next()
{
    const int result = sqlite3_step(mHandle.get());
    if (result != SQLITE_DONE && result != SQLITE_ROW)
        Check(result);
    return result == SQLITE_ROW;
}

std::string_view Statement::Text(int column)
{
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(mHandle.get(), column));
    return {text ? text : "", static_cast<std::size_t>(sqlite3_column_bytes(mHandle.get(), column))};
}

void Statement::Reset()
{
    sqlite3_reset(mHandle.get());
}

void Statement::Check(int result)
{
    if (result != SQLITE_OK)
        throw DatabaseError(sqlite3_errmsg(mDatabase));
}

Transaction::Transaction(Database& database) : mDatabase(&database)
{
    database.Run("BEGIN");
}

Transaction::~Transaction()
{
    if (!mDatabase)
        return;
    try
    {
        mDatabase->Run("ROLLBACK");
    }
    catch (const DatabaseError&)
    {
        // some errors have rolled back already
    }
}

void Transaction::Commit()
{
    mDatabase->Run("COMMIT");
    mDatabase = nullptr;
}

} // namespace engine
