#include "Control/MiniToolbar/NonWAxMiniToolbar.h"

#include "Control/MiniToolbar/NonWAxSynchronizedRvecs.h"
#include "ZOSrv/MVZInfo.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/Util.h"

#include <algorithm>

using Event = ZOxMiniToolbarNotifier;

// --- The notifier --------------------------------------------------------------------------------------------------

void QVxNonWAxMTBNotifier::NotifyOfEvent(EEventType type, const std::wstring&, const std::wstring& item,
                                         EventArgs* args)
{
    if (!m_toolbar || !args)
        return;
    switch (type) {
    case Clicked:
        m_toolbar->ProcessEvent(type, args->parent.empty() ? item : args->parent, args);
        break;
    case TextChanged:
    case KeyPressed:
    case DropDownOpening:
    case WheelTurned:
        m_toolbar->ProcessEvent(type, item, args);
        break;
    default:
        break;
    }
}

// --- The toolbar ---------------------------------------------------------------------------------------------------

QVxNonWAxMiniToolbar::QVxNonWAxMiniToolbar(std::unique_ptr<ZOxMiniToolbarNotifier> notifier)
    : m_values([this](const std::wstring& item) {
          return std::make_unique<QVxNonWAxSynchronizedRvecs>(m_values, *this, item);
      })
{
    SetNotifier(std::move(notifier));
    if (QVxNonWAxMTBNotifier* own = GetValueNotifier())
        own->m_toolbar = this;
}

QVxNonWAxMiniToolbar::~QVxNonWAxMiniToolbar()
{
    // The window tells of itself as it goes, when there are no values any more.
    SetNotifier(nullptr);
}

QVxNonWAxMTBNotifier* QVxNonWAxMiniToolbar::GetValueNotifier() const
{
    return dynamic_cast<QVxNonWAxMTBNotifier*>(GetNotifier());
}

bool QVxNonWAxMiniToolbar::CreateEmptyMiniToolbar(std::wstring_view layout)
{
    RemoveMiniToolbar(layout);
    AddMiniToolbar(layout);
    return ChangeMiniToolbar(layout, false);
}

bool QVxNonWAxMiniToolbar::ShowMiniToolbar(bool staysInView)
{
    ZOxView* view = m_parentView ? m_parentView : ZOxUtil::GetActiveView();
    CPoint place = m_position;
    if (place == kNoPosition && view) {
        CRect room;
        view->GetWindowRect(&room);
        place = {room.Width() / 2, 0};
        view->ClientToScreen(&place);
    }
    if (!std::exchange(m_isInitialized, true))
        OnInitMiniToolbar();
    return ShowMiniToolbar(place, view, staysInView, false);
}

void QVxNonWAxMiniToolbar::HideMiniToolbar(bool leavesItEmpty)
{
    if (leavesItEmpty)
        ChangeMiniToolbar({}, false);
    else
        HideMiniToolbar();
}

void QVxNonWAxMiniToolbar::OnInitMiniToolbar()
{
    m_values.UpdateRvecStates();
}

// --- Value edits ---------------------------------------------------------------------------------------------------

QVxSynchronizedRvecs* QVxNonWAxMiniToolbar::FindValue(const std::wstring& item) const
{
    return static_cast<QVxSynchronizedRvecs*>(m_values.GetRvecByControlId(item)); // the factory makes no others
}

QVxMtbEditCtrl* QVxNonWAxMiniToolbar::RegisterRvec(const std::wstring& item)
{
    m_values.RegisterRvec(item);
    return MatchingRvec(item);
}

QVxRVECController* QVxNonWAxMiniToolbar::GetRVECState(const std::wstring& item) const
{
    QVxSynchronizedRvecs* value = FindValue(item);
    return value ? value->GetRVECState() : nullptr;
}

void QVxNonWAxMiniToolbar::SetDialogEdit(const std::wstring& item, QVxRealEditCtrlBase* edit)
{
    if (QVxSynchronizedRvecs* value = FindValue(item))
        value->SetDialogEdit(edit);
}

QVxMtbEditCtrl* QVxNonWAxMiniToolbar::MatchingRvec(const std::wstring& item) const
{
    QVxSynchronizedRvecs* value = FindValue(item);
    return value ? &value->GetMtbEditCtrl() : nullptr;
}

