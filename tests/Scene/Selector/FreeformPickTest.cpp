/*
 * Double-clicks with one face of a freeform body selected, and expects the selection to grow to
 * the whole body only while that body is being edited.
 */
#include "PickBench.h"
#include "QuadMesh.h"
#include "QvSrv/Selection/Part/TSBodyNodeSelection.h"
#include "ZOSrv/CommandCtx.h"

using FreeformPick = PickBench;

TEST_F(FreeformPick, TakesAllThatHangsTogetherWithADoubleClick)
{
    QuadMesh mesh;
    mesh.Add(3, 4);
    const auto node = TQuNew<VOxTSBodyDLNode>(document->GetTQuDb().TransientSegment(), mesh.Make());
    document->GetSceneRoot()->AddChild(node);
    const SmartPtr<ZOxSelectionSet> selected = Run(QVxSelectorState::StaticCmd).selector.GetSelectionSet();
    VOxScenePath path(document->GetSceneRoot());
    path.Push(node);
    // Put into the set directly, so the double click starts from one known face and needs no pick.
    selected->Add(MakeCounted<QVxTSFaceSelection>(node, KOxFACE(node->GetBody(), 5), path));
    const auto doubleClick = [&] { view->SendMessage(WM_LBUTTONDBLCLK, MK_LBUTTON, MAKELPARAM(400, 60)); };

    doubleClick();
    EXPECT_EQ(selected->GetCount(), 1u) << "only while such a body is edited";
    // The same double click is sent before and after this line, so the edit context alone makes
    // the difference.
    document->GetCommandContext(ZOxSceneDoc::ECommandContext::TSpline, true)->Activate(node);
    doubleClick();
    // The 12 faces are the 3 by 4 of the mesh.
    EXPECT_EQ(selected->GetCount(), 12u);
}
