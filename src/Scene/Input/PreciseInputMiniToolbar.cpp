/*
 * Keeps three coordinates that are typed or follow the mouse, and finds the point they leave open.
 * Toolbar events reach the notifier, which has OnChange read the field's text and posts a refresh
 * to the active view. AdjustInput turns the typed fields into planes, meets them with the line of
 * sight and writes the point back into the untyped fields. The state lives in m_fields and not in
 * the toolbar, which is destroyed when hidden and filled again when shown. Create must come before
 * Resume, which needs the parent node to show the triad.
 */
#include "Scene/Input/PreciseInputMiniToolbar.h"

#include "MFC/App.h"
#include "VO/GraphicsContext.h"
#include "VO/SceneUtil.h"
#include "WyKernel/UnitUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/State.h"
#include "ZOUI/Util.h"
#include "ZOUI/View.h"

using MTB = ZOxMiniToolbar;
using T = WAxTriadTypes;

namespace {

constexpr wchar_t kLayout[] = L"QVxPreciseInputMTB";
// The index is the axis: 0 for X, 1 for Y, 2 for Z, as in m_fields and kAxes.
constexpr const wchar_t* kFields[] = {L"PreciseInput_RVEC_X", L"PreciseInput_RVEC_Y", L"PreciseInput_RVEC_Z"};
constexpr wchar_t kReposition[] = L"PreciseInput_Reposition_Triad";
constexpr wchar_t kReset[] = L"PreciseInput_Reset_Triad";
constexpr wchar_t kInputMode[] = L"PreciseInput_InputMode";
constexpr wchar_t kRelative[] = L"PreciseInput_Relative";
constexpr wchar_t kAbsolute[] = L"PreciseInput_Absolute";
constexpr wchar_t kClose[] = L"PreciseInput_Close";

const PkGeVector3d kAxes[] = {PkGeVector3d::kXAxis, PkGeVector3d::kYAxis, PkGeVector3d::kZAxis};

// Posted, not sent: the command runs after the current handler has returned. Without an active
// view it is dropped.
void PostToActiveView(UINT command)
{
    if (ZOxView* view = ZOxUtil::GetActiveView())
        view->PostMessage(WM_COMMAND, command);
}

} // namespace

// --- The notifier ---------------------------------------------------------------------------------------------------

class QVxPreciseInputMTBNotifier : public QVxNonWAxMTBNotifier
{
public:
    explicit QVxPreciseInputMTBNotifier(QVxPreciseInputMiniToolbar& owner) : m_owner(owner) {}

    void NotifyOfEvent(EEventType type, const std::wstring& toolbar, const std::wstring& item, EventArgs* args) override
    {
        QVxNonWAxMTBNotifier::NotifyOfEvent(type, toolbar, item, args);
        // When the toolbar is reset, the pointer is cleared before the object is deleted, so
        // events that come during its destruction stop here.
        if (!m_owner.GetMiniToolbar())
            return;
        if (type == Clicked)
            OnClicked(item);
        else if (type == TextChanged)
            OnTextChanged(item);
        else if (type == KeyInItem && args)
            OnKey(args->key);
    }

private:
    void OnClicked(const std::wstring& item)
    {
        if (item == kReposition)
            m_owner.OnRepositionTriad();
        else if (item == kReset)
            m_owner.OnResetTriad();
        else if (item == kRelative || item == kAbsolute)
            m_owner.OnTriadInputMode(item == kRelative);
        else if (item == kClose)
            m_owner.SetVisible(false); // deletes this notifier
    }

    void OnTextChanged(const std::wstring& item)
    {
        const auto field = std::ranges::find(kFields, item);
        if (field == std::end(kFields))
            return;
        const size_t axis = size_t(field - kFields);
        m_owner.OnChange(axis);
        if (m_owner.m_fields[axis].IsValid())
            PostToActiveView(QVX_PRECISE_INPUT_REFRESH);
    }

    void OnKey(int key)
    {
        if (key == VK_RETURN && m_owner.IsValid())
            PostToActiveView(QVX_PRECISE_INPUT_ACCEPT);
        else if (key == VK_ESCAPE)
            PostToActiveView(QVX_PRECISE_INPUT_CANCEL);
    }

