/*
 * Drives the browser's helpers through paths: a test hangs an entry below the document's root,
 * hands its path to QVxBrowserHelper and looks at the tooltip, selection or activation that comes
 * back. Other tests play scripts against the browser view and then read its state or the requests
 * that reached the shell. The fixture first makes a part with a box, because its accessors start
 * from the active document and the part in it.
 */
#include "Bench.h"
#include "QE/DocManager.h"
#include "QvQeObjects/AnalysisEntry.h"
#include "QvQeObjects/BrowserHelper.h"
#include "QvQeObjects/CollectorEntry.h"
#include "QvQeObjects/InterfaceEntry.h"
#include "QvSrv/Collector/GroupSelection.h"
#include "QvSrv/Selection/Assembly/CompInterfaceSelection.h"
#include "QvVoObjects/Part/PartNode.h"
#include "Util/BrowserFolderUtil.h"
#include "VOData/DataUtil.h"
#include "Vy-Qoj/Modeling.h"
#include "Windows/Controls/ControlClasses.h"
#include "Windows/Drawing/Image.h"
#include "Windows/System/Shell.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Browser/BrowserView.h"
#include "ky/Part/Part.h"

namespace {
class EntryHelpers : public testing::Test
{
protected:
    EntryHelpers() { bench.Play({"part", "box 0 0 0  1 1 1"}); }

    TQuDatabase& Database() const { return bench.GetApplication().GetActiveDocument()->GetTQuDb(); }
    TQuRef<KYxPart> Part() const { return TQuRefCast<KYxPart>(KYxComponent::Of(Database())); }
    QExAbsPath Add(const TQuRef<QExEntry>& entry) const
    {
        // The entry becomes a child of the root before the path is built, so that root and entry,
        // in this order, describe a place that exists in the tree.
        const TQuRef<QExEntry> root = QExDocManager::Of(Database())->GetRoot();
        root->AddChild(entry);
        return QExAbsPath({root, entry});
    }
    template <class Entry, class... Arguments> QExAbsPath AddNew(Arguments&&... arguments) const
    {
        // The transient segment goes in front of the caller's arguments, so a bucket entry is
        // constructed from segment, name and collector.
        return Add(TQuNew<Entry>(Database().TransientSegment(), std::forward<Arguments>(arguments)...));
    }

    Bench bench{testing::TempDir()};
};
} // namespace

TEST_F(EntryHelpers, TellOfBodiesBesideTheModel)
{
    const TQuRef<QUxCollector> collector = QUxCollector::Create(Part());
    const TQuRef<YOxMultiBodyNode> node =
        TQuRefCast<QIxPartNode>(QVxComponentNode::GetNodeOf(Part()))->GetEEInstanceNode()->Show(collector);
    collector->Add(vyx::create_box({0, 0, 0}, {1, 1, 1}));
    const QUxRef second = collector->Add(vyx::create_box({5, 0, 0}, {7, 1, 1}));
    const QExAbsPath group = AddNew<QVxBucketEntry>(L"Group", collector);
    EXPECT_EQ(QVxBrowserHelper::GetTooltip(group), L"Bodies:  2\nWith errors:  0\nNot checked:  2");
    bench.Play({"browse Group"});
    ZOxBrowserView& view = *QVxBrowserFolderUtil::GetBrowserView(bench.GetApplication().GetActiveDocument());
    // Lets the mouse rest on an entry and returns the text of the tip, or an empty string if no
    // tip is visible.
    const auto rest = [&](const QExAbsPath& entry) {
        const CPoint place = view.GetItemRectInTree(view.GetHandleFromPath(entry), true)->CenterPoint();
        // The item's rectangle is relative to the tree, so the tree's own corner is added to get
        // the coordinates that the mouse needs.
        Input::Move({place.x + view.GetTreeRect().left, place.y + view.GetTreeRect().top});
        // The move has to be handled before the clock is advanced, otherwise the waiting time
        // would not have begun; the second pump then handles what fell due.
        PumpMessages();
        Clock::Advance(1000);
        PumpMessages();
        const HWND tip = FindWindow(TOOLTIPS_CLASS, {});
        return IsWindowVisible(tip) ? GetWindowText(tip) : L"";
    };
    EXPECT_EQ(rest(group), L"Bodies:  2\nWith errors:  0\nNot checked:  2");
    EXPECT_EQ(rest(QExAbsPath({group.GetEntries().front()})), L"") << "the document has no tip";
    collector->Check();
    ASSERT_EQ(group.Entry()->GetChildren().size(), 1u) << "no surfaces, wires or points, and nothing to repair";
    QExAbsPath solids = group;
    solids.Push(group.Entry()->GetChildren().front());
    EXPECT_EQ(QVxBrowserHelper::GetTooltip(solids), L"Without errors:  2\nWith errors:  0\nNot checked:  0");

    const auto whole = DynamicCast<YOxBucketSelection>(QVxBrowserHelper::MakeSelection(group));
    const auto part = DynamicCast<YOxSubGroupSelection>(QVxBrowserHelper::MakeSelection(solids));
    ASSERT_TRUE(whole && part);
    EXPECT_EQ(whole->GetBodyNode(), node);
    EXPECT_TRUE(whole->GetPath().IsValid());
    // Both cover the same two bodies, yet a group and a subgroup of it are not equal.
    EXPECT_FALSE(part->IsEqual(SmartPtr<VOxSelection>(whole)));
    EXPECT_DOUBLE_EQ(part->BoundingBox().Max().x, 7);
    // The bounding box follows the bodies that remain: without the second one, which reached to x
    // = 7, it ends at 1.
    collector->Remove(second);
    EXPECT_DOUBLE_EQ(part->BoundingBox().Max().x, 1);
}