void QVxNonWAxMiniToolbar::ActivateRvecState(ZOxState* state)
{
    if (QVxNonWAxMTBNotifier* notifier = GetValueNotifier(); notifier && state)
        notifier->OnRvecState(state);
}

void QVxNonWAxMiniToolbar::NotifyRvecTextChange(const std::wstring& item, const std::wstring& text)
{
    Event::EventArgs args{.text = text, .kind = Event::TextChanged};
    if (QVxNonWAxMTBNotifier* notifier = GetValueNotifier())
        notifier->NotifyOfEvent(Event::TextChanged, ToolbarId(), item, &args);
}

void QVxNonWAxMiniToolbar::NotifyKey(const std::wstring& item, int key, intptr_t flags)
{
    Event::EventArgs args{.key = key, .keyFlags = flags, .item = item, .kind = Event::KeyPressed};
    if (Event* notifier = GetNotifier())
        notifier->NotifyOfEvent(Event::KeyPressed, ToolbarId(), item, &args);
}

void QVxNonWAxMiniToolbar::NotifyRvecCommitValue(const std::wstring& item, const std::wstring& text)
{
    if (QVxNonWAxMTBNotifier* notifier = GetValueNotifier())
        notifier->OnRvecCommitValue(item, text);
}

void QVxNonWAxMiniToolbar::NotifyRvecGeneratePreview(const std::wstring& item)
{
    if (QVxNonWAxMTBNotifier* notifier = GetValueNotifier())
        notifier->OnRvecGeneratePreview(item);
}

void QVxNonWAxMiniToolbar::NotifyRvecRollbackPreview(const std::wstring& item)
{
    if (QVxNonWAxMTBNotifier* notifier = GetValueNotifier())
        notifier->OnRvecRollbackPreview(item);
}

// --- Events --------------------------------------------------------------------------------------------------------

void QVxNonWAxMiniToolbar::CommitValues()
{
    m_values.CommitEditingValues();
    m_values.CommitMRUValues();
}

void QVxNonWAxMiniToolbar::ProcessEvent(Event::EEventType type, const std::wstring& item, Event::EventArgs* args)
{
    if (type == Event::KeyPressed) {
        const auto isEnabled = [this](const wchar_t* button) {
            bool enabled = false;
            return GetItemInfo(button, Enabled, enabled) && enabled;
        };
        if (args && args->key == VK_RETURN &&
            (isEnabled(OkButtonId) || isEnabled(ApplyButtonId) || isEnabled(ContinueButtonId)))
            CommitValues();
        return;
    }
    if (type == Event::Clicked && item == CancelButtonId) {
        if (m_values.IsEditInProgress())
            m_values.CancelEditing();
        return;
    }
    if (type == Event::Clicked && (item == OkButtonId || item == ApplyButtonId || item == ContinueButtonId)) {
        if (item != ContinueButtonId)
            WAxMVZInfo::Set(item == OkButtonId ? WAxMVZInfo::Ok : WAxMVZInfo::Apply);
        CommitValues();
        return;
    }
    if (!args)
        return;
    const std::wstring clicked = args->parent.empty() ? item : item + L"::" + args->item;
    if (QVxGlyph* glyph = type == Event::Clicked ? FindGlyph(clicked) : nullptr)
        glyph->OnClick();
    else
        ProcessRvecEvent(item, *args);
}

void QVxNonWAxMiniToolbar::ProcessRvecEvent(const std::wstring& item, const Event::EventArgs& args)
{
    QVxSynchronizedRvecs* value = FindValue(item);
    if (!value)
        return;
    m_values.SetUiSource(ZOxRvecControllerMgr::MiniToolbar);
    if (args.kind == Event::DropDownOpening)
        FillValueMenu(item, *value);
    else if (args.kind == Event::Clicked && args.item == item)
        value->ActivateInput();
    else if (const std::optional<int> display = FindLengthDisplay(item, args.item))
        OnRVECImperialMenuClicked(item, *display);
    else
        value->ProcessMTBEvent(args.kind, args);
}