    QVxPreciseInputMiniToolbar& m_owner; // has the toolbar that has the notifier
};

// --- Life -----------------------------------------------------------------------------------------------------------

bool QVxPreciseInputMiniToolbar::s_isShowing = false;

bool QVxPreciseInputMiniToolbar::Create(ZOxSceneDoc* document, ZOxSceneDoc* shownIn, const TQuRef<VOxGroupNode>& parent,
                                        CPoint position)
{
    if (!document || !parent)
        return false;
    m_shownIn = shownIn;
    m_parent = parent;
    m_position = position;
    m_units = KYxUnitManager::Of(document->GetTQuDb());
    // Text and typed marks stay from the input before; AdjustInput evaluates a typed text again,
    // now with the new document's units.
    for (Field& field : m_fields)
        field.value = 0;
    m_focusedField = 0;
    return !s_isShowing || ShowToolbar();
}

void QVxPreciseInputMiniToolbar::Destroy()
{
    m_fragment = {};
    m_state = nullptr;
    // Needs the parent, so it goes before the parent is let go.
    m_triad.Hide(m_parent);
    m_parent = {};
    m_shownIn = nullptr;
    m_toolbar.reset();
}

bool QVxPreciseInputMiniToolbar::SetVisible(bool visible)
{
    // Remembered even when the toolbar can't be loaded, so that the next Create tries again.
    s_isShowing = visible;
    if (visible)
        return m_toolbar || ShowToolbar();
    if (m_toolbar)
        HideToolbar();
    return true;
}

bool QVxPreciseInputMiniToolbar::ShowToolbar()
{
    m_toolbar = std::make_unique<QVxNonWAxMiniToolbar>(std::make_unique<QVxPreciseInputMTBNotifier>(*this));
    if (!m_toolbar->LoadMiniToolbar(kLayout)) {
        m_toolbar.reset();
        return false;
    }
    for (size_t axis = 0; axis < m_fields.size(); ++axis)
        m_toolbar->SetItemInfo(kFields[axis], MTB::ValueText, m_fields[axis].text);
    m_toolbar->SetItemInfo(kFields[2], MTB::Enabled, !m_isAligned);
    ShowInputMode();
    FocusField(m_focusedField);
    m_toolbar->SetParentView(ZOxUtil::GetActiveView());
    m_toolbar->SetPosition(m_position);
    m_toolbar->ShowMiniToolbar();
    return true;
}

// What isn't a length doesn't come back with the toolbar.
void QVxPreciseInputMiniToolbar::HideToolbar()
{
    // Place and focus can be read only while the toolbar exists; an empty rectangle leaves the old
    // place.
    if (const CRect place = m_toolbar->GetWindowRect(); !place.IsRectEmpty())
        m_position = place.TopLeft();
    m_focusedField = FindFocusedField();
    bool isAnyEmptied = false;
    for (size_t axis = 0; axis < m_fields.size(); ++axis)
        if (m_fields[axis].isWrong) {
            Type(axis, {});
            isAnyEmptied = true;
        }
    if (isAnyEmptied)
        PostToActiveView(QVX_PRECISE_INPUT_REFRESH);
    m_toolbar.reset();
}

bool QVxPreciseInputMiniToolbar::Resume(ZOxState* state, bool reset)
{
    m_state = state;
    // Before FocusField, because it may move the focus back to X.
    if (reset)
        ResetInputs();
    FocusField(m_focusedField);
    if (!m_parent)
        return false;
    const bool isShown = m_triad.Show(m_parent, m_triad.GetZone());
    UpdateViews();
    return isShown;
}

bool QVxPreciseInputMiniToolbar::Suspend(bool hideTriad)
{
    // From here on OnRepositionTriad has nobody to ask and just releases its button.
    m_state = nullptr;
    m_focusedField = FindFocusedField();
    if (!m_parent)
        return false;
    if (hideTriad) {
        m_triad.Hide(m_parent);
        UpdateViews();
    }
    return true;
}

