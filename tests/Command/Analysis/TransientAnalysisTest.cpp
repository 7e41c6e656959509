// Analyses where nothing is stored: on bodies that a collector holds, and on the part itself.
#include "Bench.h"
#include "KU/SelectionSetMgr.h"
#include "QvSrv/Analysis/AnalysisCommon.h"
#include "QvSrv/Collector/ExplicitEnvr.h"
#include "QvSrv/Collector/GroupSelection.h"
#include "QvVoObjects/Part/PartNode.h"
#include "VOData/FaceColoring.h"
#include "Vy-Qoj/Modeling.h"
#include "ZOSrv/SceneDoc.h"

using testing::HasSubstr;
using testing::Not;

namespace {
// Plays the environment in which geometry of the part is edited. The tests hand it to nobody: it
// is tied to the part's database and the interface's GUID through TQuInterface, and that is how
// commands can come upon it. It must therefore stay alive while the commands under test run.
class EditedGeometry : public QOxExplicitEnvr, public TQuInterface
{
public:
    explicit EditedGeometry(const TQuRef<QIxPartNode>& part)
        : TQuInterface(*TQu::DatabaseOf(part->GetPart()), JAxGuidForQOxExplicitEnvr), m_part(part)
    {
    }
    bool IsActive() const override { return isActive; }
    TQuRef<YOxInstanceNode> GetInstanceNode() const override { return m_part->GetEEInstanceNode(); }

    bool isActive = true;

private:
    TQuRef<QIxPartNode> m_part;
};

class TransientAnalysis : public testing::Test
{
protected:
    TransientAnalysis() { bench.Play({"part"}); }
    // The document given to SetInCRE is static state that would outlast the test. This body runs
    // before the bench is destroyed, so the pointer is cleared while its document still exists.
    ~TransientAnalysis() override { QVxATCommon::SetInCRE(nullptr); }

    ZOxSceneDoc& Document() { return NeedEditedDocument(bench.GetApplication()); }
    TQuRef<QIxPartNode> PartNode()
    {
        return TQuRefCast<QIxPartNode>(QVxComponentNode::GetNodeOf(KYxComponent::Of(Document().GetTQuDb())));
    }

