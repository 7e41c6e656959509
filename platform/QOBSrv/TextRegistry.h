// Where the text services keep their settings.
#pragma once

#include <string>

namespace QOBx {
const std::wstring& ZedadaroTextRegistryKey(); // below the user's hive
}
