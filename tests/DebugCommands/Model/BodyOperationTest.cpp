/*
 * Runs body operations by their names on a part that holds a unit box, and checks what gets
 * preselected, how many bodies are faulty and what the undo list says. The fixture makes the part
 * first, and Run hands document, display and face text to RunBodyOperation. Bodies that no
 * ordinary command would make come in two ways: one is only shown through a collector, the others
 * are the results of a feature that a change request adds, so that undo can take them away again.
 */
#include "DebugCommands/Model/BodyOperation.h"
#include "Bench.h"
#include "DebugCommands/Model/DebugBodyDisplay.h"
#include "QvSrv/Collector/ExplicitEnvr.h"
#include "QvSrv/Collector/FaceSelection.h"
#include "QvVoObjects/Part/PartNode.h"
#include "Vy-Qoj/BodyData.h"
#include "Vy-Qoj/Description.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Modeling.h"
#include "ZOSrv/ChangeRequest.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/BodyFeature.h"
#include "ky/Part/Part.h"
#include "pkge232/Curves3d.h"
#include "tqu/ValueImpl.h"

namespace {
class BodyOperations : public testing::Test
{
protected:
    BodyOperations() { bench.Play({"part", "box 0 0 0  1 1 1"}); }

    ZOxSceneDoc& Document() const { return *bench.GetApplication().GetActiveDocument(); }
    TQuRef<KYxPart> Part() const { return TQuRefCast<KYxPart>(KYxComponent::Of(Document().GetTQuDb())); }
    // Operations leave what they find in the preselection of the document. It outlives a run:
    // imported faces and edges add up from call to call, while tolerant edges replace what was
    // there.
    const ZOxSelectionSet::List& Shown() const { return Document().GetPreSelectionSet()->GetSelections(); }
    // The run is built anew for each call, but the display in it is the fixture's, so a second run
    // meets what the first has shown.
    void Run(const std::wstring& operation, const std::wstring& faces = {})
    {
        QVxBodyRun run{Document(), {}, L"", faces, display};
        RunBodyOperation(run, operation, nullptr);
    }

    // Declared before the bench and so destroyed after it: the display outlives the application
    // whose document it was used with.
    QVxDebugBodyDisplay display;
    Bench bench{testing::TempDir()};
};

// Stands for an edit environment that the test can switch on and off. Only isActive changes
// between runs; the node stays the one given at the start, under which the imported body is shown.
class Environment : public QOxExplicitEnvr, public TQuInterface
{
public:
    Environment(TQuDatabase& database, const TQuRef<YOxInstanceNode>& node)
        : TQuInterface(database, JAxGuidForQOxExplicitEnvr), m_node(node)
    {
    }
    bool IsActive() const override { return isActive; }
    TQuRef<YOxInstanceNode> GetInstanceNode() const override { return m_node; }

