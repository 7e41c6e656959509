#include "Control/MiniToolbar/MiniToolbarBase.h"

#include "Control/MiniToolbar/Resources.h"
#include "JAx/Message.h"
#include "Jo/DrawTarget.h"
#include "MFC/String.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"

void QVxMiniToolbarBase::BuildEmptyQtMiniToolbar(std::wstring_view layout)
{
    RemoveMiniToolbar(layout);
    AddMiniToolbar(layout);
    ChangeMiniToolbar(layout, false);
    m_name = layout;
}

void QVxMiniToolbarBase::SetName(std::wstring_view layout)
{
    if (CString(m_name).CompareNoCase(layout) != 0)
        ChangeMiniToolbar(layout, true);
    m_name = layout;
}

void QVxMiniToolbarBase::AddOptionsToQtMiniToolbar()
{
    constexpr wchar_t kOptions[] = L"MTB_Options";
    AddItem(kOptions, DropDown);
    SetItemInfo(kOptions, Icon, kOptions);
    const auto addSwitch = [&](const wchar_t* name, uint32_t message) {
        AddChildItem(kOptions, name);
        SetItemInfo(name, Text, JAxUtil::LoadJAxMessage(message));
        SetItemInfo(name, Checkable, true);
    };
    addSwitch(L"PinMiniToolbarPosition", MSG_MTB_PIN);
    addSwitch(L"AutoFade", MSG_MTB_FADE);
}

CPoint QVxMiniToolbarBase::WorldToActiveViewDevice(const PkGePoint3d& point)
{
    VOxSceneView* view = VOxSceneUtil::GetActiveView();
    const JOxDrawTarget* target = view ? view->GetGraphicsContext()->GetDrawTarget() : nullptr;
    if (!target)
        return {};
    const PkGePoint3d device = target->WorldToDevice(point);
    CPoint place(int(std::lround(device.x)), int(std::lround(device.y)));
    view->ClientToScreen(&place);
    return place;
}
