/*
 * Takes in the distance or angle of a plane from one of two sources, a dialog or a triad with its
 * toolbar, and answers for whichever is open. Where both could give the value, its kind or its
 * selection, the dialog goes first. Preview nodes hang under the component node of the tool and
 * follow the value when UpdatePreviewNode runs. Around a drag, RememberValue stacks the text of
 * the value so that UndoDrag can commit it again. Close takes away what is on screen, while Forget
 * drops the data and requests of an edited plane.
 */
#include "Command/WorkFeature/CGValueEntry.h"

#include "Command/Triad/TriadInertSelector.h"
#include "Command/WorkFeature/CGSectionRecord.h"
#include "Command/WorkFeature/CGTool.h"
#include "Command/WorkFeature/CGToolSelector.h"
#include "Command/WorkFeature/CGTriadFrame.h"
#include "Command/WorkFeature/OffsetWorkplaneDlg.h"
#include "Command/WorkFeature/WorkplanePreviewNodes.h"
#include "Control/Dimension/RVECController.h"
#include "Control/ValueEntry/Resources.h"
#include "JAx/Message.h"
#include "QvSrv/Dimension/DimFormatOverrideReq.h"
#include "QvSrv/Dimension/ModifyToleranceReq.h"
#include "QvSrv/WorkFeature/CGPlaneData.h"
#include "QvSrv/WorkFeature/CGRequestBuilders.h"
#include "QvVoObjects/Part/PartNode.h"
#include "QvVoObjects/SceneNodeUtil.h"
#include "Util/UIUtil.h"
#include "ZOUI/Frame/View.h"

QVxCGValueEntry::QVxCGValueEntry(QVxCGTool& tool)
    : m_tool(tool), m_rvecController(std::make_unique<QVxRVECController>(false))
{
}

// Defaulted here and not in the header, which merely forward-declares the types held by
// unique_ptr; their destructors need the full types.
QVxCGValueEntry::~QVxCGValueEntry() = default;

// The controller is let go of the value field before the dialog goes, because BuildDialog gave it
// the address of a field inside that dialog.
void QVxCGValueEntry::Close()
{
    DeletePreviewNodes();
    m_rvecController->ResetCachedDimValue();
    m_rvecController->ExcludeSelectionSet(nullptr);
    m_rvecController->SetRVEC(nullptr);
    m_dialog.reset();
    m_beforeDrags.clear();
    // The old triad is moved into a temporary that dies with the condition, so m_triad is null and
    // the triad gone by the time the views are updated.
    if (std::exchange(m_triad, nullptr))
        m_tool.UpdateViews(ZOX_UPDATE_SELECTION);
}

// Needed before another plane is edited: the requests are made once, from the parameter of the
// plane data, and would otherwise go on serving the earlier plane.
void QVxCGValueEntry::Forget()
{
    m_toleranceRequest = nullptr;
    m_dimFormatOverrideReq = nullptr;
    m_editWorkPlaneData.reset();
}

// --- The value -------------------------------------------------------------------------------------------------------

bool QVxCGValueEntry::IsOffset() const
{
    if (m_dialog)
        return !m_dialog->IsAngle();
    return m_triad && m_triad->IsOffset();
}

// Fails without a dialog or triad, leaving the argument as the caller set it, or when the dialog
// can't read its text as a number. With a triad alone it succeeds.
bool QVxCGValueEntry::GetValue(double& value) const
{
    if (m_dialog)
        return m_dialog->GetValueEdit().GetValueAsReal(value);
    if (!m_triad)
        return false;
    value = m_triad->GetValue();
    return true;
}

std::wstring QVxCGValueEntry::GetValueText() const
{
    if (m_dialog)
        return m_dialog->GetValueEdit().GetValueAsString();
    return m_triad ? m_triad->ApplyFormatOverrideToOffsetText(m_triad->GetValueText()) : std::wstring();
}

// Serves the triad too, in spite of the name; there the distance counts as a drag by the user.
void QVxCGValueEntry::SetDistanceInDialog(double distance)
{
    if (m_dialog)
        m_dialog->SetValue(distance);
    if (m_triad)
        m_triad->ApplyOffset(distance);
}

bool QVxCGValueEntry::TakeTypedValue()
{
    return !m_triad || m_triad->TakeTypedValue();
}

