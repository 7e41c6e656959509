#include "Util/UIUtil.h"

#include "QuadMesh.h"
#include "QvSrv/Selection/Part/TSBodyNodeSelection.h"
#include "Windows/Input.h"
#include "Windows/Message.h"
#include "tqu/Database.h"

namespace {

// 8 9 10 11    12
// 4 5 6  7
// 0 1 2  3
class FreeformPicks : public testing::Test
{
protected:
    using Set = SmartPtr<ZOxSelectionSet>;

    FreeformPicks()
    {
        QuadMesh mesh;
        mesh.Add(3, 4);
        mesh.Add(1, 1);
        node = TQuNew<VOxTSBodyDLNode>(database.TransientSegment(), mesh.Make());
    }

    template <class Selection> SmartPtr<VOxSelection> Make(const typename Selection::Entity& entity)
    {
        return MakeCounted<Selection>(node, entity, VOxScenePath(TQuRef<VOxSceneNode>(node)));
    }
    SmartPtr<VOxSelection> Face(uint32_t i) { return Make<QVxTSFaceSelection>({node->GetBody(), i}); }
    SmartPtr<VOxSelection> Vertex(uint32_t i) { return Make<QVxTSVertexSelection>({node->GetBody(), i}); }
    SmartPtr<VOxSelection> Edge(uint32_t a, uint32_t b)
    {
        return Make<QVxTSEdgeSelection>(EdgeBetween(node->GetBody(), a, b));
    }
    static Set MakeSet(std::initializer_list<SmartPtr<VOxSelection>> selections)
    {
        const auto set = MakeCounted<ZOxSelectionSet>();
        for (const auto& selection : selections)
            set->Add(selection);
        return set;
    }
    static bool AreEqual(const Set& a, const Set& b)
    {
        return a->GetCount() == b->GetCount() && (a->IsEmpty() || a->Contains(b));
    }

    TQuDatabase database;
    TQuRef<VOxTSBodyDLNode> node;
};

TEST_F(FreeformPicks, TakeAllFacesOfALump)
{
    EXPECT_EQ(QVxUIUtil::GetTSplineFaces(*MakeSet({}), Face(5))->GetCount(), 12u);
    EXPECT_TRUE(AreEqual(QVxUIUtil::GetTSplineFaces(*MakeSet({}), Face(12)), MakeSet({Face(12)})));
    EXPECT_EQ(QVxUIUtil::GetTSplineFaces(*MakeSet({Face(12), Face(0)}), nullptr)->GetCount(), 13u);
}

TEST_F(FreeformPicks, ExtendWithShift)
{
    Input::KeyDown(VK_SHIFT);
    PumpMessages();
    const struct
    {
        Set selected;
        SmartPtr<VOxSelection> picked;
        Set result;
    } faces[] = {
        {MakeSet({Face(6), Face(3)}), Face(5), MakeSet({Face(4), Face(5), Face(6), Face(7)})}, // on from a neighbour
        {MakeSet({Face(3), Face(8)}), Face(0), MakeSet({Face(0), Face(1), Face(2), Face(3), Face(4), Face(8)})},
        {MakeSet({Face(10)}), Face(0), MakeSet({})}, // no line
        {MakeSet({Face(12)}), Face(0), MakeSet({})}, // another lump
        {MakeSet({}), Face(0), MakeSet({})},
    };
    for (const auto& [selected, picked, result] : faces)
        EXPECT_TRUE(AreEqual(QVxUIUtil::GetTSplineFaces(*selected, picked), result)) << &selected - &faces[0].selected;

    EXPECT_TRUE(AreEqual(QVxUIUtil::GetTSplineVertices(*MakeSet({Vertex(7)}), Vertex(5)),
                         MakeSet({Vertex(5), Vertex(6), Vertex(7)})));
    Input::KeyUp(VK_SHIFT);
    PumpMessages();
    EXPECT_TRUE(QVxUIUtil::GetTSplineVertices(*MakeSet({Vertex(7)}), Vertex(5))->IsEmpty());
}

TEST_F(FreeformPicks, FollowEdges)
{
    const Set row = MakeSet({Edge(5, 6), Edge(6, 7), Edge(7, 8), Edge(8, 9)});
    EXPECT_TRUE(AreEqual(QVxUIUtil::GetTSplineLoop(*MakeSet({Edge(6, 7)}), Edge(0, 1)), row))
        << "of the selected edges";
    Input::KeyDown(VK_CONTROL);
    PumpMessages();
    EXPECT_TRUE(AreEqual(QVxUIUtil::GetTSplineLoop(*MakeSet({Edge(0, 1)}), Edge(6, 7)), row));
    EXPECT_TRUE(AreEqual(QVxUIUtil::GetTSplineLoop(*MakeSet({Edge(5, 6), Edge(0, 1)}), Edge(7, 8)),
                         MakeSet({Edge(5, 6), Edge(6, 7), Edge(7, 8)})));
}

TEST_F(FreeformPicks, MakeNothingOnABodyThatIsGone)
{
    const SmartPtr<VOxSelection> face = Face(5);
    TQuRefDeleteTarget(node);
    EXPECT_TRUE(AreEqual(QVxUIUtil::GetTSplineFaces(*MakeSet({face}), nullptr), MakeSet({face})));
}

} // namespace
