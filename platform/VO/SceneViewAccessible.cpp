#include "VO/SceneViewAccessible.h"

#include "QojUia/Accessible.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"

#include <map>

VOxSceneViewAccessible::VOxSceneViewAccessible(HWND view)
    : UiaAccessibleBase(L"VOxSceneViewAccessible", Group), m_view(view)
{
    SetStaticText(L"SceneView");
}

bool VOxSceneViewAccessible::IsValid() const
{
    return IsWindow(m_view);
}

VOxSceneViewAccessible* VOxSceneViewAccessible::GetActiveSceneViewAccessible()
{
    const VOxSceneView* view = UiaAccessible::IsEnabled() ? VOxSceneUtil::GetActiveView() : nullptr;
    if (!view || !view->m_hWnd)
        return nullptr;
    static std::map<HWND, std::unique_ptr<VOxSceneViewAccessible>> elements;
    std::erase_if(elements, [](const auto& each) { return !each.second->IsValid(); });
    std::unique_ptr<VOxSceneViewAccessible>& element = elements[view->m_hWnd];
    if (!element) {
        element = std::make_unique<VOxSceneViewAccessible>(view->m_hWnd);
        UiaAccessible::RegisterWindow(*view, [](HWND window) -> UiaAccessibleBase* {
            const auto found = elements.find(window);
            return found == elements.end() ? nullptr : found->second.get();
        });
    }
    return element.get();
}
