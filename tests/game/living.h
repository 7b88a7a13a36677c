#pragma once

#include <map>
#include <string>

/// What a run leaves behind when something is not given back: the engine's objects (textures among them) and the
/// objects in scripts' hands, each by class, the references into scripts, and the threads.
class Living
{
public:
    /// Runs a few frames and counts what stays through all: in some of them scripts hold a protocol for the server.
    static Living Count();

    /// A line for each kind whose number differs; empty when none does.
    std::string DifferencesFrom(const Living& before) const;

private:
    static Living Now();

    std::map<std::string, int> mNumbers; // by kind; none is 0
};
