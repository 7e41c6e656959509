/*
 * Offers the segments entry in context menus, gives it a label, and ends the active context when
 * the command is activated. Both menu handlers go by the first item of a selection, which has to
 * be a QVxDocSelection. The label comes from the QOxSegments interface in that document's
 * database, if there is one.
 */
#include "Command/Document/SegmentationCmd.h"

#include "Command/Document/Resources.h"
#include "JAx/Message.h"
#include "MFC/CmdUI.h"
#include "QvSrv/Document/Segments.h"
#include "QvSrv/Selection/Assembly/DocSelection.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/MenuContext.h"
#include "ZOUI/Uia.h"

BEGIN_MESSAGE_MAP(QVxSegmentationTarget, ZOxEventTarget)
END_MESSAGE_MAP()

IMPLEMENT_DYNAMIC(QVxSegmentationCmd, ZOxDocCmd)

BEGIN_MESSAGE_MAP(QVxSegmentationCmd, ZOxDocCmd)
ON_COMMAND(ID_SEGMENTS, OnCommand)
ON_UPDATE_COMMAND_UI(ID_SEGMENTS, OnUpdateCommand)
ON_FRAMEWORK_EVENT(ZOX_MENU_PROPERTIES, OnExtendContextMenu)
END_MESSAGE_MAP()

void QVxSegmentationCmd::OnActivate()
{
    GetDocUI()->TerminateActiveContext(yux::kDone);
}

void QVxSegmentationCmd::OnUpdateCommand(CCmdUI* ui)
{
    const auto selected = DynamicCast<QVxDocSelection>(GetPreSelectionSet()->GetFirst());
    ZOxSceneDoc* document = selected ? selected->GetSceneDoc() : nullptr;
    const auto* segments =
        document ? document->GetTQuDb().Interfaces().Find<QOxSegments>(JAxGuidForQOxSegments) : nullptr;
    // Another kind of selection, or a database without the interface, gets the general text
    // MSG_SEGMENTS.
    ui->SetText(segments ? segments->GetMenuText() : JAx::LoadJAxMessage(MSG_SEGMENTS));
}

int QVxSegmentationCmd::OnExtendContextMenu(void* data)
{
    const auto& extender = *static_cast<const ZOxCtxMenuExtender*>(data);
    const SmartPtr<ZOxSelectionSet>& selected = extender.GetSelectionSet();
    // The entry is for exactly one selected item, and is left out while ZOxUia records or replays.
    if (!ZOxUia::Get()->IsRecording() && !ZOxUia::Get()->IsReplaying() && selected && selected->GetCount() == 1 &&
        DynamicCast<QVxDocSelection>(selected->GetFirst()))
        extender.GetMenuContext()->AppendMenuResource(IDM_SEGMENTS);
    return 0;
}
