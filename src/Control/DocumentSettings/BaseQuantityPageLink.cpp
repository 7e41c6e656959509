/*
 * Holds one link to a waiting page and calls that page back at most once.
 */
#include "Control/DocumentSettings/BaseQuantityPageLink.h"

#include "Windows/Window.h"

#include <utility>

QVxBOMPageValidationHook& GetBaseQuantityPageLink()
{
    static QVxBOMPageValidationHook link;
    return link;
}

void NotifyBaseQuantityPage(QVxBOMPageValidationHook& link)
{
    // Emptied before the call, so that validate can register a new link.
    const HWND page = std::exchange(link.page, nullptr);
    const std::function<void()> validate = std::exchange(link.validate, {});
    if (IsWindow(page) && validate)
        validate();
}
