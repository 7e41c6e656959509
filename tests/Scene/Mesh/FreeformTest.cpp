/*
 * Checks how a freeform body is picked, with and without a spatial index, and how the mirror
 * images of selected parts are highlighted. The fixture puts a small symmetric sheet into the
 * scene and looks at it from above. The tests add filters, pick at a place and compare the names
 * of what was found, in order. Filters add up until they are cleared. The last test picks nothing;
 * it builds its selections by hand and leaves it to an observer to work out their mirror images.
 */
#include "MFC/String.h"
#include "PartScene.h"
#include "QuadMesh.h"
#include "Scene/Mesh/SelectionSetObserver.h"
#include "Scene/Mesh/TSBodyNode.h"
#include "Scene/Mesh/TSFilter.h"
#include "VOData/OccurrenceTree.h"

using testing::ElementsAre;

namespace {

// 4 5 6 7    a sheet of quads of length 1, seen from above, whose left half mirrors the right one
// 0 1 2 3
class Freeform : public PartScene
{
protected:
    Freeform()
    {
        root->AddChild(node);
        LookAlong({0, 0, -1}, {0, 1, 0});
    }

    static KOxBODY MakeSheet()
    {
        QuadMesh mesh;
        mesh.Add(2, 4);
        // Rows have five points, so i % 5 gives x = 0 to 4. Point 7 gets x = 2 and lies on the
        // mirror plane.
        for (size_t i = 0; i < mesh.points.size(); ++i)
            mesh.points[i].x = double(i % 5);
        const PkGePlane mirror({2, 0, 0}, PkGeVector3d::kXAxis);
        return {mesh.points, mesh.faces, &mirror};
    }

    // Joins the words of each name with blanks. The characters are narrowed one by one, which does
    // for plain ASCII names.
    std::vector<std::string> Pick(const PkGePoint3d& place)
    {
        std::vector<std::string> names;
        const SmartPtr<ZOxSelectionSet> picked = PickAt(place);
        for (const SmartPtr<ZOxSelection>& selection : picked->GetSelections()) {
            std::string& name = names.emplace_back();
            for (const std::wstring& word : selection->Dump_Name())
                name += std::string(name.empty() ? "" : " ") + std::string(word.begin(), word.end());
        }
        return names;
    }

    const KOxBODY body = MakeSheet();
    const TQuRef<QVxTSBodyNode> node = TQuNew<QVxTSBodyNode>(database.TransientSegment(), body);
};

} // namespace

TEST_F(Freeform, IsPickedAsWhateverTheStepAsksFor)
{
    Accept<QVxTSBodyFilter>();
    EXPECT_THAT(Pick({0.5, 0.5, 0}), ElementsAre()) << "bodies come with what is on them";
    // Adds to the body filter and doesn't replace it, so the body is now found together with its
    // face.
    Accept<QVxTSFaceFilter>();
    EXPECT_THAT(Pick({0.5, 0.5, 0}), ElementsAre("freeform body", "freeform face 0"));
    filter.Clear();
    Accept<QVxTSEdgeFilter>();
    Accept<QVxTSEdgePointFilter>();
    EXPECT_THAT(Pick({1, 0.4, 0}), ElementsAre("freeform edge 1", "freeform edge point"));
    filter.Clear();
    Accept<QVxTSVertexFilter>();
    // Vertex 6 is the second point of the second row: 5 + 1. Halfway along the edge below it no
    // vertex is near enough.
    EXPECT_THAT(Pick({1, 1, 0}), ElementsAre("freeform vertex 6"));
    EXPECT_THAT(Pick({1, 0.5, 0}), ElementsAre());
    node->Select(nullptr);

    const auto faces = MakeCounted<QVxTSFaceFilter>();
    CString text;
    EXPECT_TRUE(faces->GetString(text) && text == L"TSFace Selection");
    EXPECT_TRUE(faces->GetString(0, text) && text == L"TSPline Face");
    EXPECT_FALSE(faces->GetString(1, text));
    // A filter that is switched off refuses even its own type.
    faces->SetActive(false);
    EXPECT_FALSE(faces->PreQualify(typeid(QVxTSFaceSelection)));
}

TEST_F(Freeform, IsFoundInTheIndexOfTheScene)
{
    const auto index = MakeCounted<VOxOccurrenceTree>(std::make_unique<VOxSpatialDB>());
    index->Compile(node, VOxSpatialDBBridgeNode(node));
    root->PushAttribute(index);
    Accept<QVxTSFaceFilter>();
    Accept<QVxTSEdgeFilter>();
    Accept<QVxTSVertexFilter>();
    // Just beyond vertex 6, inside face 5. The face is hit directly; the vertex and the four edges
    // that meet there are near enough to be found too.
    EXPECT_THAT(Pick({1.01, 1.01, 0}), ElementsAre("freeform face 5", "freeform edge 1", "freeform vertex 6",
                                                   "freeform edge 2", "freeform edge 6", "freeform edge 13"))
        << "each edge before those of its vertices that are new";
    filter.Clear();
    Accept<QVxTSVertexFilter>();
    EXPECT_THAT(Pick({1, 0.5, 0}), ElementsAre());
}

TEST_F(Freeform, HighlightsWhatMirrorsTheSelection)
{
    const auto selected = MakeCounted<ZOxSelectionSet>();
    KOxSelectionSetObserver observer(selected);
    selected->AddObserver(&observer);
    VOxScenePath path(root);
    path.Push(node);
    const auto left = MakeCounted<QVxTSFaceSelection>(node, KOxFACE(body, 0), path);
    const auto upper = MakeCounted<QVxTSFaceSelection>(node, KOxFACE(body, 5), path);
    const auto right = MakeCounted<QVxTSFaceSelection>(node, KOxFACE(body, 3), path);
    const auto middle = MakeCounted<QVxTSVertexSelection>(node, KOxVERTEX(body, 2), path);

    // Face 0 is the first of its row and face 3 the last, so they are mirror images. The observer
    // fills in the list when the set changes.
    selected->Add(left);
    EXPECT_THAT(left->GetCrossHighlightEntities(), ElementsAre(KOxFACE(body, 3)));
    JOxRecordingDrawTarget target(kWidth, kHeight, *context.GetCamera());
    context.PaintOn(&target);
    left->Draw(&context, false);
    context.PaintOn(nullptr);
    // One selected face with one mirror image is expected to give two entries.
    EXPECT_EQ(target.GetEntries().size(), 2u);

    selected->Add(upper);
    EXPECT_THAT(left->GetCrossHighlightEntities(), ElementsAre());
    // The face added last carries the images of the whole selection, 3 for face 0 and 6 for face
    // 5, while the list of the earlier one is emptied. So no image is drawn twice.
    EXPECT_THAT(upper->GetCrossHighlightEntities(), ElementsAre(KOxFACE(body, 3), KOxFACE(body, 6)));
    selected->Add(right);
    EXPECT_THAT(right->GetCrossHighlightEntities(), ElementsAre(KOxFACE(body, 6))) << "the other two are selected";
    selected->RemoveAll();
    // Vertex 2 has x = 2 and lies on the mirror plane.
    selected->Add(middle);
    EXPECT_THAT(middle->GetCrossHighlightEntities(), ElementsAre()) << "it mirrors itself";
}