    bool isActive = false;

private:
    TQuRef<YOxInstanceNode> m_node;
};

// Its sides are called as an importer calls faces.
VYxBODY MakeImported()
{
    // Side i runs from corner i to the next one, and the modulo closes the outline. Side 1 thus
    // goes from (7, 0, 0) to (7, 1, 0) and faces along +x, which is how the test recognizes "IGES
    // face 12".
    const PkGePoint3d corners[] = {{5, 0, 0}, {7, 0, 0}, {7, 1, 0}, {5, 1, 0}};
    // The numbers are chosen to overlap: 12 is also the beginning of 123 and ends with 2, so a
    // search that compares only parts of a number would find too much.
    const char* names[] = {"IGES face 1", "IGES face 12", "STEP Id# 7", "IGES face 123"};
    std::vector<vyx::OutlineCurve> outline;
    for (int i = 0; i < 4; ++i)
        outline.push_back({std::make_shared<PkGeLineSeg3d>(corners[i], corners[(i + 1) % 4]), names[i]});
    return vyx::create_extrusion({&outline, 1}, {0, 0, 1}, {3, 77});
}

TEST_F(BodyOperations, FindImportedFacesAndEdgesBesideTheModel)
{
    const TQuRef<QUxCollector> collector = QUxCollector::Create(Part());
    const TQuRef<YOxInstanceNode> instance =
        TQuRefCast<QIxPartNode>(QVxComponentNode::GetNodeOf(Part()))->GetEEInstanceNode();
    instance->Show(collector);
    // The body hangs in the collector alone and doesn't become a body of the part.
    collector->Add(MakeImported());
    Environment environment(Document().GetTQuDb(), instance);
    Run(L"Debug Imported Faces", L"12");
    EXPECT_TRUE(Shown().empty()) << "nobody looks at them";

    environment.isActive = true;
    // Two numbers with uneven blanks around them find "IGES face 12" and "STEP Id# 7", whatever
    // the words before the number, but not "IGES face 123".
    Run(L"Debug Imported Faces", L" 12  7");
    ASSERT_EQ(Shown().size(), 2u);
    const auto face = DynamicCast<YOxFaceSelection>(Shown().front());
    ASSERT_TRUE(face);
    EXPECT_EQ(vyx::plane_normal(face->Face()), PkGeVector3d(1, 0, 0));
    EXPECT_TRUE(face->GetPath().IsValid());

    bench.Play({"answer OK"});
    // No name ends in the whole number 2, so the two faces from before stay as they are.
    Run(L"Debug Imported Faces", L"2");
    EXPECT_EQ(Shown().size(), 2u);

    // A hexadecimal number means an edge and counts from one: 0xC is 12 and gives index 11. 0xD
    // would be a thirteenth edge and adds nothing, which leaves two faces and one edge.
    Run(L"Debug Imported Faces", L"0X0000000C"); // the last of twelve edges
    Run(L"Debug Imported Faces", L"0X0000000D");
    ASSERT_EQ(Shown().size(), 3u);
    EXPECT_EQ(DynamicCast<YOxEdgeSelection>(Shown().back())->Edge().GetIndex(), 11u);
}

// --- Bodies that others have made badly ------------------------------------------------------------------------------

VYxBODY MakeInsideOut()
{
    // The shape is turned round as a whole while the face names are kept, so all that is wrong
    // with the box is its orientation. That can be repaired.
    const std::shared_ptr<const VYxBodyData> box = vyx::create_box({0, 0, 0}, {4, 4, 3}).GetData();
    return VYxBODY(std::make_shared<const VYxBodyData>(box->shape.Reversed(), box->faceNames, 0));
}

VYxBODY MakeFlat()
{
    // The profile lies in the plane z = 0 and is swept along x, within that same plane. The prism
    // encloses no volume, and no repair can give it one.
    const PkGePoint3d profile[] = {{0, 0, 0}, {0, 2, 0}, {2, 2, 0}, {2, 0, 0}};
    return vyx::create_prism(profile, {1, 0, 0});
}

VYxBODY MakeEnlarged() // with its inaccuracy
{
    // A box of 0.001 becomes one of 10. It is built small and then scaled, because the tolerances
    // of its edges have to grow along with it.
    PkGeMatrix3d scale;
    scale(0, 0) = scale(1, 1) = scale(2, 2) = 1e4;
    return vyx::copy_body(vyx::create_box({0, 0, 0}, {0.001, 0.001, 0.001}), scale, {});
}

// A feature whose result comes from a plain function instead of from modelling parameters. Each
// Compute calls the function again, so it has to give the same body every time.
class ForeignBody : public KYxBodyFeature
{
    TQU_META(ForeignBody)

public:
    static JAxResult Create(const TQuRef<KYxPart>& part, VYxBODY (*make)())
    {
        const auto feature = part->NewFeature<ForeignBody>(L"Foreign");
        // Must be set before the update below, as Compute calls the pointer without looking
        // whether it is null.
        feature->m_make = make;
        feature->WorkOn(part->NewBody());
        return part->Update();
    }
    bool MakesBody() const override { return true; }
    JAxResult Compute() override
    {
        SetResult(m_make());
        return {};
    }

private:
    VYxBODY (*m_make)() = nullptr;
};
TQU_META_IMPL(ForeignBody, KYxBodyFeature)

class ForeignBodyRequest : public ZOxChangeRequest
{
public:
    explicit ForeignBodyRequest(VYxBODY (*make)()) : ZOxChangeRequest(0, TQU_CHANGES_MODEL), m_make(make) {}
    // The feature is created inside the request, which makes each foreign body a step of its own
    // that "undo" can take back.
    JAxResult _Execute(ZOxSceneDoc* document) override
    {
        return ForeignBody::Create(TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb())), m_make);
    }

private:
    VYxBODY (*m_make)();
};

// Healing is all or nothing. With a flat body present even the one that could be repaired stays
// faulty and no undo step appears; without it the repair is a single step that can be undone and
// redone.
TEST_F(BodyOperations, HealAllBodiesOrNone)
{
    const auto countFaulty = [&] {
        // The bodies are fetched again at each call, since healing, undo and redo change what the
        // part holds.
        return std::ranges::count_if(Part()->GetSolidModelerBodies(),
                                     [](const VYxBODY& body) { return !vyx::find_faults(body).empty(); });
    };
    Document().ProcessChangeRequest(*MakeCounted<ForeignBodyRequest>(&MakeInsideOut));
    Document().ProcessChangeRequest(*MakeCounted<ForeignBodyRequest>(&MakeFlat));
    ASSERT_EQ(countFaulty(), 2);
    const std::string steps = bench.Print("undo");
    bench.Play({"answer OK"}); // it says that one can't be repaired
    Run(L"AutoHeal");
    EXPECT_EQ(countFaulty(), 2);
    EXPECT_EQ(bench.Print("undo"), steps);

    // The flat body came last, so it is the one that goes; the body that is inside out remains.
    bench.Play({"undo"});
    ASSERT_EQ(countFaulty(), 1);
    Run(L"AutoHeal");
    EXPECT_EQ(countFaulty(), 0);
    const std::string healed = bench.Print("undo");
    Run(L"AutoHeal");
    EXPECT_EQ(bench.Print("undo"), healed) << "there is nothing to repair any more";
    bench.Play({"undo"});
    EXPECT_EQ(countFaulty(), 1);
    bench.Play({"redo"});
    EXPECT_EQ(countFaulty(), 0);
}

// Box and enlarged box have twelve edges each. Twelve shown after two runs means that the exact
// ones were passed over and that the second run didn't add to the first.
TEST_F(BodyOperations, ShowTolerantEdges)
{
    Document().ProcessChangeRequest(*MakeCounted<ForeignBodyRequest>(&MakeEnlarged));
    Run(L"Show Tolerant Edges");
    Run(L"Show Tolerant Edges"); // instead of what is shown
    EXPECT_EQ(Shown().size(), 12u) << "those of the exact box aren't";
}
} // namespace
