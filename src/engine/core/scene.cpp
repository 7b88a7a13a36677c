/*
 * Queues the scenes that are asked for and swaps them in one at a time. Load takes the content
 * from a registered function or else from `source` and appends a wish. Advance looks at the front
 * wish alone, so scenes come in the order of asking even if a later one is ready first.
 */
#include "engine/core/scene.h"

#include "engine/core/broadcast.h"
#include "engine/core/console.h"
#include "engine/core/time.h"

#include <algorithm>
#include <deque>
#include <map>

namespace engine
{

namespace
{

class CodedScene : public SceneContent
{
public:
    explicit CodedScene(std::function<std::vector<Ref<Node>>()> build) : mBuild(std::move(build)) {}
    bool IsDone() const override { return true; }
    bool Failed() override { return false; }
    std::vector<Ref<Node>> Build() override { return mBuild(); }

private:
    std::function<std::vector<Ref<Node>>()> mBuild;
};

struct Wish
{
    std::string name;
    Ref<SceneContent> content;
};

struct SceneState
{
    Ref<Scene> active = Make<Scene>("");
    Ref<Scene> kept = Make<Scene>("Kept");
    std::deque<Wish> wishes;
    std::map<std::string, std::function<std::vector<Ref<Node>>()>, std::less<>> coded;
};

SceneState& TheScenes()
{
    // Never deleted, so the nodes in it are not destroyed among other static objects when the
    // program exits.
    static SceneState* state = new SceneState;
    return *state;
}

/// Destroys all nodes, and those that dying ones create, unless they never stop: then a few are left.
void Empty(std::initializer_list<Scene*> scenes)
{
    // The loop below goes over a copy of the roots, since destroying a node may change the list.
    const auto isEmpty = [](const Scene* scene) { return scene->Roots().empty(); };
    for (int round = 0; round < 8 && !std::all_of(scenes.begin(), scenes.end(), isEmpty); ++round)
        for (const Scene* scene : scenes)
            for (const Ref<Node>& root : std::vector(scene->Roots()))
                DestroyNow(root);
}

} // namespace

Scene& Scenes::Active()
{
    return *TheScenes().active;
}

std::vector<Scene*> Scenes::Loaded()
{
    return {TheScenes().active};
}

Scene& Scenes::Kept()
{
    return *TheScenes().kept;
}

void Scenes::Load(std::string_view path)
{
    // "Levels/Cave" gives "Cave". Without a slash rfind gives npos, and npos + 1 wraps to 0, which
    // keeps the whole path.
    std::string name(path.substr(path.rfind('/') + 1));
    Ref<SceneContent> content;
    if (const auto coded = TheScenes().coded.find(name); coded != TheScenes().coded.end())
        content = Make<CodedScene>(coded->second);
    else
        content = source(name);

    if (content)
        return TheScenes().wishes.push_back({std::move(name), std::move(content)});
    Console::Error("unknown scene " + std::string(path));
    failed.Raise(name);
}

bool Scenes::IsLoading(std::string_view name)
{
    return std::ranges::count(TheScenes().wishes, name, &Wish::name) > 0;
}

void Scenes::Register(const std::string& name, std::function<std::vector<Ref<Node>>()> build)
{
    if (build)
        TheScenes().coded[name] = std::move(build);
    else
        TheScenes().coded.erase(name);
}

void Scenes::Advance()
{
    SceneState& state = TheScenes();
    if (state.wishes.empty() || !state.wishes.front().content->IsDone())
        return;
    // Taken off the queue before any callback runs, so IsLoading no longer counts it there and a
    // new Load lines up behind the rest.
    const Wish wish = std::move(state.wishes.front());
    state.wishes.pop_front();
    // A failed scene leaves the active one in place.
    if (wish.content->Failed())
        return failed.Raise(wish.name);

    Empty({state.active});
    const Ref<Scene> old = std::exchange(state.active, Make<Scene>(wish.name)), scene = state.active;
    // Roots that outlasted the rounds of Empty go on in the new scene.
    for (const Ref<Node>& root : std::vector(old->mRoots))
        root->MoveTo(scene);

    std::vector<Ref<Node>> roots;
    // If Build throws, `roots` stays empty: the new scene is active without built nodes, and
    // `loaded` is still raised.
    try
    {
        roots = wish.content->Build();
    }
    catch (...)
    {
        ReportException();
    }
    for (const Ref<Node>& root : roots)
        root->MoveTo(scene);
    // A second loop, so that the scene has all its roots before the first one settles.
    for (const Ref<Node>& root : roots)
        root->Settle();
    // Set before the callbacks, for which SinceSceneLoad then gives 0.
    Time::sSceneStart = Time::sGame;

    loaded.Raise(*scene, Mode::Single);
    Broadcast(&ComponentCalls::sceneLoaded, *scene);
}

void Scenes::Close()
{
    SceneState& state = TheScenes();
    Empty({state.active, state.kept});
    // Cleared after the nodes are gone, which also drops scenes that dying nodes asked for.
    state.wishes.clear();
    state.active->mName.clear();
}

} // namespace engine
