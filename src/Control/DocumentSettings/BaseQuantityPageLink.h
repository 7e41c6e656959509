// Remembers which page of document settings has opened the Parameters dialog, to choose there what its quantity is
// counted in. The page waits until that dialog closes.
#pragma once

#include "Windows/Types.h"

#include <functional>

class QVxBOMPageValidationHook
{
public:
    virtual ~QVxBOMPageValidationHook() = default;

    HWND page = nullptr; // null: none waits
    std::function<void()> validate{};
};

QVxBOMPageValidationHook& GetBaseQuantityPageLink();
void NotifyBaseQuantityPage(QVxBOMPageValidationHook& link); // it goes on, if it is still there, and is forgotten
