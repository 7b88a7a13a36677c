#pragma once

#include "engine/services/database.h"

#include <optional>
#include <vector>

/// One SQLite file whose tables have the columns id and content. Without a connection nothing is found or stored.
class ZoSqLiteHelper
{
public:
    /// Opens the file, and logs a failure. With `lookUpOnly` the file must exist.
    explicit ZoSqLiteHelper(const std::string& path, bool lookUpOnly = false);

    /// The text of a key; empty for a key without a row. None, which is logged, when the database fails.
    std::optional<std::string> SelectData(const std::string& key, const std::string& tableName);
    bool InsertData(const std::string& key, const std::string& value, const std::string& tableName);
    /// Adds several rows: all of them, or none when one fails.
    bool InsertDataLst(const std::vector<std::string>& keys, const std::vector<std::string>& values,
                       const std::string& tableName);

    // These throw engine::DatabaseError.
    void CreateTable(const std::string& tableName);
    void DeleteTable(const std::string& tableName);
    void CreateIndex(const std::string& indexName, const std::string& tableName, const std::string& columnName);

    void DeleteDB(const std::string& path);
    /// Closes the connection.
    void Release();

private:
    std::optional<engine::Database> dbConnection;
};
