/*
 * Saves collision records, loads them again and compares the two, in binary form and as editor
 * text. A record is stored either as hulls, from which loading builds the brushes anew, or as
 * brushes alone. Damaged input must either be refused, leaving the record empty, or give a record
 * that can be traced. The fixture builds one box and one hull without faces and calls Transform,
 * which turns hulls into brushes.
 */
#include "shapes.h"
#include "world/collision/brushtraceinfo.h"
#include "world/collision/zocollide.h"
#include "world/collision/zoconvexsavetool.h"

#include "engine/core/file.h"
#include "foundation/files/zoedittextfile.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>

using engine::vec3;
using namespace shapes;

namespace
{

class CollideRecord : public testing::Test
{
protected:
    CollideRecord()
    {
        collide->ID = 7;
        collide->Info->EntityID = -1;
        collide->Info->ObjectID = 9;
        collide->Info->IsDynamic = true;
        collide->AddConvexHullData(BoxHull({-1, -2, -3}, {1, 2, 3}));
        collide->AddConvexHullData(engine::Make<ConvexData>()); // without faces: not stored
        collide->Transform();
    }

    ~CollideRecord() { std::filesystem::remove(path); }

    // Goes through the real file, so writing is tested too. The bytes are copied out before the
    // string they came from ends.
    std::vector<std::byte> Saved(COLLIDE_DATA_FLAG form)
    {
        collide->DataFlag = form;
        EXPECT_TRUE(ZoConvexSaveTool::SaveCollide(collide, path));
        const std::string content = engine::File::ReadAll(path);
        const auto bytes = std::as_bytes(std::span(content));
        return {bytes.begin(), bytes.end()};
    }

