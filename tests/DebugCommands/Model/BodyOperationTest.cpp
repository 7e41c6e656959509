#include "Bench.h"
#include "DebugCommands/Model/BodyOperation.h"
#include "DebugCommands/Model/DebugBodyDisplay.h"
#include "QvSrv/Collector/ExplicitEnvr.h"
#include "QvSrv/Collector/FaceSelection.h"
#include "QvVoObjects/PartNode.h"
#include "Vy-Qoj/Modeling.h"
#include "Vy-Qoj/Geometry.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part.h"
#include "pkge232/Curves3d.h"

namespace {
class BodyOperations : public testing::Test
{
protected:
    BodyOperations() { bench.Play({"part", "box 0 0 0  1 1 1"}); }

    ZOxSceneDoc& Document() const { return *bench.GetApplication().GetActiveDocument(); }
    TQuRef<KYxPart> Part() const { return TQuRefCast<KYxPart>(KYxComponent::Of(Document().GetTQuDb())); }
    const ZOxSelectionSet::List& Shown() const { return Document().GetPreSelectionSet()->GetSelections(); }
    void Run(const std::wstring& operation, const std::wstring& faces = {})
    {
        QVxBodyRun run{Document(), {}, L"", faces, display};
        RunBodyOperation(run, operation, nullptr);
    }

    QVxDebugBodyDisplay display;
    Bench bench{testing::TempDir()};
};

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
    const PkGePoint3d corners[] = {{5, 0, 0}, {7, 0, 0}, {7, 1, 0}, {5, 1, 0}};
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
    collector->Add(MakeImported());
    Environment environment(Document().GetTQuDb(), instance);
    Run(L"Debug Imported Faces", L"12");
    EXPECT_TRUE(Shown().empty()) << "nobody looks at them";

    environment.isActive = true;
    Run(L"Debug Imported Faces", L" 12  7");
    ASSERT_EQ(Shown().size(), 2u);
    const auto face = DynamicCast<YOxFaceSelection>(Shown().front());
    ASSERT_TRUE(face);
    EXPECT_EQ(vyx::plane_normal(face->Face()), PkGeVector3d(1, 0, 0));
    EXPECT_TRUE(face->GetPath().IsValid());

    bench.Play({"answer OK"});
    Run(L"Debug Imported Faces", L"2");
    EXPECT_EQ(Shown().size(), 2u);

    Run(L"Debug Imported Faces", L"0X0000000C"); // the last of twelve edges
    Run(L"Debug Imported Faces", L"0X0000000D");
    ASSERT_EQ(Shown().size(), 3u);
    EXPECT_EQ(DynamicCast<YOxEdgeSelection>(Shown().back())->Edge().GetIndex(), 11u);
}
} // namespace