SmartPtr<VOxSelection> QVxCGValueEntry::GetFinalSelection() const
{
    if (m_dialog)
        return m_dialog->GetSelection();
    return m_triad ? m_triad->GetReferencingSelection() : nullptr;
}

// Without a triad the controller itself is the state, feeding the field it was given. With one, an
// inert selector is made at the first call and kept; its prompt is set at each call, since a later
// triad may ask for an angle where the earlier asked for a distance. The pointer stays owned by
// this object.
ZOxState* QVxCGValueEntry::GetInertSelectorState()
{
    if (!m_triad)
        return m_rvecController.get();
    if (!m_inertSelectorState) {
        m_inertSelectorState = std::make_unique<QVxTriadInertSelector>(&m_tool);
        m_inertSelectorState->SetUseStatusStr(true);
    }
    m_inertSelectorState->SetStatusStr(
        JAxUtil::LoadJAxMessage(m_triad->IsOffset() ? MSG_CG_ENTER_DISTANCE : MSG_CG_ENTER_ANGLE));
    return m_inertSelectorState.get();
}

// --- The dialog, where there can be no triad -------------------------------------------------------------------------

void QVxCGTool::SlideDialogOnBuildDialog(CRect& place)
{
    // The rectangle comes in centred on the cursor. With a dialog of 200 by 100 and the cursor at
    // (500, 400), it starts at (400, 350) and is moved to (600, 450), so its corner ends up 100
    // right of the cursor and 50 below it.
    place.OffsetRect(place.Width(), place.Height());
}

// A call while a dialog is open changes nothing: the selection and the kind of value of the first
// call stay.
void QVxCGValueEntry::BuildDialog(const SmartPtr<VOxSelection>& selection, bool isAngle)
{
    if (m_dialog)
        return;
    m_dialog = std::make_unique<QVxOffsetWorkplaneDlg>(m_tool.GetComponent(), selection, isAngle, m_tool);
    m_dialog->SetMouseWheelScrollStep(m_tool.GetMouseWheelScrollStep());
    m_dialog->Create();

    // Beside the place, so that it stays in sight.
    CRect place;
    m_dialog->GetWindowRect(&place);
    // The position belongs to the last message taken from the queue. Going through LPARAM keeps
    // the coordinates signed, as they are negative on a monitor left of or above the main one.
    const CPoint at{LPARAM(GetMessagePos())};
    place.OffsetRect(at.x - place.Width() / 2 - place.left, at.y - place.Height() / 2 - place.top);
    m_tool.SlideDialogOnBuildDialog(place);
    // Has to follow the slide, which can carry the dialog over the edge of the screen.
    QVxUIUtil::MakeDialogFullyViewable(place);
    m_dialog->MoveWindow(place);
    m_dialog->ShowWindow(SW_SHOW);
    m_rvecController->SetRVEC(&m_dialog->GetValueEdit());
    m_tool.DisableSelector();
}

void QVxCGValueEntry::CloseDialog()
{
    m_dialog.reset();
}

// What is measured or touched in the view goes to the field that has the focus.
void QVxCGValueEntry::OnDlgCtrlFocusChange(UINT control)
{
    if (m_dialog && control == IDC_VARIABLE_VALUE)
        m_rvecController->SetRVEC(&m_dialog->GetValueEdit());
}

// --- The triad -------------------------------------------------------------------------------------------------------

bool QVxCGValueEntry::BuildTriadAndMiniToolbar(bool isOffset, const PkGeMatrix3d& offset)
{
    const SmartPtr<ZOxSelectionSet> picks = m_tool.GetSelector()->GetSelectionSet();
    const bool isSection = m_tool.IsSectionViewCmd(), isEditingSection = m_tool.IsEditingSection();
    // A section being edited may come without picks, as its triad is put on the reference plane of
    // the section instead.
    if (picks->IsEmpty() && !(isSection && isEditingSection))
        return false;
    if (!m_triad)
        m_triad = isSection ? std::make_unique<QVxCGSectionRecord>(m_tool, isOffset, true)
                            : std::make_unique<QVxCGTriadRecord>(m_tool, isOffset, true);
    if (isEditingSection)
        GetSectionRecord()->BuildTriad(m_tool.SectionEditRefPlane(), offset);
    else if (!m_triad->BuildTriad(picks, isOffset, offset)) {
        // Without the record the value functions again report that there is no triad, and the
        // caller is free to use a dialog.
        m_triad.reset();
        return false;
    }
    m_tool.DisableSelector();
    // Where a drag brought the triad up, the selector still runs.
    if (isOffset && !m_tool.IsPlanarFacePlane() && !m_tool.IsDMUIEditingTool() && !isEditingSection)
        m_tool.WaitForValue(yux::kCancel);
    // False from here differs from the earlier ones: the toolbar is lacking but the triad record
    // stays.
    return m_triad->BuildMiniToolbar();
}

