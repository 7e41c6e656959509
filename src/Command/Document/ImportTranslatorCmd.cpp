/*
 * Imports a file into the document through the translators, or passes the command on to the sketch
 * being edited. The sketch side makes itself known by constructing a QVxEditedSketchTypeWrapper,
 * which both activation and the menu state ask first.
 */
#include "Command/Document/ImportTranslatorCmd.h"

#include "Command/Document/Resources.h"
#include "Command/Sketch/Drawing/Resources.h"
#include "MFC/CmdUI.h"
#include "VO/ZoomSceneUtil.h"
#include "ZOSrv/AppletManager.h"
#include "ZOSrv/ChangeRequest.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"

IMPLEMENT_DYNAMIC(QVxImportTranslatorCmd, ZOxDocCmd)

BEGIN_MESSAGE_MAP(QVxImportTranslatorCmd, ZOxDocCmd)
ON_COMMAND(ID_IMPORT, OnCommand)
ON_UPDATE_COMMAND_UI(ID_IMPORT, OnUpdateUI)
END_MESSAGE_MAP()

static QVxEditedSketchTypeWrapper* s_editedSketchType = nullptr;

QVxEditedSketchTypeWrapper::QVxEditedSketchTypeWrapper()
{
    // The wrapper constructed last takes the place of an earlier one.
    s_editedSketchType = this;
}

QVxEditedSketchTypeWrapper::~QVxEditedSketchTypeWrapper()
{
    // If B was made after A, destroying A must leave B registered.
    if (s_editedSketchType == this)
        s_editedSketchType = nullptr;
}

bool QVxEditedSketchTypeWrapper::IsAnyEdited(ZOxSceneDoc* document)
{
    return s_editedSketchType && s_editedSketchType->IsEdited(document);
}

void QVxImportTranslatorCmd::OnActivate()
{
    ZOxSceneDoc* document = GetDocument();
    // The view is fitted for the topmost document, while the import goes into the document of the
    // command, which may lie within it.
    if (!QVxEditedSketchTypeWrapper::IsAnyEdited(document))
        VOxZoomSceneUtil::FitFirstModel(*KAxDocUtil::GetTopMostDocument(document), [&] {
            ZOxTranslatorManager::GetTranslatorManager()->ImportTranslator(document);
        });
    else if (document->UI()->PermittedCommand(TQU_CHANGES_MODEL))
        document->OnCmdMsg(ID_IMPORT_PELM, CN_COMMAND, nullptr, nullptr);
}

void QVxImportTranslatorCmd::OnUpdateUI(CCmdUI* ui)
{
    ZOxSceneDoc* document = GetDocument();
    using Context = ZOxSceneDoc::ECommandContext;
    const auto isEdited = [&](Context kind) { return document->FindActiveContext(kind) != nullptr; };
    // Has to come before the contexts, because a sketch context would otherwise disable the
    // command during such an edit.
    if (QVxEditedSketchTypeWrapper::IsAnyEdited(document))
        ui->Enable(TRUE);
    else if (isEdited(Context::Sketch) || isEdited(Context::Sketch3d) || isEdited(Context::TSpline))
        ui->Enable(FALSE);
    else
        ui->Enable(ZOxTranslatorManager::GetTranslatorManager()->HasImportTranslators(
            ZOxTranslatorManager::GetFilterExtension(*document)));
}
