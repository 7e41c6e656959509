/*
 * Empties the user's selections and then runs the styles editor modally on the layers collection,
 * for the document that GetServerDocument gives.
 */
#include "Command/Document/EditLayersCmd.h"

#include "Command/Document/EditStylesCmd.h"
#include "Command/Document/Resources.h"
#include "Control/Styles/StylesEditorDialog.h"
#include "ZOSrv/DocUtil.h"

IMPLEMENT_DYNAMIC(QVxEditLayersCmd, ZOxDocCmd)

BEGIN_MESSAGE_MAP(QVxEditLayersCmd, ZOxDocCmd)
ON_COMMAND(ID_EDIT_LAYERS, OnCommand)
ON_UPDATE_COMMAND_UI(ID_EDIT_LAYERS, OnUpdateCommand)
END_MESSAGE_MAP()

void QVxEditLayersCmd::OnActivate()
{
    // Has to come first, since DoModal returns only when the editor is closed.
    ClearSelectionsForStyles(*this);
    QVxStylesEditorDialog editor(KAxDocUtil::GetServerDocument(GetDocument()), this, {});
    editor.SetInitialSelectedStyle({}, KUxStylesManager::c_LayersCollection, true);
    editor.DoModal();
}