void QVxCGValueEntry::BuildMiniToolbar(bool isOffset)
{
    // Replaces an earlier record. The last argument lets the toolbar be built although no triad
    // exists.
    m_triad = std::make_unique<QVxCGTriadRecord>(m_tool, isOffset, false);
    m_triad->BuildMiniToolbar();
}

QVxCGSectionRecord* QVxCGValueEntry::GetSectionRecord() const
{
    return dynamic_cast<QVxCGSectionRecord*>(m_triad.get());
}

void QVxCGValueEntry::SetReferencingSelection(const SmartPtr<VOxSelection>& selection)
{
    if (m_triad)
        m_triad->SetReferencingSelection(selection);
}

// Nothing is picked while the triad is dragged.
void QVxCGValueEntry::OnDragStart()
{
    if (m_triad)
        m_tool.WaitForValue(yux::kReplaced);
}

void QVxCGValueEntry::RememberValue()
{
    // Text is stored and not a number, because UndoDrag commits it the way a typed value is
    // committed.
    if (m_triad)
        m_beforeDrags.push_back(GetValueText());
}

// Needs a triad and a remembered value, so ask HasDragged first. After drags from 10 to 15 to 20
// the stack holds 10 and 15; the first call brings back 15, the second 10.
void QVxCGValueEntry::UndoDrag()
{
    // Copied, since pop_back destroys the element.
    const std::wstring text = m_beforeDrags.back();
    m_beforeDrags.pop_back();
    m_triad->OnRvecCommitValue(text);
    m_triad->UpdateMiniToolbar();
}

void QVxCGValueEntry::OnDragEnd()
{
    if (m_triad && !m_tool.GetCancelFlag())
        m_triad->SetFocusRVEC();
}

PkGePoint2d QVxCGValueEntry::GetToolbarPositionAdjustment(size_t field) const
{
    // The array has seven places, so fields 0 to 6 count. For others a default point is returned
    // here, and the setter ignores them.
    return field < m_toolbarPositionAdjustments.size() ? m_toolbarPositionAdjustments[field] : PkGePoint2d();
}

void QVxCGValueEntry::SetToolbarPositionAdjustment(size_t field, const PkGePoint2d& adjustment)
{
    if (field < m_toolbarPositionAdjustments.size())
        m_toolbarPositionAdjustments[field] = adjustment;
}

// --- Previews --------------------------------------------------------------------------------------------------------

void QVxCGValueEntry::ShowPreview(const TQuRef<VOxDisplayListNode>& node)
{
    m_tool.GetComponentNode()->AddChild(node);
    QVxSceneNodeUtil::ShowOnlyWhereEdited(node, QVxCGRequestBuilder::GetTargetPath());
    m_tool.OnPostAddPreviewNode(node);
}

// An existing preview is kept and the new picks are ignored. This one has its own member, so it
// can stand beside an offset preview.
void QVxCGValueEntry::AddPreviewNode(const SmartPtr<ZOxSelectionSet>& picks)
{
    if (m_secondPreviewNode || !m_tool.GetComponentNode())
        return;
    m_secondPreviewNode = TQuOwned(new AngleWorkplanePreviewNode(picks, m_tool.GetSelector()));
    m_secondPreviewNode->BuildGraphics();
    ShowPreview(m_secondPreviewNode);
}

void QVxCGValueEntry::AddPreviewNode(const SmartPtr<VOxSelection>& selection, const PkGeVector3d& direction,
                                     double distance)
{
    if (m_previewNode || !m_tool.GetComponentNode())
        return;
    // The direction is given in the space of the selection and has to be turned into that of the
    // edited part.
    m_previewNode = TQuOwned(new OffsetWorkplanePreviewNode(GetTransformToEditedPart(selection) * direction));
    m_previewNode->BuildGraphics(selection, m_tool.GetSelector()->GetPreviewPlaneScale());
    m_previewNode->SetPreviewOffset(distance);
    ShowPreview(m_previewNode);
}