// One coordinate that was typed may be meant for the next point too.
void QVxPreciseInputMiniToolbar::ResetInputs()
{
    // With 5 typed for X alone, it stays. With X and Y typed, both are emptied. When aligned, the
    // 0 in Z counts as typed, so one more coordinate is enough to empty X and Y, while Z keeps its
    // 0.
    if (std::ranges::count(m_fields, true, &Field::isTyped) < 2)
        return;
    Type(0, {});
    Type(1, {});
    if (!m_isAligned)
        Type(2, {});
    m_focusedField = 0;
    PostToActiveView(QVX_PRECISE_INPUT_REFRESH);
}

// --- Fields ---------------------------------------------------------------------------------------------------------

unsigned QVxPreciseInputMiniToolbar::RemainingDOF() const
{
    // A typed text that is no length counts too: 5, abc and an empty field give 2.
    return unsigned(std::ranges::count(m_fields, false, &Field::IsValid));
}

void QVxPreciseInputMiniToolbar::OnChange(size_t axis)
{
    if (m_toolbar)
        m_toolbar->GetItemInfo(kFields[axis], MTB::ValueText, m_fields[axis].text);
    Field& field = m_fields[axis];
    field.isTyped = !field.text.empty();
    // The text is evaluated only when there is some. On failure the field's value stays, so the
    // last good length goes on holding the point.
    SetRVECError(axis, field.isTyped && !ToDoubleDistance(field.text, field.value));
}

// SetText comes first because OnChange reads the text back from the toolbar, if there is one.
// Empty text gives the coordinate back to the mouse.
void QVxPreciseInputMiniToolbar::Type(size_t axis, const std::wstring& text)
{
    SetText(axis, text);
    OnChange(axis);
}

void QVxPreciseInputMiniToolbar::SetText(size_t axis, const std::wstring& text)
{
    m_fields[axis].text = text;
    if (m_toolbar)
        m_toolbar->SetItemInfo(kFields[axis], MTB::ValueText, text);
}

void QVxPreciseInputMiniToolbar::SetRVECError(size_t axis, bool isWrong)
{
    if (std::exchange(m_fields[axis].isWrong, isWrong) != isWrong && m_toolbar)
        m_toolbar->SetItemInfo(kFields[axis], MTB::Invalid, isWrong);
}

void QVxPreciseInputMiniToolbar::FocusField(size_t axis)
{
    if (!m_toolbar)
        return;
    m_toolbar->SetItemInfo(kFields[axis], MTB::HasFocus, true);
    m_toolbar->SetItemInfo(kFields[axis], MTB::SelectsAll, true);
}

size_t QVxPreciseInputMiniToolbar::FindFocusedField() const
{
    size_t found = m_focusedField;
    for (size_t axis = 0; m_toolbar && axis < m_fields.size(); ++axis)
        if (bool hasFocus = false; m_toolbar->GetItemInfo(kFields[axis], MTB::HasFocus, hasFocus) && hasFocus)
            found = axis;
    return found;
}

KYxUnitComplex QVxPreciseInputMiniToolbar::GetLengthUnit() const
{
    return m_units ? m_units->System().Length() : KYxUnitSystem().Length();
}

bool QVxPreciseInputMiniToolbar::ToDoubleDistance(const std::wstring& text, double& value) const
{
    const KYxUnitComplex length = GetLengthUnit();
    // A local, so that value is untouched when the text is no length.
    double result = 0;
    if (!KYxUnitUtil::EqnIsDouble(text, result, m_units, m_fragment, &length))
        return false;
    value = result;
    return true;
}

std::wstring QVxPreciseInputMiniToolbar::Format(double length) const
{
    return KYxUnitUtil::ConvertAndDisplayDouble(KYxUnitContext(m_units), nullptr, GetLengthUnit(), length);
}

// --- The triad ------------------------------------------------------------------------------------------------------

void QVxPreciseInputMiniToolbar::ShowInputMode()
{
    if (m_toolbar)
        m_toolbar->SetItemInfo(kInputMode, MTB::CurrentEntry, m_isRelative ? 0 : 1);
}

