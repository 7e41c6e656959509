// The controls that stand for the items of a mini-toolbar, and how much room they want.
#pragma once

#include "ZOUI/MiniToolbar/MiniToolbarWindow.h"

constexpr int kMiniToolbarSliderSteps = 100;

// Made without a place. Null for items that have no control.
std::unique_ptr<CWnd> MakeMiniToolbarControl(MiniToolbarWindow& toolbar, UINT id);

std::wstring GetMiniToolbarCaption(const ZOxMiniToolbar::Item& item); // empty where the icon says enough
std::wstring GetMiniToolbarTip(const ZOxMiniToolbar::Item& item);     // what that icon means, unless told otherwise
int GetMiniToolbarItemWidth(CDC& dc, const ZOxMiniToolbar::Item& item);
