// What the menu of a pick button offers of the origin while a part is edited inside an assembly.
#include "Bench.h"
#include "KU/SelectionSet.h"
#include "KU/SelectionSetMgr.h"
#include "QvSrv/Selection/WorkFeature/WorkFeatureSelection.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"

TEST(OriginMenu, PicksInTheOccurrenceThatIsEdited)
{
    Bench bench;
    bench.Play(
        {"part", "box 0 0 0  4 3 2", "save plate.qpk", "assembly", "place plate.qpk 10 0 0 A", "edit in place A"});
    ZOxSceneDoc* part = KAxDocUtil::GetActiveServerDocument();

    bench.Play({"text Picking workfeatures", "push IDC_PICKING_BUTTON", "answer X Axis", "key Down"});
    const SmartPtr<ZOxSelectionSet> picked =
        KAxDocUtil::GetActiveDocument()->GetSelectionSetMgr()->Get(L"PickSelectionSet", true);
    ASSERT_EQ(picked->GetSelections().size(), 1u);
    const auto axis = DynamicCast<QVxWorkFeatureSelection>(picked->GetSelections().front());
    ASSERT_TRUE(axis);
    EXPECT_EQ(axis->GetFeature()->GetPart(), KYxComponent::Of(part->GetTQuDb()));
    EXPECT_EQ(axis->GetPath().NetXform() * PkGePoint3d::kOrigin, PkGePoint3d(10, 0, 0));
}
