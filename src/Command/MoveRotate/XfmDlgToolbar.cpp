// The mini-toolbar of the state in which the user moves and turns something with a triad: its value fields are those of
// the selected segment, and show how far that is dragged.
#include "Command/MoveRotate/XfmDlgState.h"

#include "Command/MoveRotate/Resources.h"
#include "Command/MoveRotate/XfmCmdState.h"
#include "Command/MoveRotate/XfmTriadSelection.h"
#include "Command/MoveRotate/XfmTriadSelectorState.h"
#include "Control/Dimension/RVECController.h"
#include "Control/MiniToolbar/MtbEditCtrl.h"
#include "Control/MiniToolbar/NonWAxMiniToolbar.h"
#include "JAx/Message.h"
#include "MFC/App.h"
#include "WJ/Dialog.h"
#include "Windows/Drawing/Icon.h"
#include "WyKernel/UnitUtil.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/Resources.h"
#include "ZOUI/Util.h"

#include <algorithm>
#include <numbers>

using MTB = ZOxMiniToolbar;
using T = WAxTriadTypes;

namespace {

// Also passed as the toolbar name in the click that ActivateValueField makes up.
constexpr wchar_t kLayout[] = L"QVxTriadQtMTB";
constexpr wchar_t kUndo[] = L"Common_Undo";
constexpr wchar_t kReposition[] = L"QVxTriadQtRepositionTriad";
constexpr wchar_t kRedefine[] = L"QVxTriadQtRedefineTriad";

// One value field: its edit item, its label and, as a mask, the hot zones it serves. ShowFields
// tests the mask bit by bit, so a field shows as soon as one of its zones is asked for.
struct Field
{
    const wchar_t* item;
    const wchar_t* label;
    uint32_t zones; // that it stands for
};
// Keep the order X, Y, Z: OnLengthValue indexes this table with the axis, and ShowLengths pairs it
// with the components x, y, z.
constexpr Field kLengths[] = {{L"QVxTriadQtRVEC_X", L"QVxTriadQtLabel_X", T::DragX},
                              {L"QVxTriadQtRVEC_Y", L"QVxTriadQtLabel_Y", T::DragY},
                              {L"QVxTriadQtRVEC_Z", L"QVxTriadQtLabel_Z", T::DragZ}};
// A single field serves all axial rotations; OnAngleValue takes the axis from m_valueZone.
constexpr Field kAngle = {L"QVxTriadQtRVEC_A", L"QVxTriadQtLabel_A", T::kAxialRotations};
constexpr Field kFields[] = {kLengths[0], kLengths[1], kLengths[2], kAngle};

// The arrows along which a segment is dragged.
uint32_t GetArrows(T::EHotZone zone)
{
    // PlaneYZ gives DragY and DragZ, and an arrow gives itself. Anything else, such as the origin
    // sphere or no zone at all, gives all arrows, so the result is never empty.
    switch (zone) {
    case T::PlaneYZ:
        return T::DragY | T::DragZ;
    case T::PlaneXZ:
        return T::DragX | T::DragZ;
    case T::PlaneXY:
        return T::DragX | T::DragY;
    default:
        return zone & T::kAxialDrags ? zone : T::kAxialDrags;
    }
}

// Takes off one full turn when the angle is above pi: 3/2 pi becomes -1/2 pi, while pi itself
// stays. Negative angles pass unchanged.
double TakeTheShorterWay(double angle)
{
    return angle > std::numbers::pi ? angle - 2 * std::numbers::pi : angle;
}

} // namespace

// --- The notifier ----------------------------------------------------------------------------------------------------

// What ends the state or changes its children waits until the toolbar is done with its event.
class QVx3DMoveRotateMTBNotifier : public QVxNonWAxMTBNotifier
{
public:
    explicit QVx3DMoveRotateMTBNotifier(QVx3dXfmDlgState& state) : m_state(state) {}

