// The names of classes, for developers.
#pragma once

#include <string>
#include <typeinfo>

std::wstring GetTypeName(const std::type_info& type); // "class VOxFaceSelection"
