/*
 * Connects the in-place editor of an assembly to a component, and disconnects it again. GoTo is
 * the way for a user: once his commands may end, it calls Begin for a path, or End for an empty
 * one. Both report the component that is left before they change the connection, and update the
 * views last. GetEdited keeps no record of its own but reads the path back from the editor.
 */
#include "QvSrv/Assembly/InPlaceEdit.h"

#include "KU/SelectionSet.h"
#include "QvSrv/Assembly/Resources.h"
#include "QvSrv/Family/MemberRenewal.h"
#include "QvVoObjects/PathUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Command/UnsavedWork.h"
#include "ZOUI/DocUtil.h"

static void Leave(const ZOxSceneDoc& assembly)
{
    if (const ZOxSceneDoc* const edited = assembly.GetInPlaceEditor()->GetServerDocument())
        QVxMemberRenewal::OnLeft(*edited);
}

JAxResult QVxInPlaceEdit::Begin(ZOxSceneDoc& assembly, const KYxOccurrencePath& occurrence)
{
    ZOxSceneDoc* component = KAxDocUtil::DocumentOf(KYxOccurrenceUtil::GetComponent(occurrence));
    VOxScenePath scene;
    // All checks come before the first change, so a refusal leaves the earlier connection and both
    // selections as they were.
    if (!component || !QVxPathUtil::PathToPath(occurrence, scene, true))
        return JAxResult(MSG_QV_COMPONENT_GONE);
    // Every component along the path counts, not just the last: one with a shown state anywhere
    // above refuses the edit too.
    for (const TQuRef<KYxComponentInstance>& each : occurrence)
        if (const ZOxSceneDoc* shown = KAxDocUtil::DocumentOf(each->GetComponent()); shown->GetShownState())
            return JAxResult(MSG_ZO_SHOWN_STATE, {each->GetName(), each->GetModelState()});
    for (const ZOxSceneDoc* each :
         {&assembly, component}) // what was chosen in the window of the part isn't chosen here
        each->GetPreSelectionSet()->RemoveAll();
    // Has to come before Connect, since it asks the editor which document is being edited.
    Leave(assembly);
    assembly.GetInPlaceEditor()->Connect(component, scene);
    assembly.UpdateAllViews();
    return JAxResult::Ok();
}

void QVxInPlaceEdit::End(ZOxSceneDoc& assembly)
{
    assembly.GetPreSelectionSet()->RemoveAll();
    Leave(assembly);
    assembly.GetInPlaceEditor()->Disconnect();
    assembly.UpdateAllViews();
}

bool QVxInPlaceEdit::GoTo(ZOxSceneDoc& assembly, const KYxOccurrencePath& occurrence)
{
    // Asked before anything else happens, so that a refusal changes nothing.
    if (!ZOxUnsavedWork::MayEndCommands(*assembly.UI()))
        return false;
    const TQuRef<KYxComponent> edited = occurrence.IsEmpty() ? nullptr : KYxOccurrenceUtil::GetComponent(occurrence);
    if (const ZOxSceneDoc* component = KAxDocUtil::OriginalOf(edited))
        ZOxDocUtil::FollowFilesOfOthers(component->GetPathName());
    const JAxResult result = occurrence.IsEmpty() ? JAxResult::Ok() : Begin(assembly, occurrence);
    if (occurrence.IsEmpty())
        End(assembly);
    // Posted on both ways, but only Begin can fail.
    result.PostResult();
    return result.IsOk();
}

KYxOccurrencePath QVxInPlaceEdit::GetEdited(const ZOxSceneDoc& assembly)
{
    KYxOccurrencePath edited;
    if (assembly.GetInPlaceEditor()->IsConnected())
        QVxPathUtil::PathToPath(assembly.GetInPlaceEditor()->GetScenePath(), edited);
    return edited;
}
