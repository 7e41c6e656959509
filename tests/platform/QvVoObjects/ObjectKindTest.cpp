// A kind of model object that only this file knows: a flag on the highest point of a part.
#include "QvVoObjects/ObjectKind.h"

#include "Bench.h"
#include "Command/Select/SelectCmd.h"
#include "QE/Resources.h"
#include "QvQeObjects/NodeEntry.h"
#include "QvSrv/Selection/NodeSelection.h"
#include "QvVoObjects/PathUtil.h"
#include "Scene/Work/GripSelector.h"
#include "VOData/DisplayListItems.h"
#include "VOData/FilterItem.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ky/Component/Component.h"
#include "ky/Description.h"
#include "tqu/ValueImpl.h"

using testing::HasSubstr;
using testing::Not;

namespace {

// --- In the model
class Flag : public KYxFollower
{
    TQU_META(Flag)

public:
    const PkGePoint3d& GetPlace() const { return m_place; }
    std::wstring Describe() const override { return KYxDescription(L"flag", GetName()).Add(L"at", m_place); }

private:
    // Puts the flag over the middle of the component's bounding box, at the height of its top. On
    // a slanted or hollow part that point need not lie on the body. A box from (0, 0, 0) to (4, 3,
    // 2) gives (2, 1.5, 2).
    void Follow() override
    {
        const BBox box = KYxComponent::Of(*this)->GetBoundingBox();
        m_place = {box.Center().x, box.Center().y, box.Max().z};
    }

    TQuValue<PkGePoint3d> m_place{this, {}, "place"};
};
TQU_META_IMPL(Flag, KYxFollower)

class AddFlagRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(AddFlagRequest)

public:
    AddFlagRequest() : ZOxChangeRequest(0, TQU_CHANGES_MODEL) {}

    // Adds the flag and updates the component at once, so that the flag has its place when the
    // request ends. The result of that update is the result of the request.
    JAxResult _Execute(ZOxSceneDoc* document) override
    {
        const TQuRef<KYxComponent> component = KYxComponent::Of(document->GetTQuDb());
        component->NewFollower<Flag>(L"Flag");
        return component->Update();
    }
};
IMPLEMENT_CHANGE_REQUEST(AddFlagRequest, ZOxChangeRequest, L"AddFlag")

// --- In the scene
class FlagNode : public VOxDisplayListNode
{
    TQU_META(FlagNode)

public:
    explicit FlagNode(const TQuRef<Flag>& flag) : m_flag(flag) {}

    const TQuRef<Flag>& GetFlag() const { return m_flag; }
    // Draws the flag from the place it has now. The old list must be cleared first, or the cloth
    // would also stay where it was. The triangle stands upright in a plane of constant y, so the
    // front view shows its full face, from the foot to 2 above it and 2 to the right.
    void Update()
    {
        ClearDisplayList();
        const PkGePoint3d& foot = m_flag->GetPlace();
        const std::vector<PkGePoint3d> cloth{foot, foot + PkGeVector3d(0, 0, 2), foot + PkGeVector3d(2, 0, 1)};
        GetDisplayList()->Add(
            TQuRef<VOxDisplayListItem>(new VOxDisplayListMesh(cloth, std::vector<uint32_t>{0, 1, 2})));
    }

private:
    TQuRef<Flag> m_flag;
};
TQU_TRANSIENT_META_IMPL(FlagNode, VOxDisplayListNode)

class FlagSelection : public QVxNodeSelection
{
    DECLARE_SELECTION(QIxPartSelectionBase)

public:
    using QVxNodeSelection::QVxNodeSelection;

    TQuRef<TQuIDed> GetSelectionObject() const override { return GetFlag(); }
    // The node gives its box in its own coordinates; NetXform() takes it through the path to those
    // of the whole scene.
    BBox BoundingBox() const override { return GetPath().Top()->BoundingBox(nullptr).TransformedBy(NetXform()); }

protected:
    std::wstring GetNameInModel() const override { return GetFlag()->GetName(); }

private:
    // The path must end in a FlagNode, as the cast isn't checked. The reference stays good as long
    // as the path holds the node, since it leads to the node's own member.
    const TQuRef<Flag>& GetFlag() const { return TQuRefCast<FlagNode>(GetPath().Top())->GetFlag(); }
};
// Being constinit, the record is complete before any dynamic initializer runs, such as those of
// s_flagNodes and s_flags below.
constinit const VOxSelectionRecord FlagSelection::kRecord{.type = 9001, .word = L"flag", .rank = Annotation};

class FlagSelector : public QVxNodeSelector<FlagSelection>
{
public:
    FlagSelector() : QVxNodeSelector(kNoGrips) {}
};
// Ties FlagNode to its selector just by being constructed before main(); no code here calls it by
// name.
const QVxSelectorNodeUIEx<FlagNode, FlagSelector> s_flagNodes;

class FlagEntry : public QVxNodeEntry
{
    TQU_META(FlagEntry)

public:
    using QVxNodeEntry::QVxNodeEntry;

    bool CanRename() const override { return true; }
};
TQU_TRANSIENT_META_IMPL(FlagEntry, QVxNodeEntry)

