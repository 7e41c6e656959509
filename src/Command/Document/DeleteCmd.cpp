#include "Command/Document/DeleteCmd.h"

#include "Command/Document/DeleteCtx.h"
#include "Command/Document/Resources.h"
#include "Command/Parameters/EquationParamDlg.h"
#include "Command/Select/SelectCmd.h"
#include "MFC/CmdUI.h"
#include "QvSrv/Document/DeleteInterfaces.h"
#include "Scene/Selector/SelectorTargetEvent.h"
#include "Util/BrowserFolderUtil.h"
#include "ZOSrv/App.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/MenuContext.h"

IMPLEMENT_DYNAMIC(QVxDeleteCmd, ZOxDocCmd)

BEGIN_MESSAGE_MAP(QVxDeleteCmd, ZOxDocCmd)
ON_COMMAND(ID_DELETE, OnCommand)
ON_UPDATE_COMMAND_UI(ID_DELETE, OnUpdateCommand)
ON_FRAMEWORK_EVENT(ZOX_MENU_DELETE, OnExtendContextMenu)
END_MESSAGE_MAP()

bool QVxDeleteCmd::SetFilter(std::unique_ptr<ZOxSelectionFilter> filter)
{
    m_filter = std::move(filter);
    return true;
}

namespace {
bool LetsItselfBeDeleted(const SmartPtr<ZOxSelection>& selection)
{
    return selection->CanDelete();
}

bool CanDelete(const SmartPtr<ZOxSelection>& selection)
{
    return selection->CanDelete() && QVxBrowserFolderUtil::ParentAllowDeleteChild(selection);
}
} // namespace

bool QVxDeleteCmd::IsForSelected() const
{
    return !m_filter || std::ranges::any_of(GetPreSelectionSet()->GetSelections(),
                                            [&](const auto& selection) { return m_filter->Qualify(selection); });
}

void QVxDeleteCmd::OnActivate()
{
    if (!IsForSelected())
        return;
    XSelectorTargetEvent event(KAxApp::Get(), XSelectorTargetEvent::Delete);
    event.Notify();
    if (event.isHandled)
        return;

    const SmartPtr<ZOxSelectionSet> selected = GetPreSelectionSet();
    const auto composite = MakeCounted<QVxCompositeDeleteRequest>();
    for (const SmartPtr<ZOxSelection>& selection : ZOxSelectionSet::List(selected->GetSelections())) {
        // A selection adds to the request that it gets, or puts its own in the place.
        SmartPtr<ZOxChangeRequest> request = composite;
        if (CanDelete(selection) && selection->Delete(request).IsOk() && !(request == composite))
            composite->AddRequest(request);
    }
    QVxDeleteCtx context(composite, selected);
    ZOxSceneDoc* document = GetActiveDocument();
    ZOxSceneDoc* const edited = KAxDocUtil::GetServerDocument(document); // what is selected may name no component
    document->OnCmdMsg(ID_EXTEND_DELETE, CN_RELAYED_EVENT, &context, nullptr);
    if (auto* helpers = edited->GetTQuDb().Interfaces().Find<QOxDeleteHelpers>(JAxGuidForQOxDeleteHelpers))
        helpers->ExtendDelete(*edited, *composite);
    if (composite->IsEmpty())
        return;

    document->GetPreviewSelectionSet()->RemoveAll();
    selected->RemoveAll();
    if (auto* select = dynamic_cast<QVxSelectCmd*>(document->UI()->GetStaticCommand()))
        select->ClearSelectionSets();
    if (edited->ProcessChangeRequest(*composite).IsOk()) {
        UpdateViews(ZOX_UPDATE_SCENE);
        edited->UpdateRefingDocViews();
        if (EquationParamDlg* parameters = EquationParamDlg::GetDlg())
            parameters->OnUpdate();
    }
}

void QVxDeleteCmd::OnUpdateCommand(CCmdUI* ui)
{
    const ZOxSelectionSet::List& selected = GetPreSelectionSet()->GetSelections();
    const TQuInterfaceSet& modules = TQu::StaticInterfaceSet();
    const auto* presentations = modules.Find<QOxPresentationSelectionUtil>(JAxGuidForQOxPresentationSelectionUtil);
    const auto* drawings = modules.Find<QOxZOPkInterop>(JAxGuidForQOxZOPkInterop);
    const bool isRefused =
        (presentations && presentations->RefusesDelete(GetActiveDocument(), selected)) ||
        (drawings && drawings->IsDrawing(*GetDocument()) &&
         !(drawings->AllowsDelete(*GetDocument()) && std::ranges::all_of(selected, LetsItselfBeDeleted)));
    ui->Enable(!GetActiveDocument()->UI()->IsCommandContext() && !isRefused && IsForSelected() &&
               std::ranges::any_of(selected, CanDelete));
}

int QVxDeleteCmd::OnExtendContextMenu(void* extender)
{
    if (GetActiveDocument()->UI()->IsCommandContext())
        return 1;
    if (IsForSelected() && std::ranges::any_of(GetPreSelectionSet()->GetSelections(), LetsItselfBeDeleted))
        static_cast<ZOxCtxMenuExtender*>(extender)->GetMenuContext()->AppendMenuResource(IDM_DELETE);
    return 0;
}
