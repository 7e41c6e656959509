/*
 * Types the text commands DebugGeom and mfacet and compares their replies, and for DebugGeom also
 * what then hangs in the document. Draw sends the values to whichever document is active, and
 * Count looks for the debug node in the document it is given, so the two may well speak of
 * different documents. Geometry is checked by kind and bounding box, then for deletion by address
 * and for its removal on saving.
 */
#include "JAxShared/TextCommand.h"
#include "LoadedLibrary.h"
#include "QvSrv/Debug/DebugGeomNode.h"
#include "VOData/DisplayListItems.h"
#include "VOData/SceneNodeUtil.h"
#include "Workbench.h"
#include "tqu/TxnMgr.h"

#include <iomanip>

class DebugGeometry : public Workbench
{
protected:
    static std::wstring Draw(const std::wstring& values) { return JAxTextCommand::Run(L"DebugGeom " + values); }

    // A document that has no debug node counts as empty, so a test can ask before anything was
    // drawn.
    static size_t Count(const ZOxSceneDoc& document)
    {
        const TQuRef<QVxDebugGeomNode> node = QVxDebugGeomNode::Find(document);
        return node ? node->GetDisplayList()->GetCount() : 0;
    }

    LoadedLibrary library;
};

TEST_F(DebugGeometry, IsReadAsTheHelpSays)
{
    const std::wstring added = L"Geometry added", refused = L"Cannot add debug geometry to active document!";
    // Plain numbers are x, y and z in this order, a missing z is 0, and named values may come in
    // any order. Refused are a coordinate given twice, a fourth one, a line from a point to
    // itself, a radius that is missing or 0, and an arc with three values after its radius.
    const struct
    {
        std::wstring values;
        const TQuMetaType* kind; // null: refused
        // The expected corners. A circle of radius 2 around (1, 1) reaches from -1 to 3, whereas
        // the arc from 0 to a quarter turn covers just the upper right part, from 1 to 3. The
        // rectangle given by (4, 0) and (0, 3) comes out with its corners sorted.
        BBox box;
    } cases[] = {
        {L"1 2", VOxDisplayListPoint::_GetMeta(), {{1, 2, 0}, {1, 2, 0}}},
        {L"1,,2, -3e0", VOxDisplayListPoint::_GetMeta(), {{1, 2, -3}, {1, 2, -3}}},
        {L"z=\"3\" x=\"1\" y=\"+2\"", VOxDisplayListPoint::_GetMeta(), {{1, 2, 3}, {1, 2, 3}}},
        {L"0 0 - 4 3 2", VOxDisplayListLine::_GetMeta(), {{0, 0, 0}, {4, 3, 2}}},
        {L"x=4 y=0 - 0,3 box", VOxDisplayListPolyLine::_GetMeta(), {{0, 0, 0}, {4, 3, 0}}},
        {L"1 1 r2", VOxDisplayListCircle::_GetMeta(), {{-1, -1, 0}, {3, 3, 0}}},
        {L"1 1 5 r2 0 1.5707963267948966", VOxDisplayListArc::_GetMeta(), {{1, 1, 5}, {3, 3, 5}}},
        {L"", nullptr, {}},
        {L"1", nullptr, {}},
        {L"1 x", nullptr, {}},
        {L"1 2 3 4", nullptr, {}},
        {L"1 nan", nullptr, {}},
        {L"x=1 x=2 y=3", nullptr, {}},
        {L"1 2 -", nullptr, {}},
        {L"1 2 - 3 4 cube", nullptr, {}},
        {L"1 2 - 1 2", nullptr, {}},
        {L"1 2 r", nullptr, {}},
        {L"1 2 r0", nullptr, {}},
        {L"1 2 r1 0 1 2", nullptr, {}},
        {L"Color 1 0 0", nullptr, {}},
    };
    for (const auto& [values, kind, box] : cases) {
        // Narrowing character by character is enough here, as the values are plain ASCII.
        SCOPED_TRACE(std::string(values.begin(), values.end()));
        EXPECT_EQ(Draw(values), kind ? added : refused);
        // Has to stop the test when it fails, because the item at index 0 is fetched below.
        ASSERT_EQ(Count(*part), kind ? 1u : 0u);
        if (!kind)
            continue;
        const TQuRef<VOxDisplayListItem> item = QVxDebugGeomNode::Find(*part)->GetDisplayList()->GetItemAt(0);
        EXPECT_EQ(item->GetMeta(), kind);
        EXPECT_NEAR(item->BoundingBox(nullptr).Min().distanceTo(box.Min()), 0, 1e-9);
        EXPECT_NEAR(item->BoundingBox(nullptr).Max().distanceTo(box.Max()), 0, 1e-9);
        // Empties the document again, so that the next case can also expect exactly one item or
        // none.
        EXPECT_EQ(Draw(L"delete"), L"Delete debug nodes complete");
    }
    // Neither drawing nor deleting debug geometry leaves a step to undo.
    EXPECT_TRUE(TQuTxnMgr::GetDoneTxns().empty());
}