    void NotifyOfEvent(EEventType type, const std::wstring& toolbar, const std::wstring& item, EventArgs* args) override
    {
        // The base class sees each event first, including clicks on the value fields, for which
        // OnClicked has no branch.
        QVxNonWAxMTBNotifier::NotifyOfEvent(type, toolbar, item, args);
        // Return and Escape post the same commands as the OK and Cancel buttons. The key is read
        // only when args isn't null.
        if (type == Clicked)
            OnClicked(item);
        else if (type == TextChanged)
            OnTextChanged(item);
        else if (type == KeyPressed && args && args->key == VK_RETURN)
            PostCommand(&m_state, DIALOG_CONFIRMED);
        else if (type == KeyPressed && args && args->key == VK_ESCAPE)
            PostCommand(&m_state, DIALOG_CANCELLED);
    }

    // A field brings its own state, which becomes the child of the dialog state. The test keeps a
    // state that is already the current child from being set again.
    void OnRvecState(ZOxState* state) override
    {
        if (state != m_state.GetCurrentChild())
            m_state.SetNextChild(state, yux::kReplaced);
    }

    // The text isn't needed here: OnTextChanged has already carried readable values into the move
    // data.
    void OnRvecCommitValue(const std::wstring&, const std::wstring&) override { m_state.OnValueCommitted(); }

private:
    // Reposition is called directly, whereas the other buttons post a command that is handled
    // after this event.
    void OnClicked(const std::wstring& item)
    {
        if (item == MTB::OkButtonId)
            PostCommand(&m_state, DIALOG_CONFIRMED);
        else if (item == MTB::ApplyButtonId)
            PostCommand(&m_state, ID_APPLY);
        else if (item == MTB::CancelButtonId)
            PostCommand(&m_state, DIALOG_CANCELLED);
        else if (item == kUndo)
            PostCommand(&m_state, ID_XFM_UNDO);
        else if (item == kRedefine)
            PostCommand(&m_state, ID_XFM_REDEFINE);
        else if (item == kReposition)
            m_state.ToggleMoveTriadOnly();
    }

    void OnTextChanged(const std::wstring& item)
    {
        if (item == kLengths[0].item)
            m_state.OnXValue();
        else if (item == kLengths[1].item)
            m_state.OnYValue();
        else if (item == kLengths[2].item)
            m_state.OnZValue();
        else if (item == kAngle.item)
            m_state.OnAngleValue();
    }

    QVx3dXfmDlgState& m_state;
};

// --- Life ------------------------------------------------------------------------------------------------------------

void QVx3dXfmDlgState::BuildMiniToolbar()
{
    if (m_miniToolbar)
        return;
    // The toolbar owns the notifier, which refers back to this state. The state in turn owns the
    // toolbar, so the reference mustn't be kept anywhere that outlives it.
    m_miniToolbar = std::make_unique<QVxNonWAxMiniToolbar>(std::make_unique<QVx3DMoveRotateMTBNotifier>(*this));
    m_miniToolbar->LoadMiniToolbar(kLayout);
    ZOxView* view = ZOxUtil::GetActiveView();
    m_miniToolbar->SetParentView(view);
    m_miniToolbar->SetItemInfo(kUndo, MTB::Visible, !m_cmdState.IfCannotAssumeAnythingAboutTransactions());
    m_miniToolbar->SetItemInfo(kReposition, MTB::Visible, IsMovingExistingObject());
    // No step has been accepted at this point, so there is nothing to take back yet.
    EnableUndoItem(false);
    RefreshApplyItem();

    for (const Field& field : kFields) {
        const bool isAngle = field.zones == kAngle.zones;
        QVxMtbEditCtrl& edit = *m_miniToolbar->RegisterRvec(field.item);
        QVxRVECController& controller = *m_miniToolbar->GetRVECState(field.item);
        controller.SetAggregatedSelectorState(GetTriadSelector());
        // Every field needs its own filter of this type: SetRedefineMode fetches it again from the
        // controller and uses the result of the cast without a test.
        controller.SpecialFilterItem(MakeCounted<QVx3dXfmTriadFilter>());
        // ReadValue evaluates the text with the same fragment, unit manager and units; change them
        // in both places.
        edit.SetFragment(m_moveData->GetFragment());
        edit.SetUnitManager(m_moveData->unitManager);
        edit.SetExpectedUnit(isAngle ? m_moveData->angleUnit : m_moveData->lengthUnit);
        edit.SetEType(isAngle ? QVxRealEditCtrlBase::Angle : QVxRealEditCtrlBase::Length);
        edit.SetAllowEmptyValue(false);
    }

    // The view's client origin, converted to screen coordinates. Without an active view the point
    // stays at (0, 0).
    CPoint corner;
    if (view)
        view->ClientToScreen(&corner);
    m_miniToolbar->SetPosition(corner);
    m_miniToolbar->ShowMiniToolbar();
}

