#include "Command/Material/MaterialInteractor.h"

#include "Command/Input/WAxSelect.h"
#include "Command/Material/MaterialBrowserDlg.h"
#include "Command/Material/QATMaterialsObserver.h"
#include "Command/Material/Resources.h"
#include "JAx/Message.h"
#include "KU/Document.h"
#include "QvSrv/Selection/ComponentFilter.h"
#include "QvSrv/Selection/PartSelection.h"
#include "QvVoObjects/PartNode.h"
#include "QvVoObjects/PathUtil.h"
#include "Scene/Part/BodyFilter.h"
#include "Scene/Part/OccurrenceFilter.h"
#include "Scene/Part/PartFilter.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part.h"

#include <algorithm>

WAxMaterialInteractor::WAxMaterialInteractor(WAxCommand* command)
    : WAxHostedInteractor(command, EAsset::Material, L"MaterialCmd", L"ShowMaterialDlg")
{
    AddFilters();
    m_select->SetOption(QVxSelectorState::UsePreSelection);
    Preselect();
}

void WAxMaterialInteractor::AddFilters()
{
    ZOxSelectionFilter& filter = *m_select->SelectionFilter();
    const int type = SceneDocType();
    if (type != QOxDocument::PartDocument && type != QOxDocument::AssemblyDocument)
        return;
    filter.Add(MakeCounted<QIxPartFilter>(QIxPartFilter::ExceptFlatPatterns));
    if (type == QOxDocument::AssemblyDocument) {
        m_select->AllowMultiple(true);
        m_select->SetOption(QVxSelectorState::AreaSelect | QVxSelectorState::StaticCmd);
        filter.Add(MakeCounted<WOxOccurrenceFilter>());
        filter.Add(MakeCounted<QIxBodyFilter>(QIxBodyFilter::SolidAndSurfaceBodies)); // becomes its component
    }
    if (EditingSceneDocType() == QOxDocument::AssemblyDocument)
        filter.Add(MakeCounted<WOxComponentFilter>(EditingSceneDoc()));
}

// What is selected already counts. Otherwise a part can only mean itself.
void WAxMaterialInteractor::Preselect()
{
    const TQuRef<KYxComponent> component = SceneDoc() ? KYxComponent::Of(SceneDoc()->GetTQuDb()) : nullptr;
    if (!component)
        return;
    const SmartPtr<ZOxSelectionSet> preselected = EditingSceneDoc()->GetPreSelectionSet();
    const ZOxSelectionFilter& filter = *m_select->SelectionFilter();
    if (std::ranges::none_of(preselected->GetSelections(), [&](const auto& each) { return filter.Qualify(each); })) {
        preselected->RemoveAll();
        if (const auto part = TQuRefCast<KYxPart>(component)) {
            VOxScenePath path =
                EditingSceneDoc()->GetEditContext()->GetScenePath(); // empty unless it is in an assembly
            if (path.IsEmpty())
                path = VOxScenePath(SceneDoc()->GetSceneRoot());
            QVxPathUtil::PushNodeOf<QIxPartNode>(part, path);
            preselected->Add(MakeCounted<QIxPartSelection>(path, PkGePoint3d()));
        }
    }
    m_select->Prompt(JAxUtil::LoadJAxMessage(MSG_PICK_FOR_MATERIAL));
}

std::unique_ptr<WAxDialog> WAxMaterialInteractor::CreateLegacyDialog()
{
    return std::make_unique<WAxMaterialCmdBrowserDlg>(this);
}
