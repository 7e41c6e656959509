#include "Control/MiniToolbar/NonWAxMiniToolbar.h"

#include "ZOUI/Util.h"
#include "ZOUI/View.h"

QVxNonWAxMiniToolbar::QVxNonWAxMiniToolbar(std::unique_ptr<ZOxMiniToolbarNotifier> notifier)
{
    SetNotifier(std::move(notifier));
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
