#include "Control/MiniToolbar/WAxMiniToolbar.h"

#include "ZOSrv/MVZInfo.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/Interaction/Choice.h"
#include "ZOUI/Interaction/Command.h"
#include "ZOUI/Interaction/Interactor.h"
#include "ZOUI/Interaction/RvecControllerMgr.h"
#include "ZOUI/Util.h"

#include <algorithm>

// --- The toolbar -----------------------------------------------------------------------------------------------------

QVxWAxMiniToolbar::QVxWAxMiniToolbar(WAxInteractor* interactor, const PkGePoint3d& position)
    : m_interactor(interactor), m_position(position)
{
    SetNotifier(std::make_unique<QVxMTBNotifier>(*this));
}

void QVxWAxMiniToolbar::Position(const PkGePoint3d& position)
{
    m_position = position;
    MoveGlyphs(position);
}

CPoint QVxWAxMiniToolbar::GetPlace(ZOxView& view) const
{
    CPoint place;
    if (m_interactor && m_interactor->IsHudPositionCached()) {
        const PkGePoint3d moved = m_interactor->CachedHudPosition();
        place = {int(moved.x + 0.5), int(moved.y + 0.5)};
    } else if (m_position == kNoPosition) {
        constexpr int kBelowEdge = 32;
        CRect room;
        view.GetWindowRect(&room);
        place = {room.Width() / 2, kBelowEdge};
    } else {
        return WorldToActiveViewDevice(m_position);
    }
    view.ClientToScreen(&place);
    return place;
}

bool QVxWAxMiniToolbar::ShowMiniToolbar(bool staysInView, bool keepsLayout)
{
    ZOxView* view = ZOxUtil::GetActiveView();
    if (!view)
        return false;
    if (!keepsLayout && m_interactor && !m_interactor->MiniToolbarName().empty())
        SetName(m_interactor->MiniToolbarName());
    return ShowMiniToolbar(GetPlace(*view), view, staysInView, false);
}

bool QVxWAxMiniToolbar::HideMiniToolbar()
{
    ZOxMiniToolbar::HideMiniToolbar();
    return false;
}

void QVxWAxMiniToolbar::MiniToolbarMoved(int x, int y)
{
    if (m_interactor)
        m_interactor->OnMTBPositionChanged(x, y);
}

void QVxWAxMiniToolbar::BeginDrag()
{
    m_isDragging = true;
    HideMiniToolbar();
}

void QVxWAxMiniToolbar::MoveToolbar(const PkGeVector3d& way)
{
    m_lastTranslation = m_lastTranslation + way;
    ShowMiniToolbar();
}

void QVxWAxMiniToolbar::EndDrag()
{
    m_isDragging = false;
    m_lastTranslation = {};
    ShowMiniToolbar();
}

void QVxWAxMiniToolbar::Refresh(WAxInteractor* interactor)
{
    m_interactor = interactor;
}

bool QVxWAxMiniToolbar::IsFocusOnRVEC() const
{
    const ZOxRvecControllerMgr* values = m_interactor ? m_interactor->RvecControllerMgr() : nullptr;
    return values && values->IsUiSource(ZOxRvecControllerMgr::MiniToolbar);
}

void QVxWAxMiniToolbar::SetFocusOnRVEC() const
{
    if (ZOxRvecControllerMgr* values = m_interactor ? m_interactor->RvecControllerMgr() : nullptr)
        values->SetFocus(ZOxRvecControllerMgr::MiniToolbar, true);
}

// --- What the user does ----------------------------------------------------------------------------------------------

namespace {
bool IsSameName(const std::wstring& item, const wchar_t* name)
{
    return CString(item).CompareNoCase(name) == 0;
}

constexpr wchar_t kErrorItem[] = L"Common_Error";

// Commands that interrupt this one end before it goes on.
void EndInterruptions(const WAxInteractor& interactor)
{
    ZOxSceneDocUI* ui = interactor.SceneDoc() ? interactor.SceneDoc()->UI() : nullptr;
    const ZOxCommand* own = interactor.Command() ? interactor.Command()->GetFWCommand() : nullptr;
    if (ui && ui->NumStackedCommands() > 1 && ui->GetActiveCommand() != own)
        ui->TerminateInterruptContexts();
}
} // namespace

void QVxMTBNotifier::NotifyOfEvent(EEventType type, const std::wstring& toolbar, const std::wstring& item,
                                   EventArgs* args)
{
    WAxInteractor* interactor = m_toolbar.Interactor();
    if (!interactor)
        return;
    const bool isHover = type == HighlightStart || type == HighlightEnd;
    if (!isHover)
        EndInterruptions(*interactor);
    switch (type) {
    case Clicked:
        OnClick(*interactor, toolbar, item, args);
        break;
    case EntryRemoved:
        OnEntryRemoved(*interactor, item, args);
        break;
    case HighlightStart:
    case HighlightEnd:
        if (!IsSameName(item, kErrorItem))
            interactor->NotifyChangeFromMTB(type, toolbar, item, args);
        else if (type == HighlightStart)
            interactor->HighlightPreviewErrors();
        else
            interactor->UnhighlightPreviewErrors();
        break;
    case Changed:
    case TextChanged:
    case DropDownOpening:
    case Committed:
        interactor->NotifyChangeFromMTB(type, toolbar, item, args);
        break;
    default: // keys have been seen by the command already
        break;
    }
}

void QVxMTBNotifier::OnClick(WAxInteractor& interactor, const std::wstring& toolbar, const std::wstring& item,
                             EventArgs* args)
{
    if (IsSameName(item, ZOxMiniToolbar::OkButtonId)) {
        WAxMVZInfo::Set(WAxMVZInfo::Ok);
        interactor.OnReturn();
    } else if (IsSameName(item, ZOxMiniToolbar::ApplyButtonId)) {
        WAxMVZInfo::Set(WAxMVZInfo::Apply);
        interactor.OnPlus();
    } else if (IsSameName(item, ZOxMiniToolbar::CancelButtonId)) {
        interactor.OnEscape();
    } else if (IsSameName(item, kErrorItem)) {
        interactor.UnhighlightPreviewErrors();
        interactor.ShowPreviewErrorDialog();
    } else if (IsSameName(item, L"Common_UpdatePreview")) {
        interactor.OnUpdatePreview();
    } else if (IsSameName(item, L"Common_UpdatePreview_NoTimeout")) {
        interactor.OnUpdatePreviewNoTimeout();
    } else {
        interactor.NotifyChangeFromMTB(Clicked, toolbar, item, args);
    }
}

void QVxMTBNotifier::OnEntryRemoved(const WAxInteractor& interactor, const std::wstring& item, const EventArgs* args)
{
    int index = -1;
    std::wstring list = item;
    WAxInput* input = interactor.LookupInputByMTBName(list, &index);
    if (!input && args) {
        list = args->parent;
        input = interactor.LookupInputByMTBName(list, &index);
    }
    auto* choice = dynamic_cast<WAxChoice*>(input);
    if (!choice)
        return;
    if (const ZOxMiniToolbar::Item* shown = index == -1 ? m_toolbar.FindItem(list) : nullptr)
        index = int(std::ranges::find_if(shown->entries,
                                         [&](const auto& entry) { return IsSameName(entry.name, item.c_str()); }) -
                    shown->entries.begin());
    choice->Remove_Old(index, WAxInputView::AllViews);
}