void QVx3dXfmDlgState::DestroyMiniToolbar()
{
    // The functions below test the pointer, so they can still be called once the toolbar is gone;
    // ReadValue then reports an invalid value.
    m_miniToolbar.reset();
}

// --- Fields ----------------------------------------------------------------------------------------------------------

void QVx3dXfmDlgState::RefreshMiniToolbar()
{
    // A newly picked segment starts from zero, without the offsets left over from the previous
    // one.
    m_moveData->ClearOffsets();
    const EHotZone zone = m_valueZone = GetSelectedHotZone();
    const PkGeVector3d origin = m_moveData->baseTriadXform.translation();

    // Here the fields hold the coordinates of the triad's origin, not offsets. If the segment has
    // a reference picker, the fields are disabled and the picker becomes the child; otherwise the
    // coordinates can be typed, beginning with X.
    if (m_moveData->redefineMode) {
        ZOxState* picker = GetReferencePicker();
        ShowFields(T::kAxialDrags, picker ? 0 : T::kAxialDrags);
        ShowLengths(T::kAxialDrags, origin);
        if (picker)
            SetNextChild(picker, yux::kReplaced);
        else
            ActivateValueField(kLengths[0].item);
    } else if (!zone) {
        // With nothing selected the origin is only displayed, and the triad selector waits for a
        // pick.
        ShowFields(T::kAxialDrags, 0);
        ShowLengths(T::kAxialDrags, origin);
        SetNextChild(GetTriadSelector(), yux::kReplaced);
    } else if (zone & T::kAxialRotations) {
        ShowFields(T::kAxialRotations, T::kAxialRotations);
        ShowText(kAngle.item, m_moveData->zeroAngleText);
        ActivateValueField(kAngle.item);
    } else {
        // All length fields are visible, but only those along the arrows accept input. For
        // PlaneXZ, X and Z are enabled, Y is disabled and X gets the focus; for DragY the focus
        // goes to Y.
        const uint32_t arrows = GetArrows(zone);
        ShowFields(T::kAxialDrags, arrows);
        for (const Field& field : kLengths)
            ShowText(field.item, m_moveData->zeroLengthText);
        // The search result is dereferenced without a test. That relies on GetArrows returning at
        // least one arrow that kLengths contains.
        ActivateValueField(
            std::ranges::find_if(kLengths, [&](const Field& field) { return field.zones & arrows; })->item);
    }
}

// Both masks are hot zones, not field indices. The label only follows the visibility of its field.
void QVx3dXfmDlgState::ShowFields(uint32_t shown, uint32_t enabled)
{
    if (!m_miniToolbar)
        return;
    for (const Field& field : kFields) {
        m_miniToolbar->SetItemInfo(field.item, MTB::Visible, (field.zones & shown) != 0);
        m_miniToolbar->SetItemInfo(field.label, MTB::Visible, (field.zones & shown) != 0);
        m_miniToolbar->SetItemInfo(field.item, MTB::Enabled, (field.zones & enabled) != 0);
    }
}

// As if the user had clicked into the field.
void QVx3dXfmDlgState::ActivateValueField(const wchar_t* item)
{
    if (!m_miniToolbar)
        return;
    m_miniToolbar->SetItemInfo(item, MTB::HasFocus, true);
    m_miniToolbar->SetItemInfo(item, MTB::SelectsAll, true);
    UpdateViews(ZOX_UPDATE_SCENE);
    // Focus and selection alone don't tell the notifier anything, so it is sent the click
    // explicitly.
    ZOxMiniToolbarNotifier::EventArgs args{.item = item};
    m_miniToolbar->GetNotifier()->NotifyOfEvent(ZOxMiniToolbarNotifier::Clicked, kLayout, item, &args);
}

