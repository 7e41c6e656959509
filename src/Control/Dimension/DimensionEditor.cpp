/*
 * Makes the dialog that fits a dimension, given directly or as a selection, and keeps the
 * controller for the view tied to the value field in use. Each setter ends in SetDialog, which
 * replaces the dialog and what the controller excludes. While the step runs, a focus change gives
 * the controller another field, keys pressed in the view are passed on, and a click there returns
 * the focus to the field. GetRequest and GetEditedDocument ask the dialog, so they give null once
 * it is gone.
 */
#include "Control/Dimension/DimensionEditor.h"

#include "Control/Dimension/DimensionEditDlg.h"
#include "Control/ValueEntry/RealEditCtrl.h"
#include "QvSrv/Selection/Sketch/SketchConstraintSelection.h"
#include "Scene/Edit/FeaturePlacementPreviewSelection.h"
#include "Scene/Sketch3D/ConstraintSelection.h"
#include "Util/DialogUtil.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/AssyConstraint.h"

// --- The step --------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxDimensionDlgState, QVxDialogState)
ON_FRAMEWORK_EVENT(DIALOG_FOCUS_CHANGED, OnFocusChanged)
ON_FRAMEWORK_EVENT(RVEC_KEY_IN_VIEW, OnKeyEvent)
ON_FRAMEWORK_EVENT(RVEC_CLICK_IN_VIEW, OnClickInView)
END_MESSAGE_MAP()

QVxDimensionDlgState::QVxDimensionDlgState()
{
    m_controller.SetNonRVECTarget(this);
}

QVxDimensionDlgState::~QVxDimensionDlgState()
{
    // The controller is a member and is destroyed after this body, so it must not keep a pointer
    // to a step that is already partly gone.
    m_controller.SetNonRVECTarget(nullptr);
}

QVxDimensionEditDlg* QVxDimensionDlgState::GetDialog() const
{
    // The cast holds as long as dialogs come in through SetDialog below, which takes no other
    // type.
    return static_cast<QVxDimensionEditDlg*>(QVxDialogState::GetDialog());
}

std::wstring QVxDimensionDlgState::GetDimensionValue() const
{
    return GetDialog() ? GetDialog()->GetDimensionValue() : std::wstring();
}

void QVxDimensionDlgState::SetDialog(std::unique_ptr<QVxDimensionEditDlg> dialog,
                                     const SmartPtr<ZOxSelection>& excluded)
{
    // The controller may still point to a field of the old dialog, which the next line replaces.
    // It has to let go first.
    m_controller.SetRVEC(nullptr);
    QVxDialogState::SetDialog(std::move(dialog));
    const auto selections = MakeCounted<ZOxSelectionSet>();
    if (excluded)
        selections->Add(excluded);
    // Without an excluded selection an empty set is passed, which also replaces the exclusion of
    // the dialog before.
    m_controller.ExcludeSelectionSet(selections);
}

void QVxDimensionDlgState::OnTerminate(int64_t reason)
{
    // As in SetDialog, the controller gives up the field before the base class ends the step.
    m_controller.SetRVEC(nullptr);
    m_controller.ExcludeSelectionSet(nullptr);
    QVxDialogState::OnTerminate(reason);
}

void QVxDimensionDlgState::OnFocusChanged(QVxDialogFocusChangeData* change)
{
    auto* edit = dynamic_cast<QVxRealEditCtrl*>(GetDialog()->GetDlgItem(int(change->GetNewFocus())));
    // If the focus goes to a control that isn't a value field, the cast gives null and the
    // controller keeps the field it had. So a dimension clicked in the view still has a field to
    // go to.
    if (edit && edit != m_controller.GetRVEC())
        m_controller.SetRVEC(edit);
}

void QVxDimensionDlgState::OnKeyEvent(YUxEvent* event)
{
    OnKeyInView(event->wParam);
}

// The press took the focus, but what is typed next is still for the value.
void QVxDimensionDlgState::OnClickInView()
{
    // There may be no field yet, or one whose window doesn't exist; neither can take the focus.
    if (m_controller.GetRVEC() && m_controller.GetRVEC()->IsCreated())
        m_controller.GetRVEC()->SetFocus_Base();
}

// --- Dimensions of models --------------------------------------------------------------------------------------------

void QVxDimensionEditor::SetRealForEdit(const TQuRef<KYxReal>& parameter, bool isAngle, bool isDrawingEdit)
{
    // The step passes itself as the owner, so the dialog's notifications arrive in its message
    // map. Nothing is excluded here, as no selection is known.
    SetDialog(std::make_unique<QVxDimensionEditDlg>(*this, parameter, isAngle, isDrawingEdit));
}

void QVxDimensionEditor::SetRealForEdit(const KYxFeatureHoleDimInfo& hole, bool isDrawingEdit)
{
    SetDialog(std::make_unique<QVxDimensionEditDlg>(*this, hole, isDrawingEdit));
}

void QVxDimensionEditor::SetRealForEdit(const TQuRef<KYxReal>& parameter, const TQuRef<KYxPlanarSketch>& sketch,
                                        const TQuRef<KYxConstraint2>& dimension, bool isDrawingEdit)
{
    SetDialog(std::make_unique<QVxDimensionEditDlg>(*this, sketch, dimension, parameter, isDrawingEdit));
}

void QVxDimensionEditor::SetRealForEdit(const TQuRef<KYxFragment>& fragment, const TQuRef<KYxReal>& parameter,
                                        const KYxUnitContext* units, RVECModifyToleranceReq* tolerance)
{
    SetDialog(std::make_unique<QVxDimensionEditDlg>(*this, fragment, parameter, units, tolerance));
}