    Bench bench;
};

TEST_F(TransientAnalysis, ShowsBodiesOfCollectorsUntilItsCommandEnds)
{
    const TQuRef<QIxPartNode> part = PartNode();
    const TQuRef<QUxCollector> collector = QUxCollector::Create(part->GetPart());
    const TQuRef<YOxMultiBodyNode> node = part->GetEEInstanceNode()->Show(collector);
    EditedGeometry environment(part);
    EXPECT_THAT(bench.Print("command ID_ZEBRA_ANALYSIS"), HasSubstr("disabled")); // there is nothing yet
    collector->Add(vyx::create_box({0, 0, 0}, {4, 3, 2}));
    collector->Add(vyx::create_box({6, 0, 0}, {8, 3, 2}));
    EXPECT_THAT(bench.Print("command ID_ZEBRA_ANALYSIS"), Not(HasSubstr("disabled")));
    // Bodies in the collector enable the zebra command but not this one.
    EXPECT_THAT(bench.Print("command ID_CROSS_SECTION_ANALYSIS"), HasSubstr("disabled"));

    // All bodies are meant at first. Then one click takes all faces of the body.
    bench.Play({"view iso", "command ID_ZEBRA_ANALYSIS", "click on IDC_ZEBRA_ALL_BODIES", "click on IDC_ZEBRA_BODIES",
                "click at 2 1.5 2"});
    const std::string dialog = bench.Print("dialog");
    EXPECT_THAT(dialog, HasSubstr("\"Close\""));
    EXPECT_THAT(dialog, Not(HasSubstr("\"OK\"")));
    const SmartPtr<ZOxSelectionSet> picked = Document().GetSelectionSetMgr()->Get(L"ATSelSetName", true);
    // The click at 2 1.5 2 hits the middle of the top of the first box, which is 4 by 3 by 2, and
    // all six faces of that body are taken. Picking alone colours nothing; that waits for the
    // Apply button.
    EXPECT_EQ(picked->GetCount(), 6);
    EXPECT_EQ(node->GetAnalysisColoring(), nullptr);
    bench.Play({"click on IDC_ZEBRA_APPLY"});
    EXPECT_NE(node->GetAnalysisColoring(), nullptr);
    // Index 1 is the box from x = 6 to 8, which was not clicked.
    EXPECT_EQ(part->GetShownAnalysis().Color(collector->GetAllGeometries()[1]), nullptr);
    EXPECT_EQ(bench.Print("analyses"), "");
    EXPECT_EQ(bench.Print("undo"), "");

    bench.Play({"click on IDCANCEL"});
    EXPECT_EQ(node->GetAnalysisColoring(), nullptr);
    // The colours go with the command, while the six picked faces are handed on as the
    // preselection.
    EXPECT_EQ(Document().GetPreSelectionSet()->GetCount(), 6);
}

TEST_F(TransientAnalysis, TakesGroupsOfBodiesWithTheirFaces)
{
    const TQuRef<QIxPartNode> part = PartNode();
    const TQuRef<QUxCollector> collector = QUxCollector::Create(part->GetPart());
    const TQuRef<YOxMultiBodyNode> node = part->GetEEInstanceNode()->Show(collector);
    collector->Add(vyx::create_box({0, 0, 0}, {1, 1, 1}));
    collector->Add(vyx::create_box({5, 0, 0}, {7, 1, 1}));
    const auto selections = MakeCounted<ZOxSelectionSet>();
    QVxATCommon::AddGroupSelection(*selections, MakeCounted<YOxBucketSelection>(node, QExAbsPath()), false);
    // The group is taken apart into faces: two boxes with 6 faces each make 12.
    EXPECT_EQ(selections->GetCount(), 12);
}

TEST_F(TransientAnalysis, LeavesThePartAsItWas)
{
    bench.Play({"box 0 0 0  4 3 2", "view iso"});
    // Taken after the box is made and before the analysis, so that the later comparison covers the
    // analysis alone.
    const std::string steps = bench.Print("undo");
    QVxATCommon::SetInCRE(&Document());
    EXPECT_THAT(bench.Print("command ID_CROSS_SECTION_ANALYSIS"), HasSubstr("disabled"));
    bench.Play({"command ID_ZEBRA_ANALYSIS", "click on IDC_ZEBRA_ALL_BODIES", "click on IDC_ZEBRA_APPLY"});
    EXPECT_EQ(PartNode()->GetShownAnalysis().GetSettings().style.kind, VOxAnalysisStyle::Zebra);
    EXPECT_EQ(bench.Print("undo"), steps);
    bench.Play({"click on IDCANCEL"});
    EXPECT_EQ(PartNode()->GetShownAnalysis().GetSettings().style.kind, VOxAnalysisStyle::None);
}

TEST_F(TransientAnalysis, TakesTheWholeBodyOfAFeature)
{
    bench.Play({"box 0 0 0  4 3 2", "cylinder 1 1.5 -1  0.5 8 cut", "browse Cylinder1"});
    QVxATCommon::SetInCRE(&Document());
    bench.Play({"command ID_ZEBRA_ANALYSIS", "click on IDC_ZEBRA_APPLY"});
    // The feature is just the hole, but the whole body counts: the 6 faces of the box plus the
    // wall that the cylinder leaves. The cylinder runs from z = -1 to 7, right through the box
    // from 0 to 2, so the hole has no bottom that would add an eighth.
    EXPECT_EQ(PartNode()->GetShownAnalysis().GetSettings().faces.size(), 7);
}

TEST_F(TransientAnalysis, ShowsCombsUntilItsCommandEnds)
{
    bench.Play({"cylinder 0 0 0  0.5 2", "view iso"});
    QVxATCommon::SetInCRE(&Document());
    // The cylinder has radius 0.5 and height 2, so 0.5 0 1 lies on its side, halfway up.
    bench.Play(
        {"command ID_CURVATURE_ANALYSIS", "put dialog 920 200", "click at 0.5 0 1", "click on IDC_CURVATURE_APPLY"});
    EXPECT_THAT(bench.Print("combs"), HasSubstr("longest tooth 10 mm"));
    bench.Play({"click on IDC_CURVATURE_APPLY"}); // which is grey
    // A second Apply with nothing changed leaves the combs as they are.
    EXPECT_THAT(bench.Print("combs"), HasSubstr("longest tooth 10 mm"));
    EXPECT_EQ(bench.Print("analyses"), "");
    bench.Play({"click on IDCANCEL"});
    EXPECT_EQ(bench.Print("combs"), "");
}

TEST_F(TransientAnalysis, ShowsCombsOfCollectors)
{
    const TQuRef<QIxPartNode> part = PartNode();
    const TQuRef<QUxCollector> collector = QUxCollector::Create(part->GetPart());
    part->GetEEInstanceNode()->Show(collector);
    EditedGeometry environment(part);
    collector->Add(vyx::create_cylinder({0, 0, 0}, {0, 0, 1}, 0.5, 2));
    bench.Play({"view iso", "command ID_CURVATURE_ANALYSIS", "put dialog 920 200", "click at 0.5 0 1",
                "click on IDC_CURVATURE_APPLY"});
    EXPECT_THAT(bench.Print("combs"), HasSubstr("longest tooth 10 mm"));

    // An edge instead: it bends as much, and has one comb.
    bench.Play({"click on IDC_CURVATURE_EDGES", "click on IDC_CURVATURE_SELECT", "click at 0.5 0 2",
                "click on IDC_CURVATURE_APPLY"});
    // The point 0.5 0 2 lies on the upper rim, a circle of the same radius 0.5 as the side, so its
    // curvature is also 1 / 0.5 = 2 and the longest tooth keeps its length.
    EXPECT_THAT(bench.Print("combs"), HasSubstr("longest tooth 10 mm"));
    bench.Play({"click on IDCANCEL"});
    EXPECT_EQ(bench.Print("combs"), "");
}
} // namespace