void QVx3dXfmDlgState::ShowText(const wchar_t* item, const std::wstring& text)
{
    if (!m_miniToolbar)
        return;
    m_miniToolbar->SetItemInfo(item, MTB::ValueText, text);
    m_miniToolbar->SetItemInfo(item, MTB::SelectsAll, true); // what is typed replaces it, also during a drag
    // Text set by the program replaces a wrong entry, so GoToWrongValue must no longer stop at
    // this field.
    m_miniToolbar->SetItemInfo(item, MTB::Invalid, false);
}

void QVx3dXfmDlgState::ShowLengths(uint32_t fields, const PkGeVector3d& lengths)
{
    const KYxUnitContext context(m_moveData->unitManager);
    const double values[] = {lengths.x, lengths.y, lengths.z};
    // Fields outside the mask keep their text: with DragX and DragY in it, the x and y components
    // are written and Z is left alone.
    for (size_t axis = 0; axis < std::size(kLengths); ++axis)
        if (kLengths[axis].zones & fields)
            ShowText(kLengths[axis].item,
                     KYxUnitUtil::ConvertAndDisplayDouble(context, nullptr, m_moveData->lengthUnit, values[axis]));
}

void QVx3dXfmDlgState::ShowMoveValues(double x, double y, double z)
{
    // Goes by the current selection, not by m_valueZone. For DragY only the Y field changes; with
    // nothing selected all three do.
    ShowLengths(GetArrows(GetSelectedHotZone()), {x, y, z});
}

void QVx3dXfmDlgState::ShowAngleValue(double angle)
{
    // Ignored unless a rotation is selected. A drag by 3/2 pi is shown as minus a quarter turn.
    if (GetSelectedHotZone() & T::kAxialRotations)
        ShowText(kAngle.item, KYxUnitUtil::ConvertAndDisplayDouble(KYxUnitContext(m_moveData->unitManager), nullptr,
                                                                   m_moveData->angleUnit, TakeTheShorterWay(angle)));
}

void QVx3dXfmDlgState::ShowTypedOriginPrompt()
{
    if (!IsTriadStepActive())
        return;
    QVx3dXfmTriadSelectorState& selector = *GetTriadSelector();
    selector.SetCursorShape(IDC_ARROW);
    selector.SetStatusStr(JAxUtil::LoadJAxMessage(MSG_XFM_TYPE_ORIGIN));
    selector.InitStatus();
}

void QVx3dXfmDlgState::SetRedefineMode(bool on)
{
    // The mode is stored even without a toolbar; only the filters of the fields depend on one.
    m_moveData->redefineMode = on;
    if (!m_miniToolbar)
        return;
    for (const Field& field : kFields) {
        const auto filter =
            DynamicCast<QVx3dXfmTriadFilter>(m_miniToolbar->GetRVECState(field.item)->SpecialFilterItem());
        filter->ActivateSubtypes(QVx3dXfmTriadFilter::Axes, !on); // in place of arrows there are coordinates to type
    }
}

// --- Typed values ----------------------------------------------------------------------------------------------------

bool QVx3dXfmDlgState::ReadValue(const wchar_t* item, const KYxUnitComplex& unit, double& value)
{
    std::wstring text;
    // The value counts only when this returns true. The mark is written either way, so a corrected
    // entry loses it again.
    const bool isValid =
        m_miniToolbar && m_miniToolbar->GetItemInfo(item, MTB::ValueText, text) &&
        KYxUnitUtil::EqnIsDouble(text, value, m_moveData->unitManager, m_moveData->GetFragment(), &unit);
    if (m_miniToolbar)
        m_miniToolbar->SetItemInfo(item, MTB::Invalid, !isValid);
    return isValid;
}

bool QVx3dXfmDlgState::GoToWrongValue()
{
    for (const Field& field : kFields) {
        const MTB::Item* item = m_miniToolbar ? m_miniToolbar->FindItem(field.item) : nullptr;
        // Hidden fields are skipped because they can keep an old mark: a wrong angle stays marked
        // after an arrow is picked, since only the length fields are rewritten then.
        if (item && item->GetNumber(MTB::Visible) && item->GetNumber(MTB::Invalid)) {
            ActivateValueField(field.item);
            return true;
        }
    }
    return false;
}

