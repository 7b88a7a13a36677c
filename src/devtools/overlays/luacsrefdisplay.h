#pragma once

#include "engine/core/component.h"

#include <optional>

/// Lists over the game what scripts and client hold of each other: objects by class, and tables by their index.
class LuaCSRefDisplay : public engine::Component
{
public:
    struct ObjTypeCount
    {
        std::string objType; // the full name of the exact class
        int objCount = 0;
        std::string extStr{}; // the names of dialogs
    };

    static constexpr int MAX_SHOW_COUNT = 100;

    /// The tables up to this one are those of the start, and are left out.
    int minIndex = 300;

    /// The most frequent first; none without a script machine.
    std::optional<std::vector<ObjTypeCount>> GetTypeCountList() const;
    void ShowObjTypeCount() const;
    void ShowFuncRefMap() const;

    void Gui();
    void Describe(engine::Fields& f) override;
};
