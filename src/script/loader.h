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
    /// Replaces the one before. The machine made next reads its scripts through this one and disposes it at its end.
    static void Install(engine::Ref<Loader> loader) { sInstalled = std::move(loader); }
    static const engine::Ref<Loader>& Installed() { return sInstalled; }

    /// A folder's full path; another one throws Error. None is kept twice.
    void AddSearchPath(std::string folder);
    /// The first file that exists for a name such as "ui/panel". A full path is taken as it is. Empty when there is
    /// none.
    std::string FindFile(const std::string& name) const;

    /// The script's source or compiled form, or none.
    virtual std::optional<std::string> ReadFile(const std::string& name);
    /// Forgets the installed one, if it is this, and the search paths.
    virtual void Dispose();

    bool beZip = false;                   // scripts come from packed content
    std::vector<std::string> searchPaths; // "/folder/?.lua"

    /// Lets `require` ask the installed loader: "a.b" is the script "a/b".
    static void OpenRequire(lua_State* L);

private:
    static inline engine::Ref<Loader> sInstalled;
};

} // namespace script
