// The interfaces of components, and the geometry by which they want to be assembled.
#include "QvQeObjects/FolderEntry.h"
#include "QvQeObjects/InterfaceEntry.h"
#include "QvQeObjects/Resources.h"
#include "QvVoObjects/Assembly/CompInterfaceNode.h"
#include "QvVoObjects/ObjectKind.h"

namespace {
TQuRef<VOxSceneNode> NewGlyph(TQuSegment& segment, const TQuRef<KYxNode>& object)
{
    // The result of the cast is used without a test, so the object has to be a
    // KYxCompInterfaceConstraint.
    const auto interface = TQuRefCast<KYxCompInterfaceConstraint>(object);
    if (interface->IsComposite())
        return TQuNew<QVxCompositeCompInterfaceNode>(segment, interface);
    return TQuNew<QVxCompInterfaceNode>(segment, interface);
}

std::vector<TQuRef<KYxNode>> ListInterfaces(const KYxComponent& component)
{
    const auto interfaces = KYxCompInterfaceConstraint::GetAll(component);
    return {interfaces.begin(), interfaces.end()};
}

TQuRef<QVxNodeEntry> NewInterfaceEntry(TQuSegment& segment, const TQuRef<KYxNode>& object)
{
    // The type of the interface is the index into this table, so the makers have to stand in the
    // order of the type's values: 0 makes a mate entry, 8 a composite one. A further type needs
    // its maker at the matching place.
    static constexpr decltype(&NewInterfaceEntry) kMakers[]{
        &QVxNewEntry<QVxMateInterfaceDefEntry>,      &QVxNewEntry<QVxFlushInterfaceDefEntry>,
        &QVxNewEntry<QVxAngleInterfaceDefEntry>,     &QVxNewEntry<QVxTangentInterfaceDefEntry>,
        &QVxNewEntry<QVxInsertInterfaceDefEntry>,    &QVxNewEntry<QVxRotateInterfaceDefEntry>,
        &QVxNewEntry<QVxRtnTrnInterfaceDefEntry>,    &QVxNewEntry<QVxTranslateInterfaceDefEntry>,
        &QVxNewEntry<QVxCompositeInterfaceDefEntry>,
    };
    return kMakers[TQuRefCast<KYxCompInterfaceConstraint>(object)->GetConType()](segment, object);
}

// ListInterfaces serves both as the list and as the argument of the folder maker, so the two work
// from the same interfaces.
const QVxKindOf<KYxCompInterfaceConstraint> s_interfaces({
    .newSceneNode = &NewGlyph,
    .updateSceneNode = &QVxUpdateSceneNode<QVxCompInterfaceNode>,
    .followsModel = true,
    .list = &ListInterfaces,
    .newFolder = &QVxNewFolder<MSG_QV_INTERFACES_FOLDER, &ListInterfaces>,
    .newEntry = &NewInterfaceEntry,
});
// The geometry gets no glyph, list or entry of its own here, and isThere answers false whatever
// the object is.
const QVxKindOf<KYxInterfaceGeometry> s_interfaceGeometry({.isThere = [](const KYxNode&) { return false; }});
} // namespace
