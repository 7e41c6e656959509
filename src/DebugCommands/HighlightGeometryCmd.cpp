/*
 * Switches geometry highlighting on when the command is activated and off when it terminates,
 * through an interface looked up in the document's database.
 */
#include "DebugCommands/HighlightGeometryCmd.h"

#include "DebugCommands/Group/DebugCmdGroup.h"
#include "DebugCommands/Resources.h"
#include "KU/Document.h"
#include "MFC/CmdUI.h"
#include "ZOSrv/SceneDoc.h"

static const QVxDebugTool<QVxDebugDmHighlightGeomCmd> s_highlightTool(18);

BEGIN_MESSAGE_MAP(QVxDebugDmHighlightGeomCmd, ZOxDocCmd)
ON_COMMAND(ID_HIGHLIGHT_GEOMETRY, OnCommand)
ON_UPDATE_COMMAND_UI(ID_HIGHLIGHT_GEOMETRY, OnUpdate)
END_MESSAGE_MAP()

void QVxDebugDmHighlightGeomCmd::OnUpdate(CCmdUI* ui)
{
    OnUpdateCommand(ui);
    // Comes after the general update, so that it can only take away what that allowed.
    if (GetDocument()->GetDocumentType() != QOxDocument::DrawingDocument)
        ui->Enable(FALSE);
}

void QVxDebugDmHighlightGeomTarget::Begin(ZOxSceneDoc& document)
{
    // Looked up anew at each start; null means there is nothing to begin or end.
    m_highlight =
        TQu::InterfaceSet(document.GetTQuDb()).Find<QOxDebugDmHighlightGeom>(JAxGuidForQOxDebugDmHighlightGeom);
    if (m_highlight)
        m_highlight->Begin();
}

void QVxDebugDmHighlightGeomTarget::End()
{
    // Clearing the pointer first makes a second End do nothing.
    if (QOxDebugDmHighlightGeom* highlight = std::exchange(m_highlight, nullptr))
        highlight->End();
}
