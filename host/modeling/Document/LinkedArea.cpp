// Pictures of linked and embedded objects can be picked in the view.
#include "Areas.h"
#include "Scene/Special/Linked/OleImageFilter.h"

namespace {
const PickKind pictures(L"pictures", []() -> SmartPtr<ZOxFilterItem> { return MakeCounted<QVxOleImageFilter>(); });
} // namespace
