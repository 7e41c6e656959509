// The value of a plane at a distance or an angle: who takes it in, and the preview that follows it.
#include "Command/WorkFeature/CGTool.h"

#include "Command/WorkFeature/CGSectionRecord.h"
#include "Command/WorkFeature/CGToolSelector.h"
#include "Command/WorkFeature/CGTriadFrame.h"
#include "Command/WorkFeature/OffsetWorkplaneDlg.h"
#include "Command/WorkFeature/WorkplanePreviewNodes.h"
#include "Control/Dimension/RVECController.h"
#include "Control/ValueEntry/Resources.h"
#include "QvSrv/WorkFeature/CGPlaneData.h"
#include "QvSrv/WorkFeature/CGRequestBuilders.h"
#include "QvVoObjects/PartNode.h"
#include "Util/DialogUtil.h"
#include "Util/UIUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Util.h"
#include "ZOUI/View.h"

// Keeps the value of a plane in one of two places, a dialog or a triad with its toolbar, and reads
// it from whichever is there; where both are, the dialog is asked first. A change arrives in
// OnDialogChangeDistance, which reads the value back and hands it to UpdatePreviewNode, and from
// there it goes to the preview nodes and the angle builder. Confirming takes over typed text,
// builds the request and then lets the dialog go. The preview nodes need m_componentNode and are
// made once, until DeletePreviewNodes clears them.
bool QVxCGTool::IsOffset() const
{
    if (m_dialog)
        return !m_dialog->IsAngle();
    return m_triad && m_triad->IsOffset();
}

// False means that there is no value: neither dialog nor triad, or a dialog whose field reports
// failure. With a triad it is true even where the record falls back to 0 for unreadable text, so
// validity is checked by TakeTypedValue instead.
bool QVxCGTool::GetValue(double& value) const
{
    if (m_dialog)
        return m_dialog->GetValueEdit().GetValueAsReal(value);
    if (!m_triad)
        return false;
    value = m_triad->GetValue();
    return true;
}

std::wstring QVxCGTool::GetValueText() const
{
    if (m_dialog)
        return m_dialog->GetValueEdit().GetValueAsString();
    return m_triad ? m_triad->GetValueText() : std::wstring();
}

void QVxCGTool::SetDistanceInDialog(double distance)
{
    if (m_cleanedUp)
        return; // the tool ends in the middle of a drag, which goes back to where it began
    if (m_dialog)
        m_dialog->SetValue(distance);
    if (m_triad)
        m_triad->ApplyOffset(distance);
}

// --- The dialog, where there can be no triad -------------------------------------------------------------------------

void QVxCGTool::BuildDialog(const SmartPtr<VOxSelection>& selection, bool isAngle)
{
    if (m_dialog)
        return;
    m_dialog = std::make_unique<QVxOffsetWorkplaneDlg>(m_component, selection, isAngle, *this);
    m_dialog->SetMouseWheelScrollStep(GetMouseWheelScrollStep());
    m_dialog->Create();

    // Beside the place, so that it stays in sight.
    CRect place;
    m_dialog->GetWindowRect(&place);
    // GetMessagePos packs signed screen coordinates and CPoint unpacks them as signed, so a
    // monitor to the left of the primary one works too. With the cursor at (500, 300) and a dialog
    // of 200 x 100, the corner goes to (600, 350), half a dialog away from the cursor each way.
    const CPoint at{LPARAM(GetMessagePos())};
    place.OffsetRect(at.x + place.Width() / 2 - place.left, at.y + place.Height() / 2 - place.top);
    QVxUIUtil::MakeDialogFullyViewable(place);
    m_dialog->MoveWindow(place);
    m_dialog->ShowWindow(SW_SHOW);
    m_rvecController->SetRVEC(&m_dialog->GetValueEdit());
    m_selectorDisabled = true;
}

// What is measured or touched in the view goes to the field that has the focus.
int QVxCGTool::OnDlgCtrlFocusChange(void* data)
{
    const auto* change = static_cast<const QVxDialogFocusChangeData*>(data);
    if (m_dialog && change && change->GetNewFocus() == IDC_VARIABLE_VALUE)
        m_rvecController->SetRVEC(&m_dialog->GetValueEdit());
    return 1;
}