void QVxCGValueEntry::AddPreviewNode(const PkGePlane& plane)
{
    if (m_previewNode || !m_tool.GetComponentNode())
        return;
    m_previewNode = TQuOwned(new OffsetWorkplanePreviewNode(plane.normal()));
    m_previewNode->BuildGraphics(plane, m_tool.GetComponent() ? m_tool.GetComponent()->GetBoundingBox() : BBox(),
                                 m_tool.GetSelector()->GetPreviewPlaneScale());
    ShowPreview(m_previewNode);
}

// A section moves by the whole transform of its triad, other planes by a single number. If the
// dialog holds no readable value, the previews stay as they were.
void QVxCGValueEntry::UpdatePreviewNode()
{
    double value = 0;
    if (m_tool.IsSectionViewCmd() && m_triad) {
        if (m_previewNode)
            m_previewNode->SetPreviewTransform(m_triad->GetOffset());
    } else if (GetValue(value)) {
        if (m_previewNode)
            m_previewNode->SetPreviewOffset(value);
        // The builder gets the angle before the second preview is rebuilt; that preview was made
        // with the same selector the builder belongs to.
        if (auto* builder = m_tool.GetSelector()->GetCurrentBuilder<LinePlanePlaneReqBuilder>()) {
            builder->SetAngle(value);
            if (m_tool.IsDMUIEditingTool() && GetEditWorkPlaneData()->IsReversed())
                builder->SetReversed(true);
        }
        if (m_secondPreviewNode)
            m_secondPreviewNode->RebuildGraphics();
    }
    m_tool.UpdateViews(ZOX_UPDATE_SCENE);
}

SmartPtr<ZOxSelectionSet> QVxCGValueEntry::GetPreviewedSelections() const
{
    return m_secondPreviewNode ? m_secondPreviewNode->GetSelections() : nullptr;
}

void QVxCGValueEntry::DeletePreviewNodes()
{
    // The owning members are reset after the loop, so both nodes still exist while the tool is
    // told and the parent lets go of them.
    for (const TQuRef<VOxDisplayListNode> node :
         {TQuRef<VOxDisplayListNode>(m_previewNode), TQuRef<VOxDisplayListNode>(m_secondPreviewNode)})
        if (node) {
            m_tool.OnPreDeletePreviewNode(node);
            if (m_tool.GetComponentNode())
                m_tool.GetComponentNode()->RemoveChild(node);
        }
    m_previewNode.reset();
    m_secondPreviewNode.reset();
}

// --- A plane whose value is edited -----------------------------------------------------------------------------------

QVxCGPlaneData* QVxCGValueEntry::GetEditWorkPlaneData()
{
    // Made on first use, so the result isn't null, but neither does it prove that a plane is being
    // edited.
    if (!m_editWorkPlaneData)
        m_editWorkPlaneData = std::make_unique<QVxCGPlaneData>();
    return m_editWorkPlaneData.get();
}

bool QVxCGValueEntry::IsEditingOffsetPlane()
{
    // The tool is asked first, which spares other tools from creating plane data here.
    return m_tool.IsDMUIEditingTool() && GetEditWorkPlaneData()->GetPlaneKind() == QVxCGPlaneData::Offset;
}

const SmartPtr<RVECModifyToleranceReq>& QVxCGValueEntry::GetToleranceRequest(bool create)
{
    // Without create, the result is null until someone has asked for the request with it. Once
    // made, it is kept until Forget.
    if (!m_toleranceRequest && create)
        m_toleranceRequest = MakeCounted<RVECModifyToleranceReq>(GetEditWorkPlaneData()->GetParameter());
    return m_toleranceRequest;
}

const SmartPtr<DimFormatOverrideReq>& QVxCGValueEntry::GetDimFormatOverrideReq(bool create)
{
    if (!m_dimFormatOverrideReq && create)
        m_dimFormatOverrideReq = MakeCounted<DimFormatOverrideReq>(GetEditWorkPlaneData()->GetParameter());
    return m_dimFormatOverrideReq;
}