void QVxPreciseInputMiniToolbar::SetUseRelativeOrigin(bool relative)
{
    // Choosing the current mode again must not cost the triad its placement.
    if (relative == m_isRelative)
        return;
    m_isRelative = relative;
    ShowInputMode();
    m_triad.RestoreDefaultPlacement();
}

void QVxPreciseInputMiniToolbar::OnTriadInputMode(bool relative)
{
    if (relative == m_isRelative)
        return;
    SetUseRelativeOrigin(relative);
    UpdateViews();
}

void QVxPreciseInputMiniToolbar::SetRelativeOrigin(const PkGePoint3d& origin)
{
    if (m_isRelative)
        m_triad.SetRelativeOrigin(origin);
}

void QVxPreciseInputMiniToolbar::SetDefaultOrigin(const PkGePoint3d& origin)
{
    // Set directly, since SetUseRelativeOrigin would also restore the default placement.
    m_isRelative = false;
    ShowInputMode();
    m_triad.SetDefaultOrigin(origin);
}

void QVxPreciseInputMiniToolbar::OnResetTriad()
{
    m_isRelative = false;
    ShowInputMode();
    m_triad.ResetToIdentity();
    SetPlane(T::None);
    UpdateViews();
}

void QVxPreciseInputMiniToolbar::OnRepositionTriad()
{
    // Without a resumed state nobody can take the command, so the button is released.
    if (!m_state) {
        RepositionTriadDone();
        return;
    }
    bool isPressed = false;
    if (m_toolbar && m_toolbar->GetItemInfo(kReposition, MTB::Pressed, isPressed))
        m_toolbar->SetItemInfo(kReposition, MTB::Pressed, !isPressed);
    PostCommand(m_state, QVX_PRECISE_INPUT_REPOSITION);
}

void QVxPreciseInputMiniToolbar::RepositionTriadDone()
{
    if (m_toolbar)
        m_toolbar->SetItemInfo(kReposition, MTB::Pressed, false);
}

void QVxPreciseInputMiniToolbar::SetPlane(EHotZone zone)
{
    // Each plane stands at the index of the axis it is perpendicular to. PlaneXZ is at 1, so Y
    // gets 0 while X and Z are emptied; None matches no entry, and all three are emptied. Other
    // zones change nothing.
    static constexpr EHotZone kPlanes[] = {T::PlaneYZ, T::PlaneXZ, T::PlaneXY};
    if (zone != T::None && std::ranges::find(kPlanes, zone) == std::end(kPlanes))
        return;
    StopAligning();
    for (size_t axis = 0; axis < m_fields.size(); ++axis)
        Type(axis, kPlanes[axis] == zone ? Format(0) : std::wstring());
    PostToActiveView(QVX_PRECISE_INPUT_REFRESH);
}

void QVxPreciseInputMiniToolbar::StopAligning()
{
    m_isAligned = false;
    if (m_toolbar)
        m_toolbar->SetItemInfo(kFields[2], MTB::Enabled, true);
}

void QVxPreciseInputMiniToolbar::AlignToPlane(const PkGeMatrix3d& transform)
{
    m_triad.SetNetXForm(transform);
    SetPlane(T::PlaneXY);
    // After SetPlane, whose StopAligning clears the mark. Z now stays typed as 0 and its field is
    // disabled, so X and Y remain open.
    m_isAligned = true;
    if (m_toolbar)
        m_toolbar->SetItemInfo(kFields[2], MTB::Enabled, false);
    UpdateViews();
}

void QVxPreciseInputMiniToolbar::UpdateViews() const
{
    if (m_shownIn && m_parent) // otherwise the document is closed
        m_shownIn->UpdateViews(ZOX_UPDATE_SCENE);
}

// --- The point ------------------------------------------------------------------------------------------------------

