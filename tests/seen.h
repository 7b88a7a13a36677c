#pragma once

#include "engine/core/node.h"

#include <map>
#include <string>

/// What there is to see of a node and of all below it: where each stands, which are active, and what their components,
/// materials included, hold. For comparing a thing with itself after it has been used.
class Seen
{
public:
    explicit Seen(const engine::Node& root);

    /// What stands on no node.
    void Add(const std::string& name, double value) { mValues[name] = {value, ""}; }
    void Add(const std::string& name, std::string text) { mValues[name] = {0, std::move(text)}; }

    /// A line for each value that is another one, new or gone; empty when none is.
    std::string DifferencesFrom(const Seen& before) const;

private:
    struct Value
    {
        double number = 0;
        std::string text;

        bool IsLike(const Value& other) const;
        std::string Shown() const;
    };

    void Look(const engine::Node& node, const std::string& path);

    std::map<std::string, Value> mValues; // by path and field
};
