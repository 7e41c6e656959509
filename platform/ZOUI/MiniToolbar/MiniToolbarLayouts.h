// The layouts of mini-toolbars that come with the application.
#pragma once

#include "ZOUI/MiniToolbar/MiniToolbar.h"

#include <optional>

// The items as they are defined; nothing for a name without a definition.
std::optional<std::vector<ZOxMiniToolbar::Item>> FindMiniToolbarLayout(std::wstring_view name);
