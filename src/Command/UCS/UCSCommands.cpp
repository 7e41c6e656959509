/*
 * Runs the commands that create a coordinate system and define a selected one anew. Both gather
 * their input in one execution context, which the base makes on demand. The edit command also
 * looks up the selected system, reads its data into that context when it starts, and gives up what
 * it holds when it ends. Menu and button states are worked out from the document and the selection
 * on each update.
 */
#include "Command/UCS/UCSCommands.h"

#include "Command/UCS/Resources.h"
#include "Command/UCS/UCSExeCtx.h"
#include "JAx/Message.h"
#include "KU/Document.h"
#include "KU/SelectionSet.h"
#include "MFC/CmdUI.h"
#include "QiKy/FlatPatternUtil.h"
#include "QvSrv/Selection/WorkFeature/UCSSelection.h"
#include "QvSrv/WorkFeature/UCSRequests.h"
#include "Util/ModelingChange.h"
#include "ZOSrv/App.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/MenuContext.h"
#include "ZOUI/Util.h"

YUxExecutionContext* QVxCGUCSStateCmd::GetExecutionContext()
{
    // Built on the first call and then kept, so all steps of a run see the same request data.
    if (!m_executionContext) {
        auto context = std::make_unique<QVxCGUCSExeCtx>(this, GetDocument());
        // Without a component the request data is left without this Init, and the context is still
        // made.
        if (const TQuRef<KYxComponent> component = KYxComponent::Of(GetDocument()->GetTQuDb()))
            context->GetRequestData().Init(component->GetFragment());
        m_executionContext = std::move(context);
    }
    return m_executionContext.get();
}

// --- A new one -------------------------------------------------------------------------------------------------------

IMPLEMENT_DYNAMIC(QVxCGUCSCommand, ZOxDocStateCmd)

BEGIN_MESSAGE_MAP(QVxCGUCSCommand, ZOxDocStateCmd)
ON_COMMAND(ID_UCS_CREATE, OnCommand)
ON_UPDATE_COMMAND_UI(ID_UCS_CREATE, OnUpdateCommand)
END_MESSAGE_MAP()

void QVxCGUCSCommand::OnUpdateCommand(CCmdUI* ui)
{
    using Context = ZOxSceneDoc::ECommandContext;
    // Either kind of active sketch disables the command at once, and the remaining checks are
    // skipped. The lookup may give null, which counts as no sketch.
    for (const Context context : {Context::Sketch, Context::Sketch3d})
        if (const QVxCommandCtx* found = GetDocument()->GetCommandContext(context, false); found && found->IsActive())
            return ui->Enable(false);
    // The base decides first. The checks after it only ever disable, so they can't be overruled by
    // it.
    ZOxCommand::OnUpdateCommand(ui);
    const auto* flatPattern = TQu::StaticInterfaceSet().Find<QOxFlatPatternUtil>(JAxGuidForQOxFlatPatternUtil);
    if (!IsModelingChangeAllowed(*GetDocument()) || !CanMakeWorkFeatures(*GetDocument()) ||
        (flatPattern && flatPattern->IsEditingFlatPattern(GetDocument())))
        ui->Enable(false);
}

// --- The selected one ------------------------------------------------------------------------------------------------

IMPLEMENT_DYNAMIC(QVxCGUCSEditCommand, ZOxDocStateCmd)

BEGIN_MESSAGE_MAP(QVxCGUCSEditCommand, ZOxDocStateCmd)
ON_COMMAND(ID_UCS_EDIT, OnCommand)
ON_UPDATE_COMMAND_UI(ID_UCS_EDIT, OnUpdateCommand)
ON_FRAMEWORK_EVENT(ZOX_MENU_SELECTION, OnExtendContextMenu)
END_MESSAGE_MAP()

// Only those of the edited document can be defined anew, whatever else the user sees and selects.
SmartPtr<QVxUCSSelection> QVxCGUCSEditCommand::FindSystem(const SmartPtr<ZOxSelectionSet>& selections) const
{
    // Exactly one object has to be selected, and it has to be a coordinate system. Two systems
    // give null, just as an empty set does.
    const auto only =
        selections && selections->GetCount() == 1 ? DynamicCast<QVxUCSSelection>(selections->GetFirst()) : nullptr;
    return only && KAxDocUtil::DocumentOf(only->GetUCS()) == GetDocument() ? only : nullptr;
}

void QVxCGUCSEditCommand::OnUpdateCommand(CCmdUI* ui)
{
    ZOxCommand::OnUpdateCommand(ui);
    if (!IsModelingChangeAllowed(*GetDocument()) || !FindSystem(GetPreSelectionSet()))
        ui->Enable(false);
}

int QVxCGUCSEditCommand::OnExtendContextMenu(ZOxCtxMenuExtender* extender)
{
    const QVxCommandCtx* sketch = GetDocument()->GetCommandContext(ZOxSceneDoc::ECommandContext::Sketch, true);
    const SmartPtr<QVxUCSSelection> selection = FindSystem(extender->GetSelectionSet());
    // Where no such utility is registered, every system that was found counts as editable.
    const auto* util = TQu::StaticInterfaceSet().Find<QOxUCSUtil>(JAxGuidForQOxUCSUtil);
    // Position 0 puts the entry at the top of the menu.
    if (!sketch->IsActive() && selection && (!util || util->IsEditable(selection->GetUCS())))
        extender->GetMenuContext()->InsertMenuW(0, MF_BYPOSITION, ID_UCS_EDIT, JAxUtil::LoadJAxMessage(ID_UCS_EDIT));
    return 0;
}

void QVxCGUCSEditCommand::OnActivate()
{
    const SmartPtr<QVxUCSSelection> selection = FindSystem(GetPreSelectionSet());
    const TQuRef<KYxUCS> system = selection ? selection->GetUCS() : nullptr;
    // Set on each start, also to false: without a usable selection the command goes on, but not in
    // edit mode.
    m_state.SetEditMode(bool(system));
    if (!system)
        return;
    m_partBefore.emplace(*this, system, *selection); // otherwise its corners may stand behind the end marker
    // The cast holds because GetExecutionContext makes contexts of this type only. The reference
    // leads into the context, so what is set here is there for the later steps.
    QVxCGUCSRequestData& data = static_cast<QVxCGUCSExeCtx*>(GetExecutionContext())->GetRequestData();
    // The request is built from this data, so the system has to be in it first.
    data.SetUCS(system);
    if (!GetDocument()->ProcessQueryRequest(*MakeCounted<QVxCGUCSReadDataRequest>(data)).IsOk()) {
        GetEventContext()->SetResolver(nullptr); // ends the command
        return;
    }
    ZOxUtil::GetApp()->LockDownCommands(GetDocument());
}

void QVxCGUCSEditCommand::OnTerminate(int64_t reason)
{
    m_partBefore.reset();
    // Only reason 0 clears the selection; after the others the system stays selected.
    if (reason == 0)
        GetPreSelectionSet()->RemoveAll();
    ZOxUtil::GetApp()->UnLockDownCommands(GetDocument());
    ZOxDocStateCmd::OnTerminate(reason);
}
