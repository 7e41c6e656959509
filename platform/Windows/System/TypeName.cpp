#include "Windows/System/TypeName.h"

#include "Windows/Text/Format.h"

#include <cstdlib>
#include <cxxabi.h>
#include <memory>

std::wstring GetTypeName(const std::type_info& type)
{
    int status = 0;
    const std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status),
                                                      std::free);
    return L"class " + FromUtf8(name ? name.get() : type.name());
}
