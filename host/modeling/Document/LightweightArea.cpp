// Assemblies without the contents of their components, which are picked as a whole.
#include "Areas.h"
#include "Command/Document/LWGModeCommandSupport.h"
#include "Command/Document/Resources.h"
#include "QvSrv/Selection/Assembly/OccurrenceSelection.h"

namespace {
const ZOxToLWGModeCommandSupport s_toLightweight(ID_TO_LIGHTWEIGHT_MODE);
const ZOxToFullModeCommandSupport s_toFull(ID_TO_FULL_MODE);

const PickKind s_components(L"components", []() -> SmartPtr<ZOxFilterItem> {
    return MakeCounted<ZOxTypeFilterItem>(typeid(WOxOccurrenceSelection), 0, true);
});
} // namespace
