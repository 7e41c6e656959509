#include "QvSrv/ClientContext.h"

#include "Bench.h"
#include "KU/SelectionSet.h"
#include "MFC/Dialog.h"
#include "VO/SceneView.h"
#include "Windows/Message.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Sketch3d/Sketch3d.h"

#include <unistd.h>

namespace {
class ClientContextTest : public testing::Test
{
protected:
    ClientContextTest() { std::filesystem::create_directory(folder); }
    ~ClientContextTest() override { std::filesystem::remove_all(folder); }

    ZOxSceneDoc* Document() const { return bench.GetApplication().GetActiveDocument(); }

    std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("client-context" + std::to_string(getpid()));
    Bench bench{folder};
    QVxKAxClientContext& context = *QVxKAxClientContext::Get();
};

TEST_F(ClientContextTest, KnowsWhereTheEditedComponentStands)
{
    EXPECT_EQ(context.GetEditTargetTransform(), PkGeMatrix3d::kIdentity) << "there is no view";
    bench.Play({"part", "box 0 0 0  4 3 2", "save plate.qpk", "assembly", "place plate.qpk 10 0 0 B"});
    const TQuRef<KYxComponentInstance> instance =
        TQuRefCast<KYxAssembly>(KYxComponent::Of(Document()->GetTQuDb()))->GetInstances().front();
    context.EnableAdaptiveForEditTarget();
    EXPECT_FALSE(instance->IsAdaptive());

    bench.Play({"edit in place B"});
    EXPECT_EQ(context.GetEditTargetTransform(), PkGeMatrix3d().setToTranslation({10, 0, 0}));
    context.EnableAdaptiveForEditTarget();
    EXPECT_TRUE(instance->IsAdaptive());
}

TEST_F(ClientContextTest, SelectsWhatIsDrawnInASpaceSketch)
{
    bench.Play({"part", "box 0 0 0  4 3 2", "sketch3d", "line 0 0 0  1 0 0", "view iso", "click at 2 1.5 2"});
    const TQuRef<KYxComponent> part = KYxComponent::Of(Document()->GetTQuDb());
    std::vector<TQuRef<KYxNode>> nodes{part->GetOriginFeatures().front()};
    const std::string before = bench.Print("selection");
    context.PreselectSketch3dGeometry(*Document(), nodes);
    EXPECT_EQ(bench.Print("selection"), before);

    for (const TQuRef<KYxFeature>& feature : part->GetAllFeatures())
        if (const auto sketch = TQuRefCast<KYxSketch3d>(feature))
            for (const TQuRef<KYxGeometry3>& geometry : sketch->GetGeometries())
                nodes.push_back(geometry);
    context.PreselectSketch3dGeometry(*Document(), nodes);
    EXPECT_EQ(Document()->GetPreSelectionSet()->GetCount(), nodes.size() - 1);
    PumpMessages(); // the command that goes on with them isn't there
}

TEST_F(ClientContextTest, ShowsAndHidesTheProgressOfAnOperation)
{
    std::unique_ptr<CDialog> dialog;
    std::unique_ptr<KYxProgressMonitor> monitor;
    context.ShowProgress(dialog, monitor, false, true);
    context.ShowProgress(dialog, monitor, true, false);
    ASSERT_TRUE(dialog && monitor);
    EXPECT_TRUE(dialog->IsWindowVisible());
    context.ShowProgress(dialog, monitor, false, true);
    EXPECT_FALSE(dialog || monitor);
}

TEST_F(ClientContextTest, KnowsTheViewsOfADocument)
{
    bench.Play({"part"});
    VOxSceneView& view = *bench.GetApplication().GetView();
    EXPECT_EQ(context.GetFirstViewGraphicsContext(Document()), view.GetGraphicsContext());
    EXPECT_FALSE(context.IsModelView(*view.GetGraphicsContext()));
    view.SetViewType(VOxVisualStyle::Wireframe);
    EXPECT_TRUE(context.IsModelView(*view.GetGraphicsContext()));
    EXPECT_FALSE(context.IsModelView(VOxGraphicsContext()));
    EXPECT_TRUE(context.CloseFramesWithoutSave({Document()}));
    EXPECT_EQ(Document(), nullptr);
}
} // namespace
