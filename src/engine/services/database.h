#pragma once

#include <cstdint>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>

struct sqlite3;
struct sqlite3_stmt;

namespace engine
{

struct DatabaseError : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

/// An SQLite file. Everything that fails throws DatabaseError. Values are bound, never pasted into a statement.
class Database
{
public:
    enum class Mode
    {
        Read,  // an existing file
        Create // or write an existing one
    };
    Database(const std::string& path, Mode mode);

    /// Runs one or more statements that take no values and give no rows.
    void Run(const std::string& statements);
    /// The name of a table or column, quoted so that a statement can hold it whatever its characters are.
    static std::string Quoted(std::string_view name);

private:
    friend class Statement;

    std::unique_ptr<sqlite3, int (*)(sqlite3*)> mHandle;
};

/// One statement of a database, which has to outlive it.
class Statement
{
public:
    Statement(Database& database, const std::string& text);

    /// Sets the statement's value at a place, counted from 1.
    void Bind(int place, std::string_view text);
    /// Moves to the next row; false after the last one.
    bool Next();
    /// The text in a column of this row, counted from 0. It is valid until the next call.
    std::string_view Text(int column);
    /// Makes the statement ready to run once more, with the same values.
    void Reset();

private:
    void Check(int result);

    sqlite3* mDatabase;
    std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> mHandle;
};

/// Changes that belong together. They are undone at its end unless Commit was called.
class Transaction
{
public:
    explicit Transaction(Database& database);
    Transaction(const Transaction&) = delete;
    Transaction& operator=(const Transaction&) = delete;
    ~Transaction();

    void Commit();

private:
    Database* mDatabase;
};

} // namespace engine