void QVxDimensionEditor::SetSelection(const SmartPtr<ZOxSelection>& dimension)
{
    // Stays null for a null selection, for one of another kind and for one without a value.
    // SetDialog is called all the same, so the former dialog goes and HasDimension turns false.
    std::unique_ptr<QVxDimensionEditDlg> dialog;
    if (const auto ofSketch = DynamicCast<WUxConstraintSelection>(dimension))
        dialog = MakeDialog(*ofSketch);
    else if (const auto ofFeature = DynamicCast<QVxFeatureDimensionSelection>(dimension))
        dialog = MakeDialog(*ofFeature);
    SetDialog(std::move(dialog), dimension);
}

void QVxDimensionEditor::SetSelection(const SmartPtr<QVxFeaturePlacementPreviewSelection>& dimension,
                                      const TQuRef<QVxHolePlacementDimensionItem>& item,
                                      const TQuRef<KYxFragment>& fragment, const TQuRef<KYxReal>& parameter,
                                      const KYxUnitContext* units, RVECModifyToleranceReq* tolerance)
{
    // The item itself isn't passed on: it only decides whether there is a dialog. Without it the
    // former one is removed.
    SetDialog(item ? std::make_unique<QVxDimensionEditDlg>(*this, fragment, parameter, units, tolerance) : nullptr,
              dimension);
}

std::unique_ptr<QVxDimensionEditDlg> QVxDimensionEditor::MakeDialog(const WUxConstraintSelection& selection)
{
    const auto dimension = TQuRefCast<KYxDimensionConstraint2>(selection.GetConstraint());
    // A sketch constraint that isn't a dimension fails the cast, and a dimension may have no
    // parameter. In both cases there is no value to edit.
    if (!dimension || !dimension->GetParameter())
        return nullptr;
    // A copy, since it may be shortened below while the selection keeps its own path.
    KYxSketchOccPath path = selection.GetSketchOccPath();
    ZOxSceneDoc* document = KAxDocUtil::DocumentOf(dimension);
    const QVxCommandCtx* context =
        document ? document->FindActiveContext(ZOxSceneDoc::ECommandContext::Sketch) : nullptr;
    // Only the last entry of the context's path is used: of three, the one with index 2. The test
    // for an empty path keeps the index from becoming -1.
    if (context && !context->GetSketchOccPath().IsEmpty()) // a block is edited in its place
        path.MakeRelativeTo(context->GetSketchOccPath()[context->GetSketchOccPath().GetCount() - 1]);
    return std::make_unique<QVxDimensionEditDlg>(*this, selection.GetOwningSketch(), dimension,
                                                 dimension->GetParameter(), false, path);
}

std::unique_ptr<QVxDimensionEditDlg> QVxDimensionEditor::MakeDialog(const QVxFeatureDimensionSelection& selection)
{
    const TQuRef<KYxReal> parameter = selection.GetParameter();
    if (!parameter)
        return nullptr;
    const KYxFeatureDimInfo& info = selection.GetFeatureDimensionAttr()->GetInfo();
    // The order of the tests decides: a hole note gets the hole dialog before the class of the
    // selection is looked at.
    if (const auto* hole = std::get_if<KYxFeatureHoleDimInfo>(&info.note))
        return std::make_unique<QVxDimensionEditDlg>(*this, *hole, false);
    // A selection of this class that has lost its constraint gives no dialog. It must not fall
    // through to the last line, which would edit its parameter as that of a plain feature
    // dimension.
    if (const auto* inSpace = dynamic_cast<const J4xConstraintSelection*>(&selection))
        return inSpace->GetConstraint()
                   ? std::make_unique<QVxDimensionEditDlg>(*this, inSpace->GetConstraint(), parameter, false)
                   : nullptr;
    if (const auto* section = std::get_if<KYxFeatureLoftDimInfo>(&info.note))
        return std::make_unique<QVxDimensionEditDlg>(*this, *section, false);
    // What is left has a single parameter, and the kind only tells whether it is an angle.
    return std::make_unique<QVxDimensionEditDlg>(*this, parameter, info.kind == KYxFeatureDimInfo::Angle, false);
}

SmartPtr<ZOxChangeRequest> QVxDimensionEditor::GetRequest() const
{
    if (!GetDialog())
        return nullptr;
    // Handed over just before the request is built, so SetFirstEdit works whether it was called
    // before or after the dialog was made.
    GetDialog()->SetFirstEdit(m_isFirstEdit);
    return GetDialog()->BuildRequest();
}

ZOxSceneDoc* QVxDimensionEditor::GetEditedDocument() const
{
    const auto parameters = GetDialog() ? GetDialog()->GetEditedParameters() : std::vector<TQuRef<KYxReal>>();
    // A hole or loft note can have several parameters; the first one stands for all of them.
    // Without parameters there is no document, and DimensionApplyState then uses that of the
    // command.
    return parameters.empty() ? nullptr : KAxDocUtil::DocumentOf(parameters.front());
}

// --- Constraints between parts ---------------------------------------------------------------------------------------

void QVxConstraintParameterEditor::SetRealForEdit(const TQuRef<KYxAssyConstraint>& constraint)
{
    SetDialog(std::make_unique<QVxDimensionEditDlg>(*this, constraint));
}

void QVxConstraintParameterEditor::SetReadOnly(bool isReadOnly)
{
    // Reaches only the dialog that is set now. SetRealForEdit makes a new one that knows nothing
    // of an earlier call, so this has to come after it.
    if (GetDialog())
        GetDialog()->SetReadOnly(isReadOnly);
}
