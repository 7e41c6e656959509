/*
 * Registers two commands that each open a modal editor for their document, one for layers and one
 * for object defaults.
 */
#include "DebugCommands/LayersCommands.h"

#include "DebugCommands/Group/DebugCmdGroup.h"
#include "Layers/Commands/EditLayersPage.h"
#include "Layers/Commands/Editors/Resources.h"
#include "Layers/Commands/ObjectDefaultsPage.h"

// The numbers are sort keys, so the layers editor is added before the object defaults.
static const QVxDebugTool<QVxDebugLayersCommand> s_layersEditor(25);
static const QVxDebugTool<QVxObjectDefaultsCmd> s_objectDefaultsEditor(26);

BEGIN_MESSAGE_MAP(QVxDebugLayersCommand, ZOxDocCmd)
ON_COMMAND(ID_DEBUG_LAYERS, OnCommand)
ON_UPDATE_COMMAND_UI(ID_DEBUG_LAYERS, OnUpdateCommand)
END_MESSAGE_MAP()

void QVxDebugLayersCommand::OnActivate()
{
    ZOxDocCmd::OnActivate();
    // The call returns once the editor is closed, so the dialog can be a temporary.
    QVxEditLayersDlg(GetDocument()).DoModal();
}

BEGIN_MESSAGE_MAP(QVxObjectDefaultsCmd, ZOxDocCmd)
ON_COMMAND(ID_EDIT_OBJECT_DEFAULTS, OnCommand)
ON_UPDATE_COMMAND_UI(ID_EDIT_OBJECT_DEFAULTS, OnUpdateCommand)
END_MESSAGE_MAP()

void QVxObjectDefaultsCmd::OnActivate()
{
    ZOxDocCmd::OnActivate();
    QVxObjectDefaultsDlg(GetDocument()).DoModal();
}
