// What the menu of a pick button offers of the origin while a part is edited inside an assembly.
#include "Bench.h"
#include "KU/SelectionSet.h"
#include "KU/SelectionSetMgr.h"
#include "QvSrv/Selection/WorkFeatureSelection.h"
#include "QvVoObjects/PartNode.h"
#include "VOData/DataUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/SceneDoc.h"

TEST(OriginMenu, PicksInTheOccurrenceThatIsEdited)
{
    Bench bench;
    bench.Play({"part", "box 0 0 0  4 3 2"});
    ZOxSceneDoc* part = KAxDocUtil::GetActiveDocument();
    // Taken while the part is at hand, to tell later whose axis was picked.
    const TQuRef<KYxComponent> component = KYxComponent::Of(part->GetTQuDb());
    bench.Play({"assembly"});
    ZOxSceneDoc* assembly = KAxDocUtil::GetActiveDocument();
    // Places the part 10 along x in the assembly. An axis picked in the part's own coordinates and
    // one picked in the occurrence can thus be told apart.
    const auto occurrence = TQuNew<VOxGroupNode>(assembly->GetTQuDb().TransientSegment());
    occurrence->SetMatrix(PkGeMatrix3d().setToTranslation({10, 0, 0}));
    assembly->GetSceneRoot()->AddChild(occurrence);
    // Leads from the root of the assembly through the occurrence to the component. The editor gets
    // it to know which occurrence is being edited.
    VOxScenePath path(assembly->GetSceneRoot());
    path.Push(occurrence);
    path.Push(VOxDataUtil::GetSceneTagMap().GetScene<QVxComponentNode>(component));
    assembly->GetInPlaceEditor()->Connect(part, path);

    bench.Play({"text Picking workfeatures", "push 20083", "answer X Axis", "key Down"});
    const SmartPtr<ZOxSelectionSet> picked = assembly->GetSelectionSetMgr()->Get(L"PickSelectionSet", true);
    // Has to end the test on failure, since front() of an empty list is undefined.
    ASSERT_EQ(picked->GetSelections().size(), 1u);
    const auto axis = DynamicCast<QVxWorkFeatureSelection>(picked->GetSelections().front());
    ASSERT_TRUE(axis);
    EXPECT_EQ(axis->GetFeature()->GetPart(), component);
    // The feature belongs to the part, but its path carries the shift of the occurrence: the
    // origin comes out at x = 10.
    EXPECT_EQ(axis->GetPath().NetXform() * PkGePoint3d::kOrigin, PkGePoint3d(10, 0, 0));
    assembly->GetInPlaceEditor()->Disconnect();
}
