// Coordinate systems that the user has made.
#include "QvQeObjects/NodeEntry.h"
#include "QvQeObjects/Resources.h"
#include "QvVoObjects/ObjectKind.h"
#include "QvVoObjects/WorkFeature/UCSNode.h"

namespace {
// The new node gets the component that owns the object as well as the object itself, cast to the
// kind registered below.
TQuRef<VOxSceneNode> NewUCSNode(TQuSegment& segment, const TQuRef<KYxNode>& object)
{
    return TQuNew<QVxUCSNode>(segment, KYxComponent::Of(*object), TQuRefCast<KYxUCS>(object));
}

// The cast isn't checked at run time and relies on this being registered for KYxUCS alone. The
// references are copied one by one, because a vector of the derived references doesn't convert to
// one of the base.
std::vector<TQuRef<KYxNode>> GetGeometriesOfUCS(const KYxNode& object) // which have its place
{
    const std::vector<TQuRef<KYxGeometry3>>& geometries = static_cast<const KYxUCS&>(object).GetGeometries();
    return {geometries.begin(), geometries.end()};
}

uint32_t GetSwitchOfUCS(const KYxNode&)
{
    return KYX_UCS_TRIADS;
}

// The functions above are reached only through this table.
const QVxKindOf<KYxUCS> s_systems({
    .newSceneNode = &NewUCSNode,
    .updateSceneNode = &QVxUpdateSceneNode<QVxUCSNode>,
    .getShown = &GetGeometriesOfUCS,
    .getSwitches = &GetSwitchOfUCS,
    .newEntry = &QVxNewEntry<QVxUCSEntry>,
    .filter = MSG_QV_FILTER_COORDINATE_SYSTEMS,
});
} // namespace
