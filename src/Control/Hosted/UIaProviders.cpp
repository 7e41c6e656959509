/*
 * Keeps the root element of the current scene view for accessibility clients and tells whether a
 * view's glyphs get elements. SetCurrentView makes the root and gives it the window's existing
 * element as parent, or else registers the window itself. UIaAccessible and RaiseStructureChanged
 * reach the root through CurrentRoot, which answers null once the element or its window is gone.
 */
#include "Control/Hosted/UIaProviders.h"

#include "JAx/Util.h"
#include "QojUia/Accessible.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VO/SceneViewAccessible.h"

// --- The switch and the roots ----------------------------------------------------------------------------------------

bool UIaDM::UIaPermitted()
{
    static const bool isPermitted = JAxUtil::IsEnvVarDefined("ZedadaroEnableWAxUIA");
    return isPermitted;
}

bool UIaDM::UIaAccessible(const VOxSceneView* view)
{
    if (!UIaPermitted())
        return false;
    const VOxSceneView* asked = view ? view : VOxSceneUtil::GetActiveView();
    const UIaSceneViewProvider* root = UIaRegistry::CurrentRoot();
    // A view passes only while the root was made for its window, so SetCurrentView has to come
    // first.
    return asked && root && root->GetHwnd() == asked->m_hWnd;
}

UIaSceneViewProvider::UIaSceneViewProvider(HWND view, UiaAccessibleBase* parent)
    : UIaProvider(L"VOxSceneView", Group, parent), m_view(view)
{
    SetStaticText(L"SceneView");
}

bool UIaSceneViewProvider::IsValid() const
{
    return IsWindow(m_view);
}

namespace {
struct Root
{
    UIaSceneViewProvider* element = nullptr;
    uint64_t serial = 0;
    std::unique_ptr<UIaSceneViewProvider> owned; // unless the view has another element, to which it belongs

    // The order matters: an element that belongs to another one can be destroyed elsewhere, so its
    // serial is checked before the pointer is followed.
    bool IsThere() const { return element && SerialNumber::IsAlive(serial) && element->IsValid(); }
};

Root& Current()
{
    static Root root;
    return root;
}
} // namespace

UIaSceneViewProvider* UIaRegistry::CurrentRoot()
{
    return Current().IsThere() ? Current().element : nullptr;
}

void UIaRegistry::SetCurrentView(VOxSceneView& view)
{
    if (CurrentRoot() && CurrentRoot()->GetHwnd() == view.m_hWnd)
        return;
    VOxSceneViewAccessible::GetActiveSceneViewAccessible(); // comes first, if it is wanted
    UiaAccessibleBase* other = UiaAccessible::GetElement(view.m_hWnd);
    auto element = std::make_unique<UIaSceneViewProvider>(view.m_hWnd, other);
    Root root;
    root.element = element.get();
    root.serial = element->GetSerial();
    if (other)
        element.release(); // that element's
    else
        root.owned = std::move(element);
    Current() = std::move(root);
    // The callback asks for the root at each call instead of capturing it, so it follows a later
    // change of root.
    if (!other)
        UiaAccessible::RegisterWindow(view, [](HWND) -> UiaAccessibleBase* { return CurrentRoot(); });
}

void UIaRegistry::RaiseStructureChanged()
{
    if (UIaSceneViewProvider* root = CurrentRoot())
        UiaAccessible::PostEvent(*root, UiaEvent::StructureChanged);
}