// --- The triad -------------------------------------------------------------------------------------------------------

bool QVxCGTool::BuildTriadAndMiniToolbar(bool isOffset, const PkGeMatrix3d& offset)
{
    const SmartPtr<ZOxSelectionSet> picks = m_selector->GetSelectionSet();
    const bool isSection = IsSectionViewCmd();
    // A section that is edited brings its own reference plane, so it is the one case that may go
    // on without picks.
    if (picks->IsEmpty() && !(isSection && m_isEditingSection))
        return false;
    if (!m_triad)
        m_triad = isSection ? std::make_unique<QVxCGSectionRecord>(*this, isOffset, true)
                            : std::make_unique<QVxCGTriadRecord>(*this, isOffset, true);
    // Only the section command makes a QVxCGSectionRecord above, so m_isEditingSection has to go
    // with that command: otherwise GetSectionRecord would give null here.
    if (m_isEditingSection)
        GetSectionRecord()->BuildTriad(m_sectionEditRefPlane, offset);
    else if (!m_triad->BuildTriad(picks, isOffset, offset)) {
        // A record without a triad would still answer IsOffset and GetValue, so a failed build
        // must not leave one behind.
        m_triad.reset();
        return false;
    }
    m_selectorDisabled = true;
    // Where a drag brought the triad up, the selector still runs.
    if (isOffset && !IsPlanarFacePlane() && !IsDMUIEditingTool() && !m_isEditingSection &&
        m_nextState != GetInertSelectorState())
        ActivateSubState(GetInertSelectorState(), yux::kCancel);
    return m_triad->BuildMiniToolbar();
}

QVxCGSectionRecord* QVxCGTool::GetSectionRecord() const
{
    return dynamic_cast<QVxCGSectionRecord*>(m_triad.get());
}

void QVxCGTool::RemoveTriadAndMiniToolbar()
{
    // The member is null before the record is destroyed, and the record is gone before the views
    // are updated, so nothing called on the way finds it through m_triad.
    if (std::exchange(m_triad, nullptr))
        UpdateViews(ZOX_UPDATE_SELECTION);
}

void QVxCGTool::SetReferencingSelection(const SmartPtr<VOxSelection>& selection)
{
    if (m_triad)
        m_triad->SetReferencingSelection(selection);
}

int QVxCGTool::OnActiveSceneView(void* view)
{
    if (m_triad && view)
        m_triad->OnActiveSceneView(static_cast<ZOxView*>(view));
    return 1;
}

// Nothing is picked while the triad is dragged.
void QVxCGTool::OnDragStart()
{
    if (m_triad && m_nextState != GetInertSelectorState())
        ActivateSubState(GetInertSelectorState(), yux::kReplaced);
}

void QVxCGTool::OnDragEnd()
{
    if (m_triad && !m_cancelFlag)
        m_triad->SetFocusRVEC();
}

PkGePoint2d QVxCGTool::GetToolbarPositionAdjustment(size_t field) const
{
    return field < m_toolbarPositionAdjustments.size() ? m_toolbarPositionAdjustments[field] : PkGePoint2d();
}

void QVxCGTool::SetToolbarPositionAdjustment(size_t field, const PkGePoint2d& adjustment)
{
    if (field < m_toolbarPositionAdjustments.size())
        m_toolbarPositionAdjustments[field] = adjustment;
}

// --- The user confirms, cancels or changes the value -----------------------------------------------------------------

int QVxCGTool::OnDialogOk(void*)
{
    // The order counts: typed text goes into the triad before the request is built, and a refusal
    // at any step returns 0 with dialog and triad still in place for another try.
    if (!IsActive() || (m_triad && !m_triad->TakeTypedValue()) || !BuildRequestOnDialogOk())
        return 0;
    m_dialog.reset();
    m_selectorDisabled = m_isEditingSection;
    EndWithRequest();
    return 1;
}

int QVxCGTool::OnDialogCancel(void*)
{
    m_commitValue.clear();
    m_selectorDisabled = m_isEditingSection;
    if (IsActive())
        CancelCommand();
    return 1;
}

