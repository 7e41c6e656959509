/*
 * Edits the value of a selected dimension in a modeless dialog that this target owns through
 * m_dialog. A double-click builds the dialog from the preselection, and whether m_dialog is set
 * then decides what the mouse handlers do. Confirming turns the input into a change request for
 * the document, and the dialog goes away unless that change fails. Cancelling, suspending or
 * terminating drops the dialog along with its input.
 */
#include "Control/Dimension/EditDimTarget.h"

#include "Control/Dimension/DimensionEditDlg.h"
#include "Control/Dimension/RVECTouchHandlers.h"
#include "Control/ValueEntry/RealEditCtrl.h"
#include "KU/SelectionFilter.h"
#include "KU/SelectionSet.h"
#include "QvSrv/Selection/Sketch/SketchConstraintSelection.h"
#include "Scene/Dimension/FeatureDimensionSelection.h"
#include "Scene/Selector/SelectSorter.h"
#include "Scene/Sketch/SketchFilter.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

BEGIN_MESSAGE_MAP(QVxEditDimTarget, ZOxDocEventTarget)
ON_EVENT(WM_MOUSEMOVE, OnMouseMove)
ON_EVENT(WM_LBUTTONDOWN, OnLButtonDown)
ON_EVENT(WM_LBUTTONDBLCLK, OnLButtonDblClk)
ON_FRAMEWORK_EVENT(DIALOG_CONFIRMED, OnDialogOK)
ON_FRAMEWORK_EVENT(DIALOG_CANCELLED, OnDialogCancel)
END_MESSAGE_MAP()

QVxEditDimTarget::QVxEditDimTarget() = default;
// Both are defaulted here because unique_ptr needs the complete QVxDimensionEditDlg to delete it,
// and the header only declares that class.
QVxEditDimTarget::~QVxEditDimTarget() = default;

// --- The mouse -------------------------------------------------------------------------------------------------------

YUxTargetStatus QVxEditDimTarget::OnMouseMove(YUxEvent*)
{
    // Keeps moves to itself while the target is active without a dialog. With the dialog open they
    // go on to the others.
    return GetState() == Active && !m_dialog ? yux::kDone : yux::kContinue;
}

YUxTargetStatus QVxEditDimTarget::OnLButtonDown(YUxEvent* event)
{
    if (GetState() != Active)
        return {};
    if (!m_dialog)
        return yux::kDone;
    // The press took the focus, but what is typed next is still for the value.
    auto* edit = dynamic_cast<QVxRealEditCtrl*>(m_dialog->GetDlgItem(int(m_dialog->GetActiveCtrlID())));
    // The cast also fails when the dialog's active control isn't a value field; the click then
    // types nothing.
    if (!edit)
        return {};
    edit->SetFocus();
    // A read-only field gets the focus back but no parameter name.
    if (VOxSceneView* view = edit->IsReadOnly() ? nullptr : VOxSceneUtil::GetView(event))
        TypeParameterUnderCursor(*event, *view, *edit);
    return {};
}

YUxTargetStatus QVxEditDimTarget::OnLButtonDblClk(YUxEvent* event)
{
    // One dialog at a time: another double-click must not replace the one in which the user may
    // have typed something.
    if (m_dialog)
        return {};
    const VOxSceneView* view = VOxSceneUtil::GetView(event);
    if (!view)
        return {};
    const ZOxSceneDoc* document = view->GetDocument();
    if (!document)
        document = KAxDocUtil::GetActiveDocument();
    const SmartPtr<ZOxSelectionSet> selected = document ? document->GetPreSelectionSet() : nullptr;
    std::unique_ptr<QVxDimensionEditDlg> dialog = selected ? MakeDialog(*selected) : nullptr;
    // The dialog is still a local here, so one whose window can't be created is destroyed on
    // return and m_dialog stays null.
    if (!dialog || !dialog->CreateModeless())
        return {};
    m_dialog = std::move(dialog);
    m_dialog->ShowWindow(SW_SHOW);
    return yux::kTake;
}

// --- The dialog ------------------------------------------------------------------------------------------------------

