/*
 * Checks selections made from browser entries: design views, folders and the end-of-part marker. A
 * scripted bench builds the document, a path is found by following labels down from the browser
 * root, and the browser helper turns it into a selection. Changes then go from the selection as a
 * request to the document, and the printed browser shows the outcome. Several tests also
 * regenerate a selection from its target and compare the two.
 */
#include "Bench.h"
#include "QE/DocManager.h"
#include "QiKy/FlatPatternUtil.h"
#include "QvQeObjects/BrowserHelper.h"
#include "QvQeObjects/ComponentEntry.h"
#include "Scene/Special/Browser/FolderSelection.h"
#include "Scene/Special/Browser/ViewRepSelection.h"
#include "ZOSrv/ChangeRequest.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"

namespace {
class BrowserSelections : public testing::Test
{
protected:
    BrowserSelections() { bench.Play({"part", "design view Front", "design view Back"}); }

    ZOxSceneDoc& Document() const { return *bench.GetApplication().GetActiveDocument(); }
    // Goes down one level for each label and takes the first child that has it. A label that isn't
    // found is skipped, so the path then ends higher up than asked for; callers notice this only
    // if the type or content of the selection is wrong.
    static QExAbsPath Find(const QExAbsPath& start, const std::vector<std::wstring>& labels)
    {
        QExAbsPath path = start;
        for (const std::wstring& label : labels)
            for (const TQuRef<QExEntry>& child : std::vector(path.Entry()->GetChildren()))
                if (child->GetLabel() == label) {
                    // The path grows inside the loop over the old entry's children, so the loop
                    // must end here or a second child with the same label would be pushed below
                    // the first.
                    path.Push(child);
                    break;
                }
        return path;
    }
    // Gives null if the entry makes a selection of another type, which is why the tests assert the
    // result before they use it.
    template <class Selection> SmartPtr<Selection> Select(const std::vector<std::wstring>& labels) const
    {
        const QExAbsPath root({QExDocManager::Of(Document().GetTQuDb())->GetRoot()});
        return DynamicCast<Selection>(QVxBrowserHelper::MakeSelection(Find(root, labels)));
    }

    Bench bench{testing::TempDir()};
};
} // namespace

TEST_F(BrowserSelections, OfDesignViewsDeleteAndRenameThem)
{
    const auto front = Select<QVxViewRepSelection>({L"Representations", L"Views", L"Front"});
    const auto back = Select<QVxViewRepSelection>({L"Representations", L"Views", L"Back"});
    ASSERT_TRUE(front && back);
    const auto again = DynamicCast<ZOxSelection>(JAxSelection::Generate(back->Target()));
    ASSERT_TRUE(again);
    EXPECT_TRUE(again->IsEqual(back));
    EXPECT_FALSE(again->IsEqual(front));
    // Equality takes in the name: the same view under the name Other is a different selection.
    EXPECT_FALSE(QVxViewRepSelection(front->ViewRep(), L"Other", {}).IsEqual(front)) << "known by another name";

    EXPECT_TRUE(front->CanDelete() && front->CanRename());
    // The flag alone takes away both rights from a view that had them a line earlier.
    front->SetFlag(QVxViewRepSelection::System);
    EXPECT_FALSE(front->CanDelete() || front->CanRename());

    SmartPtr<ZOxChangeRequest> request;
    bench.Play({"answer OK"});
    front->Rename(L"Back", request);
    EXPECT_TRUE(Document().ProcessChangeRequest(*request).IsError()) << "the name is taken";
    front->Rename(L"Face", request);
    EXPECT_TRUE(Document().ProcessChangeRequest(*request).IsOk());
    back->Delete(request);
    EXPECT_TRUE(Document().ProcessChangeRequest(*request).IsOk());
    EXPECT_THAT(bench.Print("browser"), testing::HasSubstr("Views\n      Face\n  Origin"));
    // Two steps are enough, one for the rename to Face and one for the deletion; the rejected
    // rename left nothing to undo.
    bench.Play({"undo", "undo"});
    EXPECT_THAT(bench.Print("browser"), testing::HasSubstr("Views\n      Front\n      Back\n  Origin"));

    // The part is saved after the undo, so Front is found by its first name below the component A.
    bench.Play({"save seen.qpk", "assembly", "place seen.qpk 0 0 0 A"});
    const auto below = Select<QVxViewRepSelection>({L"A", L"Representations", L"Views", L"Front"});
    ASSERT_TRUE(below);
    EXPECT_FALSE(below->CanDelete() || below->CanRename()) << "the view belongs to the component";
}

