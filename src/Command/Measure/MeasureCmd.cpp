/*
 * Turns the menu commands of the measure tool into runs of one state, which can also run on its
 * own for a value edit. A command that chooses a mode ends in Start, which stores the mode and
 * evaluates the preselection before it starts the command, because the dialog step reads both when
 * it activates. In an assembly the distance command first takes its mode from the selection or
 * from a static priority that outlives the command object. The state keeps leading to its dialog
 * step until that step has finished.
 */
#include "Command/Measure/MeasureCmd.h"

#include "Command/MassProperties/Moments/Resources.h"
#include "Command/Measure/Resources.h"
#include "Command/Select/SelectCmd.h"
#include "Control/ValueEntry/Resources.h"
#include "Control/ValueEntry/ValueDelivery.h"
#include "JAx/Message.h"
#include "KU/Document.h"
#include "KU/SelectionSet.h"
#include "MFC/CmdUI.h"
#include "Pravik/UiaObserver.h"
#include "QvSrv/Measure/Measurement.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/CommandEvents.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/MenuContext.h"
#include "ZOUI/Uia.h"

namespace {
// The dialog use has to be off before the state runs: on initialising, the dialog step reads it to
// decide on the dialog, on the use of the preselection and on leading keys to the value field.
const QVxRVECMeasureState::Factory s_forValueEdits([]() -> std::unique_ptr<QVxRVECMeasureState> {
    auto state = std::make_unique<QVxMeasureCmdState>();
    state->SetDialogUse(false);
    return state;
});

// One instance for all the states: the constructor hands its address to the dialog step, so what
// one run leaves there is found by the next.
DualUnit s_dualUnit;
} // namespace

// --- The state -------------------------------------------------------------------------------------------------------

QVxMeasureCmdState::QVxMeasureCmdState(QVxUIMCommand* command) : m_dialogState(this, command)
{
    SetDualUnit(&s_dualUnit);
}

void QVxMeasureCmdState::NotifyOfMeasureTermination()
{
    if (m_notifyTarget)
        m_notifyTarget->OnCmdMsg(RVEC_MEASURE_ENDED, CN_RELAYED_EVENT, nullptr, nullptr);
}

void QVxMeasureCmdState::StartInFrontDocument()
{
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    // Nothing happens, and the caller isn't told, when no document is in front or when its static
    // command is of another kind.
    if (auto* command = document ? dynamic_cast<QVxSelectCmd*>(document->UI()->GetStaticCommand()) : nullptr)
        command->ActivateCustomState(this);
}

void QVxMeasureCmdState::EndInFrontDocument()
{
    if (auto* command = IsActive() ? dynamic_cast<QVxSelectCmd*>(GetCommand()) : nullptr)
        command->DeActivateCustomState();
}

ZOxState* QVxMeasureCmdState::OnNextState(ZOxState* finished)
{
    // A null or foreign finished state leads into the dialog step; the step's own end ends this
    // state.
    return finished == &m_dialogState ? nullptr : &m_dialogState;
}

ZOxState* QVxMeasureCmdState::OnPreviousState(ZOxState*)
{
    return &m_dialogState;
}

// --- The command -----------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxMeasureCmd, QVxUIMCommand)
ON_COMMAND(ID_MEASURE_DISTANCE, OnDistanceCommand)
ON_COMMAND(ID_MEASURE_ANGLE, OnAngleCommand)
ON_COMMAND(ID_MEASURE_LOOP, OnLoopCommand)
ON_COMMAND(ID_MEASURE_AREA, OnAreaCommand)
ON_COMMAND(ID_MEASURE_FACE_EDGE_PRIORITY, OnFaceEdgePriority)
ON_COMMAND(ID_MEASURE_PART_PRIORITY, OnPartPriority)
ON_COMMAND(ID_MEASURE_COMPONENT_PRIORITY, OnComponentPriority)
ON_UPDATE_COMMAND_UI(ID_MEASURE_DISTANCE, OnUpdateCommand)
ON_UPDATE_COMMAND_UI(ID_MEASURE_ANGLE, OnUpdateCommand)
ON_UPDATE_COMMAND_UI(ID_MEASURE_LOOP, OnUpdateCommand)
ON_UPDATE_COMMAND_UI(ID_MEASURE_AREA, OnUpdateCommand)
ON_UPDATE_COMMAND_UI(ID_MEASURE_FACE_EDGE_PRIORITY, OnUpdateDistanceCommand)
ON_UPDATE_COMMAND_UI(ID_MEASURE_PART_PRIORITY, OnUpdatePartCommand)
ON_UPDATE_COMMAND_UI(ID_MEASURE_COMPONENT_PRIORITY, OnUpdateComponentCommand)
ON_FRAMEWORK_EVENT(ZOX_MENU_EDIT, OnExtendContextMenu)
END_MESSAGE_MAP()

