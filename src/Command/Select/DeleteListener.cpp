#include "Command/Select/DeleteListener.h"

#include "Command/Document/Resources.h"
#include "MFC/Wnd.h"
#include "QvSrv/Document/DeleteInterfaces.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvSrv/Selection/Part/TSBodyNodeSelection.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

#include <algorithm>

BEGIN_MESSAGE_MAP(QVxDeleteListener, ZOxEventTarget)
ON_EVENT(WM_KEYDOWN, OnKeyDown)
ON_EVENT(WM_KEYUP, OnKeyUp)
END_MESSAGE_MAP()

YUxTargetStatus QVxDeleteListener::OnKeyDown(YUxEvent* event)
{
    if (event->wParam != VK_DELETE || GetState() == Active)
        return {};
    m_view = event->window;
    return yux::kTake;
}

namespace {
// Some environments have a command of their own for what is selected in them.
UINT FindDeleteCommand()
{
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    ZOxSceneDoc* server = KAxDocUtil::GetActiveServerDocument();
    if (!document || !server)
        return ID_DELETE;
    const ZOxSelectionSet::List selected = document->GetPreSelectionSet()->GetSelections();
    const auto isFace = [](const auto& each) { return bool(DynamicCast<QIxFaceSelection>(each)); };
    const auto isFreeform = [](const auto& each) { return bool(DynamicCast<QVxTSBodyNodeSelection>(each)); };
    if (server->FindActiveContext(ZOxSceneDoc::ECommandContext::SurfaceRepair) && !selected.empty() &&
        std::ranges::all_of(selected, isFace))
        return ID_DELETE_REPAIRED_FACES;
    if (server->FindActiveContext(ZOxSceneDoc::ECommandContext::TSpline) && std::ranges::any_of(selected, isFreeform))
        return ID_DELETE_FREEFORM;
    const auto* presentations =
        TQu::StaticInterfaceSet().Find<QOxPresentationSelectionUtil>(JAxGuidForQOxPresentationSelectionUtil);
    return presentations && presentations->IsPresentation(selected) ? UINT(ID_DELETE_IN_PRESENTATION) : UINT(ID_DELETE);
}
} // namespace

YUxTargetStatus QVxDeleteListener::OnKeyUp(YUxEvent* event)
{
    if (event->wParam != VK_DELETE || GetState() != Active)
        return {};
    if (event->window == m_view)
        event->window->PostMessage(WM_COMMAND, FindDeleteCommand());
    return yux::kDone;
}
