/*
 * Runs script code against collision types: one test changes the box inside a sweep through a
 * script reference, the other replaces a method of the tree by a script function.
 */
#include "script/fixture.h"

#include "script/hotfix.h"
#include "shapes.h"
#include "world/collision/brushtraceinfo.h"
#include "world/collision/qbrush.h"
#include "world/collision/zocollisiontree.h"

namespace
{

using WorldScripts = ScriptTest;

// The sweep ends at x 1, and Extend(5) makes that 6. The box has to outlive the script's hold on
// info, while the copy stays at 6.
TEST_F(WorldScripts, ChangeTheOwnBoxOfASweep)
{
    state.Run(R"(
        local info = BrushTraceInfo()
        info:Init(vec3(0, 0, 0), vec3(1, 0, 0), vec3(0, 0, 0), 0, true)
        local box = info.Bound
        box:Extend(5)
        assert(info.Bound.Maxs.x == 6 and not isnull(box))
        local copy = AABB(box)
        info = nil
        collectgarbage()
        box:Extend(1)
        assert(box.Maxs.x == 7 and copy.Maxs.x == 6)
    )");
}

TEST_F(WorldScripts, MayKeepATreeFromSplitting)
{
    ZoCollisionTree::Brushes row;
    for (float x = 0; x < 400; x += 10)
    {
        const auto hull = shapes::BoxHull({x, 0, x}, {x + 1, 1, x + 1});
        QBrush builder;
        builder.AddBrushBevels(*hull);
        builder.Export(*row.emplace_back(engine::Make<CDBrush>()));
    }
    // Has to be set before the tree is built, since building asks it.
    script::HotFix::Set("ZoCollisionTree.Split", 3, Give<script::Function>("function() isAsked = true end"));
    EXPECT_TRUE(ZoCollisionTree(row).PointInBrush({200.5f, 0.5f, 200.5f}, 0));
    EXPECT_TRUE(Give<bool>("isAsked"));
}

} // namespace
