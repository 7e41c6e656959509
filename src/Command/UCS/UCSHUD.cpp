/*
 * Keeps the edit fields for three offsets and three angles on the heads-up display in step with
 * the coordinate system being placed. Show settles the mode, FillFields gathers the fields for it,
 * and Init hands them to the display; Suspend and Resume take them off and put them back for the
 * same callback. Later calls rewrite the texts, and what is typed is parsed here or passed to the
 * owner. An index from 0 to 5 ties together field ids, modes, hot zones and stored values, so
 * their orders must change together.
 */
#include "Command/UCS/UCSHUD.h"

#include "Command/UCS/Triad/Resources.h"
#include "Command/UCS/UCSPlacementData.h"
#include "Command/UCS/UCSState.h"
#include "JAx/Message.h"
#include "QvSrv/WorkFeature/UCSRequestData.h"
#include "Windows/Input.h"
#include "WyKernel/Fragment.h"
#include "WyKernel/UnitUtil.h"
#include "ZOUI/Command/Command.h"

#include <numbers>

using Node = CGUCSTriadNode;

namespace {
// Values, fields, modes and hot zones count in the same order: the offsets, then the angles.
constexpr int kFirstField = 2;
// Also the number of offsets: the loops over offsets run up to it.
constexpr int kFirstAngle = KYxUCSOffsetPlacement::AngleX;

// Ids 2 to 7 become 0 to 5. The title with id 1 gives -1 and the hint with id 9 gives 7, both
// outside the range.
int ValueOfField(const ZOxHeadsUpDisplayField& field)
{
    return field.GetId() - kFirstField;
}

Node::EHotZone ZoneOfValue(int value)
{
    // Relies on the zones being consecutive bits from DragX on, in the order of the values.
    return Node::EHotZone(Node::DragX << value);
}
} // namespace

QVxCGUCSHUD::QVxCGUCSHUD(ZOxCommand* command, QVxCGUCSState& owner)
    : m_command(command), m_owner(owner), m_display(*ZOxHeadsUpDisplay::GetHeadsUpDisplay()), m_title({}, 1, true),
      m_hint({}, 9, true),
      m_values{{{true, 2, true}, {true, 3, true}, {true, 4, true}, {true, 5, true}, {true, 6, true}, {true, 7, true}}}
{
    // The three angles share one header, as the title already names the axis of the rotation.
    constexpr const wchar_t* kHeaders[] = {L"∆X", L"∆Y", L"∆Z", L"∆<", L"∆<", L"∆<"};
    for (int i = 0; i < kValues; ++i)
        m_values[i].SetHeader(kHeaders[i]);
}

QVxCGUCSHUD::~QVxCGUCSHUD()
{
    // The display was given pointers to fields that are members here, so it has to let go of them
    // before they are destroyed.
    Close();
}

Node::EHotZone QVxCGUCSHUD::HotZoneOfField(const ZOxHeadsUpDisplayField& field)
{
    const int value = ValueOfField(field);
    return value >= 0 && value < kValues ? ZoneOfValue(value) : Node::None;
}

// --- Showing ---------------------------------------------------------------------------------------------------------

QVxCGUCSDialog::EMode QVxCGUCSHUD::GetModeOfHotZone() const
{
    const Node::EHotZone zone = m_owner.GetPlacementData()->GetActiveHotZone();
    // The fifth value, i = 4, gives mode 5, AngleY. The comparison is with whole zones, so a zone
    // made of several bits matches none of them.
    for (int i = 0; i < kValues; ++i)
        if (zone == ZoneOfValue(i))
            return EMode(OffsetX + i);
    return zone == Node::PointX ? PointX : zone == Node::PointY ? PointY : zone == Node::PointZ ? PointZ : OfHotZone;
}

bool QVxCGUCSHUD::Show(ZOxHeadsUpDisplayCallback* callback, EMode mode)
{
    // The stored mode is the resolved one. If OfHotZone was resolved to OffsetX, asking for
    // OfHotZone again doesn't match, and the fields are filled anew for the zone that is active by
    // then.
    if (m_isShown && callback == m_callback && mode == m_mode)
        return true;
    // Only a different callback is cancelled; the same one just gets new fields.
    if (m_callback && m_callback != callback)
        m_display.CancelHUD(m_callback);
    m_callback = callback;
    m_mode = mode == OfHotZone ? GetModeOfHotZone() : mode;
    FillFields();
    Init();
    // A value that is typed once more replaces the one before.
    m_owner.GetPlacementData()->StartValueEntry();
    // Unlike m_isShown, this stays set during Suspend, so IsShown still answers true while the
    // fields are hidden.
    m_isInitialized = true;
    return true;
}

