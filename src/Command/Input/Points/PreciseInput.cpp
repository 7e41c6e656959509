/*
 * Keeps typed coordinate values, their toolbar and the triad in step while a command asks for
 * points. Events from the toolbar reach the notifier, which hands clicks and text to the input
 * object and posts accept, cancel and refresh commands to the active view. The fields hold text,
 * flags and numbers themselves, so the toolbar can be dropped and rebuilt from them at will.
 * Create must supply the parent node before Resume can show the triad; Suspend detaches the state,
 * and Destroy releases the rest. Most methods therefore have to work with no toolbar present.
 */
#include "Command/Input/Points/PreciseInput.h"

#include "Command/Input/Points/Resources.h"
#include "JAx/Util.h"
#include "MFC/App.h"
#include "Windows/Controls/ClosedList.h"
#include "WyKernel/UnitUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/State.h"
#include "ZOUI/Frame/StatusBar.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/Util.h"

using MTB = ZOxMiniToolbar;

namespace {
// The names by which the toolbar's items are addressed in SetItemInfo and recognised in OnClicked.
constexpr wchar_t kReposition[] = L"PreciseInput_Reposition_Triad";
constexpr wchar_t kReset[] = L"PreciseInput_Reset_Triad";
constexpr wchar_t kInputMode[] = L"PreciseInput_InputMode";
constexpr wchar_t kRelative[] = L"PreciseInput_Relative";
constexpr wchar_t kAbsolute[] = L"PreciseInput_Absolute";
constexpr wchar_t kClose[] = L"PreciseInput_Close";
} // namespace

// --- The notifier ---------------------------------------------------------------------------------------------------

class QVxPreciseInputMTBNotifier : public QVxNonWAxMTBNotifier
{
public:
    explicit QVxPreciseInputMTBNotifier(QVxPreciseInput& owner) : m_owner(owner) {}

    void NotifyOfEvent(EEventType type, const std::wstring& toolbar, const std::wstring& item, EventArgs* args) override
    {
        QVxNonWAxMTBNotifier::NotifyOfEvent(type, toolbar, item, args);
        // unique_ptr::reset clears the pointer before it deletes the toolbar, so an event raised
        // during that teardown ends here.
        if (!m_owner.GetMiniToolbar())
            return;
        if (type == Clicked)
            m_owner.OnClicked(item); // may delete this notifier
        else if (type == TextChanged)
            OnTextChanged(item);
        else if (type == KeyInItem && args)
            OnKey(args->key);
    }

private:
    void OnTextChanged(const std::wstring& item)
    {
        // Compares by content, since the item is a std::wstring. An item that isn't a value field
        // is ignored.
        const auto field = std::ranges::find(m_owner.m_fields, item, &QVxPreciseInput::Field::item);
        if (field == m_owner.m_fields.end())
            return;
        m_owner.OnChange(size_t(field - m_owner.m_fields.begin()));
        // A field that was emptied or can't be used posts nothing.
        if (field->IsValid())
            QVxPreciseInput::PostToActiveView(QVX_PRECISE_INPUT_REFRESH);
    }

    void OnKey(int key)
    {
        // Enter accepts only when no value is left to the mouse; otherwise it brings up the
        // notice. For other keys the status bar pointer is null, which lets Esc through to the
        // last branch.
        if (key == VK_RETURN && m_owner.IsValid())
            QVxPreciseInput::PostToActiveView(QVX_PRECISE_INPUT_ACCEPT);
        else if (ZOxStatusBar* statusBar = key == VK_RETURN ? ZOxUtil::GetStatusBar() : nullptr)
            statusBar->ShowNotice(JAxUtil::LoadJAxMessage(MSG_TYPE_ALL_VALUES)); // the others follow the mouse
        else if (key == VK_ESCAPE)
            OnEscape();
    }

