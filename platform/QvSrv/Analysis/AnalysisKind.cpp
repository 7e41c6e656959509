// The analyses that a document keeps, in the model browser and in the scene. Bodies show those of faces themselves.
#include "QvQeObjects/AnalysisEntry.h"
#include "QvSrv/Analysis/CrossSectionNode.h"
#include "QvVoObjects/Analysis/CurvatureCombNode.h"
#include "QvVoObjects/ObjectKind.h"

namespace {
TQuRef<QVxNodeFolderEntry> NewAnalysisFolder(TQuSegment& segment, const TQuRef<KYxComponent>& component)
{
    return TQuNew<QVxATFolderEntry>(segment, component);
}

// Most kinds show something on the faces themselves, and have nothing of their own in the scene.
TQuRef<VOxSceneNode> NewAnalysisNode(TQuSegment& segment, const TQuRef<KYxNode>& object)
{
    const auto setup = TQuRefCast<VOxAnalysisSetup>(object);
    if (setup->GetStyle().kind == VOxAnalysisStyle::CrossSection)
        return TQuNew<QVxATCrossSectionNode>(segment, setup);
    if (setup->GetStyle().kind == VOxAnalysisStyle::Curvature)
        return TQuNew<QVxATCurvatureNode>(segment, setup);
    return TQuNew<VOxGroupNode>(segment);
}

void UpdateAnalysisNode(VOxSceneNode& node)
{
    if (auto* sections = dynamic_cast<QVxATCrossSectionNode*>(&node))
        sections->Update();
    else if (auto* combs = dynamic_cast<QVxATCurvatureNode*>(&node))
        combs->Update();
}

const QVxKindOf<VOxAnalysisSetup> s_analyses({
    .newSceneNode = &NewAnalysisNode,
    .updateSceneNode = &UpdateAnalysisNode,
    .followsModel = true,
    .list = &QVxListFollowers<VOxAnalysisSetup>,
    .newFolder = &NewAnalysisFolder,
    .newEntry = &QVxNewEntry<QVxATEntry>,
});
} // namespace
