/*
 * Compares the generated scripts.lua with the classes registered in the running program, so that
 * the two cannot drift apart. The fixture loads the text into a bare Lua machine and asks it for
 * the kinds of names, while comments, which Lua drops, are searched for in the raw text. The tests
 * walk the registered classes, then the globals of the full script machine, and last look for
 * sample passages word for word.
 */
#include "fixture.h"
#include "script/class.h"

#include "engine/core/file.h"

#include <filesystem>
#include <gmock/gmock.h>

namespace
{

using script::Member;

/// The file that the build writes for script authors' editors, run by Lua alone.
class Reference : public ScriptTest
{
protected:
    Reference()
    {
        luaL_openlibs(alone);
        EXPECT_EQ(luaL_dostring(alone, text.c_str()), 0) << lua_tostring(alone, -1);
    }
    ~Reference() override { lua_close(alone); }

    // Gives "none" instead of a type when the expression itself fails, as when it indexes
    // something that is nil.
    std::string KindOf(const std::string& name) const
    {
        const std::string kind = "return type(" + name + ")";
        return luaL_dostring(alone, kind.c_str()) == 0 ? lua_tostring(alone, -1) : "none";
    }
    /// The comments over a class's table, or over an operation.
    std::string Above(const std::string& line) const
    {
        // The search goes down to the line and back up to the nearest blank line. The result keeps
        // the newlines at both ends, so that patterns starting with a newline also match the first
        // comment.
        const std::size_t end = text.find("\n" + line);
        const std::size_t begin = text.rfind("\n\n", end);
        return end == text.npos ? "no " + line : text.substr(begin, end + 1 - begin);
    }
    void Check(const std::string& owner, const script::Description::Entry& entry) const
    {
        const std::string name(entry.name), table = Above(owner + " = {");
        switch (entry.use)
        {
        case Member::Use::CONSTRUCTOR:
            EXPECT_EQ(Count(table, "\n---@overload fun("), entry.forms.size());
            break;
        case Member::Use::CONSTANT:
            EXPECT_NE(KindOf(owner + "." + name), "nil");
            break;
        case Member::Use::OPERATION:
            CheckOperation(owner, entry);
            break;
        default:
            // The space after the name keeps a field such as Layer from matching a longer name
            // that begins with it.
            EXPECT_EQ(Count(table, "\n---@field " + name + " "), 1);
        }
    }
    void CheckOperation(const std::string& owner, const script::Description::Entry& entry) const
    {
        const std::string name(entry.name);
        EXPECT_EQ(KindOf(owner + "." + name), "function");
        const bool isMethod = text.find("\nfunction " + owner + ":" + name + "(") != text.npos;
        const std::string comments = Above("function " + owner + (isMethod ? ":" : ".") + name + "(");
        // The first form is the function line itself, so three forms leave two overload lines.
        EXPECT_EQ(Count(comments, "\n---@overload fun("), entry.forms.size() - 1);
        const bool isRaw = !entry.forms[0]->parameters; // it takes what it finds on Lua's stack
        // The self of a method counts among the parameters but has no line of its own: a method
        // with a count of 2 shows one param line. A raw operation has no parameter list and shows
        // one line.
        EXPECT_EQ(Count(comments, "\n---@param ") + isMethod, isRaw ? 1 + isMethod : entry.forms[0]->count);
    }
    static std::size_t Count(std::string_view text, std::string_view part)
    {
        std::size_t count = 0;
        for (std::size_t at = text.find(part); at != text.npos; at = text.find(part, at + 1))
            ++count;
        return count;
    }

    // The file lies one folder above the one that holds the test program; canonical follows
    // Linux's /proc link to the real path.
    const std::string text =
        engine::File::ReadAll(std::filesystem::canonical("/proc/self/exe").parent_path().parent_path() / "scripts.lua");
    lua_State* const alone = luaL_newstate();
};

} // namespace

TEST_F(Reference, HasAllThatTheClientOffers)
{
    script::FindCrossing(typeid(void)); // has all classes list their members
    int classes = 0;
    for (const script::ClassInfo* info = script::FirstOffered(); info; info = info->next)
    {
        const std::string name(info->name);
        if (name.starts_with("Test."))
            continue;
        ++classes;
        EXPECT_THAT(Above(name + " = {"), testing::ContainsRegex("\n---@(class|enum) " + name + "(\n|: )"));
        for (const auto& entry : info->description->entries)
        {
            SCOPED_TRACE(name + "." + std::string(entry->name));
            Check(name, *entry);
        }
    }
    // Guards against an empty or cut-short list, for which the loop would pass without checking
    // much.
    EXPECT_GT(classes, 300);
}

TEST_F(Reference, HasWhatIsWrittenInLuaItself)
{
    // The global names is assigned after the walk and so does not list itself. Not descending into
    // _G's entry for itself avoids listing each global a second time.
    state.Run(R"lua(
        local found = {}
        for name, value in pairs(_G) do
            found[#found + 1] = name
            for key in pairs(type(value) == "table" and value ~= _G and value or {}) do
                found[#found + 1] = name .. "." .. key
            end
        end
        names = found)lua");
    for (const std::string& name : Give<std::vector<std::string>>("names"))
        EXPECT_NE(KindOf(name), "nil") << name;
}

TEST_F(Reference, TellsNamesTypesAndWhatComesBack)
{
    // The leading newline ties a sample to the start of a line.
    for (const char* const example : {
             R"(
---@param center vec3
---@param ext vec3
---@param delta vec3
---@return boolean
---@return vec3 end_
---@return number fraction
function ZoCollision.AABBTrace(center, ext, delta) end
)",
             R"(
---@param pos vec3
---@return number
---@overload fun(self: ZoScene, pos: vec3, normal: vec3): number, vec3
function ZoScene:GetGroundHeight(pos) end
)",
             "\n---@overload fun(parent: ZoDialog.ZoDlgObjectBase, path: string): ZoDialog.ZoDlgLabel\n",
             "\n---@field Children livelist<Node> (read-only)\n",
             "\n---@field LstPoints livelist<vec2>|vec2[] The corners of a polygon",
             "\n---@field delay number Seconds.\n",
             R"(
---(These change what is drawn, not `Param`.)
---@param color Color
function ZoAim:SetBackGroundColor(color) end
)",
             R"(
---A copy with the same described fields. What else the object holds at run time starts anew.
---@return Object
function Object:Clone() end
)",
             R"(end

---@param value integer
function BinaryWriter:WriteInt16(value) end
)",
             "\n---@field Layer integer", "\n    LOADING_FINISHED = 6,\n", "\n---@class ZoActorEntity: ZoEntity\n"})
        EXPECT_THAT(text, testing::HasSubstr(example));
}
