#include "Command/Document/ModelViews/CreateDrawingViewCmd.h"

#include "Command/Document/ModelViews/ModelViewUtil.h"
#include "Command/Document/ModelViews/Resources.h"
#include "JAx/Util.h"
#include "JAxShared/XmlElement.h"
#include "KU/Document.h"
#include "KU/SelectionSet.h"
#include "MFC/CmdUI.h"
#include "Main/GlobalConstants.h"
#include "QiKy/FlatPatternUtil.h"
#include "QvSrv/Document/DrawingInterfaces.h"
#include "QvSrv/Document/LODUtil.h"
#include "QvSrv/Document/Presentation.h"
#include "QvSrv/Selection/Assembly/OccurrenceSelection.h"
#include "QvSrv/Selection/Part/PartSelectionBase.h"
#include "ZOSrv/AppEvent.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Path.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/PrivateEventQueueMgr.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Files/DocManagerUI.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/MenuContext.h"
#include "ZOUI/Util.h"

IMPLEMENT_DYNAMIC(QVxCreateDrawingViewCmd, ZOxDocCmd)

BEGIN_MESSAGE_MAP(QVxCreateDrawingViewCmd, ZOxDocCmd)
ON_COMMAND(ID_CREATE_DRAWING_VIEW, OnCommand)
ON_UPDATE_COMMAND_UI(ID_CREATE_DRAWING_VIEW, OnUpdateCommand)
ON_FRAMEWORK_EVENT(ZOX_MENU_DELETE, OnExtendContextMenu)
END_MESSAGE_MAP()

namespace {
// The notes that wait for the drawing's module, beside kFileNameEvent while it is made from the default template.
constexpr wchar_t kOfPresentation[] = L"CreatePresentationDrawingEvent";
constexpr wchar_t kFirstView[] = L"CreateDrawingViewCMDPrePopulate";

const QOxFlatPatternUtil* GetFlatPatterns()
{
    return TQu::StaticInterfaceSet().Find<QOxFlatPatternUtil>(JAxGuidForQOxFlatPatternUtil);
}
} // namespace

void QVxCreateDrawingViewCmd::OnActivate()
{
    ZOxDocCmd::OnActivate();
    ZOxSceneDoc* document = GetActiveDocument();
    KUxXmlElement description(kFirstView);
    if (!TQu::InterfaceSet(document->GetTQuDb()).Find<QOxPresentation>(JAxGuidForQOxPresentation))
        DescribeSelection(description);
    if (!QVxModelViewUtil::EnsureFile(document))
        return;
    description[L"FullFilePath"] = document->GetPathName();

    ZOxSceneDoc* drawing = MakeDrawing(*document);
    POSITION position = drawing ? drawing->GetFirstViewPosition() : nullptr;
    ZOxView* view = position ? drawing->GetNextView(position) : nullptr;
    if (!view)
        return;
    QVxModelViewUtil::BringViewToTop(*drawing);
    if (!drawing->UI()->ContainsCommand(ID_DRAWING_BASE_VIEW))
        return;
    ZOxPrivateEventQueueMgr& events = *KAxUtil::GetPrivateEventQueueMgr();
    if (const auto* opening = TQu::InterfaceSet(drawing->GetTQuDb()).Find<QOxDrawOpen>(JAxGuidForQOxDrawOpen);
        opening && opening->IsOpening()) {
        events.ClearPrivateEvents(kOfPresentation);
        return;
    }
    events.PostPrivateEvent({kFirstView, 0, description.xml()});
    ZOxAppEvent event(ZOxAppEvent::DrawingWaits);
    TQuNotifier::NotifyOf(event, kAfterChange);
    view->PostMessage(WM_COMMAND, ID_DRAWING_BASE_VIEW);
}

// --- The selection ---------------------------------------------------------------------------------------------------

SmartPtr<ZOxSelection> QVxCreateDrawingViewCmd::GetOnlySelected() const
{
    const auto& selected = GetActiveDocument()->GetPreSelectionSet()->GetSelections();
    return selected.size() == 1 ? selected.front() : nullptr;
}

void QVxCreateDrawingViewCmd::DescribeSelection(KUxXmlElement& description) const
{
    const SmartPtr<ZOxSelection> selection = GetOnlySelected();
    if (const auto model = DynamicCast<QVxDocSelection>(selection)) {
        if (const KYxOccurrencePath path = model->GetOccurrencePath(); !path.IsEmpty())
            description[L"PassiveOccPath"] = path.MakePassiveOccPath().MakePassiveKey();
    } else if (const auto part = DynamicCast<QIxPartSelectionBase>(selection)) {
        const QOxFlatPatternUtil* flatPatterns = GetFlatPatterns();
        description[L"FlatPattern"] = flatPatterns && flatPatterns->IsFlatPattern(*part) ? L"true" : L"false";
    }
}

void QVxCreateDrawingViewCmd::OnUpdateCommand(CCmdUI* ui)
{
    const SmartPtr<ZOxSelection> selection = GetOnlySelected();
    ui->Enable(!selection || selection->IsA<QIxPartSelectionBase>() ||
               (!GetActiveDocument()->IsLWResolvedState() && QVxModelViewUtil::IsModel(selection)));
}

int QVxCreateDrawingViewCmd::OnExtendContextMenu(ZOxCtxMenuExtender* extender)
{
    const SmartPtr<ZOxSelectionSet>& selected = extender->GetSelectionSet();
    if (!JAxUtil::DrawingFunctionalityIsAvailable() || !selected || selected->GetSelections().size() != 1)
        return 0;
    const SmartPtr<ZOxSelection>& selection = selected->GetSelections().front();
    if (selection->IsA<QIxPartSelectionBase>() || QVxModelViewUtil::IsModel(selection))
        extender->GetMenuContext()->AppendMenuResource(IDM_CREATE_DRAWING_VIEW);
    return 0;
}

// --- The drawing -----------------------------------------------------------------------------------------------------

ZOxSceneDoc* QVxCreateDrawingViewCmd::MakeDrawing(ZOxSceneDoc& document)
{
    std::wstring chosen;
    switch (ZOxDocManagerUI::Get()->GetFileUIEventsMgr().GetTemplateFilename(
        KAxUtil::GetPreferences()->GetFilePreferences()->GetTemplateDir(), chosen)) {
    case ZOxFileUIEventsHandler::Stop:
        return nullptr;
    case ZOxFileUIEventsHandler::FileSupplied:
        return chosen.empty() ? nullptr : KAxUtil::GetDocManager()->OpenAsTemplate(chosen);
    }

    // The template begins with what is edited, even if that is a component in its place.
    const ZOxSceneDoc* model = QVxLODUtil::GetLODSceneDoc(KAxDocUtil::GetServerDocument(&document));
    ZOxApp* app = ZOxUtil::GetApp();
    if (!model || !app)
        return nullptr;
    ZOxPrivateEventQueueMgr& events = *KAxUtil::GetPrivateEventQueueMgr();
    events.ClearPrivateEvents(kFileNameEvent);
    events.PostPrivateEvent({kFileNameEvent, 0, JAxPath::PhysicalFilePath(model->GetPathName())});
    ZOxSceneDoc* drawing = app->NewDocument(QOxDocument::DrawingDocument);
    events.ClearPrivateEvents(kFileNameEvent);
    if (!drawing)
        events.ClearPrivateEvents(kOfPresentation);
    return drawing;
}
