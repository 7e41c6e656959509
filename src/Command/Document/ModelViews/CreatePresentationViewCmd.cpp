#include "Command/Document/ModelViews/CreatePresentationViewCmd.h"

#include "Command/Document/ModelViews/ModelViewUtil.h"
#include "Command/Document/ModelViews/Resources.h"
#include "JAx/Message.h"
#include "JAxShared/XmlElement.h"
#include "KU/SelectionSet.h"
#include "MFC/CmdUI.h"
#include "Main/GlobalConstants.h"
#include "QvSrv/Document/LODUtil.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/Path.h"
#include "ZOSrv/PrivateEventQueueMgr.h"
#include "ZOSrv/Representation.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Files/TemplateSheet.h"
#include "ZOUI/MenuContext.h"
#include "ky/Assembly/Assembly.h"

IMPLEMENT_DYNAMIC(QVxCreatePresentationViewCmd, ZOxDocCmd)

BEGIN_MESSAGE_MAP(QVxCreatePresentationViewCmd, ZOxDocCmd)
ON_COMMAND(ID_CREATE_PRESENTATION, OnCommand)
ON_UPDATE_COMMAND_UI(ID_CREATE_PRESENTATION, OnUpdateCommand)
ON_FRAMEWORK_EVENT(ZOX_MENU_DELETE, OnExtendContextMenu)
END_MESSAGE_MAP()

namespace {
void AddValue(KUxXmlElement& description, const wchar_t* name, const std::wstring& value)
{
    description.push_back(KUxXmlElement(name))[L"Value"] = value;
}

// Of a table of model states the presentation shows the active one as the assembly is seen now.
std::wstring GetShownDesignView(ZOxSceneDoc& document)
{
    if (!document.GetYAZxRep()->IsLODFactoryRep() ||
        !TQu::InterfaceSet(document.GetTQuDb()).Find<QOxAssembly>(JAxGuidForQOxAssembly))
        return {};
    const TQuRef<ZOxDesignView> view = ZOxDesignView::GetActiveDesignView(document);
    return !view || view->GetName() == JAxUtil::LoadJAxMessage(MSG_DEFAULT_DESIGN_VIEW) ? L"" : view->GetName();
}
} // namespace

void QVxCreatePresentationViewCmd::OnActivate()
{
    ZOxDocCmd::OnActivate();
    ZOxSceneDoc* document = GetDocument();
    if (!QVxModelViewUtil::EnsureFile(document))
        return;
    const ZOxSceneDoc* model = QVxLODUtil::GetLODSceneDoc(document);
    if (!model)
        return;

    KUxXmlElement description(L"ModelInformation");
    AddValue(description, L"PhysicalPathName", JAxPath::PhysicalFilePath(model->GetPathName()));
    if (const std::wstring designView = GetShownDesignView(*document); !designView.empty())
        AddValue(description, L"DesignViewRepresentation", designView);
    ZOxPrivateEventQueueMgr& events = *KAxUtil::GetPrivateEventQueueMgr();
    events.PostPrivateEvent({kFileNameEvent, 0, description.xml()});
    if (const ZOxSceneDoc* presentation = OpenPresentationDoc())
        QVxModelViewUtil::BringViewToTop(*presentation);
    else
        events.ClearPrivateEvents(kFileNameEvent); // or a later document would read it
}

ZOxSceneDoc* QVxCreatePresentationViewCmd::OpenPresentationDoc() const
{
    ZOxTemplateSheet sheet(L"*.qpx", JAxUtil::LoadJAxMessage(MSG_PRESENTATION_TEMPLATE));
    return sheet.DoModal() == IDOK ? KAxUtil::GetDocManager()->OpenAsTemplate(sheet.GetFilePathname()) : nullptr;
}

void QVxCreatePresentationViewCmd::OnUpdateCommand(CCmdUI* ui)
{
    ui->Enable(true);
}

int QVxCreatePresentationViewCmd::OnExtendContextMenu(ZOxCtxMenuExtender* extender)
{
    const SmartPtr<ZOxSelectionSet>& selected = extender->GetSelectionSet();
    if (selected && selected->GetSelections().size() == 1 &&
        QVxModelViewUtil::IsModel(selected->GetSelections().front()))
        extender->GetMenuContext()->AppendMenuResource(IDM_CREATE_PRESENTATION);
    return 0;
}