void QVxCGUCSHUD::Init()
{
    m_isShown = true;
    m_display.InitHeadsUpDisplay(m_fields, m_callback, L"CoordinateSystem");
}

void QVxCGUCSHUD::FillFields()
{
    // Indexed by the mode, from Offsets at 0 to OfHotZone at 10, so a new mode needs its entry at
    // the same place.
    static constexpr UINT kTitles[] = {MSG_UCS_MOVE,           MSG_UCS_MOVE,           MSG_UCS_MOVE,
                                       MSG_UCS_MOVE,           MSG_UCS_ROTATE_X,       MSG_UCS_ROTATE_Y,
                                       MSG_UCS_ROTATE_Z,       MSG_UCS_SELECT_X_POINT, MSG_UCS_SELECT_Y_POINT,
                                       MSG_UCS_SELECT_Z_POINT, MSG_UCS_SELECT_PART};
    m_title.SetInformationText(JAxUtil::LoadJAxMessage(kTitles[m_mode]));
    m_fields = {&m_title};
    m_showsStored = false;
    // The modes that ask for a point, and the general prompt, have a title and no values.
    if (m_mode >= PointX)
        return;

    // Along an axis that the reference doesn't have, a value only says how much further.
    const CGUCSPlacementData& data = *m_owner.GetPlacementData();
    // AngleX, mode 4, gives value 3. For Offsets it is -1, which the conditions below keep from
    // being used.
    const int only = m_mode - OffsetX;
    // Angles are never shown as stored: they start at 0 and say how much further to turn.
    m_showsStored = m_mode == Offsets || (m_mode < AngleX && data.IsAxisAlignedWithReference(ZoneOfValue(only)));
    ShowHint(m_showsStored);
    m_fields.push_back(&m_hint);
    if (m_mode != Offsets)
        AddValue(only);
    else
        for (int i = 0; i < kFirstAngle; ++i)
            AddValue(i);
}

void QVxCGUCSHUD::ShowHint(bool isFromReference)
{
    m_hint.SetInformationText(JAxUtil::LoadJAxMessage(isFromReference ? MSG_UCS_FROM_REFERENCE : MSG_UCS_FROM_HERE));
}

void QVxCGUCSHUD::AddValue(int value)
{
    ZOxHeadsUpDisplayEditField& field = m_values[value];
    // Locks are kept as a mask of hot zones, so the zone of the value is the bit to test.
    const bool isLocked = m_owner.GetLockedFields() & ZoneOfValue(value);
    field.SetLocked(isLocked);
    field.SetEditable(!isLocked);
    field.SetError(false);
    field.SetValue(m_showsStored ? WriteStored(value) : Write(value, 0));
    m_fields.push_back(&field);
}

bool QVxCGUCSHUD::Close()
{
    if (!m_callback)
        return false;
    // The callback is cleared before the display is told to cancel, so a Close called from within
    // finds nothing left to do.
    m_display.CancelHUD(std::exchange(m_callback, nullptr));
    m_isShown = m_isInitialized = false;
    return true;
}

void QVxCGUCSHUD::Resume()
{
    if (m_isShown || !m_callback)
        return;
    // The field list is still that of the last Show. The stored values may have changed since,
    // hence the refresh.
    Init();
    RefreshValues();
}

void QVxCGUCSHUD::Suspend()
{
    // The callback is kept, which is what lets Resume tell a hidden display from a closed one.
    if (std::exchange(m_isShown, false))
        m_display.CancelHUD(m_callback);
}

void QVxCGUCSHUD::EnsureDisplayed()
{
    if (!m_isShown || m_display.HUDDisplayable())
        return;
    Init();
    Repaint();
}

void QVxCGUCSHUD::Repaint()
{
    if (m_isShown)
        m_display.Repaint();
}

// --- Values ----------------------------------------------------------------------------------------------------------

KYxUnitComplex QVxCGUCSHUD::GetUnit(int value) const
{
    const KYxUnitSystem& units = m_owner.GetPlacementData()->GetFragment()->GetUnitManager()->System();
    return value < kFirstAngle ? units.Length() : units.Angle();
}

std::wstring QVxCGUCSHUD::Write(int value, double number) const
{
    const KYxUnitContext context(m_owner.GetPlacementData()->GetFragment()->GetUnitManager());
    return KYxUnitUtil::ConvertAndDisplayDouble(context, nullptr, GetUnit(value), number);
}

// An expression as it was typed, and a number as the document writes it.
std::wstring QVxCGUCSHUD::WriteStored(int value) const
{
    const auto which = KYxUCSOffsetPlacement::EValue(value);
    const QVxCGUCSRequestData& data = m_owner.GetPlacementData()->GetRequestData();
    const std::wstring& text = data.GetText(which);
    const KYxUnitContext context(m_owner.GetPlacementData()->GetFragment()->GetUnitManager());
    const KYxUnitComplex unit = GetUnit(value);
    double number = 0;
    // Only the kind of the text matters here. The number that is written comes from the stored
    // value, not from this parse.
    const bool isNumber =
        KYxUnitUtil::IsValidEqn(text, number, context, &unit, nullptr, false) == KYxUnitUtil::NumberEquation;
    return isNumber ? Write(value, data.GetDb(which)) : text;
}

