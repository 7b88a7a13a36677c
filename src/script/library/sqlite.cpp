/*
 * Offers SQLite to scripts as database and statement objects. A script opens a database, prepares
 * statements from it, binds values and then steps or loops over the rows, which PushRow builds in
 * one of three forms. A statement keeps its database alive by reference, while the database lists
 * its statements by plain pointer so that closing it can finish them first. Ordinary SQLite
 * failures mostly come back as result codes; use of a closed database or a finished statement, and
 * failures inside row loops, are thrown as errors.
 */
#include "script/class.h"
#include "script/modules.h"

#include <sqlite3.h>

#include <algorithm>

namespace script
{

namespace
{

class Statement;

/// For scripts, sqlite3.open(path): a database. Closing it finishes its statements.
class Database : public engine::Counted
{
public:
    // Takes over the handle; Close gives it back to SQLite.
    explicit Database(sqlite3* handle) : mHandle(handle) {}
    ~Database() override { Close(); }

    bool IsOpen() const { return mHandle; }
    // Calls that need an open database get the handle here, so that a script which goes on after
    // close() gets an error and SQLite no null handle.
    sqlite3* Handle() const
    {
        if (!mHandle)
            throw Error("this database is closed");
        return mHandle;
    }
    int Close();

    // Plain pointers, because counted ones would form a circle with Statement::mDatabase and
    // neither side would ever be freed. A statement enters itself when it is made and leaves in
    // Finish, which its destructor calls too, so no entry outlives its object.
    std::vector<Statement*> statements;

private:
    sqlite3* mHandle;
};

class Statement : public engine::Counted
{
public:
    Statement(engine::Ref<Database> database, sqlite3_stmt* handle) : mDatabase(std::move(database)), mHandle(handle)
    {
        mDatabase->statements.push_back(this);
    }
    ~Statement() override { Finish(); }

