/*
 * Stores and finds texts by key in the tables of one SQLite file. The constructor opens the
 * connection, and the other methods except DeleteDB work through it until Release drops it.
 * Look-ups and inserts catch database errors and report them by their result, whereas the methods
 * that change the schema let them through to the caller. A table must exist before rows are added,
 * so CreateTable comes before the inserts on a new file.
 */
#include "foundation/config/zosqlitehelper.h"

#include "diagnostics/zologman.h"
#include "engine/core/file.h"
#include "engine/core/folders.h"
#include "script/hook.h"

using engine::Database;
using engine::Statement;

ZoSqLiteHelper::ZoSqLiteHelper(const std::string& path, bool lookUpOnly)
{
    try
    {
        dbConnection.emplace(engine::Folders::Resolve(path),
                             lookUpOnly ? Database::Mode::Read : Database::Mode::Create);
    }
    catch (const engine::DatabaseError& error)
    {
        // The error ends here, so construction succeeds and dbConnection stays empty, which the
        // other methods check for.
        ZoLogMan::LogMsg(error.what());
    }
}

std::optional<std::string> ZoSqLiteHelper::SelectData(const std::string& key, const std::string& tableName)
{
    HOOK(this, key, tableName);
    if (!dbConnection)
        return std::nullopt;
    try
    {
        Statement select(*dbConnection, "SELECT content FROM " + Database::Quoted(tableName) + " WHERE id = ?");
        select.Bind(1, key);
        // Stays empty when no row matches, so a missing key and a stored empty text look the same
        // to the caller.
        std::string content;
        while (select.Next())
            content = select.Text(0);
        return content;
    }
    catch (const engine::DatabaseError& error)
    {
        ZoLogMan::LogError({"DB SelectDataError：", error.what(), " key:", key});
        return std::nullopt;
    }
}

bool ZoSqLiteHelper::InsertData(const std::string& key, const std::string& value, const std::string& tableName)
{
    HOOK(this, key, value, tableName);
    return InsertDataLst({key}, {value}, tableName);
}

bool ZoSqLiteHelper::InsertDataLst(const std::vector<std::string>& keys, const std::vector<std::string>& values,
                                   const std::string& tableName)
{
    HOOK(this, keys, values, tableName);
    // Declared outside the try block so that the log can name the row that failed. It is still
    // empty if the failure comes before the first row.
    std::string key;
    try
    {
        // Thrown to reach the handler below, which logs it and returns false like any other
        // failure.
        if (!dbConnection)
            throw engine::DatabaseError("there is no connection");
        engine::Transaction transaction(*dbConnection);
        // A plain INSERT: an id that is already in a table made by CreateTable breaks its primary
        // key and fails the whole batch.
        Statement insert(*dbConnection, "INSERT INTO " + Database::Quoted(tableName) + " (id, content) VALUES (?, ?)");
        for (std::size_t i = 0; i < values.size(); ++i)
        {
            // The values set the number of rows. With two keys and three values, at(2) throws and
            // nothing is committed; surplus keys are ignored.
            key = keys.at(i);
            insert.Bind(1, key);
            insert.Bind(2, values[i]);
            insert.Next();
            // Makes the prepared statement ready to be bound and run again for the next row.
            insert.Reset();
        }
        transaction.Commit();
        return true;
    }
    catch (const std::exception& error)
    {
        ZoLogMan::LogError({"DB InsertDataError：", error.what(), " key:", key});
        return false;
    }
}

void ZoSqLiteHelper::CreateTable(const std::string& tableName)
{
    HOOK_VOID(this, tableName);
    if (dbConnection)
        dbConnection->Run("CREATE TABLE IF NOT EXISTS " + Database::Quoted(tableName) +
                          "(id TEXT PRIMARY KEY, content TEXT);");
}

void ZoSqLiteHelper::DeleteTable(const std::string& tableName)
{
    HOOK_VOID(this, tableName);
    if (dbConnection)
        dbConnection->Run("DROP TABLE IF EXISTS " + Database::Quoted(tableName));
}

void ZoSqLiteHelper::CreateIndex(const std::string& indexName, const std::string& tableName,
                                 const std::string& columnName)
{
    HOOK_VOID(this, indexName, tableName, columnName);
    // Without IF NOT EXISTS, a second call with the same index name throws.
    if (dbConnection)
        dbConnection->Run("CREATE INDEX " + Database::Quoted(indexName) + " ON " + Database::Quoted(tableName) + " (" +
                          Database::Quoted(columnName) + ")");
}

void ZoSqLiteHelper::DeleteDB(const std::string& path)
{
    HOOK_VOID(this, path);
    engine::File::Delete(path);
}

void ZoSqLiteHelper::Release()
{
    HOOK_VOID(this);
    // From here on look-ups give none, inserts fail with a log entry, and the table and index
    // methods do nothing.
    dbConnection.reset();
}
