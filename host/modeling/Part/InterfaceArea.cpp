#include "Areas.h"
#include "Scene/Special/CompInterfaceFilter.h"

namespace {
const PickKind interfaces(L"interfaces", PickKind::MakeOf<QVxCompInterfaceFilter, true, KYxInterfaceUtil::Any, true>);
} // namespace
