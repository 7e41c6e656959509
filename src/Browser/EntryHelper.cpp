/*
 * Answers what the entry helpers ask about their surroundings, and starts their commands. A
 * missing document counts as out of scope, so helpers can ask IsInScope without testing for one
 * first.
 */
#include "Browser/EntryHelper.h"

#include "QvSrv/Assembly/AssemblyUtil.h"
#include "QvVoObjects/PathUtil.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Command/UnsavedWork.h"
#include "ZOUI/Util.h"

ZOxSceneDoc* QVxEntryHelperBase::DocumentOf(const QExContext& context)
{
    return KAxDocUtil::DocumentOf(context.arrangement);
}

bool QVxEntryHelperBase::IsInScope(const QExContext& context)
{
    const ZOxSceneDoc* document = DocumentOf(context);
    return document && document->GetEditContext()->IsInScope(context.path);
}

bool QVxEntryHelperBase::CanEditOutOfScope(const TQuRef<QExEntry>& entry, const QExContext& context)
{
    const ZOxSceneDoc *shownIn = DocumentOf(context), *document = KAxDocUtil::DocumentOf(entry);
    const auto* util = TQu::StaticInterfaceSet().Find<QOxAssemblyUIUtil>(JAxGuidForQOxAssemblyUIUtil);
    // Without the registered interface the answer is no. The entry's own document goes first, the
    // one showing the browser second.
    return util && shownIn && document && util->CanEditOutOfScope(*document, *shownIn);
}

VOxScenePath QVxEntryHelperBase::ComponentOf(QExAbsPath path)
{
    // The path came by value, so the caller's stays whole. From a path of three entries the first
    // two are translated.
    path.Pop();
    VOxScenePath component;
    QVxPathUtil::PathToPath(path, component);
    return component;
}

bool QVxEntryHelperBase::StartInView(const QExContext& context, UINT command)
{
    const ZOxSceneDoc* document = DocumentOf(context);
    VOxSceneView* view = VOxSceneUtil::GetActiveView();
    // MayEndCommands is asked last, so not when there is no document or view to receive the
    // command.
    if (!document || !view || !ZOxUnsavedWork::MayEndCommands(*document->UI()))
        return false;
    document->UI()->ActivateStaticCommand();
    // The message is only queued: true means it was posted, not that the command has run.
    return view->PostMessage(WM_COMMAND, command);
}

void QVxEntryHelperBase::StartInFrame(UINT command)
{
    ZOxUtil::InvokeCommand(command, nullptr, true);
}
