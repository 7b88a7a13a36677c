#pragma once

#include "engine/core/callback.h"
#include "engine/core/node.h"

namespace engine
{

/// A group of root nodes that are loaded and destroyed together.
class Scene : public Counted
{
public:
    explicit Scene(std::string name) : mName(std::move(name)) {}

    const std::string& Name() const { return mName; }
    /// The root nodes in their order, also the inactive ones.
    const std::vector<Ref<Node>>& Roots() const { return mRoots; }

private:
    friend class Node;
    friend class Scenes;

    std::string mName;
    std::vector<Ref<Node>> mRoots;
};

/// The content of a scene while it loads. Once it is done, Build makes the nodes and sets fog and sky.
class SceneContent : public Operation
{
public:
    /// Whether the content could not be loaded; the console then has the reason. Asked once, when the content is done.
    virtual bool Failed() = 0;
    /// Makes the root nodes with all their fields. They stand in no scene yet.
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
    /// The group of nodes that outlive scene changes.
    static Scene& Kept();

    /// Asks for a scene. Its content is read in the background and replaces the active scene on a later frame. An
    /// unknown name gives an error line.
    static void Load(std::string_view name);
    /// Whether one of this name was asked for and is still to come.
    static bool IsLoading(std::string_view name);

    /// Raised once for each loaded scene. Its fog and sky are set, and no `First` callback has run yet.
    static inline Event<Scene&, Mode> loaded;
    /// Raised with the name when a scene is unknown or damaged.
    static inline Event<const std::string&> failed;

    /// Gives the content of a scene, or null for an unknown name. The assets room sets it.
    static inline Callback<Ref<SceneContent>(const std::string& name)> source;
    /// Enters a scene made in code, which is found before one in content. An empty function removes it. For tests and
    /// tools.
    static void Register(const std::string& name, std::function<std::vector<Ref<Node>>()> build);

private:
    friend class Frame;

    static void Advance(); // replaces the scene when the next one is ready
    static void Close();   // destroys all nodes, also the kept ones
};

} // namespace engine