    // It ends what was started in the middle, such as a zoom, before the command that owns the toolbar.
    static void OnEscape()
    {
        ZOxView* const view = ZOxUtil::GetActiveView();
        AFX_CMDHANDLERINFO handler;
        // With a handler info passed in, OnCmdMsg only looks for a handler and doesn't run it. If
        // one exists, the cancel command is posted; if not, the view gets Esc as a key press.
        if (!view || view->OnCmdMsg(QVX_PRECISE_INPUT_CANCEL, CN_COMMAND, nullptr, &handler)) {
            QVxPreciseInput::PostToActiveView(QVX_PRECISE_INPUT_CANCEL);
            return;
        }
        view->SetFocus(); // which hears the key's release too
        view->PostMessage(WM_KEYDOWN, VK_ESCAPE);
    }

    QVxPreciseInput& m_owner; // has the toolbar that has the notifier
};

void QVxPreciseInput::PostToActiveView(UINT command)
{
    // Posted rather than sent, so the toolbar's event handler returns before the command runs.
    if (ZOxView* view = ZOxUtil::GetActiveView())
        view->PostMessage(WM_COMMAND, command);
}

void QVxPreciseInput::OnClicked(const std::wstring& item)
{
    if (item == kReposition)
        OnRepositionTriad();
    else if (item == kReset)
        OnResetTriad();
    else if (item == kRelative || item == kAbsolute)
        OnTriadInputMode(item == kRelative);
    else if (item == kClose)
        OnClosed();
}

// --- Life -----------------------------------------------------------------------------------------------------------

bool QVxPreciseInput::Create(ZOxSceneDoc* document, ZOxSceneDoc* shownIn, const TQuRef<VOxGroupNode>& parent,
                             CPoint position)
{
    if (!document || !parent)
        return false;
    m_shownIn = shownIn;
    m_parent = parent;
    m_position = position;
    m_units = KYxUnitManager::Of(document->GetTQuDb());
    for (Field& field : m_fields)
        field.value = 0;
    m_focusedField = 0;
    // A toolbar that isn't wanted counts as success; SetVisible can still bring it up later.
    return !m_isWanted || ShowToolbar();
}

void QVxPreciseInput::Destroy()
{
    m_fragment = {};
    m_state = nullptr;
    // The triad is hidden while the parent is still known, because Hide needs it.
    m_triad.Hide(m_parent);
    m_parent = {};
    m_shownIn = nullptr;
    m_toolbar.reset();
}

bool QVxPreciseInput::SetVisible(bool visible)
{
    // This writes through a reference to a flag kept outside the object, so the choice outlives
    // this input. It stays set even if the toolbar then fails to load.
    m_isWanted = visible;
    if (visible)
        return m_toolbar || ShowToolbar();
    if (m_toolbar)
        HideToolbar();
    return true;
}

bool QVxPreciseInput::ShowToolbar()
{
    m_toolbar = std::make_unique<QVxNonWAxMiniToolbar>(std::make_unique<QVxPreciseInputMTBNotifier>(*this));
    if (!m_toolbar->LoadMiniToolbar(m_layout)) {
        m_toolbar.reset();
        return false;
    }
    // The fields outlive the toolbar, so a new one is filled with their text and error marks.
    for (const Field& field : m_fields) {
        m_toolbar->SetItemInfo(field.item, MTB::ValueText, field.text);
        m_toolbar->SetItemInfo(field.item, MTB::Invalid, field.isWrong);
    }
    ShowInputMode();
    PrepareToolbar();
    FocusField(m_focusedField);
    m_toolbar->SetParentView(ZOxUtil::GetActiveView());
    m_toolbar->SetPosition(m_position);
    m_toolbar->ShowMiniToolbar();
    return true;
}

