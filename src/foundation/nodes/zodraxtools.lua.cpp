/*
 * Offers the static functions of ZoDraxTools to scripts as the class "ZoDraxTools". The constant
 * at the end is built during static initialisation and hands Describe to the script layer.
 * Describe pairs each script name with a function, and with a default for the last argument where
 * there is one.
 */
#include "foundation/nodes/zodraxtools.h"
#include "script/class.h"

namespace
{

using Tools = ZoDraxTools;
using engine::Node;

void Describe(script::Members<Tools>& c)
{
    // Two entries share this script name. Each lambda fixes its parameter types, so the call
    // inside resolves to one C++ overload.
    c.Operation("GetOrAddComponent",
                [](Node* node, const engine::Type* type) { return Tools::GetOrAddComponent(node, type); });
    c.Operation("GetOrAddComponent",
                [](Node* node, const std::string& typeName) { return Tools::GetOrAddComponent(node, typeName); });
    c.Operation("DestroyAllChildren", &Tools::DestroyAllChildren, script::Default(false));
    c.Operation("CreateChild", &Tools::CreateChild, script::Default(true));
    c.Operation("SetChildIdentity", &Tools::SetChildIdentity, script::Default(true));
    /// Copies an object. The copy of a node stands at the root of the active scene.
    c.Operation("Instantiate", [](engine::Object* object) { return ZoStelletUtil::Instantiate(object); });
    // An overloaded function has no single address, so pick selects the version by its parameter
    // list.
    c.Operation("NewStellet", script::pick<const std::string&>(&Tools::NewStellet), script::Default(std::string()));
    c.Operation("NewStellet",
                script::pick<const std::string&, const std::vector<const engine::Type*>&>(&Tools::NewStellet));
    c.Operation("Destroy", &Tools::Destroy, script::Default(false));
    c.Operation("IsChild", &Tools::IsChild);
    c.Operation("SetLayer", &Tools::SetLayer);
}
const script::Class<Tools> offeredTools("ZoDraxTools", Describe);

} // namespace