TEST_F(EntryHelpers, SelectTheGlyphOfAnInterface)
{
    const auto constraint = Part()->NewFollower<KYxCompInterfaceConstraint>(L"Interface");
    const auto glyph = TQuNew<QVxCompInterfaceNode>(Database().TransientSegment(), KYxInterfaceUtil::Mate);
    const QExAbsPath mate = AddNew<QVxMateInterfaceDefEntry>(constraint);
    EXPECT_FALSE(QVxBrowserHelper::MakeSelection(mate)) << "nothing shows it";
    // The helper finds the glyph through this map, so the same path that gave no selection before
    // gives one now.
    VOxDataUtil::GetSceneTagMap().AttachScene(constraint, glyph);
    const auto selection = DynamicCast<QVxCompInterfaceSelection>(QVxBrowserHelper::MakeSelection(mate));
    ASSERT_TRUE(selection);
    EXPECT_EQ(selection->GetInterfaceNode(), glyph);
    EXPECT_FALSE(QVxBrowserHelper::Activate(AddNew<QVxCompositeInterfaceDefEntry>(constraint)));

    const QExAbsPath analysis = AddNew<QVxATEntry>(constraint);
    EXPECT_FALSE(QVxBrowserHelper::MakeSelection(analysis) || QVxBrowserHelper::Activate(analysis)) << "is none";
}

TEST_F(EntryHelpers, OpenLinkedFiles)
{
    Image(20, 10, 0xFFFFFFFF).WritePng(testing::TempDir() + "opened.png");
    bench.Play({"link opened.png 2 1"});
    // Drops the requests made so far, so that the count below is that of the double click alone.
    TakeShellRequests();
    bench.Play({"browse double opened.png"});
    const std::vector<ShellRequest> requests = TakeShellRequests();
    ASSERT_EQ(requests.size(), 1u);
    EXPECT_EQ(requests.front().verb, L"open");
    EXPECT_EQ(requests.front().arguments.front().filename(), "opened.png");
    bench.Play({"command ID_FILTER_DOCUMENTS"});
    EXPECT_THAT(bench.Print("browser"), testing::Not(testing::HasSubstr("opened.png"))) << "documents are left out";
}

TEST_F(EntryHelpers, LetFoldersOpen)
{
    bench.Play({"design view Front", "browse double Representations"});
    const ZOxSceneDoc* document = bench.GetApplication().GetActiveDocument();
    const TQuRef<QExEntry> folder = QExDocManager::Of(Database())->representationsFolder;
    EXPECT_TRUE(QVxBrowserFolderUtil::GetBrowserView(document)->IsExpanded(folder->BuildPaths().front()));
}

TEST_F(EntryHelpers, GoWithTheLibrary)
{
    EXPECT_TRUE(QVxBrowserHelper::FindHelper(QVxBucketEntry::_GetMeta()));
    EXPECT_FALSE(QVxBrowserHelper::FindHelper(QExEntry::_GetMeta()));
    // Unloading takes the helper away and loading brings it back, so a helper found earlier says
    // nothing about the time after an unload.
    bench.Play({"unload"});
    EXPECT_FALSE(QVxBrowserHelper::FindHelper(QVxBucketEntry::_GetMeta()));
    bench.Play({"load"});
    EXPECT_TRUE(QVxBrowserHelper::FindHelper(QVxBucketEntry::_GetMeta()));
}
