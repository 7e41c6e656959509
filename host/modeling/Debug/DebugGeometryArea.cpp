/*
 * Defines the pick kind for debug geometry, whose filter item goes by type.
 */
#include "Areas.h"
#include "DebugCommands/Model/DebugGeomSelection.h"

namespace {
const PickKind s_debugGeometry(L"debug-geometry", []() -> SmartPtr<ZOxFilterItem> {
    return MakeCounted<ZOxTypeFilterItem>(typeid(QVxDebugGeomSelection), 0u, true);
});
} // namespace
