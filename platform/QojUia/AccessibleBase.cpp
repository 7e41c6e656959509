/*
 * Builds and takes down the tree of elements. A parent owns its children through unique_ptr, and
 * each child points back to it, so construction and destruction have to keep both directions in
 * step. Rectangle and focus are taken from the element's window.
 */
#include "QojUia/AccessibleBase.h"

#include "Windows/Window.h"

#include <algorithm>

UiaAccessibleBase::UiaAccessibleBase(std::wstring automationId, ERole role, UiaAccessibleBase* parent)
    : m_automationId(std::move(automationId)), m_role(role), m_parent(parent)
{
    if (m_parent)
        m_parent->m_children.emplace_back(this);
}

UiaAccessibleBase::~UiaAccessibleBase()
{
    // The children are moved out and lose their parent first, so that their destructors return
    // early and don't search the list of an element that is being destroyed.
    const std::vector<std::unique_ptr<UiaAccessibleBase>> children = std::move(m_children);
    for (const auto& child : children)
        child->m_parent = nullptr;
    if (!m_parent)
        return;
    // Somebody else than the parent deletes it.
    const auto place =
        std::ranges::find_if(m_parent->m_children, [&](const auto& child) { return child.get() == this; });
    if (place != m_parent->m_children.end()) {
        // Without the release, erasing the unique_ptr would delete this element a second time.
        place->release();
        m_parent->m_children.erase(place);
    }
}

void UiaAccessibleBase::RemoveChild(UiaAccessibleBase* child)
{
    // The destructor takes the child out of m_children.
    if (child && child->m_parent == this)
        delete child;
}

UiaAccessibleBase* UiaAccessibleBase::GetRoot()
{
    return m_parent ? m_parent->GetRoot() : this;
}

UiaAccessibleBase* UiaAccessibleBase::GetChild(size_t index) const
{
    return index < m_children.size() ? m_children[index].get() : nullptr;
}

CRect UiaAccessibleBase::GetRect() const
{
    CRect rect;
    if (const HWND window = GetHwnd())
        ::GetWindowRect(window, &rect);
    return rect;
}

bool UiaAccessibleBase::HasKeyboardFocus() const
{
    // Without the first test an element that has no window would seem focused whenever GetFocus
    // returns null.
    return GetHwnd() && GetFocus() == GetHwnd();
}

UiaAccessibleBase::EControlType UiaAccessibleBase::GetControlTypeId() const
{
    switch (m_role) {
    case Button:
        return ButtonControl;
    case Value:
        return EditControl;
    case Group:
        return GroupControl;
    case Handle:
        return CustomControl;
    default:
        return PaneControl;
    }
}
