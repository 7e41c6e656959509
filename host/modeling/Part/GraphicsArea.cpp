#include "Areas.h"
#include "Scene/Special/CustomGraphicsFilter.h"

namespace {
const PickKind graphics(L"graphics",
                        []() -> SmartPtr<ZOxFilterItem> { return MakeCounted<VOxCustomGraphicsFilter>(); });
}