// Null unless exactly one dimension is selected. Those of sketches come first.
std::unique_ptr<QVxDimensionEditDlg> QVxEditDimTarget::MakeDialog(const ZOxSelectionSet& selected)
{
    std::vector<TQuRef<KYxDimensionConstraint2>> ofSketches;
    std::vector<SmartPtr<QVxFeatureDimensionSelection>> ofFeatures;
    // Constraints that are no dimensions are dropped and don't count. One sketch dimension
    // selected together with a constraint of another kind still opens the dialog.
    for (const SmartPtr<ZOxSelection>& each : selected.GetSelections())
        if (const auto constraint = DynamicCast<WUxConstraintSelection>(each)) {
            if (const auto dimension = TQuRefCast<KYxDimensionConstraint2>(constraint->GetConstraint()))
                ofSketches.push_back(dimension);
        } else if (const auto dimension = DynamicCast<QVxFeatureDimensionSelection>(each))
            ofFeatures.push_back(dimension);

    // A single sketch dimension wins even if feature dimensions are selected as well.
    if (ofSketches.size() == 1 && ofSketches[0]->GetParameter())
        return std::make_unique<QVxDimensionEditDlg>(*this, ofSketches[0]->GetPlanarSketch(), ofSketches[0],
                                                     ofSketches[0]->GetParameter(), false);
    // As soon as a sketch dimension is among the selection, a feature dimension has no chance: two
    // of sketches and one of a feature give null.
    if (!ofSketches.empty() || ofFeatures.size() != 1 || !ofFeatures[0]->GetParameter())
        return nullptr;
    const KYxFeatureDimInfo& info = ofFeatures[0]->GetFeatureDimensionAttr()->GetInfo();
    // A hole's note hands over the whole hole information instead of the single parameter.
    if (const auto* hole = std::get_if<KYxFeatureHoleDimInfo>(&info.note))
        return std::make_unique<QVxDimensionEditDlg>(*this, *hole, false);
    return std::make_unique<QVxDimensionEditDlg>(*this, info.parameter, info.kind == KYxFeatureDimInfo::Angle, false);
}

void QVxEditDimTarget::TypeParameterUnderCursor(const YUxEvent& event, VOxSceneView& view, QVxRealEditCtrl& edit)
{
    const PkGePoint3d point = VOxSceneUtil::GetPoint3dFromEvent(&event);
    QVxSelectSorter sorter(point, view.GetToleranceFigurer());
    ZOxSelectionFilter filter;
    filter.Add(MakeCounted<WUxConstraintFilter>());
    // The filter calls back during view.Select, while edit is still there, so capturing it by
    // reference is enough.
    filter.Add(MakeCounted<QVxParametersFilter>([&] { return KAxDocUtil::DocumentOf(edit.GetFragment()); }));
    const auto found = MakeCounted<ZOxSelectionSet>();
    view.Select(point, found, &filter, &sorter);
    for (const SmartPtr<ZOxSelection>& each : found->GetSelections()) {
        const auto dimension = DynamicCast<WUxDimensionSelection>(each);
        // Passes over finds that are no dimensions. The first dimension ends the search even if it
        // has no parameter, so a click never reaches through it to another one.
        if (!dimension)
            continue;
        const TQuRef<KYxReal> parameter =
            dimension->GetDimension() ? dimension->GetDimension()->GetParameter() : nullptr;
        // The blanks keep the name apart from its neighbours: D1 clicked after "2*" gives "2* D1
        // ", and typing can go on at once.
        if (parameter)
            edit.ReplaceSel_Base(L" " + parameter->GetName() + L" ", true);
        return;
    }
}

void QVxEditDimTarget::OnDialogOK()
{
    const SmartPtr<ZOxChangeRequest> request = m_dialog->BuildRequest();
    const std::vector<TQuRef<KYxReal>> parameters = m_dialog->GetEditedParameters();
    ZOxSceneDoc* document = parameters.empty() ? nullptr : KAxDocUtil::DocumentOf(parameters.front());
    if (request && document) {
        // Processing the request may end the command and destroy this target. The serial number is
        // therefore taken beforehand into a local, and IsAlive is asked before m_dialog or any
        // other member is read.
        const uint64_t serial = GetSerial();
        const bool isDone = document->ProcessChangeRequest(*request).IsOk();
        document->UpdateViews();
        if (!SerialNumber::IsAlive(serial) || !m_dialog)
            return; // the command has ended meanwhile
        // A failed change keeps the dialog, so the user can correct the input instead of typing it
        // again.
        if (!isDone)
            return m_dialog->StayOpen();
    }
    // Also reached when there was no request or no document to change; the dialog then just
    // closes.
    m_dialog.reset();
}

void QVxEditDimTarget::OnDialogCancel()
{
    m_dialog.reset();
}

void QVxEditDimTarget::OnSuspend()
{
    m_dialog.reset();
}

void QVxEditDimTarget::OnTerminate(int64_t reason)
{
    // The dialog holds a reference to this target, so it goes before the base class winds up.
    m_dialog.reset();
    ZOxDocEventTarget::OnTerminate(reason);
}