int QVxCGTool::OnDialogChangeDistance(void*)
{
    // A section view passes on the whole transform of its triad, which selects the matrix
    // overload; a plane passes a single number. If that number can't be read, the preview stays as
    // it was.
    if (double value = 0; IsSectionViewCmd() && m_triad)
        UpdatePreviewNode(m_triad->GetOffset());
    else if (GetValue(value))
        UpdatePreviewNode(value);
    return 1;
}

// --- Previews --------------------------------------------------------------------------------------------------------

void QVxCGTool::AddPreviewNode(const SmartPtr<ZOxSelectionSet>& picks)
{
    if (m_secondPreviewNode || !m_componentNode)
        return;
    m_secondPreviewNode = TQuNew<AngleWorkplanePreviewNode>(*m_componentNode.GetSegment(), picks, m_selector.get());
    m_secondPreviewNode->BuildGraphics();
    m_componentNode->AddChild(m_secondPreviewNode);
}

void QVxCGTool::AddPreviewNode(const SmartPtr<VOxSelection>& selection, const PkGeVector3d& direction, double distance)
{
    if (m_previewNode || !m_componentNode)
        return;
    // The direction comes in the coordinates of the selection's component and is turned into those
    // of the edited part here, so callers must not transform it beforehand.
    m_previewNode = TQuNew<OffsetWorkplanePreviewNode>(*m_componentNode.GetSegment(),
                                                       GetTransformToEditedPart(selection) * direction);
    m_previewNode->BuildGraphics(selection, m_selector->GetPreviewPlaneScale());
    m_previewNode->SetPreviewOffset(distance);
    m_componentNode->AddChild(m_previewNode);
}

void QVxCGTool::AddPreviewNode(const PkGePlane& plane)
{
    if (m_previewNode || !m_componentNode)
        return;
    m_previewNode = TQuNew<OffsetWorkplanePreviewNode>(*m_componentNode.GetSegment(), plane.normal());
    m_previewNode->BuildGraphics(plane, GetPart() ? GetPart()->GetBoundingBox() : BBox(),
                                 m_selector->GetPreviewPlaneScale());
    m_componentNode->AddChild(m_previewNode);
}

void QVxCGTool::UpdatePreviewNode(const PkGeMatrix3d& offset)
{
    if (m_previewNode)
        m_previewNode->SetPreviewTransform(offset);
    UpdateViews(ZOX_UPDATE_SCENE);
}

void QVxCGTool::UpdatePreviewNode(double value)
{
    if (m_previewNode)
        m_previewNode->SetPreviewOffset(value);
    if (auto* builder = m_selector->GetCurrentBuilder<LinePlanePlaneReqBuilder>()) {
        // The builder gets the angle before the second node is rebuilt below, as that node was
        // made with the selector that holds the builder.
        builder->SetAngle(value);
        if (IsDMUIEditingTool() && GetEditWorkPlaneData()->IsReversed())
            builder->SetReversed(true);
    }
    if (m_secondPreviewNode)
        m_secondPreviewNode->RebuildGraphics();
    UpdateViews(ZOX_UPDATE_SCENE);
}

void QVxCGTool::DeletePreviewNodes()
{
    for (const TQuRef<VOxDisplayListNode>& node :
         {TQuRef<VOxDisplayListNode>(m_previewNode), TQuRef<VOxDisplayListNode>(m_secondPreviewNode)})
        if (node) {
            m_componentNode->RemoveChild(node);
            TQuRefDeleteTarget(node);
        }
    // The AddPreviewNode methods do nothing while these are set, so without clearing them no new
    // preview could be built.
    m_previewNode = nullptr;
    m_secondPreviewNode = nullptr;
}

void QVxCGTool::AddWorkPlaneSelectionForHighlight(const SmartPtr<ZOxSelection>& selection)
{
    if (!selection)
        return;
    if (!m_highlightSelectionSet)
        m_highlightSelectionSet = MakeCounted<ZOxSelectionSet>();
    m_highlightSelectionSet->Add(selection);
}
