#pragma once

#include "engine/core/component.h"

#include <optional>

/// Lists on the screen which objects of the client the scripts hold, by class, and which tables of the scripts the
/// client holds, by their index.
class LuaCSRefDisplay : public engine::Component
{
public:
    struct ObjTypeCount
    {
        std::string objType; // the full name of the exact class
        int objCount = 0;
        std::string extStr{}; // for dialogs their names
    };

    static constexpr int MAX_SHOW_COUNT = 100;

    /// Tables with an index up to this are left out: they are there from the start.
    int minIndex = 300;

    /// The classes, the most frequent first. Nothing when no scripts run.
    std::optional<std::vector<ObjTypeCount>> GetTypeCountList() const;
    void ShowObjTypeCount() const;
    void ShowFuncRefMap() const;

    void Gui();
    void Describe(engine::Fields& f) override;
};
