// Dimensions, notes and symbols of parts.
#include "QvQeObjects/AnnotationEntry.h"
#include "QvQeObjects/Resources.h"
#include "QvVoObjects/3DAnnotationNode.h"
#include "QvVoObjects/ObjectKind.h"

namespace {
constexpr uint32_t kAnnotationsAreHidden = 0x2000; // the switch with which the user hides all of them

// Returns the folder as its base type, so that the function fits the newFolder member below.
TQuRef<QVxNodeFolderEntry> NewAnnotationFolder(TQuSegment& segment, const TQuRef<KYxComponent>& component)
{
    return TQuNew<QVx3daFolderEntry>(segment, component);
}

// The casts in these functions rely on the table being used for ZEx3DAnnotation alone. Whether one
// is shown is read from its drafting state, not from the node itself.
const QVxKindOf<ZEx3DAnnotation> s_annotations({
    .newSceneNode = &QVxNewSceneNode<QVx3DAnnotationNode, ZEx3DAnnotation>,
    .updateSceneNode = &QVxUpdateSceneNode<QVx3DAnnotationNode>,
    .getShown =
        [](const KYxNode& object) { return static_cast<const ZEx3DAnnotation&>(object).GetState()->GetShown(); },
    .getSwitches = [](const KYxNode&) { return kAnnotationsAreHidden; },
    .showsValues = true,
    .list = &QVxListFollowers<ZEx3DAnnotation>,
    .newFolder = &NewAnnotationFolder,
    .newEntry = &QVxNewEntry<QVx3daEntry>,
    .filter = MSG_QV_FILTER_NOTES,
});
// For objects that are listed but get no scene node from this table. The three types below share
// the entry class and differ only in the type whose followers are listed.
template <class Record>
const QVxObjectKind kRecord{.list = &QVxListFollowers<Record>, .newEntry = &QVxNewEntry<QVx3daRecordEntry>};
const QVxKindOf<ZEx3daDatumCollector> s_collectors(kRecord<ZEx3daDatumCollector>);
const QVxKindOf<ZEx3daDRF> s_frames(kRecord<ZEx3daDRF>);
const QVxKindOf<ZEx3daToleranceFeature> s_features(kRecord<ZEx3daToleranceFeature>);

// The reverse of the records above: a composite gets a scene node, but no list function and no
// entry of its own from this table.
const QVxKindOf<ZEx3DCompositeAnnotation> s_composites({
    .newSceneNode = &QVxNewSceneNode<QVx3daCompositeNode, ZEx3DCompositeAnnotation>,
});
} // namespace
