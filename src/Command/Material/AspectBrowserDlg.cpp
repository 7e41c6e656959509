#include "Command/Material/AspectBrowserDlg.h"

#include "Command/Material/HostedEditorDlg.h"
#include "Command/Material/Resources.h"
#include "KU/TavrineUtil.h"
#include "QvSrv/Appearance/TavrineUtil.h"
#include "ZOSrv/SceneDoc.h"

using Morvanta::MaterialUI::Command;

bool WAxAspectBrowserCallbackHandler::GetInSceneMaterials(Morvanta::MaterialUI::MaterialCollector& collector,
                                                          const Command* filter)
{
    const ZOxSceneDoc& document = *m_interactor.SceneDoc();
    const int id = filter ? filter->GetId() : 0;
    const auto getAssets = [&](const char* collection) {
        return id == Command::ShowUsed || id == Command::ShowUnused
                   ? QVxTavrineUtil::GetLocalStyleInstances(document, collection, id == Command::ShowUsed)
                   : QVxTavrineUtil::GetAllLocalStyleInstances(document, collection);
    };
    for (const KUxTavrineAssetPtr& asset : getAssets(KUxStylesManager::c_RenderingCollection))
        if (asset && asset->GetUIName() != QVxTavrineUtil::GetTempRenderingStyleNameForPreview())
            collector.Add(asset, asset->GetUIName());
    for (const KUxTavrineAssetPtr& material : getAssets(KUxStylesManager::c_MaterialCollection))
        if (const KUxTavrineAssetPtr physics = KUxTavrineUtil::GetConnectedAsset(
                material, KUxTavrineDefs::s_physical_aspects, KUxTavrineDefs::s_asset_type_structural))
            collector.Add(physics, physics->GetUIName());
    return true;
}

WAxAspectBrowserDlg::WAxAspectBrowserDlg(WAxTavrineInteractor* interactor, const WAxHostedEditorDlg& editor)
    : ZOxTavrineDialogBase(MSG_ASPECT_BROWSER), m_interactor(interactor), m_editor(editor), m_host(*interactor)
{
    SetDefaultSize(500, 700);
}

void WAxAspectBrowserDlg::CreateHostedControl()
{
    m_control = std::make_unique<Morvanta::MaterialUI::AspectBrowser>(m_host, *m_editor.GetEditor());
    m_control->Create(this);
}

void WAxAspectBrowserDlg::InvalidateInDocumentMaterials()
{
    if (m_control)
        m_control->InvalidateInSceneAssets();
}

void WAxAspectBrowserDlg::HandleClose()
{
    ZOxTavrineDialogEventPacket packet;
    m_interactor->DialogEventSink(this, ZOxTavrineDialogEventPacket::AspectBrowserClosing, packet);
}
