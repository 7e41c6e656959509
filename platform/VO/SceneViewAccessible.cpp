/*
 * Gives the active scene view one accessibility element, made on first request and found again
 * through its window handle.
 */
#include "VO/SceneViewAccessible.h"

#include "QojUia/Accessible.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"

VOxSceneViewAccessible::VOxSceneViewAccessible(HWND view)
    : UiaAccessibleBase(L"VOxSceneViewAccessible", Group), m_view(view)
{
    SetStaticText(L"SceneView");
}

bool VOxSceneViewAccessible::IsValid() const
{
    // Needs only the handle, so it works after the view object is gone.
    return IsWindow(m_view);
}

VOxSceneViewAccessible* VOxSceneViewAccessible::GetActiveSceneViewAccessible()
{
    const VOxSceneView* view = UiaAccessible::IsEnabled() ? VOxSceneUtil::GetActiveView() : nullptr;
    if (!view || !view->m_hWnd)
        return nullptr;
    if (auto* known = dynamic_cast<VOxSceneViewAccessible*>(UiaAccessible::GetElement(view->m_hWnd)))
        return known;
    const auto element = std::make_shared<VOxSceneViewAccessible>(view->m_hWnd);
    // The captured shared pointer lets the element live on with the callback after this function
    // returns.
    UiaAccessible::RegisterWindow(*view, [element](HWND) { return element.get(); });
    return element.get();
}
