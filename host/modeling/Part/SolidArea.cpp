#include "Areas.h"
#include "Scene/Part/AssemblyFeatureFilter.h"
#include "Scene/Part/EdgeFilter.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Part/FeatureFilter.h"
#include "Scene/Part/VertexFilter.h"

namespace {
// Every kind, of solids and surfaces.
constexpr uint32_t kAllFaces = 0x1BF;
constexpr uint32_t kAllEdges = 0x57;
constexpr uint32_t kAllVertices = 0xA;

const PickKind s_faces(L"faces", []() -> SmartPtr<ZOxFilterItem> { return MakeCounted<QIxFaceFilter>(kAllFaces); });
const PickKind s_edges(L"edges", []() -> SmartPtr<ZOxFilterItem> { return MakeCounted<QIxEdgeFilter>(kAllEdges); });
const PickKind s_vertices(L"vertices",
                          []() -> SmartPtr<ZOxFilterItem> { return MakeCounted<QIxVertexFilter>(kAllVertices); });
// What belongs to a client feature is picked as that.
const PickKind s_features(
    L"features", []() -> SmartPtr<ZOxFilterItem> { return MakeCounted<QIxFeatureFilter>(); }, PickKind::Request);
const PickKind s_cuts(
    L"cuts",
    []() -> SmartPtr<ZOxFilterItem> {
        return MakeCounted<QVxAssemblyFeatureFilter>(QVxAssemblyFeatureFilter::Extrusions);
    },
    PickKind::Request);
// The whole filter would ask for anything that may belong to a feature of an assembly, and hide the edges of parts.
class WeldFilter : public QVxAssemblyFeatureFilter
{
public:
    WeldFilter() : QVxAssemblyFeatureFilter(WeldBeads | CosmeticWelds) {}

    bool PreQualify(const std::type_info& type) override
    {
        return IsActive() && (type == typeid(QVxAssemblyFeatureWeldBeadSelection) ||
                              type == typeid(QVxAssemblyFeatureCosmeticWeldSelection));
    }
};
const PickKind s_welds(L"welds", PickKind::MakeOf<WeldFilter>);
const PickKind s_occurrences(
    L"occurrences", []() -> SmartPtr<ZOxFilterItem> { return MakeCounted<QIxPatternOccuranceFilter>(); },
    PickKind::Request);
} // namespace