// --- The record
constexpr uint32_t kAnnotations = 0x2000; // the switch of command ID_SHOW_3D_ANNOTATIONS

// Makes the selection for a flag that is named by its model object, not hit by a click. The path
// is taken by value because the flag's node is pushed onto it. Null comes back when no such node
// can be pushed.
SmartPtr<ZOxSelection> SelectFlag(const TQuRef<KYxNode>& object, VOxScenePath path)
{
    return QVxPathUtil::PushNodeOf<FlagNode>(object, path) ? MakeCounted<FlagSelection>(path, PkGePoint3d()) : nullptr;
}

// Joins the model, scene and browser sides of the kind. The label puts "The " before the name, so
// the test can tell a browser row, "The Flag1", from the name in the model, "Flag1".
const QVxKindOf<Flag> s_flags({
    .newSceneNode = &QVxNewSceneNode<FlagNode, Flag>,
    .updateSceneNode = &QVxUpdateSceneNode<FlagNode>,
    .getSwitches = [](const KYxNode&) { return kAnnotations; },
    .list = &QVxListFollowers<Flag>,
    .newEntry = &QVxNewEntry<FlagEntry>,
    .getLabel = [](const KYxNode& object) { return L"The " + object.GetName(); },
    .icon = IDI_WELD_BEADS,
    .select = &SelectFlag,
});

// The filter item goes to the command of this one document, so a document that is opened later
// needs its own call. The cast to a reference throws std::bad_cast if the static command is of
// another type.
void AdmitFlags(ZOxSceneDoc& document) // to the default command
{
    dynamic_cast<QVxSelectCmd&>(*document.UI()->GetStaticCommand())
        .AddFilterItem(MakeCounted<VOxTypeFilterItem>(typeid(FlagSelection), 0u, true));
}

} // namespace

TEST(ObjectKinds, OfAnyFileAreSeenPickedHiddenUndoneAndSaved)
{
    Bench bench;
    bench.Play({"part", "box 0 0 0  4 3 2"});
    ZOxSceneDoc* document = bench.GetApplication().GetActiveDocument();
    AdmitFlags(*document);
    ASSERT_TRUE(document->ProcessChangeRequest(*MakeCounted<AddFlagRequest>()).IsOk());
    EXPECT_THAT(bench.Print("model"), HasSubstr("flag \"Flag1\" at 2 1.5 2"));

    // It follows the finished model, in the scene too.
    bench.Play({"text QVxEditParameter d2 \"5 cm\"", "view front", "click at 2.5 1.5 6"});
    // The foot is at (2, 1.5, 5) now. At x 2.5 the cloth covers z 5.25 to 6.75, so a click at z 6
    // meets it, while the next one at z 3 meets the box below.
    EXPECT_THAT(bench.Print("selection"), HasSubstr("flag \"Flag1\""));
    bench.Play({"click at 2.5 1.5 3"});
    EXPECT_THAT(bench.Print("selection"), Not(HasSubstr("flag")));
    EXPECT_THAT(bench.Print("browser"), HasSubstr("  The Flag1\n"));
    bench.Play({"browse The Flag1"});
    EXPECT_THAT(bench.Print("selection"), HasSubstr("flag \"Flag1\""));

    bench.Play({"command ID_SHOW_3D_ANNOTATIONS", "click at 2.5 1.5 6"});
    EXPECT_THAT(bench.Print("selection"), Not(HasSubstr("flag"))) << "flags are hidden";
    bench.Play({"undo", "click at 2.5 1.5 6"});
    EXPECT_THAT(bench.Print("selection"), HasSubstr("flag \"Flag1\""));

    // The first undo takes back the height of 5 cm, the second the flag itself.
    bench.Play({"undo", "undo"});
    EXPECT_THAT(bench.Print("model") + bench.Print("browser"), Not(HasSubstr("Flag1")));
    // With the box 2 high again, the first click goes over its top while there is no flag. After
    // the redo the cloth covers z 2.25 to 3.75 at x 2.5, and the same click meets it.
    bench.Play({"click at 2.5 1.5 3", "redo", "click at 2.5 1.5 3"});
    EXPECT_THAT(bench.Print("selection"), HasSubstr("flag \"Flag1\""));

    bench.Play({"save flag.qpk", "menu Close", "open flag.qpk", "view front"});
    AdmitFlags(*bench.GetApplication().GetActiveDocument());
    bench.Play({"click at 2.5 1.5 3"});
    EXPECT_THAT(bench.Print("selection"), HasSubstr("flag \"Flag1\""));
    // A new height after loading shows that the flag still follows the part, not just that its old
    // place was read.
    bench.Play({"text QVxEditParameter d2 \"1 cm\""});
    EXPECT_THAT(bench.Print("model") + bench.Print("browser"), HasSubstr("flag \"Flag1\" at 2 1.5 1"));

    // The user gives it another name, not another label.
    bench.Play({"browse The Flag1", "wait 1000", "browse The Flag1", "wait 1000", "key End", "type b", "key Enter"});
    // The two spaces matter. Had the label been edited, the name would be "The Flag1b" and the row
    // "The The Flag1b", with a single space before the last "The".
    EXPECT_THAT(bench.Print("browser"), HasSubstr("  The Flag1b\n"));
}