// Deleting is all or nothing. An address that belongs to no debug item makes the command refuse,
// and the valid address beside it keeps its item: all three are still there afterwards.
TEST_F(DebugGeometry, IsDeletedByItsAddress)
{
    for (const wchar_t* point : {L"1 1", L"2 2", L"3 3"})
        Draw(point);
    const TQuRef<VOxDisplayList> list = QVxDebugGeomNode::Find(*part)->GetDisplayList();
    const auto addressOf = [&](size_t item) {
        std::wostringstream text;
        text << std::hex << VOxSceneNodeUtil::GetAddress(*list->GetItemAt(item)); // as the dump of the scene tells
        return text.str();
    };
    const std::wstring refused = L"Cannot remove debug geometry from active document!";
    EXPECT_EQ(Draw(L"delete " + addressOf(0) + L" 7fffffff"), refused) << "one of them isn't debug geometry";
    EXPECT_EQ(Draw(L"delete nothing"), refused);
    EXPECT_EQ(Count(*part), 3u);
    // Held by reference, since the item moves from index 2 to index 0 once the two before it are
    // gone.
    const TQuRef<VOxDisplayListItem> last = list->GetItemAt(2);
    // Addresses are taken as hexadecimal with or without the prefix, and several may be given at
    // once.
    EXPECT_EQ(Draw(L"delete 0x" + addressOf(0) + L" " + addressOf(1)), L"Delete debug nodes complete");
    ASSERT_EQ(Count(*part), 1u);
    EXPECT_EQ(list->GetItemAt(0), last);
}

// Saving strips the debug geometry from the saved document. The other one is active at that time
// and keeps its point, so it is the saved document that counts and not the active one.
TEST_F(DebugGeometry, GoesOnlyFromTheDocumentThatIsSaved)
{
    Draw(L"1 1");
    ZOxSceneDoc* other = app.NewDocument(QOxDocument::PartDocument);
    app.SetActiveDocument(other);
    Draw(L"2 2");
    part->Save((GetModuleFileName(nullptr).parent_path() / "debug-geometry.qpk").wstring());
    EXPECT_EQ(Count(*part), 0u);
    EXPECT_EQ(Count(*other), 1u);
}

// The cases share one setting and run in this order: the first asks for it before any other has
// changed it. A second word or capital letters bring the usage text.
TEST_F(DebugGeometry, MeshesAreMadeAnewAsAsked)
{
    const std::wstring usage = L"Usage: mfacet [{all|vbody|vface|option}]\r\n";
    const std::pair<const wchar_t*, std::wstring> cases[] = {
        {L"mfacet option", L"ManualRefinement = Visible faces"},
        {L"mfacet all", L"ManualRefinement = All bidies"},
        {L"mfacet", L"ManualRefinement = All bidies"},
        {L"mfacet vface all", usage},
        {L"mfacet ALL", usage},
        {L"mfacet vbody", L"ManualRefinement = Visible bidies"},
        {L"mfacet vface", L"ManualRefinement = Visible faces"},
    };
    for (const auto& [line, reply] : cases)
        EXPECT_EQ(JAxTextCommand::Run(line), reply);
}