TEST_F(BrowserSelections, OfFoldersCanBePickedByType)
{
    const auto views = Select<ZOxSelection>({L"Representations", L"Views"});
    const auto origin = Select<ZOxSelection>({L"Origin"});
    ASSERT_TRUE(views && origin);
    EXPECT_TRUE(origin->IsA<QVxOriginFolderSelection>());
    QVxViewRepFolderFilter filter;
    filter.SetActive(false);
    EXPECT_TRUE(filter.Qualify(views)) << "even while it is switched off";
    EXPECT_FALSE(filter.Qualify(origin));
}

TEST_F(BrowserSelections, AreTakenByCommandsThatAskForThem)
{
    bench.Play(
        {"box 0 0 0  1 1 1", "text Pick 0 planes", "browse Origin", "browse Box1", "browse Solid Bodies/Solid1"});
    EXPECT_EQ(bench.Print("picked"), "");
    bench.Play({"browse Origin/XY Plane"});
    EXPECT_THAT(bench.Print("picked"), testing::HasSubstr("XY Plane"));
}

TEST_F(BrowserSelections, OfUserFoldersRenameThem)
{
    bench.Play({"box 0 0 0  1 1 1", "group Box1"});
    TQuRef<KYxBrowserFolder> folder;
    for (const TQuRef<KYxFeature>& feature : KYxComponent::Of(Document().GetTQuDb())->GetAllFeatures())
        if (const auto found = TQuRefCast<KYxBrowserFolder>(feature))
            folder = found;
    ASSERT_TRUE(folder);
    // The kind is given by hand here, and a user folder may be renamed but not deleted.
    QVxQIxFolderEntrySelection selection(folder, {}, QVxQIxFolderEntrySelection::UserFolder);
    SmartPtr<ZOxChangeRequest> request;
    EXPECT_TRUE(selection.CanRename() && !selection.CanDelete());
    selection.Rename(L"Blocks", request);
    ASSERT_TRUE(request && Document().ProcessChangeRequest(*request).IsOk());
    EXPECT_THAT(bench.Print("browser"), testing::HasSubstr("\n  Blocks\n    Box1\n"));
}

// The folded part and its flat pattern have a marker each.
TEST_F(BrowserSelections, OfTheEndFindItInTheFormThatIsShown)
{
    const auto end = Select<QIxStopNodeSelection>({L"End of Part"});
    ASSERT_TRUE(end);
    // Looks the target up afresh at each call, because the result has to follow the browser and
    // the form that is shown.
    const auto find = [&] { return DynamicCast<QIxStopNodeSelection>(JAxSelection::Generate(end->Target())); };
    ASSERT_TRUE(find());
    EXPECT_TRUE(find()->IsEqual(end));
    EXPECT_FALSE(end->CanDelete() || end->CanRename());

    // Answers in place of the application whether the flat pattern is shown, so the test can
    // switch forms without making one.
    struct FlatPatterns : QOxFlatPatternUtil, TQuStaticInterface
    {
        FlatPatterns() : TQuStaticInterface(JAxGuidForQOxFlatPatternUtil) {}
        bool IsEditingFlatPattern(const ZOxSceneDoc*) const override { return false; }
        bool IsShowingFlatPattern(const ZOxSceneDoc*) const override { return isShown; }
        bool isShown = false;
    } flatPatterns;
    const TQuRef<QExEntry> root = QExDocManager::Of(Document().GetTQuDb())->GetRoot();
    // With the real marker gone nothing can be found, so later hits must come from the two entries
    // added below.
    root->RemoveChild(end->GetBrowserPath().Entry());
    EXPECT_FALSE(find());
    const TQuRef<KYxComponent> part = KYxComponent::Of(Document().GetTQuDb());
    TQuRef<QIxPartEntry> forms[2];
    for (const bool isFlat : {false, true}) {
        // The flag is also the index: forms[0] is the folded part and forms[1] the flat pattern.
        forms[isFlat] = TQuNew<QIxPartEntry>(Document().GetTQuDb().TransientSegment(), part, isFlat);
        root->AddChild(forms[isFlat]);
    }
    for (const bool isFlat : {false, true}) {
        flatPatterns.isShown = isFlat;
        ASSERT_TRUE(find());
        // Entry 0 of the path is the browser root, so entry 1 tells under which form the marker
        // was found.
        EXPECT_EQ(find()->GetBrowserPath().GetEntries()[1], forms[isFlat]);
    }
}
