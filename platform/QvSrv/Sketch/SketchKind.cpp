// Sketches in the plane, and the blocks that they insert.
#include "JAx/Message.h"
#include "QvQeObjects/Resources.h"
#include "QvQeObjects/SketchEntry.h"
#include "QvSrv/Selection/Assembly/AssemblyFeatureSelection.h"
#include "QvSrv/Selection/Sketch/SketchSelection.h"
#include "QvVoObjects/ObjectKind.h"
#include "QvVoObjects/PathUtil.h"
#include "QvVoObjects/Sketch/RigidSetInstanceNode.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Text/Picture.h"
#include "ky/Text/String.h"

namespace {
// Lists the geometry of the sketch, then its constraints, each followed by what hangs on it: the
// parameter of a dimension, the string of a text or the picture of a frame. A sketch with one line
// and one dimension gives three entries: the line, the constraint and its parameter.
std::vector<TQuRef<KYxNode>> GetContentOfSketch(const KYxNode& object)
{
    const auto& sketch = static_cast<const KYxPlanarSketch&>(object);
    const std::vector<TQuRef<KYxGeometry2>> geometries = sketch.GetGeometries();
    std::vector<TQuRef<KYxNode>> content(geometries.begin(), geometries.end());
    for (const TQuRef<KYxConstraint2>& constraint : sketch.GetConstraints()) {
        content.push_back(constraint);
        if (const auto dimension = TQuRefCast<KYxDimensionConstraint2>(constraint))
            content.push_back(dimension->GetParameter());
        else if (const auto text = TQuRefCast<KYxTextPointConstraint>(constraint))
            content.push_back(text->GetString());
        else if (const auto frame = TQuRefCast<KYxPictureFrameConstraint>(constraint))
            content.push_back(frame->GetPicture());
    }
    return content;
}

uint32_t GetSwitchOfSketch(const KYxNode& object)
{
    // An edited sketch gives 0 instead of the switch for plane sketches, so the answer changes
    // when editing starts or ends.
    return object.HasState(KYxPlanarSketch::Edited) ? 0 : uint32_t(KYX_SKETCHES);
}

SmartPtr<ZOxSelection> SelectSketch(const TQuRef<KYxNode>& object, VOxScenePath path)
{
    const auto shown = QVxPathUtil::PushNodeOf<WUxSketchNode>(object, path);
    if (!shown)
        return nullptr;
    // The component that holds the sketch decides: in an assembly the sketch is selected as a
    // feature of that assembly, elsewhere as an ordinary sketch.
    if (TQuRefCast<KYxAssembly>(KYxComponent::Of(*object)))
        return MakeCounted<QVxAssemblyFeatureSketchSelection>(shown->GetSketch(), path, PkGePoint3d());
    return MakeCounted<WUxSketchObjectSelection>(shown->GetSketch(), path, PkGePoint3d());
}

TQuRef<VOxSceneNode> GetNodeOfBlock(TQuSegment&, const TQuRef<KYxNode>& object)
{
    return WUxRigidSetInstanceNode::GetNodeOfBlock(TQuRefCast<KYxSketchRigidSetDef>(object));
}

// The module that knows this selection makes it for whoever names the object.
SmartPtr<ZOxSelection> SelectBlock(const TQuRef<KYxNode>& object, VOxScenePath component)
{
    constexpr KUx::ObjectTypeEnum kDefinition = 0x501D600;
    // The path begins in the block's own database and is filled from the component before Generate
    // reads it. If what Generate makes is no ZOxSelection, the cast gives null.
    KUxPath path(TQu::DatabaseOf(object));
    component.ConvertTo(path);
    return DynamicCast<ZOxSelection>(JAxSelection::Generate({path, MakeCounted<KUxIDedObject>(object, kDefinition)}));
}

// GetContentOfSketch casts without a check, so it may be registered for plane sketches only, as
// here.
const QVxKindOf<KYxPlanarSketch> s_sketches({
    .newSceneNode = &QVxNewSceneNode<WUxSketchNode, KYxPlanarSketch>,
    .updateSceneNode = &QVxUpdateSceneNode<WUxSketchNode>,
    .getShown = &GetContentOfSketch,
    .getSwitches = &GetSwitchOfSketch,
    .showsValues = true,
    .newEntry = &QVxNewEntry<WUxSketchEntry>,
    .select = &SelectSketch,
});
// The label is loaded whenever it is asked for, not while this static table is built.
const QVxKindOf<KYxSketchRigidSetDefsFolder> s_blockFolders({
    .newEntry = &QVxNewEntry<QVxSketchRigidSetDefsFolderEntry>,
    .getLabel = [](const KYxNode&) { return JAxUtil::LoadJAxMessage(MSG_QV_BLOCKS_FOLDER); },
});
const QVxKindOf<KYxSketchRigidSetDef> s_blocks({
    .newSceneNode = &GetNodeOfBlock,
    .isShownByOthers = true,
    .newEntry = &QVxNewEntry<QVxSketchRigidSetDefEntry>,
    .select = &SelectBlock,
});
} // namespace