    sqlite3_stmt* Handle() const
    {
        if (!mHandle)
            throw Error("this statement is finished");
        return mHandle;
    }
    // May run twice, by finalize and later by the destructor: the second time there is no entry to
    // erase, and SQLite takes a null handle as nothing to do. The result is the error of the
    // statement's last run, if it had one.
    int Finish()
    {
        std::erase(mDatabase->statements, this);
        return sqlite3_finalize(std::exchange(mHandle, nullptr));
    }
    [[noreturn]] void Fail() const { throw Error(sqlite3_errmsg(mDatabase->Handle())); }

private:
    engine::Ref<Database> mDatabase;
    sqlite3_stmt* mHandle;
};

int Database::Close()
{
    // Finish removes the statement from this list, which is what ends the loop. SQLite refuses to
    // close a connection that still has unfinished statements. The statement objects may live on
    // in scripts, but their Handle() throws from now on.
    while (!statements.empty())
        statements.back()->Finish();
    return sqlite3_close(std::exchange(mHandle, nullptr));
}

Database& DatabaseAt(lua_State* L)
{
    return detail::ReadArgument<Database&>(L, 1);
}
Statement& StatementAt(lua_State* L)
{
    return detail::ReadArgument<Statement&>(L, 1);
}

// Gives the script a database, or nil, the code and the message.
int Open(lua_State* L, const char* path)
{
    sqlite3* handle = nullptr;
    const int code = sqlite3_open(path, &handle);
    if (code == SQLITE_OK)
    {
        PushObject(L, engine::Make<Database>(handle));
        return 1;
    }
    // SQLite usually hands out a handle even when opening fails, and it must be closed as well.
    // The message belongs to that handle, so Lua gets its copy before the close.
    lua_pushnil(L);
    lua_pushinteger(L, code);
    lua_pushstring(L, sqlite3_errmsg(handle));
    sqlite3_close(handle);
    return 3;
}

/// A failure gives none, and the database has the error.
engine::Ref<Statement> Prepare(Database& database, std::string_view sql, const char** rest = nullptr)
{
    sqlite3_stmt* handle = nullptr;
    // The length is passed along, so the text needs no zero at its end. SQLite compiles just the
    // first statement and points `rest` behind it.
    if (sqlite3_prepare_v2(database.Handle(), sql.data(), static_cast<int>(sql.size()), &handle, rest) != SQLITE_OK)
        return nullptr;
    return engine::Make<Statement>(&database, handle);
}

// --- Values

void PushColumn(lua_State* L, sqlite3_stmt* row, int column)
{
    switch (sqlite3_column_type(row, column))
    {
    case SQLITE_INTEGER:
    {
        // Lua's numbers are doubles, which hold whole numbers exactly up to 2^53, or
        // 9007199254740992. One more, 9007199254740993, would be rounded, so it leaves the switch
        // and is pushed as its digits.
        const std::int64_t whole = sqlite3_column_int64(row, column);
        if (std::abs(whole) <= std::int64_t{1} << 53)
            return lua_pushnumber(L, static_cast<double>(whole));
        break; // as a text it stays exact
    }
    case SQLITE_FLOAT:
        return lua_pushnumber(L, sqlite3_column_double(row, column));
    case SQLITE_NULL:
        return lua_pushnil(L);
    }
    // The bytes are asked for before their number, because the first call may convert the value
    // and so change its length. SQLite gives a null pointer for an empty blob, which becomes an
    // empty string.
    const void* const bytes = sqlite3_column_blob(row, column);
    lua_pushlstring(L, bytes ? static_cast<const char*>(bytes) : "",
                    static_cast<std::size_t>(sqlite3_column_bytes(row, column)));
}

// `index` is the value's slot on the Lua stack and `place` the parameter's number in the
// statement, from 1. The result is SQLite's code.
int Bind(lua_State* L, int index, sqlite3_stmt* statement, int place)
{
    switch (lua_type(L, index))
    {
    case LUA_TNONE:
    case LUA_TNIL:
        return sqlite3_bind_null(statement, place);
    case LUA_TBOOLEAN:
        return sqlite3_bind_int(statement, place, lua_toboolean(L, index));
    case LUA_TNUMBER:
    {
        const double number = lua_tonumber(L, index);
        // Lua doesn't tell 3 from 3.0, so the value decides: 3 survives the way to an integer and
        // back and is bound as one, while 2.5 doesn't and stays a double.
        const auto whole = ToInteger<std::int64_t>(number);
        return static_cast<double>(whole) == number ? sqlite3_bind_int64(statement, place, whole)
                                                    : sqlite3_bind_double(statement, place, number);
    }
    default:
        const auto text = Stack<std::string_view>::Read(L, index);
        // SQLITE_TRANSIENT makes SQLite copy the text at once. Lua may collect the string before
        // the statement is stepped.
        return sqlite3_bind_text64(statement, place, text.data(), text.size(), SQLITE_TRANSIENT, SQLITE_UTF8);
    }
}

// --- Rows

enum class RowForm
{
    LIST,    // rows: { 1, "a" }
    NAMED,   // nrows: { id = 1, name = "a" }
    UNPACKED // urows: 1, "a"
};

template <RowForm FORM>
int PushRow(lua_State* L, sqlite3_stmt* row)
{
    const int count = sqlite3_column_count(row);
    // The unpacked form leaves one value per column on the stack, more than Lua's guaranteed room
    // for a wide query. The extra four cover the table, a name and a value.
    if (!lua_checkstack(L, count + 4))
        throw Error("too many columns");
    if constexpr (FORM != RowForm::UNPACKED)
        lua_createtable(L, FORM == RowForm::LIST ? count : 0, FORM == RowForm::NAMED ? count : 0);
    // A NULL column is pushed as nil, so it leaves a gap in a list and no entry in a named row.
    // Where two columns share a name, the later one replaces the earlier.
    for (int column = 0; column < count; ++column)
    {
        if constexpr (FORM == RowForm::NAMED)
            lua_pushstring(L, sqlite3_column_name(row, column));
        PushColumn(L, row, column);
        if constexpr (FORM == RowForm::LIST)
            lua_rawseti(L, -2, column + 1);
        if constexpr (FORM == RowForm::NAMED)
            lua_rawset(L, -3);
    }
    // The number of results for Lua: the columns themselves, or the one table.
    return FORM == RowForm::UNPACKED ? count : 1;
}

template <RowForm FORM>
int NextRow(lua_State* L)
{
    // Lua's `for` passes the statement that Rows returned as the first argument at each turn.
    const Statement& statement = StatementAt(L);
    const int code = sqlite3_step(statement.Handle());
    if (code == SQLITE_ROW)
        return PushRow<FORM>(L, statement.Handle());
    // No row means the end or a failure, and sqlite3_reset tells which by repeating the error of
    // the last step. It also makes the statement ready for another loop. Returning nothing ends
    // the script's loop.
    if (sqlite3_reset(statement.Handle()) != SQLITE_OK)
        statement.Fail();
    return 0;
}

/// For `for row in statement:rows() do`, and the same of a database with the text of a query.
template <RowForm FORM>
int Rows(lua_State* L)
{
    if (auto* database = ObjectAt<Database>(L, 1))
    {
        // A query text gets a statement of its own. Once this Ref is gone, the object pushed below
        // keeps it alive for as long as the loop holds it.
        const engine::Ref<Statement> statement = Prepare(*database, Stack<std::string_view>::Read(L, 2));
        if (!statement)
            throw Error(sqlite3_errmsg(database->Handle()));
        PushFunction(L, &NextRow<FORM>);
        PushObject(L, statement);
        return 2;
    }
    // Starts again at the first row, even if an earlier loop was left halfway; bound values stay.
    // The code is passed over because it would only repeat an error of the previous run.
    sqlite3_reset(StatementAt(L).Handle());
    PushFunction(L, &NextRow<FORM>);
    lua_pushvalue(L, 1);
    return 2;
}

/// exec(sql, function(data, count, values, names) ... end, data); anything but 0 or nil from the function ends it.
int Execute(lua_State* L)
{
    struct Row
    {
        Function function;
        Value data;
        static int Run(void* row, int count, char** values, char** names)
        {
            // SQLite calls this from C code, through which no exception may pass. An error is
            // reported here instead, and the 1 makes sqlite3_exec stop and return SQLITE_ABORT.
            try
            {
                const Row& self = *static_cast<Row*>(row);
                std::vector<std::optional<std::string>> texts;
                // SQLite gives the values as texts and NULL as a null pointer, which has to stay
                // apart from an empty text.
                for (int i = 0; i < count; ++i)
                    texts.push_back(values[i] ? std::optional<std::string>(values[i]) : std::nullopt);
                const auto result = self.function.Call<std::optional<int>>(
                    self.data, count, texts, std::vector<std::string>(names, names + count));
                return result.value_or(0);
            }
            catch (...)
            {
                ReportError();
                return 1;
            }
        }
    } row{Stack<Function>::Read(L, 3), Stack<Value>::Read(L, 4)};
    // A copy, as sqlite3_exec needs a zero at the end. Without a function the statements still
    // run, but their rows go nowhere.
    const auto sql = Stack<std::string>::Read(L, 2);
    lua_pushinteger(
        L, sqlite3_exec(DatabaseAt(L).Handle(), sql.c_str(), row.function ? &Row::Run : nullptr, &row, nullptr));
    return 1;
}

void Describe(Members<Database>& c)
{
    c.Raw("exec", &Execute);
    c.Raw("prepare",
          [](lua_State* L)
          {
              Database& database = DatabaseAt(L);
              const auto sql = Stack<std::string_view>::Read(L, 2);
              const char* rest = nullptr;
              // Gives the statement and the text behind it, so a script can work through several
              // in turn. For "select 1; select 2", 18 characters long, `rest` points at offset 9
              // and the other 9, " select 2", are returned. A failure gives nil and the code.
              if (const engine::Ref<Statement> statement = Prepare(database, sql, &rest))
              {
                  PushObject(L, statement);
                  lua_pushlstring(L, rest, static_cast<std::size_t>(sql.data() + sql.size() - rest));
              }
              else
              {
                  lua_pushnil(L);
                  lua_pushinteger(L, sqlite3_errcode(database.Handle()));
              }
              return 2;
          });
    c.Raw("rows", &Rows<RowForm::LIST>);
    c.Raw("nrows", &Rows<RowForm::NAMED>);
    c.Raw("urows", &Rows<RowForm::UNPACKED>);
    c.Operation("changes", [](Database& d) { return sqlite3_changes(d.Handle()); });
    c.Operation("last_insert_rowid", [](Database& d) { return sqlite3_last_insert_rowid(d.Handle()); });
    c.Operation("errcode", [](Database& d) { return sqlite3_errcode(d.Handle()); });
    c.Operation("errmsg", [](Database& d) { return sqlite3_errmsg(d.Handle()); });
    // These two don't go through Handle(), so they also work on a closed database; closing it
    // again does nothing and gives OK.
    c.Operation("isopen", &Database::IsOpen);
    c.Operation("close", &Database::Close);
}
const Class<Database> databases("sqlite3.Database", Describe);

void Describe(Members<Statement>& c)
{
    c.Raw("bind",
          [](lua_State* L)
          {
              // A value that is left out is bound as NULL.
              lua_pushinteger(L, Bind(L, 3, StatementAt(L).Handle(), Stack<int>::Read(L, 2)));
              return 1;
          });
    c.Raw("bind_values",
          [](lua_State* L)
          {
              sqlite3_stmt* const statement = StatementAt(L).Handle();
              // The statement itself is the first argument and doesn't count. For two parameters,
              // bind_values(1, "a") has 3 on the stack and so 2 given; a nil at the end counts
              // too.
              const int given = lua_gettop(L) - 1, wanted = sqlite3_bind_parameter_count(statement);
              if (given != wanted)
                  throw Error(std::to_string(given) + " values given, " + std::to_string(wanted) + " to bind");
              int code = SQLITE_OK;
              // The value for place 1 is in slot 2, behind the statement. The first failure ends
              // the loop, and its code is the result.
              for (int place = 1; place <= given && code == SQLITE_OK; ++place)
                  code = Bind(L, place + 1, statement, place);
              lua_pushinteger(L, code);
              return 1;
          });
    c.Raw("bind_names",
          [](lua_State* L)
          {
              sqlite3_stmt* const statement = StatementAt(L).Handle();
              if (!lua_istable(L, 2))
                  ThrowWrongKind(L, 2, "table");
              int code = SQLITE_OK;
              for (int place = 1; place <= sqlite3_bind_parameter_count(statement) && code == SQLITE_OK; ++place)
              {
                  const char* const name = sqlite3_bind_parameter_name(statement, place);
                  // SQLite's names include their prefix, which the table's keys leave out: ":id"
                  // takes the entry "id". Parameters written as "?" or "?3" take the entry with
                  // their number.
                  if (name && name[0] != '?')
                      lua_pushstring(L, name + 1);
                  else
                      lua_pushinteger(L, place);
                  // Replaces the key on the stack by its value. A key that the table lacks gives
                  // nil, so that parameter is bound as NULL and no error is raised.
                  lua_rawget(L, 2);
                  code = Bind(L, lua_gettop(L), statement, place);
                  // Drops the value, so the stack doesn't grow with the number of parameters.
                  lua_pop(L, 1);
              }
              lua_pushinteger(L, code);
              return 1;
          });
    // The plain code goes to the script, which compares it with sqlite3.ROW or sqlite3.DONE.
    c.Operation("step", [](Statement& s) { return sqlite3_step(s.Handle()); });
    c.Operation("reset", [](Statement& s) { return sqlite3_reset(s.Handle()); });
    c.Operation("columns", [](Statement& s) { return sqlite3_column_count(s.Handle()); });
    c.Operation("finalize", &Statement::Finish);
    c.Raw("get_value",
          [](lua_State* L)
          {
              sqlite3_stmt* const statement = StatementAt(L).Handle();
              const int column = Stack<int>::Read(L, 2);
              // Columns count from 0 here, unlike parameters. sqlite3_data_count is 0 while there
              // is no current row, so before the first step and after the last row each column is
              // refused.
              if (column < 0 || column >= sqlite3_data_count(statement))
                  throw Error("there is no column " + std::to_string(column));
              PushColumn(L, statement, column);
              return 1;
          });
    c.Raw("get_values", [](lua_State* L) { return PushRow<RowForm::LIST>(L, StatementAt(L).Handle()); });
    c.Raw("get_named_values", [](lua_State* L) { return PushRow<RowForm::NAMED>(L, StatementAt(L).Handle()); });
    c.Raw("rows", &Rows<RowForm::LIST>);
    c.Raw("nrows", &Rows<RowForm::NAMED>);
    c.Raw("urows", &Rows<RowForm::UNPACKED>);
}
const Class<Statement> statements("sqlite3.Statement", Describe);

void Describe(MemberList& c)
{
    c.Raw("open", [](lua_State* L) { return Open(L, Stack<std::string>::Read(L, 1).c_str()); });
    c.Raw("open_memory", [](lua_State* L) { return Open(L, ":memory:"); });
    // The names under which scripts find the numbers that step, bind, exec and close return.
    const std::pair<const char*, int> codes[] = {{"OK", SQLITE_OK},
                                                 {"ERROR", SQLITE_ERROR},
                                                 {"INTERNAL", SQLITE_INTERNAL},
                                                 {"PERM", SQLITE_PERM},
                                                 {"ABORT", SQLITE_ABORT},
                                                 {"BUSY", SQLITE_BUSY},
                                                 {"LOCKED", SQLITE_LOCKED},
                                                 {"NOMEM", SQLITE_NOMEM},
                                                 {"READONLY", SQLITE_READONLY},
                                                 {"INTERRUPT", SQLITE_INTERRUPT},
                                                 {"IOERR", SQLITE_IOERR},
                                                 {"CORRUPT", SQLITE_CORRUPT},
                                                 {"NOTFOUND", SQLITE_NOTFOUND},
                                                 {"FULL", SQLITE_FULL},
                                                 {"CANTOPEN", SQLITE_CANTOPEN},
                                                 {"PROTOCOL", SQLITE_PROTOCOL},
                                                 {"EMPTY", SQLITE_EMPTY},
                                                 {"SCHEMA", SQLITE_SCHEMA},
                                                 {"TOOBIG", SQLITE_TOOBIG},
                                                 {"CONSTRAINT", SQLITE_CONSTRAINT},
                                                 {"MISMATCH", SQLITE_MISMATCH},
                                                 {"MISUSE", SQLITE_MISUSE},
                                                 {"NOLFS", SQLITE_NOLFS},
                                                 {"FORMAT", SQLITE_FORMAT},
                                                 {"RANGE", SQLITE_RANGE},
                                                 {"NOTADB", SQLITE_NOTADB},
                                                 {"ROW", SQLITE_ROW},
                                                 {"DONE", SQLITE_DONE}};
    for (const auto& [name, code] : codes)
        c.Constant(name, code);
}
const Constants offered("sqlite3", Describe);

} // namespace

int OpenSqlite(lua_State* L)
{
    // Enters the global table `sqlite3` among Lua's loaded modules as "lsqlite3", so that require
    // finds it under that name as well. The copy is needed because lua_setfield takes its value
    // off the stack, and the table is also the result.
    lua_getfield(L, LUA_REGISTRYINDEX, "_LOADED");
    lua_getfield(L, LUA_GLOBALSINDEX, "sqlite3");
    lua_pushvalue(L, -1);
    lua_setfield(L, -3, "lsqlite3");
    return 1;
}

} // namespace script
