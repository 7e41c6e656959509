/*
 * Checks what a selection made from the entry of a reference feature carries and when two of them
 * are equal, using the box of a small part as the feature.
 */
#include "Browser/ReferenceFeatureSelection.h"

#include "Bench.h"
#include "QE/DocManager.h"
#include "QvQeObjects/BrowserHelper.h"
#include "ZOSrv/ChangeRequest.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"

TEST(ReferenceFeatures, AreSelectedByTheirEntry)
{
    Bench bench;
    bench.Play({"part", "box 0 0 0  1 1 1"});
    TQuDatabase& database = bench.GetApplication().GetActiveDocument()->GetTQuDb();
    const TQuRef<KYxFeature> feature = KYxComponent::Of(database)->GetAllFeatures().front();
    const TQuRef<QExEntry> root = QExDocManager::Of(database)->GetRoot();
    // Adds a new entry for the same feature with each call, so that first and second differ in
    // their entry and not in their feature.
    const auto select = [&] {
        const auto entry = TQuNew<QVxReferenceFeatureEntry>(database.TransientSegment(), feature);
        root->AddChild(entry);
        return DynamicCast<QVxRFSelection>(QVxBrowserHelper::MakeSelection(QExAbsPath({root, entry})));
    };
    const SmartPtr<QVxRFSelection> first = select(), second = select();
    ASSERT_TRUE(first && second);
    EXPECT_EQ(first->GetFeature(), feature);
    EXPECT_EQ(first->GetLabel(), L"Box1");
    // The label differs, but path, feature and entry are those of the first, which shows that the
    // label plays no part in equality.
    const auto renamed =
        MakeCounted<QVxRFSelection>(first->GetBrowserPath(), L"Other", feature, first->GetReferenceFeatureEntry());
    EXPECT_TRUE(first->IsEqual(renamed));
    EXPECT_FALSE(first->IsEqual(second)) << "the same feature in another entry";
    EXPECT_FALSE(first->CanDelete() || first->CanRename());
}