    // Named after the running test, so that tests running side by side don't overwrite each
    // other's file.
    const std::string path =
        testing::TempDir() + testing::UnitTest::GetInstance()->current_test_info()->name() + ".cov.bytes";
    engine::Ref<ZoCollide> collide = engine::Make<ZoCollide>();
    engine::Ref<ZoCollide> loaded = engine::Make<ZoCollide>();
};

TEST_F(CollideRecord, KeepsItsHulls)
{
    const std::vector<std::byte> bytes = Saved(COLLIDE_DATA_FLAG::LOAD_CHF);
    // Header 8, id 4, info 9, count 4; hull: flags, 8 vertices, 6 faces with 4 elements.
    EXPECT_EQ(bytes.size(), 25u + 4 + 4 + 8 * 12 + 4 + 6 * (20 + 4 * 20));
    ASSERT_TRUE(ZoConvexSaveTool::LoadCollide(bytes, loaded));
    EXPECT_EQ(loaded->ID, 7u);
    EXPECT_EQ(loaded->Info->EntityID, -1);
    EXPECT_TRUE(loaded->Info->IsDynamic);
    EXPECT_EQ(loaded->GetConvexHullDataNum(), 1);
    // Loading has already built the brush; no Transform is called here.
    ASSERT_EQ(loaded->GetCDBrushNum(), 1);
    EXPECT_EQ(loaded->GetCDBrush(0)->LstSides.size(), 6u);
    EXPECT_EQ(loaded->GetConvexData(0)->Vertices(), collide->GetConvexData(0)->Vertices());
}

TEST_F(CollideRecord, KeepsItsBrushesWithoutHulls)
{
    ASSERT_TRUE(ZoConvexSaveTool::LoadCollide(Saved(COLLIDE_DATA_FLAG::LOAD_CBD), loaded));
    EXPECT_EQ(loaded->GetConvexHullDataNum(), 0);
    // The record to be saved now has brushes only, which shows that this form doesn't need the
    // hulls.
    collide = loaded; // and again
    // Saved writes the record held by collide, so replacing loaded in the same call does no harm
    // in either order of evaluation.
    ASSERT_TRUE(ZoConvexSaveTool::LoadCollide(Saved(COLLIDE_DATA_FLAG::LOAD_CBD), loaded = engine::Make<ZoCollide>()));
    ASSERT_EQ(loaded->GetCDBrushNum(), 1);

    // Doubling makes the half sizes 2, 4 and 6, and the quarter turn about y swaps x and z. The
    // box then spans x from 4 to 16 and z from -2 to 2, so 15 and 1.9 are inside while 17 and 2.1
    // are outside.
    loaded->Transform(engine::Matrix({10, 0, 0}, engine::FromEuler({0, 90, 0}), vec3(2)));
    const engine::Ref<CDBrush> brush = loaded->GetCDBrush(0);
    EXPECT_TRUE(brush->PointInBrush({15, 0, 1.9f}, 0));
    EXPECT_FALSE(brush->PointInBrush({15, 0, 2.1f}, 0));
    EXPECT_FALSE(brush->PointInBrush({17, 0, 0}, 0));
}

TEST_F(CollideRecord, IsRefusedWhenDamaged)
{
    Dice dice(3);
    for (COLLIDE_DATA_FLAG form : {COLLIDE_DATA_FLAG::LOAD_CHF, COLLIDE_DATA_FLAG::LOAD_CBD})
    {
        const std::vector<std::byte> whole = Saved(form);
        for (std::size_t size = 0; size < whole.size(); size += 7)
        {
            // A record cut off anywhere has to be refused, and nothing read so far may stay in it.
            EXPECT_FALSE(ZoConvexSaveTool::LoadCollide(std::span(whole).first(size), loaded)) << size;
            EXPECT_EQ(loaded->GetCDBrushNum() + loaded->GetConvexHullDataNum(), 0);
        }
        for (int i = 0; i < 2000; ++i)
        {
            std::vector<std::byte> damaged = whole;
            // Starts at byte 8 to leave the header whole; otherwise many of these records would be
            // refused before their contents were read.
            for (int byte = 0; byte < 3; ++byte)
                damaged[static_cast<std::size_t>(dice.Number(8, static_cast<float>(whole.size())))] =
                    static_cast<std::byte>(dice.Number(0, 256));
            // Some changes only move a number and still load. Then the traces merely have to come
            // to an end, so their results aren't checked.
            if (ZoConvexSaveTool::LoadCollide(damaged, loaded))
            {
                const ZoCollisionTree tree(loaded->LstBrush());
                BrushTraceInfo sweep;
                sweep.Init({0, 9, 0}, {0, -9, 0}, vec3(1), 0, i % 2);
                tree.BrushTrace(sweep);
                tree.PointInBrush(vec3(0), 1);
            }
            else
                EXPECT_EQ(loaded->GetCDBrushNum() + loaded->GetConvexHullDataNum(), 0);
        }
    }
    const auto odd = engine::Make<ConvexData>(); // its face looks along three axes at once
    odd->AddVertex(vec3(0));
    odd->AddVertex(vec3(1));
    odd->AddFace(HalfSpace(vec3(-1), 0), std::array{0, 1});
    loaded->AddConvexHullData(odd);
    loaded->Transform();

    std::vector<std::byte> negative = Saved(COLLIDE_DATA_FLAG::LOAD_CHF);
    // Byte 21 follows the header of 8, the id of 4 and the info of 9, so this turns the hull count
    // into -1.
    std::ranges::fill(std::span(negative).subspan(21, 4), std::byte{0xff});
    EXPECT_FALSE(ZoConvexSaveTool::LoadCollide(negative, loaded));
}

TEST_F(CollideRecord, HasAFileOfItsOwn)
{
    EXPECT_TRUE(ZoConvexSaveTool::SaveCollide(collide, path));
    EXPECT_TRUE(ZoConvexSaveTool::LoadCollide(path, loaded));
    EXPECT_EQ(loaded->GetCDBrushNum(), 1);
    std::filesystem::remove(path);
    EXPECT_FALSE(ZoConvexSaveTool::LoadCollide(path, loaded));
    EXPECT_FALSE(ZoConvexSaveTool::SaveCollide(collide, testing::TempDir() + "missing/folder/a"));
}

TEST_F(CollideRecord, KeepsAHullAsTextForEditors)
{
    // The buffer starts as zeros, so the text read from it below ends where the writer stopped.
    std::vector<std::byte> bytes(8192);
    const engine::Ref<ConvexData> hull = collide->GetConvexData(0), copy = engine::Make<ConvexData>();
    hull->Flags(12);
    ZoEditTextFile file;
    file.OpenWriter(bytes);
    ASSERT_TRUE(hull->EditSave(&file));
    file.Close();
    const std::string text(reinterpret_cast<const char*>(bytes.data()));
    EXPECT_NE(text.find("=========Convex_Data_Start=========: \"\"\nConvexFlag: 12\nVertexNum: 8\n"
                        "Vertex: (-1, 2, 3)\n"),
              std::string::npos)
        << text;

    file.OpenRead(std::as_bytes(std::span(text)));
    ASSERT_TRUE(copy->EditLoad(&file));
    EXPECT_EQ(copy->Flags(), 12u);
    EXPECT_EQ(copy->Vertices(), hull->Vertices());
    EXPECT_EQ(copy->GetFace(5).GetEdgeHalfSpace(3).Normal(), hull->GetFace(5).GetEdgeHalfSpace(3).Normal());

    // Loads the text with one line exchanged. The file is still open from the read before, so it
    // is closed first, and loading ends before the damaged string does.
    const auto loads = [&](const char* line, const char* instead)
    {
        const std::string damaged = engine::Replace(text, line, instead);
        file.Close();
        file.OpenRead(std::as_bytes(std::span(damaged)));
        return copy->EditLoad(&file);
    };
    EXPECT_TRUE(loads("Vertex: (-1, 2, 3)\n", "")); // the last one reads as zero
    EXPECT_EQ(copy->GetVertex(7), vec3(0));
    EXPECT_EQ(copy->GetFaceNum(), 6);
    // A count this large must be refused before memory is set aside for it.
    EXPECT_FALSE(loads("VertexNum: 8", "VertexNum: 2000000000"));
    // Eight vertices have the indices 0 to 7, so 8 points past the end.
    EXPECT_FALSE(loads("FaceEleVid: 7", "FaceEleVid: 8"));
    // A refused text leaves no half-loaded hull behind.
    EXPECT_TRUE(copy->IsEmpty());
}

} // namespace