// What can't be used doesn't come back with the toolbar.
void QVxPreciseInput::HideToolbar()
{
    if (const CRect place = m_toolbar->GetWindowRect(); !place.IsRectEmpty())
        m_position = place.TopLeft();
    // Must be read before the toolbar goes, as HasFocus asks it.
    m_focusedField = FindFocusedField();
    bool isAnyEmptied = false;
    for (size_t field = 0; field < m_fields.size(); ++field)
        if (m_fields[field].isWrong) {
            // Typing an empty text clears both isTyped and isWrong, so the field follows the mouse
            // again.
            Type(field, {});
            isAnyEmptied = true;
        }
    if (isAnyEmptied)
        PostToActiveView(QVX_PRECISE_INPUT_REFRESH);
    m_toolbar.reset();
}

bool QVxPreciseInput::Resume(ZOxState* state, bool reset)
{
    m_state = state;
    if (reset)
        ResetInputs();
    FocusField(m_focusedField);
    if (!m_parent)
        return false;
    // Passing the current zone brings the triad back with the zone it had before Suspend.
    const bool isShown = m_triad.Show(m_parent, m_triad.GetZone());
    UpdateViews();
    return isShown;
}

bool QVxPreciseInput::Suspend(bool hideTriad)
{
    m_state = nullptr;
    // Remembered for the FocusField call in Resume.
    m_focusedField = FindFocusedField();
    if (!m_parent)
        return false;
    if (hideTriad) {
        m_triad.Hide(m_parent);
        UpdateViews();
    }
    return true;
}

void QVxPreciseInput::UpdateViews() const
{
    if (m_shownIn && m_parent) // otherwise the document is closed
        m_shownIn->UpdateViews(ZOX_UPDATE_SCENE);
}

// --- Fields ---------------------------------------------------------------------------------------------------------

void QVxPreciseInput::OnChange(size_t field)
{
    // The toolbar's text wins when there is one; without it, the text set by SetText stands.
    if (m_toolbar)
        m_toolbar->GetItemInfo(m_fields[field].item, MTB::ValueText, m_fields[field].text);
    m_fields[field].isTyped = !m_fields[field].text.empty();
    ReadField(field);
}

void QVxPreciseInput::ReadField(size_t field)
{
    Field& typed = m_fields[field];
    SetRVECError(field, typed.isTyped && !(ToDouble(typed) && IsUsable(field)));
}

void QVxPreciseInput::Type(size_t field, const std::wstring& text)
{
    SetText(field, text);
    OnChange(field);
}

void QVxPreciseInput::SetText(size_t field, const std::wstring& text)
{
    m_fields[field].text = text;
    if (m_toolbar)
        m_toolbar->SetItemInfo(m_fields[field].item, MTB::ValueText, text);
}

void QVxPreciseInput::ShowValue(size_t field, double value)
{
    if (m_fields[field].isTyped)
        return;
    SetText(field, Format(field, value));
    // HasFocus is true only if there is a toolbar, so the pointer needs no test of its own.
    if (HasFocus(field))
        m_toolbar->SetItemInfo(m_fields[field].item, MTB::SelectsAll, true); // what is typed replaces it
}

void QVxPreciseInput::SetRVECError(size_t field, bool isWrong)
{
    // The exchange comes first so that the flag is stored even without a toolbar; ShowToolbar
    // passes it on later. An unchanged flag isn't sent again.
    if (std::exchange(m_fields[field].isWrong, isWrong) != isWrong && m_toolbar)
        m_toolbar->SetItemInfo(m_fields[field].item, MTB::Invalid, isWrong);
}

void QVxPreciseInput::FocusField(size_t field)
{
    // Recorded even when the focus can't be set now, for the next ShowToolbar or Resume.
    m_focusedField = field;
    if (!m_toolbar || IsSteppingThroughClosedList())
        return;
    m_toolbar->SetItemInfo(m_fields[field].item, MTB::HasFocus, true);
    m_toolbar->SetItemInfo(m_fields[field].item, MTB::SelectsAll, true);
}

bool QVxPreciseInput::HasFocus(size_t field) const
{
    bool hasFocus = false;
    return m_toolbar && m_toolbar->GetItemInfo(m_fields[field].item, MTB::HasFocus, hasFocus) && hasFocus;
}

