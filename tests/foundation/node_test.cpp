/*
 * Checks the helpers that search, move, measure and destroy nodes. The tests share a small tree
 * with two nodes called Button, which shows which one a search by name prefers. Destruction is
 * deferred: a node passed to the helpers still exists until engine::Frame::Run ends the frame, so
 * the tests look at it both before and after.
 */
#include "engine/core/frame.h"
#include "engine/rendering/renderers/renderer.h"
#include "foundation/nodes/zodraxtools.h"
#include "recordedlog.h"
#include "world/geometry/aabb.h"

using engine::Node;
using engine::Ref;
using engine::vec3;

namespace
{

// An empty component that the tests can add and look for.
struct Limb : engine::Component
{
};

Ref<Node> Child(Node* parent, const char* name)
{
    Ref<Node> node = Node::New(name);
    node->Parent(parent);
    return node;
}

/// Root / (Panel / Button, Other / Button)
class Nodes : public testing::Test
{
protected:
    // The initialisers run in order of declaration, so a parent has to stand before its children.
    Ref<Node> root = Node::New("Root"), panel = Child(root, "Panel"), button = Child(panel, "Button"),
              other = Child(root, "Other"), second = Child(other, "Button");

    // Paths are searched without a starting node, so a tree left behind could be found by the next
    // test.
    void TearDown() override { engine::DestroyNow(root); }
};

TEST_F(Nodes, AreFoundByNameAndPath)
{
    EXPECT_EQ(ZoStelletUtil::FindChildByPath("Root/Other/Button"), second);
    EXPECT_EQ(ZoStelletUtil::FindChildByPath("Root"), root);
    // A path has to begin at a top-level node, and an empty part anywhere makes it fail.
    for (const char* path : {"", "Root/", "Root//Button", "Panel/Button"})
        EXPECT_EQ(ZoStelletUtil::FindChildByPath(path), nullptr) << path;

    EXPECT_EQ(ZoStelletUtil::GetStelletByName(root, "Button"), button);
    // A bind point falls back to the node itself when the name is empty or unknown;
    // GetStelletTransform gives null instead.
    for (const char* name : {"", "Default", "unknown"})
        EXPECT_EQ(ZoStelletUtil::GetBindPoint(panel, name), &panel->GetTransform()) << name;
    EXPECT_EQ(ZoStelletUtil::GetStelletTransform(panel, "unknown"), nullptr);
    EXPECT_EQ(ZoStelletUtil::GetBindPoint(nullptr, ""), nullptr);
}

TEST_F(Nodes, OfEffectsKeepTheirLayer)
{
    other->Layer(9);
    ZoStelletUtil::SetLayer(root, 5);
    // Layers run from 0 to 31, so 32 is ignored and 5 remains.
    ZoStelletUtil::SetLayer(root, 32);
    EXPECT_EQ(root->Layer(), 5);
    // The node on layer 9 is skipped, but the walk goes on below it and reaches its child.
    // ZoDraxTools::SetLayer makes no such exception.
    EXPECT_EQ(other->Layer(), 9);
    EXPECT_EQ(second->Layer(), 5);
    ZoDraxTools::SetLayer(root, 6);
    EXPECT_EQ(other->Layer(), 6);
}

TEST_F(Nodes, AreKeptAndDestroyedAtTheEndOfTheFrame)
{
    const Ref<Node> kept = ZoStelletUtil::NewStellet("kept", {&engine::TypeOf<Limb>()});
    EXPECT_TRUE(kept->Get<Limb>());
    ZoStelletUtil::DontDestroyOnLoad(kept);
    // Holds only while no other test leaves a kept node alive.
    EXPECT_EQ(ZoStelletUtil::GetDontDestroyOnLoadStellets(), std::vector<Node*>{kept});
    ZoStelletUtil::Destroy(kept);
    // The reference turns false by itself once the node is destroyed, which is not until the frame
    // has run.
    EXPECT_TRUE(kept);
    engine::Frame::Run(0.1);
    EXPECT_FALSE(kept);
}

TEST_F(Nodes, GiveTheirComponents)
{
    Limb* own = ZoDraxTools::GetOrAddComponent<Limb>(panel);
    EXPECT_EQ(ZoDraxTools::GetOrAddComponent<Limb>(panel), own);
    // With these arguments the component of the node itself is left out, whereas the search for a
    // single component finds it.
    EXPECT_TRUE(ZoDraxTools::GetComponentsInChildren<Limb>(panel, true, false).empty());
    EXPECT_EQ(ZoDraxTools::GetComponentInChildren<Limb>(panel), own);
    EXPECT_EQ(ZoDraxTools::FindInParents<Limb>(panel, false, false), nullptr);
    EXPECT_EQ(ZoDraxTools::FindInParents<Limb>(button, false, false), own);

    // An inactive ancestor is enough to hide the component of panel, unless inactive nodes are
    // asked for.
    root->Activate(false);
    EXPECT_EQ(ZoDraxTools::GetComponent<Limb>(panel), nullptr);
    EXPECT_EQ(ZoDraxTools::GetComponent<Limb>(panel, true), own);
    root->Activate(true);

    // The first call finds no component and adds an enabled one; the second switches it off.
    ZoDraxTools::ToggleEnableBehaviour<Limb>(other);
    EXPECT_TRUE(other->Get<Limb>()->IsEnabled());
    ZoDraxTools::ToggleEnableBehaviour<Limb>(other);
    EXPECT_FALSE(other->Get<Limb>()->IsEnabled());
}

TEST_F(Nodes, GiveTheComponentOfANamedChild)
{
    const RecordedLog log;
    Limb* deep = button->Add<Limb>();
    const auto find = [&](Node* node, const char* name)
    { return ZoDraxTools::GetComponentInChildrenByName<Limb>(node, name, true, true); };
    EXPECT_EQ(find(root, "Panel/Button"), deep);
    EXPECT_EQ(find(root, "Button"), deep);
    EXPECT_EQ(log.Lines().size(), 0u);
    // The last child of root, yet it is found before the Button below Panel, so closer levels are
    // searched first. The search stops at the first match by name: it has no Limb, and the deeper
    // one that has is not tried.
    const Ref<Node> nearer = Child(root, "Button");
    EXPECT_EQ(find(root, "Button"), nullptr);
    EXPECT_EQ(log.Count("UI: Button does not have the component!"), 1);
    EXPECT_EQ(find(root, "x"), nullptr);
    EXPECT_EQ(log.Count("UI: Root does not have the element called x !"), 1);
}

TEST_F(Nodes, HangUnderAnotherWithAnIdentityPose)
{
    panel->GetTransform().LocalPosition({1, 2, 3});
    panel->Layer(7);
    button->GetTransform().LocalScale(vec3(3));
    // False although pose and layer are set, since button already hangs under panel.
    EXPECT_FALSE(ZoDraxTools::SetChildIdentity(panel, button));
    EXPECT_EQ(button->GetTransform().LocalScale(), vec3(1));
    EXPECT_EQ(button->Layer(), 7);
    // Without a parent the node moves to the top level, and its pose is reset there as well.
    EXPECT_TRUE(ZoDraxTools::SetChildIdentity(nullptr, button));
    EXPECT_EQ(button->GetTransform().Position(), vec3(0));
    EXPECT_FALSE(ZoDraxTools::SetChildIdentity(panel, nullptr));

    const Ref<Node> copy = ZoDraxTools::CreateChild(panel, other, false);
    EXPECT_EQ(copy->Parent(), panel);
    EXPECT_TRUE(copy->Find("Button"));
    EXPECT_FALSE(ZoDraxTools::CreateChild(panel, nullptr));
    EXPECT_TRUE(ZoDraxTools::IsChild(&panel->GetTransform(), &copy->GetTransform()));
    EXPECT_FALSE(ZoDraxTools::IsChild(&copy->GetTransform(), &panel->GetTransform()));
    // It was taken out of the tree above, so TearDown would not reach it through root.
    engine::DestroyNow(button);
}

TEST_F(Nodes, AreMeasuredByTheirRenderers)
{
    const Ref<Node> flat = engine::NewPlane(), cube = engine::NewCube(), effect = engine::NewCube();
    for (const Ref<Node>& node : {flat, cube, effect})
        node->Parent(panel, false);
    root->GetTransform().Position({10, 0, 0});
    effect->Layer(8);
    effect->Activate(false);
    // Of the three nodes the inactive one on layer 8 is left out.
    EXPECT_EQ(ZoStelletUtil::GetStelletRenderer(root).size(), 2u);

    effect->GetTransform().LocalPosition({5, 0, 0});
    // Measured relative to panel: the 10 of root does not appear. The node left out above does
    // count here, and its place at 5 plus half a side gives 5.5.
    EXPECT_TRUE(engine::Near(ZoStelletUtil::GetStelletBounds(panel).Minimum(), vec3(-0.5f)));
    EXPECT_TRUE(engine::Near(ZoStelletUtil::GetStelletBounds(panel).Maximum(), vec3(5.5f, 0.5f, 0.5f)));
    // By this turn the lower corner ends up above the upper one along one axis, so minimum and
    // maximum have to be sorted again.
    cube->GetTransform().LocalEuler({0, 135, 0}); // the corners change sides
    AABB box;
    ZoStelletUtil::GetStelletAABB(cube, box);
    EXPECT_TRUE(engine::Near(box.Maxs(), vec3(1, 0.5f, 1)));
    EXPECT_TRUE(engine::Near(box.Mins(), vec3(-1, -0.5f, -1)));

    const RecordedLog log;
    cube->Get<engine::Renderer>()->SharedMaterials({nullptr, effect->Get<engine::Renderer>()->SharedMaterial()});
    const auto copies = ZoStelletUtil::CloneMaterials(cube);
    // The empty slot is logged and skipped, so only the second material gives a copy.
    ASSERT_EQ(copies.size(), 1u);
    EXPECT_NE(copies[0], effect->Get<engine::Renderer>()->SharedMaterial());
    EXPECT_EQ(log.Count("is null (stellet name: " + cube->Name() + ")"), 1);
}

TEST_F(Nodes, LoseAllChildrenAtOnce)
{
    // The children are detached and deactivated at once, but exist until the end of the frame.
    ZoDraxTools::DestroyAllChildren(root);
    EXPECT_EQ(root->ChildCount(), 0);
    EXPECT_TRUE(panel);
    EXPECT_FALSE(panel->IsActive());
    engine::Frame::Run(0.1);
    EXPECT_FALSE(panel);
}

} // namespace