void QVxCGUCSHUD::RefreshValues()
{
    // Values that say how much further are left alone, as the stored ones would mean something
    // else in their place.
    if (m_showsStored) {
        ShowHint(true);
        for (int i = 0; i < kFirstAngle; ++i)
            if (!m_values[i].IsInEdit() || !m_display.IsTyped())
                m_values[i].SetValue(WriteStored(i));
    }
    Repaint();
}

void QVxCGUCSHUD::ShowOffsets(double x, double y, double z)
{
    const Node::EHotZone zone = m_owner.GetPlacementData()->GetActiveHotZone();
    const Node::EKind kind = Node::GetKind(zone);
    if (kind != Node::OriginKind && kind != Node::AxisKind && kind != Node::PlaneKind)
        return;
    // The numbers now say how far the drag has gone. RefreshValues brings the other hint back if
    // stored values are shown.
    ShowHint(false);
    const double offsets[] = {x, y, z};
    const int axis = Node::GetAxis(zone) - WAxTriadTypes::XAxis;
    for (int i = 0; i < kFirstAngle; ++i)
        if (kind == Node::OriginKind || (kind == Node::AxisKind) == (i == axis))
            m_values[i].SetValue(Write(i, offsets[i]));
    Repaint();
}

void QVxCGUCSHUD::ShowAngle(double angle)
{
    const Node::EHotZone zone = m_owner.GetPlacementData()->GetActiveHotZone();
    if (Node::GetKind(zone) != Node::RotationKind)
        return;
    // The angles follow the offsets, so the second axis has value kFirstAngle + 1.
    const int value = kFirstAngle + Node::GetAxis(zone) - WAxTriadTypes::XAxis;
    m_values[value].SetValue(Write(value, angle));
    Repaint();
}

bool QVxCGUCSHUD::IsUntouched(const ZOxHeadsUpDisplayEditField& field, const CString& text) const
{
    // A value that says how much further never counts as untouched, not even the initial 0.
    return m_showsStored && !m_display.IsTyped() && HotZoneOfField(field) && text == WriteStored(ValueOfField(field));
}

std::optional<QVxCGUCSDialog::TypedValue> QVxCGUCSHUD::ParseFieldValue(const ZOxHeadsUpDisplayEditField& field,
                                                                       const CString& text) const
{
    TypedValue typed{0, HotZoneOfField(field)};
    if (!typed.zone || text.IsEmpty())
        return std::nullopt;
    const int value = ValueOfField(field);
    const KYxUnitComplex unit = GetUnit(value);
    const TQuRef<KYxFragment> fragment = m_owner.GetPlacementData()->GetFragment();
    // The unit of the field is passed along, so a length is refused where an angle is expected.
    if (!KYxUnitUtil::EqnIsDouble(text, typed.value, fragment->GetUnitManager(), fragment, &unit))
        return std::nullopt;
    // Takes one turn off angles above half a turn: 270 degrees, about 4.712, becomes about -1.571,
    // which is -90 degrees. Exactly half a turn and negative angles stay as typed.
    if (value >= kFirstAngle && typed.value > std::numbers::pi)
        typed.value -= 2 * std::numbers::pi;
    return typed;
}

// --- For who has no callback -----------------------------------------------------------------------------------------

void QVxCGUCSHUD::ExecuteCommand()
{
    if (!m_command)
        return;
    // The fields leave the display before the command runs, and Resume can still bring them back.
    Suspend();
    m_command->Execute();
}

bool QVxCGUCSHUD::HUDPreTranslateMessage(MSG* message, ZOxHeadsUpDisplayEditField*)
{
    // Only Enter is taken. It counts as handled even if there is no command to execute.
    if (message->message != WM_KEYDOWN || message->wParam != VK_RETURN)
        return false;
    ExecuteCommand();
    return true;
}

bool QVxCGUCSHUD::HUDValueCommitted(ZOxHeadsUpDisplayEditField* field, const CString& text)
{
    // Asks for the triad before the value is passed on, since the value is to move it. A mere
    // change of the text doesn't ask for one.
    m_owner.CreateTriadNode();
    return m_owner.OnValueCommitted(*field, text);
}

bool QVxCGUCSHUD::HUDValueChanged(ZOxHeadsUpDisplayEditField* field, const CString& text)
{
    return m_owner.OnValueChanged(*field, text);
}