SmartPtr<ZOxSelectionSet> QVxMeasureCmd::GetSelectionSet()
{
    const uint32_t mode = m_state.GetDistAngle();
    const bool takesWholes = mode == QVxMeasurement::PartDistance || mode == QVxMeasurement::ComponentDistance;
    // Where whole parts or components are picked in an assembly, there is no set to offer while
    // the command runs.
    if (IsActive() && takesWholes && GetActiveDocument()->GetDocumentType() == QOxDocument::AssemblyDocument)
        return nullptr;
    return m_state.GetSelectionSet();
}

void QVxMeasureCmd::Start(uint32_t mode)
{
    m_state.SetDistAngle(mode);
    m_state.SetDialogUse(true);
    // OnActivate turns a status that is still unevaluated into PreSelReset, so this has to come
    // before OnCommand.
    m_state.SetPreSelSetStatus(GetPreSelectionSet());
    OnCommand();
}

namespace {
// A recording starts as the user started then: without a priority that was chosen since.
class QVxMeasureUiaObserver : public JEVxUiaObserver
{
    void OnReplayingStarted() override { QVxMeasureCmd::SetMeasureDisSelFilterType(QVxMeasurement::Distance); }
};
} // namespace

void QVxMeasureCmd::OnDistanceCommand()
{
    // Elsewhere the stored priority is neither read nor changed, so it waits for the next
    // assembly.
    if (GetActiveDocument()->GetDocumentType() != QOxDocument::AssemblyDocument)
        return Start(QVxMeasurement::Distance);

    if (ZOxUia::Get()->IsReplaying())
        static const QVxMeasureUiaObserver observer;
    // The first distance command in an assembly takes Distance whatever the static holds; later
    // ones take the stored priority.
    uint32_t mode =
        std::exchange(s_bEnterCommandFirstTime, false) ? uint32_t(QVxMeasurement::Distance) : s_eSessionDistMainType;
    // What is selected decides when it is two of a kind.
    m_state.SetDistAngle(mode);
    // Start evaluates this again, by then with the mode that the switch has settled on.
    m_state.SetPreSelSetStatus(GetPreSelectionSet());
    switch (m_state.GetPreSelSetStatus()) {
    case PreSelTwoForDistance:
        mode = QVxMeasurement::Distance;
        break;
    case PreSelTwoParts:
        mode = QVxMeasurement::PartDistance;
        break;
    case PreSelTwoComponents:
        mode = QVxMeasurement::ComponentDistance;
        break;
    default:
        break;
    }
    // Stored for the next assembly as well: two selected components turn a part priority into
    // ComponentDistance, and the next distance command starts from there.
    s_eSessionDistMainType = mode;
    Start(mode);
}

// --- Menus -----------------------------------------------------------------------------------------------------------

void QVxMeasureCmd::OnUpdateDistanceCommand(CCmdUI* ui)
{
    ui->SetCheck(m_state.GetDistAngle() == QVxMeasurement::Distance);
}

void QVxMeasureCmd::OnUpdatePartCommand(CCmdUI* ui)
{
    ui->SetCheck(m_state.GetDistAngle() == QVxMeasurement::PartDistance);
}

void QVxMeasureCmd::OnUpdateComponentCommand(CCmdUI* ui)
{
    ui->SetCheck(m_state.GetDistAngle() == QVxMeasurement::ComponentDistance);
}

// In a sketch that is edited, beside what is selected there.
int QVxMeasureCmd::OnExtendContextMenu(ZOxCtxMenuExtender* extender)
{
    const auto isMeasurable = [](const SmartPtr<ZOxSelection>& each) { return each->IsA<QVxMeasureableSelection>(); };
    const SmartPtr<ZOxSelectionSet> selected = GetPreSelectionSet();
    ZOxSceneDoc* edited = KAxDocUtil::GetServerDocument(GetDocument()); // perhaps a part in its assembly
    if (!edited->FindActiveContext(ZOxSceneDoc::ECommandContext::Sketch) || !selected ||
        !std::ranges::all_of(selected->GetSelections(), isMeasurable))
        return 0;
    const auto append = [&](UINT command, UINT text) {
        // The item count is taken anew for each entry, so both land at the end: in a menu of five
        // items they get positions 5 and 6.
        extender->GetMenuContext()->InsertMenuW(UINT(extender->GetMenu()->GetMenuItemCount()), MF_BYPOSITION, command,
                                                JAxUtil::LoadJAxMessage(text));
    };
    append(ID_MEASURE_DISTANCE, MSG_VALUE_MEASURE);
    append(ID_MEASURE_SECTION, MSG_MEASURE_MOMENTS);
    return 0;
}