void QVx3dXfmDlgState::OnLengthValue(EAxisType axis)
{
    // The preview exists before the text is read, so it appears even if the first entry is
    // unreadable.
    CreatePreviewTriad();
    UpdatePreviewTriad();
    double length = 0;
    // The index relies on the axis values following each other as X, Y, Z. On unreadable text the
    // move data keeps its last typed component.
    if (!ReadValue(kLengths[axis - T::XAxis].item, m_moveData->lengthUnit, length))
        return;
    // The first readable component typed for the origin sphere switches the input mode. Later ones
    // find it already set and don't repeat the prompt.
    if (m_valueZone == T::OriginSphere && m_moveData->originInputMode != QVx3dXfmMoveData::TypesOrigin) {
        m_moveData->originInputMode = QVx3dXfmMoveData::TypesOrigin;
        ShowTypedOriginPrompt();
    }
    m_moveData->SetTypedComponent(length, axis);
    UpdatePreviewTriad();
    // The typed value may have made a move pending, and Reposition is disabled while one is.
    RefreshTriadItems();
}

// The value may have been accepted, or taken back, before the user paused.
void QVx3dXfmDlgState::OnValueCommitted()
{
    // Within a move sequence OnMove is called even when no move is pending; outside one, a commit
    // without a pending move does nothing.
    if (m_moveData->IsMovePending() || m_cmdState.m_isInMoveSequence)
        m_cmdState.OnMove();
}

void QVx3dXfmDlgState::OnAngleValue()
{
    // Without a rotation zone there is no axis to turn about.
    if (!(m_valueZone & T::kAxialRotations))
        return;
    CreatePreviewTriad();
    UpdatePreviewTriad();
    double angle = 0;
    if (!ReadValue(kAngle.item, m_moveData->angleUnit, angle))
        return;
    // A typed 270 degrees turns by -90, the same form in which ShowAngleValue displays a drag.
    m_moveData->SetRotation(TakeTheShorterWay(angle), T::GetAxisType(m_valueZone));
    UpdatePreviewTriad();
    RefreshTriadItems();
}

// --- Buttons ---------------------------------------------------------------------------------------------------------

void QVx3dXfmDlgState::RefreshTriadItems()
{
    RefreshRepositionItem();
    RefreshRedefineItem();
}

void QVx3dXfmDlgState::RefreshRepositionItem()
{
    if (!m_miniToolbar || !IsMovingExistingObject())
        return;
    m_miniToolbar->SetItemInfo(kReposition, MTB::Pressed, m_moveData->moveTriadOnly);
    // Whether only the triad moves can't be changed in the middle of a pending move; it has to be
    // accepted or taken back first.
    m_miniToolbar->SetItemInfo(kReposition, MTB::Enabled,
                               m_cmdState.IfMoveTriadOnlyEnabled() && !m_moveData->IsMovePending());
    UpdateViews(ZOX_UPDATE_SCENE);
}

void QVx3dXfmDlgState::RefreshRedefineItem()
{
    if (!m_miniToolbar)
        return;
    m_miniToolbar->SetItemInfo(kRedefine, MTB::Pressed, m_moveData->redefineMode);
    m_miniToolbar->SetItemInfo(kRedefine, MTB::Enabled, CanToggleRedefine());
    UpdateViews(ZOX_UPDATE_SCENE);
}

void QVx3dXfmDlgState::RefreshApplyItem()
{
    if (!m_miniToolbar)
        return;
    m_miniToolbar->SetItemInfo(MTB::ApplyButtonId, MTB::Visible, m_cmdState.IfRepeatable());
    m_miniToolbar->SetItemInfo(MTB::ApplyButtonId, MTB::Enabled, m_cmdState.IfRepeatable());
}

void QVx3dXfmDlgState::EnableUndoItem(bool enable)
{
    // Only enables or disables the item; whether it is visible was settled in BuildMiniToolbar.
    if (m_miniToolbar)
        m_miniToolbar->SetItemInfo(kUndo, MTB::Enabled, enable);
}
