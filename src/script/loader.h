#pragma once

#include "engine/core/counted.h"

#include <optional>
#include <string>
#include <vector>

struct lua_State;

namespace script
{

/// Finds and reads scripts. The client derives its own.
class Loader : public engine::Counted
{
public:
    /// Installs a loader in place of the one before. The machine that is made next reads its scripts through it, and
    /// disposes it at its end.
    static void Install(engine::Ref<Loader> loader) { sInstalled = std::move(loader); }
    static const engine::Ref<Loader>& Installed() { return sInstalled; }

    /// Adds a folder by its full path; any other path throws Error. A folder that is there already is not added again.
    void AddSearchPath(std::string folder);
    /// The first file that exists for a script's name, such as "ui/panel". A full path is taken as it is. Empty when
    /// there is no file.
    std::string FindFile(const std::string& name) const;

    /// Gives a script as source text or in compiled form; none when there is no such script.
    virtual std::optional<std::string> ReadFile(const std::string& name);
    /// Clears the search paths. If this loader is the installed one, none is installed any more.
    virtual void Dispose();

    bool beZip = false;                   // scripts come from packed content
    std::vector<std::string> searchPaths; // "/folder/?.lua"

    /// Lets `require` ask the installed loader: "a.b" is the script "a/b".
    static void OpenRequire(lua_State* L);

private:
    static inline engine::Ref<Loader> sInstalled;
};

} // namespace script
