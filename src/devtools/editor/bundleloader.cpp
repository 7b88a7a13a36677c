/*
 * Opens a test bundle at the start, makes a node from the sequence prefab in it and holds on to
 * both. The keys then remove the node or unload unused assets, while the bundle itself stays
 * referenced until Dead.
 */
#include "devtools/editor/bundleloader.h"

#include "engine/assets/assets.h"
#include "engine/core/console.h"
#include "engine/input/input.h"
#include "foundation/nodes/zostelletutil.h"
#include "resources/zowwwutil.h"
#include "script/hook.h"

namespace
{

const auto bundleLoaderType = engine::Register<BundleLoader>("BundleLoader").Base<engine::Component>();

} // namespace

void BundleLoader::First()
{
    HOOK_VOID(this);
    const std::string path = ZoWWWUtil::GetBundleFilePathForLoadFromFile("effecttest.bundle", true, false);
    mBundle = engine::Bundle::Open(path);
    if (!mBundle)
        return engine::Console::Error("load bundle error " + path);
    const auto sequence = mBundle->Load("Assets/Resources/ReelixData/brevalonquist3/Sequence/Sequence.prefab");
    sobj = engine::Cast<engine::Node>(ZoStelletUtil::Instantiate(sequence));
}

void BundleLoader::EachFrame()
{
    HOOK_VOID(this);
    // The exchange clears sobj as the node is handed over, so a second press does not pass the
    // destroyed node again.
    if (engine::Input::KeyWentDown(engine::Key('r')))
        ZoStelletUtil::Destroy(std::exchange(sobj, nullptr));
    if (engine::Input::KeyWentDown(engine::Key('t')))
        engine::Assets::UnloadUnused();
}

void BundleLoader::Dead()
{
    mBundle = nullptr;
    Component::Dead();
}
