// How a material looks, told from its values. Its appearance may have another name in each document and library.
#pragma once

#include "KU/StyleFields.h"

namespace KUxMaterialLook {
constexpr wchar_t kAppearanceField[] = L"Rendering"; // of the material, with the name
bool AreSame(const KUxStyleValues& appearance, const KUxStyleValues& other);
} // namespace KUxMaterialLook
