/*
 * Offers ZoStelletUtil to scripts as "ZoEngine.ZoStelletUtil". The constant at the end passes
 * Describe to the script layer, and Describe binds the names to the C++ functions, mostly by
 * address.
 */
#include "foundation/nodes/zostelletutil.h"
#include "engine/rendering/renderers/renderer.h"
#include "script/class.h"
#include "world/geometry/aabb.h"

namespace
{

using Util = ZoStelletUtil;
using engine::Node;
using engine::Object;

void Describe(script::Members<Util>& c)
{
    c.Operation("GetStelletRenderer", &Util::GetStelletRenderer);
    c.Operation("CloneMaterials", &Util::CloneMaterials);
    c.Operation("GetStelletAABB", &Util::GetStelletAABB);
    c.Operation("GetStelletBounds", &Util::GetStelletBounds);
    c.Operation("GetStelletByName", &Util::GetStelletByName);
    c.Operation("GetStelletTransform", &Util::GetStelletTransform);
    c.Operation("GetBindPoint", &Util::GetBindPoint);
    // A function pointer does not carry the default arguments of its declaration, so `force =
    // false` has to be repeated here. Keep both in step.
    c.Operation("SetLayer", &Util::SetLayer, script::Default(false));
    c.Operation("impStelletlayer", &Util::impStelletlayer);
    // Instantiate also exists as a template for Ref; the lambda settles on the version that takes
    // a plain Object pointer.
    c.Operation("Instantiate", [](Object* object) { return Util::Instantiate(object); });
    // The empty list selects the version without parameters. The three entries share one script
    // name and differ in their arguments.
    c.Operation("NewStellet", script::pick<>(&Util::NewStellet));
    c.Operation("NewStellet", script::pick<const std::string&>(&Util::NewStellet));
    c.Operation("NewStellet",
                script::pick<const std::string&, const std::vector<const engine::Type*>&>(&Util::NewStellet));
    c.Operation("Destroy", &Util::Destroy, script::Default(false));
    c.Operation("DontDestroyOnLoad", &Util::DontDestroyOnLoad);
    c.Operation("GetDontDestroyOnLoadStellets", &Util::GetDontDestroyOnLoadStellets);
    c.Operation("FindRootStellet", &Util::FindRootStellet);
    c.Operation("FindChildByPath", &Util::FindChildByPath);
}
const script::Class<Util> offeredUtil("ZoEngine.ZoStelletUtil", Describe);

} // namespace
