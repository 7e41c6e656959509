#include "Command/Document/DeleteCtx.h"

#include "Command/Document/DeleteNodesDlg.h"
#include "JAx/Util.h"
#include "KU/SelectionSetMgr.h"
#include "QvQeObjects/BrowserHelper.h"
#include "QvSrv/Selection/WorkFeature/UCSSelection.h"
#include "QvSrv/Selection/WorkFeature/WorkFeatureSelection.h"
#include "QvVoObjects/ComponentNode.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"

namespace {
// Selections that the view shows in a colour of their own.
class ShownSelections
{
public:
    ShownSelections(ZOxSceneDoc& document, std::wstring name, const SmartPtr<ZOxSelectionSet>& selections,
                    const JOxColor& color)
        : m_document(document), m_name(std::move(name)), m_set(selections)
    {
        m_set->SetColor(color);
        m_document.GetSelectionSetMgr()->Add(m_name, m_set);
    }
    ShownSelections(const ShownSelections&) = delete;
    ShownSelections& operator=(const ShownSelections&) = delete;
    ~ShownSelections()
    {
        m_set->RemoveAll();
        m_document.GetSelectionSetMgr()->Remove(m_name);
    }

private:
    ZOxSceneDoc& m_document;
    const std::wstring m_name;
    const SmartPtr<ZOxSelectionSet> m_set;
};

SmartPtr<ZOxSelection> SelectNode(const TQuRef<KYxNode>& node, const VOxScenePath& component)
{
    if (const auto feature = TQuRefCast<KYxGeometry3>(node))
        return QVxWorkFeatureSelection::Make(feature, component);
    if (const auto system = TQuRefCast<KYxUCS>(node))
        return QVxUCSSelection::Make(system, component);
    return QVxBrowserHelper::SelectNode(node, component);
}

SmartPtr<ZOxSelectionSet> SelectNodes(const ZOxSceneDoc& document, const KYxNodeSet& nodes)
{
    const auto selections = MakeCounted<ZOxSelectionSet>();
    for (const TQuRef<KYxNode>& node : nodes) {
        if (!node)
            continue;
        VOxScenePath path = document.GetEditContext()->GetScenePath();
        if (path.IsEmpty()) {
            path.Push(document.GetSceneRoot());
            path.Push(QVxComponentNode::GetNodeOf(KYxComponent::Of(*node)));
        }
        if (const SmartPtr<ZOxSelection> selection = SelectNode(node, path))
            selections->Add(selection);
    }
    return selections;
}
} // namespace

bool QVxDeleteCtx::ShowDeleteDialog(const SmartPtr<ZOxSelectionSet>& selected, bool hasConsumedSketches,
                                    bool hasDependentFeatures, bool hasDependentWorkFeatures,
                                    const KYxNodeSet& consumedSketches, const KYxNodeSet& dependentFeatures,
                                    const KYxNodeSet& dependentWorkFeatures, bool& deletesConsumedSketches,
                                    bool& deletesDependentFeatures, bool& deletesDependentWorkFeatures)
{
    if (!JAxUtil::IsPromptingEnabled()) {
        deletesConsumedSketches = hasConsumedSketches;
        deletesDependentFeatures = hasDependentFeatures;
        deletesDependentWorkFeatures = hasDependentWorkFeatures;
        return true;
    }
    ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    if (selected->IsEmpty() || !document)
        return false;
    if (!hasConsumedSketches && !hasDependentFeatures && !hasDependentWorkFeatures)
        return true;

    const ZOxColorScheme& scheme = *KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme();
    const QVxDeleteNodesDlg::Kinds<JOxColor> colors{scheme.GetHighlightColor(), scheme.GetUnderConstrainedCurveColor(),
                                                    scheme.GetIntersectPreviewColor()};
    QVxDeleteNodesDlg dialog({hasConsumedSketches, hasDependentFeatures, hasDependentWorkFeatures}, colors);
    intptr_t answer = IDCANCEL;
    {
        const ShownSelections whole(*document, L"PMselectedFeatureSet", MakeCounted<ZOxSelectionSet>(*selected),
                                    scheme.GetPrimarySelectColor());
        std::optional<ShownSelections> sketches, features, workFeatures;
        if (hasConsumedSketches)
            sketches.emplace(*document, L"PMConsumedSketchSet", SelectNodes(*document, consumedSketches), colors[0]);
        if (hasDependentFeatures)
            features.emplace(*document, L"PMDependentFeatureSet", SelectNodes(*document, dependentFeatures), colors[1]);
        if (hasDependentWorkFeatures)
            workFeatures.emplace(*document, L"PMDepWorkFeatureSet", SelectNodes(*document, dependentWorkFeatures),
                                 colors[2]);
        document->UpdateAllViews();
        answer = dialog.DoModal();
    }
    document->UpdateAllViews();
    if (answer != IDOK)
        return false;
    deletesConsumedSketches = dialog.GetChosen()[0];
    deletesDependentFeatures = dialog.GetChosen()[1];
    deletesDependentWorkFeatures = dialog.GetChosen()[2];
    return true;
}