void QVxPreciseInputMiniToolbar::AdjustInput(PkGePoint3d& point, std::vector<PkGePlane>& planes, CPoint pixel)
{
    // Takes the frame of the triad through the net transform and then the base transform into the
    // model.
    const PkGeMatrix3d toModel = GetBaseTransform() * GetNetXForm();
    std::vector<PkGePlane> held;
    for (size_t axis = 0; axis < m_fields.size(); ++axis) {
        Field& field = m_fields[axis];
        // Evaluated again at each adjustment, as a text may name a parameter whose value has
        // changed. A wrong text keeps holding the plane at the last good value.
        SetRVECError(axis, field.isTyped && !ToDoubleDistance(field.text, field.value));
        if (!field.isTyped)
            continue;
        // The plane cuts the axis at the value and is spanned by the other two. For Y at 5 it
        // passes through (0, 5, 0), spanned by Z and X.
        PkGePlane plane(PkGePoint3d::kOrigin + kAxes[axis] * field.value, kAxes[(axis + 1) % 3], kAxes[(axis + 2) % 3]);
        plane.transformBy(toModel);
        held.push_back(plane);
    }
    // Added behind the caller's planes, in model coordinates and even when there is no draw
    // target. FindPoint gets only the typed ones.
    planes.insert(planes.end(), held.begin(), held.end());

    const VOxGraphicsContext* graphics = VOxSceneUtil::GetActiveGraphicsContext();
    const JOxDrawTarget* target = graphics ? graphics->GetDrawTarget() : nullptr;
    if (!target)
        return;
    // The base transform is undone here and the net transform in SyncPositionFrom, so the fields
    // get coordinates in the frame of the triad.
    point = GetBaseTransform().inverse() * FindPoint(held, *target, pixel);
    SyncPositionFrom(point);
}

PkGePoint3d QVxPreciseInputMiniToolbar::FindPoint(const std::vector<PkGePlane>& planes, const JOxDrawTarget& target,
                                                  CPoint pixel) const
{
    const JOxViewTransform& view = target.GetViewTransform();
    const PkGeLine3d sight = view.GetRay(pixel.x, pixel.y);
    // Nothing is typed: the point lies in the plane through the relative origin that faces the
    // viewer.
    if (planes.empty()) {
        PkGePoint3d point;
        sight.intersectWith(PkGePlane(GetBaseTransform() * GetRelativeOrigin(), view.direction), point);
        return point;
    }

    // Where the line of sight doesn't tell how deep the point lies. Along an axis of the model that is at its 0.
    constexpr double kFarthest = 1e8;
    PkGePoint3d before = view.ToWorld({double(pixel.x), double(pixel.y), 0});
    // Looking along Z at a pixel whose world position has x 3 and y 4, this becomes (3, 4, 0).
    for (int axis = 0; axis < 3; ++axis)
        before[axis] = view.direction.isParallelTo(kAxes[axis]) ? 0 : std::min(before[axis], kFarthest);

    PkGePoint3d point;
    // One plane: when the line of sight runs parallel to it, its point nearest to before is taken.
    if (planes.size() == 1)
        return sight.intersectWith(planes[0], point) ? point : planes[0].closestPointTo(before);
    // The planes belong to different axes of one frame, so two meet in a line and three in a
    // point, where the mouse has no say.
    PkGeLine3d line;
    planes[0].intersectWith(planes[1], line);
    if (planes.size() == 3) {
        line.intersectWith(planes[2], point);
        return point;
    }
    PkGePoint3d onSight;
    // Two planes: the point on their line nearest to the line of sight, or nearest to before when
    // both are parallel.
    return line.closestPoints(sight, point, onSight) ? point : line.closestPointTo(before);
}

void QVxPreciseInputMiniToolbar::SyncPositionFrom(const PkGePoint3d& point)
{
    UpdateRVECs(GetNetXForm().inverse() * point);
}

void QVxPreciseInputMiniToolbar::UpdateRVECs(const PkGePoint3d& point)
{
    for (size_t axis = 0; axis < m_fields.size(); ++axis) {
        if (m_fields[axis].isTyped)
            continue;
        SetText(axis, Format(point[int(axis)]));
        bool hasFocus = false;
        if (m_toolbar && m_toolbar->GetItemInfo(kFields[axis], MTB::HasFocus, hasFocus) && hasFocus)
            m_toolbar->SetItemInfo(kFields[axis], MTB::SelectsAll, true); // what is typed replaces it
    }
}
