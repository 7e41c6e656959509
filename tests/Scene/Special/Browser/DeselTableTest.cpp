/*
 * Checks selections of the entries that a family table has in the browser. The fixture makes a
 * part with a table of three members, whose key columns become nested levels above the members.
 * Selections are found by labels, regenerated from their targets, and then watched while the table
 * is sorted, replaced and restored by undo.
 */
#include "Scene/Special/Browser/DeselTableSelection.h"

#include "Bench.h"
#include "KU/RepObject.h"
#include "QE/DocManager.h"
#include "QvQeObjects/BrowserHelper.h"
#include "QvSrv/Family/TableRequests.h"
#include "ZOSrv/SceneDoc.h"

namespace {
class FamilyEntries : public testing::Test
{
protected:
    FamilyEntries()
    {
        bench.Play({"part", "box 0 0 0  4 3 2"});
        // Title and d0 are both keys, in that order, so member C is found under Table, Title =
        // Long, d0 = 80 mm. B shares the first level with it but has its own second one, d0 = 60
        // mm.
        Document().ProcessChangeRequest(
            *MakeCounted<QVxCreateTableRequest>(L"Member; General:Title key; d0 key\nA; Short; 40 mm\n"
                                                L"B; Long; 60 mm\nC; Long; 80 mm\n"));
    }

    ZOxSceneDoc& Document() const { return *bench.GetApplication().GetActiveDocument(); }
    // The entry with those labels, one below the other.
    SmartPtr<QVxDeselTableSelection> Select(const std::vector<std::wstring>& labels) const
    {
        QExAbsPath path({QExDocManager::Of(Document().GetTQuDb())->GetRoot()});
        for (const std::wstring& label : labels)
            for (const TQuRef<QExEntry>& child : std::vector(path.Entry()->GetChildren()))
                if (child->GetLabel() == label) {
                    path.Push(child);
                    break;
                }
        // A label that isn't found leaves the path short, and this reports it here instead of in a
        // later check.
        EXPECT_EQ(path.Entry()->GetLabel(), labels.back());
        return DynamicCast<QVxDeselTableSelection>(QVxBrowserHelper::MakeSelection(path));
    }

    Bench bench{testing::TempDir()};
};
} // namespace

TEST_F(FamilyEntries, AreFoundAgainByWhatTheyStandFor)
{
    const std::vector<std::wstring> paths[]{{L"Table", L"Title = Long"},
                                            {L"Table", L"Title = Long", L"d0 = 80 mm"},
                                            {L"Table", L"Title = Long", L"d0 = 80 mm", L"C"}};
    for (const auto& path : paths) {
        const SmartPtr<QVxDeselTableSelection> selection = Select(path);
        ASSERT_TRUE(selection);
        const SmartPtr<JAxSelection> again(QVxDeselTableSelection::GenerateFromTarget(selection->Target()));
        ASSERT_TRUE(again);
        EXPECT_TRUE(selection->IsEqual(DynamicCast<ZOxSelection>(again))) << ToUtf8(path.back());
    }
    // The id names the d0 key without the Title key above it, so no entry stands for it.
    const auto missing =
        MakeCounted<KUxStrIDObject>(L" [d0=80 mm]", Select({L"Table"})->GetNode()->GetTable(), 0x501BA00);
    EXPECT_FALSE(QVxDeselTableSelection::GenerateFromTarget({KUxPath(), missing})) << "that is the second key";
}

TEST_F(FamilyEntries, GoWithTheirRows)
{
    const auto table = Select({L"Table"}), key = Select({L"Table", L"Title = Short"}),
               member = Select({L"Table", L"Title = Short", L"d0 = 40 mm", L"A"});
    // The table and the key levels give special values, while a member gives its row, counted from
    // 1.
    EXPECT_EQ(table->RowSelection(), KYxDeselTableNode::Table);
    EXPECT_EQ(key->RowSelection(), KYxDeselTableNode::Folder);
    EXPECT_EQ(member->RowSelection(), 1);
    EXPECT_TRUE(table->CanDelete() && !key->CanDelete() && !member->CanDelete());
    EXPECT_TRUE(!table->CanRename() && !key->CanRename() && member->CanRename());
    QVxPartDeselUtil::SortTable(table->GetNode()->GetTable(), 2, false);
    // Sorting moves A from row 1 to row 3, and the selection follows the member rather than the
    // row number.
    EXPECT_EQ(member->RowSelection(), 3) << "it is still the same member";
    // The new table has neither member A nor the d0 key. Even the selection of the table itself
    // ends, since it stood for the old one.
    Document().ProcessChangeRequest(*MakeCounted<QVxCreateTableRequest>(L"Member; General:Title key\nB; Long\n"));
    EXPECT_FALSE(member->IsThere() || key->IsThere() || table->IsThere());
    bench.Play({"undo"});
    // The entry is selected anew after the undo; the selections made before aren't used again.
    EXPECT_TRUE(Select({L"Table", L"Title = Short", L"d0 = 40 mm", L"A"})->IsThere());
}