size_t QVxPreciseInput::FindFocusedField() const
{
    // If no field has the focus, for instance because a button took it, the last known one is
    // kept.
    size_t found = m_focusedField;
    for (size_t field = 0; field < m_fields.size(); ++field)
        if (HasFocus(field))
            found = field;
    return found;
}

const KYxUnitSimple& QVxPreciseInput::GetUnit(const Field& field) const
{
    // Serves until Create has supplied a unit manager. It is static because a reference into it is
    // returned.
    static const KYxUnitSystem usual;
    const KYxUnitSystem& system = m_units ? m_units->System() : usual;
    return field.quantity == Angle ? system.Angle() : system.Length();
}

bool QVxPreciseInput::ToDouble(Field& field) const
{
    const KYxUnitComplex unit(GetUnit(field));
    double value = 0;
    // The text may be an expression, read in the field's own unit. On failure the stored value
    // stays as it was.
    if (!KYxUnitUtil::EqnIsDouble(field.text, value, m_units, m_fragment, &unit) ||
        (field.quantity == Distance && value < 0))
        return false;
    field.value = value;
    return true;
}

std::wstring QVxPreciseInput::Format(size_t field, double value) const
{
    return KYxUnitUtil::ConvertAndDisplayDouble(KYxUnitContext(m_units), nullptr, GetUnit(m_fields[field]), value);
}

// --- The triad ------------------------------------------------------------------------------------------------------

void QVxPreciseInput::ShowInputMode()
{
    // Entry 0 of the list is relative input, entry 1 absolute.
    if (m_toolbar)
        m_toolbar->SetItemInfo(kInputMode, MTB::CurrentEntry, m_isRelative ? 0 : 1);
}

void QVxPreciseInput::SetUseRelativeOrigin(bool relative)
{
    // Choosing the current mode again must not move the triad back to its default placement.
    if (relative == m_isRelative)
        return;
    m_isRelative = relative;
    ShowInputMode();
    m_triad.RestoreDefaultPlacement();
}

void QVxPreciseInput::OnTriadInputMode(bool relative)
{
    FocusField(m_focusedField); // the list has taken it
    if (relative == m_isRelative)
        return;
    SetUseRelativeOrigin(relative);
    PostToActiveView(QVX_PRECISE_INPUT_REFRESH); // what was typed means another point now
    UpdateViews();
}

void QVxPreciseInput::SetRelativeOrigin(const PkGePoint3d& origin)
{
    if (m_isRelative)
        m_triad.SetRelativeOrigin(origin);
}

void QVxPreciseInput::SetDefaultOrigin(const PkGePoint3d& origin)
{
    // A default origin ends relative input, so later calls of SetRelativeOrigin have no effect
    // until the mode is switched back.
    m_isRelative = false;
    ShowInputMode();
    m_triad.SetDefaultOrigin(origin);
}

void QVxPreciseInput::OnResetTriad()
{
    m_isRelative = false;
    ShowInputMode();
    m_triad.ResetToIdentity();
    SetPlane(WAxTriadTypes::None);
    FocusField(m_focusedField); // the button has taken it
    UpdateViews();
}

void QVxPreciseInput::OnRepositionTriad()
{
    // Without a state nobody can take the command, so the button is just released.
    if (!m_state) {
        RepositionTriadDone();
        return;
    }
    bool isPressed = false;
    // Each click flips the button, and the command is posted for pressing and releasing alike.
    if (m_toolbar && m_toolbar->GetItemInfo(kReposition, MTB::Pressed, isPressed))
        m_toolbar->SetItemInfo(kReposition, MTB::Pressed, !isPressed);
    PostCommand(m_state, QVX_PRECISE_INPUT_REPOSITION);
}

void QVxPreciseInput::RepositionTriadDone()
{
    if (m_toolbar)
        m_toolbar->SetItemInfo(kReposition, MTB::Pressed, false);
}
