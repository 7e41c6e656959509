/*
 * Lets clients work with elements through handles that hold a pointer and a serial number. Each
 * public call moves to the main thread, where Get turns the handle into a live element or null,
 * and the caller waits for the result. Calls made from within such a call are on the main thread
 * already and run directly. Searching and describing the tree are built from these same handle
 * calls.
 */
#include "QojUia/Client.h"

// --- Elements --------------------------------------------------------------------------------------------------------

UiaAccessibleBase* UiaClientElement::Get() const
{
    // The order matters: the serial number is checked before the pointer is followed, since
    // m_element may dangle once the element is gone. Serial 0 marks a handle that never had an
    // element.
    return m_serial && SerialNumber::IsAlive(m_serial) && m_element->IsValid() ? m_element : nullptr;
}

bool UiaClientElement::IsAvailable() const
{
    return UiaClient::OnMainThread([*this] { return Get() != nullptr; });
}

std::wstring UiaClientElement::GetName() const
{
    return UiaClient::OnMainThread([*this] { return Get() ? Get()->GetText() : std::wstring(); });
}

std::wstring UiaClientElement::GetAutomationId() const
{
    return UiaClient::OnMainThread([*this] { return Get() ? Get()->GetAutomationId() : std::wstring(); });
}

CRect UiaClientElement::GetRect() const
{
    return UiaClient::OnMainThread([*this] { return Get() ? Get()->GetRect() : CRect(); });
}

UiaClientElement UiaClientElement::GetParent() const
{
    return UiaClient::OnMainThread([*this] { return UiaClientElement(Get() ? Get()->GetParent() : nullptr); });
}

std::vector<UiaClientElement> UiaClientElement::GetChildren() const
{
    return UiaClient::OnMainThread([*this] {
        std::vector<UiaClientElement> children;
        const UiaAccessibleBase* element = Get();
        // The count is asked again in each round, and a child may be null or no longer valid; such
        // children are skipped.
        for (size_t i = 0; element && i < element->GetChildCount(); ++i)
            if (UiaAccessibleBase* child = element->GetChild(i); child && child->IsValid())
                children.emplace_back(child);
        return children;
    });
}

UiaClientElement UiaClientElement::FromPoint(CPoint screen) const
{
    return UiaClient::OnMainThread([*this, screen] {
        // A point outside this element ends the search here, so a child that reaches beyond its
        // parent's rectangle isn't found there. An element that is gone has an empty rectangle,
        // which contains no point.
        if (!GetRect().PtInRect(screen))
            return UiaClientElement();
        for (const UiaClientElement& child : GetChildren()) {
            if (const UiaClientElement inside = child.FromPoint(screen); inside.IsAvailable())
                return inside;
            // The child's own search gives nothing both when the point misses it and when it has
            // no child below the point. This test tells the two apart. Where siblings overlap, the
            // first one wins.
            if (child.GetRect().PtInRect(screen))
                return child;
        }
        return UiaClientElement();
    });
}

UiaResult UiaClientElement::GetValue(std::wstring& value) const
{
    // Capturing the caller's string by reference works because OnMainThread doesn't return before
    // the task has finished. The string stays as it was unless the result is Ok.
    return UiaClient::OnMainThread([*this, &value] {
        UiaAccessibleBase* element = Get();
        if (!element)
            return UiaResult::ElementNotAvailable;
        // An element with both interfaces is read through the value interface. SetValue asks in
        // the same order, so that reading and writing concern the same value.
        if (const auto* typed = element->interface_cast<UiaAccessibleValueInterface>())
            value = typed->GetValue();
        else if (const auto* dragged = element->interface_cast<UiaAccessibleGestureInterface>())
            value = dragged->GetGestureValue();
        else
            return UiaResult::NotSupported;
        return UiaResult::Ok;
    });
}

UiaResult UiaClientElement::SetValue(const std::wstring& value) const
{
    return UiaClient::OnMainThread([*this, value] {
        UiaAccessibleBase* element = Get();
        if (!element)
            return UiaResult::ElementNotAvailable;
        if (auto* typed = element->interface_cast<UiaAccessibleValueInterface>()) {
            // Only the value interface can refuse as read-only; a dragged value has no such state.
            if (typed->IsReadOnly())
                return UiaResult::ReadOnly;
            typed->SetValue(value);
        } else if (auto* dragged = element->interface_cast<UiaAccessibleGestureInterface>())
            dragged->SetGestureValue(value);
        else
            return UiaResult::NotSupported;
        return UiaResult::Ok;
    });
}

UiaResult UiaClientElement::Invoke() const
{
    return UiaClient::OnMainThread([*this] {
        UiaAccessibleBase* element = Get();
        if (!element)
            return UiaResult::ElementNotAvailable;
        auto* action = element->interface_cast<UiaAccessibleInvokeInterface>();
        if (!action)
            return UiaResult::NotSupported;
        action->Invoke();
        return UiaResult::Ok;
    });
}

// --- The tree --------------------------------------------------------------------------------------------------------

std::vector<UiaClientElement> UiaClient::GetRoots()
{
    return OnMainThread([] {
        std::vector<UiaClientElement> roots;
        // A registered window's element may have a parent. It is left out here, as it would
        // otherwise appear both as a root and below that parent.
        for (UiaAccessibleBase* element : UiaAccessible::GetElements())
            if (!element->GetParent() && element->IsValid())
                roots.emplace_back(element);
        return roots;
    });
}

namespace {
UiaClientElement FindIn(const std::vector<UiaClientElement>& elements, const std::wstring& name)
{
    for (const UiaClientElement& element : elements) {
        if (element.GetName() == name || element.GetAutomationId() == name)
            return element;
        // The whole subtree of an element is searched before its next sibling, so of several
        // matches the first in this order is returned, even if a later one is less deep.
        if (const UiaClientElement found = FindIn(element.GetChildren(), name); found.IsAvailable())
            return found;
    }
    return {};
}

void DescribeAll(const std::vector<UiaClientElement>& elements, size_t depth, std::wstring& text)
{
    for (const UiaClientElement& element : elements) {
        // At depth 2 an element named Width with id width and value 12 gives four spaces, then
        // "Width" width "12". Without a readable value the line ends after the id.
        text += std::wstring(2 * depth, L' ') + L'"' + element.GetName() + L"\" " + element.GetAutomationId();
        if (std::wstring value; element.GetValue(value) == UiaResult::Ok)
            text += L" \"" + value + L'"';
        text += L'\n';
        DescribeAll(element.GetChildren(), depth + 1, text);
    }
}
} // namespace

UiaClientElement UiaClient::Find(const std::wstring& name)
{
    // One task covers the whole search; called from another thread, FindIn would otherwise post
    // and wait for every name, id and list of children.
    return OnMainThread([name] { return FindIn(GetRoots(), name); });
}

std::wstring UiaClient::Describe()
{
    return OnMainThread([] {
        std::wstring text;
        DescribeAll(GetRoots(), 0, text);
        return text;
    });
}
