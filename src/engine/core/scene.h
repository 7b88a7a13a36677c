#pragma once

#include "engine/core/callback.h"
#include "engine/core/node.h"

namespace engine
{

/// A group of root nodes that comes and goes together.
class Scene : public Counted
{
public:
    explicit Scene(std::string name) : mName(std::move(name)) {}

    const std::string& Name() const { return mName; }
    /// In order, inactive ones included.
    const std::vector<Ref<Node>>& Roots() const { return mRoots; }

private:
    friend class Node;
    friend class Scenes;

    std::string mName;
    std::vector<Ref<Node>> mRoots;
};

/// The content of a scene on its way from a file. Once it is done, Build makes the nodes and puts fog and sky in force.
class SceneContent : public Operation
{
public:
    /// Asked once, when it is done. It tells the console why.
    virtual bool Failed() = 0;
    /// Root nodes that stand in no scene yet, with all their fields.
    virtual std::vector<Ref<Node>> Build() = 0;
};

class Scenes
{
public:
    enum class Mode
    {
        Single
    };

    static Scene& Active();
    static std::vector<Scene*> Loaded();
    /// Nodes that outlive scene changes.
    static Scene& Kept();

    /// Notes the wish: the content is read in the background and replaces all open scenes on a later frame. An unknown
    /// name gives an error line.
    static void Load(std::string_view name);

    /// Raised once for each load, with the scene's fog and sky in force, before any first-frame callback.
    static inline Event<Scene&, Mode> loaded;
    /// In its place for a scene that is unknown or damaged, with the name.
    static inline Event<const std::string&> failed;

    /// Where scenes come from: none for an unknown name. The assets room sets it.
    static inline Callback<Ref<SceneContent>(const std::string& name)> source;
    /// For tests and tools: a scene made in code, found before those of the source. None takes it off.
    static void Register(const std::string& name, std::function<std::vector<Ref<Node>>()> build);

private:
    friend class Frame;

    static void Advance(); // the scene switch of this frame, if one is ready
    static void Close();   // destroys everything, kept nodes too
};

} // namespace engine
