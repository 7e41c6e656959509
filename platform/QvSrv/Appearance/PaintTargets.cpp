/*
 * Translates between what is selected in a view and what can be painted, in both directions, and
 * tells whether paint would be hidden. QVxFindPlace yields the path from the document to the
 * picked component: if it isn't empty, the target is that component or a body in it, otherwise
 * something that the part itself models. QVxSelectPainted goes back from stored paint to
 * selections. The QVxCoversPaint functions descend from assemblies through parts and bodies to
 * faces, and one face that isn't covered makes the whole answer false.
 */
#include "QvSrv/Appearance/PaintTargets.h"

#include "QvSrv/Mesh/MeshSelection.h"
#include "QvSrv/Selection/Assembly/DocSelection.h"
#include "QvSrv/Selection/Assembly/OccurrenceSelection.h"
#include "QvSrv/Selection/ModelPath.h"
#include "QvSrv/Selection/Part/BodySelection.h"
#include "QvSrv/Selection/Part/ClientFeatureSelection.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvSrv/Selection/Part/FeatureSelection.h"
#include "QvSrv/Selection/Part/PartSelection.h"
#include "QvVoObjects/ComponentNode.h"
#include "QvVoObjects/ObjectKind.h"
#include "QvVoObjects/Part/ClientGraphicsNode.h"
#include "QvVoObjects/PathUtil.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Part/DisplayMesh.h"
#include "ky/Part/Part.h"

#include <algorithm>

namespace {

// Null when the selection has to do with no body, or when its body node is missing.
TQuRef<KYxBody> GetSelectedBody(const SmartPtr<VOxSelection>& selection)
{
    if (const auto body = DynamicCast<QIxBodySelection>(selection))
        return body->BodyNode() ? body->BodyNode()->GetBody() : nullptr;
    const auto ofBody = DynamicCast<QIxBodyNodeSelection>(selection); // its edge, for instance
    return ofBody && ofBody->GetBodyNode() ? ofBody->GetBodyNode()->GetBody() : nullptr;
}

// What the document itself models.
std::vector<KYxPaintTarget> TargetsInPart(const SmartPtr<VOxSelection>& selection)
{
    // Goes from the narrowest to the widest: face, body, features, and the whole part last. The
    // first match decides, so moving a test changes what a click paints.
    if (const auto face = DynamicCast<QIxFaceSelectionBase>(selection))
        return {KYxPaintTarget::Of(face->Face())};
    if (const TQuRef<KYxBody> body = GetSelectedBody(selection))
        return {KYxPaintTarget::Of(*body)};

    std::vector<TQuRef<KYxFeature>> features;
    if (const auto feature = DynamicCast<QIxFeatureSelection>(selection))
        features = {feature->Feature()};
    else if (const auto mesh = DynamicCast<QVxMeshFeatureSelection>(selection))
        features = {mesh->GetFeature()};
    else if (const auto collector = DynamicCast<QIxBrowserCollectorSelection>(selection))
        features = collector->GetCollector() ? collector->GetCollector()->GetFeatures() : features;
    else if (const auto client = DynamicCast<QIxClientFeatureSelection>(selection))
        features = client->GetClientFeature() ? client->GetClientFeature()->GetFeatures() : features;
    else if (selection->IsA<QIxPartSelection, QVxDocSelection>())
        return {KYxPaintTarget()};

    // May stay empty, for instance when a collector selection has lost its collector. Null
    // features are passed over.
    std::vector<KYxPaintTarget> targets;
    for (const TQuRef<KYxFeature>& feature : features)
        if (feature)
            targets.push_back(KYxPaintTarget::Of(*feature));
    if (const auto client = DynamicCast<QIxClientFeatureSelection>(selection);
        client && client->GetClientFeature() && QVxClientGraphicsNode::ExistFor(*client->GetClientFeature()))
        targets.push_back(KYxPaintTarget::Of(*client->GetClientFeature())); // what it draws besides
    return targets;
}

} // namespace

bool QVxFindPlace(ZOxSceneDoc& document, const SmartPtr<ZOxSelection>& selection, KYxOccurrencePath& place)
{
    const SmartPtr<VOxSelection> picked = VOxToSceneSelection(selection);
    if (!picked)
        return false;
    // Both paths start at the document that the view shows: one leads to what is picked, the other
    // to the document being edited. What the first has beyond the second is the place.
    KYxOccurrencePath whole, edited;
    QVxPathUtil::PathToPath(picked->GetPath(), whole);
    // When the document is shown in its own window, the second path stays empty and the test below
    // lets everything through.
    if (const ZOxSceneDoc* shownIn = KAxDocUtil::GetEditingDocument(&document); shownIn && shownIn != &document)
        QVxPathUtil::PathToPath(shownIn->GetEditContext()->GetScenePath(), edited);
    // The lengths are compared first, as std::equal would otherwise read past the end of the
    // shorter path. If 4/7 is picked while 4 is edited, 7 remains; while 5 is edited, the pick
    // lies elsewhere.
    if (whole.GetCount() < edited.GetCount() || !std::equal(edited.begin(), edited.end(), whole.begin()))
        return false;
    // Equal paths leave an empty place, which means the document itself. On failure the caller's
    // place isn't touched.
    place = KYxOccurrencePath({whole.begin() + std::ptrdiff_t(edited.GetCount()), whole.end()});
    return true;
}

std::vector<KYxPaintTarget> QVxFindPaintTargets(ZOxSceneDoc& document, const ZOxSelectionSet::List& selections)
{
    const bool isPart = bool(TQuRefCast<KYxPart>(KYxComponent::Of(document.GetTQuDb())));
    std::vector<KYxPaintTarget> all;
    for (const SmartPtr<ZOxSelection>& selection : selections) {
        KYxOccurrencePath place;
        if (!QVxFindPlace(document, selection, place))
            continue;
        const SmartPtr<VOxSelection> picked = VOxToSceneSelection(selection);
        std::vector<KYxPaintTarget> targets;
        // With a place, anything picked on a body stands for that body, even a face; without a
        // body the component is the target. With no place, an assembly yields nothing.
        if (!place.IsEmpty())
            targets = {KYxPaintTarget::Of(place, GetSelectedBody(picked))};
        else if (isPart)
            targets = TargetsInPart(picked);
        for (const KYxPaintTarget& target : targets)
            if (!std::ranges::count(all, target))
                all.push_back(target);
    }
    return all;
}

std::vector<TQuRef<KYxBody>> QVxFindBodiesLikePart(const KYxPart& part)
{
    std::vector<TQuRef<KYxBody>> bodies = part.GetBodies();
    std::erase_if(bodies, [&](const TQuRef<KYxBody>& body) {
        return !KYxAppearances::Get(*TQu::DatabaseOf(&part), KYxPaintTarget::Of(*body)).IsEmpty();
    });
    return bodies;
}

std::vector<KYxPaintTarget> QVxFindPaintedIn(const TQuDatabase& assembly, const KYxPaintTarget& component)
{
    std::vector<KYxPaintTarget> painted = KYxAppearances::GetPainted(assembly);
    const std::vector<uint32_t>& place = component.place;
    // Keeps what begins with the same instances. For place 4 that is 4 itself, a node in 4, and
    // 4/7, but not 5. The node of the component isn't compared, and an empty place keeps
    // everything.
    std::erase_if(painted, [&](const KYxPaintTarget& target) {
        return target.place.size() < place.size() || !std::equal(place.begin(), place.end(), target.place.begin());
    });
    return painted;
}

bool QVxCoversPaint(const KYxBody& body, const KYxOccurrencePath& place)
{
    const std::vector<VYxFACE> faces = vyx::get_all_faces(body.GetGeometry());
    // A body without faces isn't covered, though all_of alone would say so.
    return !faces.empty() && std::ranges::all_of(faces, [&](const VYxFACE& face) {
        // Depends on the order of the enumerators: everything up to Feature counts as hiding what
        // the body gets. A new source has to be put on the right side of it.
        return KYxShownAppearance::Of(body, face, place).source <= KYxShownAppearance::Feature;
    });
}

namespace {
bool CoversPaint(const KYxPart& part, const KYxOccurrencePath& place)
{
    // Spares going through the faces when the document of the part has no paint.
    if (!KYxAppearances::HasPainted(*TQu::DatabaseOf(&part)))
        return false;
    std::vector<TQuRef<KYxBody>> bodies = part.GetBodies();
    // Bodies without geometry have no faces and would count as not covered, so one of them would
    // spoil the answer for the part.
    std::erase_if(bodies, [](const TQuRef<KYxBody>& body) { return !body->GetGeometry(); });
    return !bodies.empty() &&
           std::ranges::all_of(bodies, [&](const TQuRef<KYxBody>& body) { return QVxCoversPaint(*body, place); });
}
} // namespace

bool QVxCoversPaint(const KYxOccurrencePath& place)
{
    // The place must not be empty, since its last instance is used below. The check in QVxPaintReq
    // ensures that, and the recursion only makes the path longer.
    const TQuRef<KYxComponent> component = KYxOccurrenceUtil::GetComponent(place);
    if (const auto part = TQuRefCast<KYxPart>(component))
        return CoversPaint(*part, place);
    if (const auto assembly = TQuRefCast<KYxAssembly>(component)) {
        const std::vector<TQuRef<KYxComponentInstance>> instances = assembly->GetInstances();
        // Each instance is judged by its own path, because the same component may be painted
        // differently in two places. An assembly without instances isn't covered.
        return !instances.empty() && std::ranges::all_of(instances, [&](const TQuRef<KYxComponentInstance>& instance) {
            KYxOccurrencePath below = place;
            below.Push(instance);
            return QVxCoversPaint(below);
        });
    }
    const KYxDisplayMesh* mesh = place.Last()->GetDisplayMesh().get(); // of a lightweight assembly
    // Stands in when there is neither a part nor an assembly to descend into. No mesh, an empty
    // one, or a single face with its body member set gives false.
    return mesh && !mesh->faces.empty() && std::ranges::none_of(mesh->faces, &KYxDisplayMesh::Face::body);
}

// --- All of them -----------------------------------------------------------------------------------------------------

namespace {
using PaintedSelections = std::vector<SmartPtr<ZOxSelection>>;

void AddPaintedNode(PaintedSelections& painted, const TQuRef<KYxNode>& node, const VOxScenePath& component)
{
    // Kinds that have no select function, or whose function returns null, are left out without an
    // error.
    const auto select = QVxObjectKinds::Get(*node, &QVxObjectKind::select);
    if (const SmartPtr<ZOxSelection> selection = select ? select(node, component) : nullptr)
        painted.push_back(selection);
}

PaintedSelections SelectPaintedOfPart(const KYxPart& part, const VOxScenePath& path)
{
    const TQuDatabase& database = *TQu::DatabaseOf(&part);
    const auto isPainted = [&](const KYxPaintTarget& target) {
        return !KYxAppearances::Get(database, target).IsEmpty();
    };
    PaintedSelections painted;
    for (const TQuRef<KYxBody>& body : part.GetBodies())
        for (const VYxFACE& face : vyx::get_all_faces(body->GetGeometry())) {
            // A fresh copy for each face, since PushNodeOf extends the path that it is given.
            VOxScenePath toBody = path;
            if (!isPainted(KYxPaintTarget::Of(face)))
                continue;
            if (const TQuRef<QIxBodyNode> node = QVxPathUtil::PushNodeOf<QIxBodyNode>(body, toBody))
                painted.push_back(MakeCounted<QIxFaceSelection>(node, face, toBody, PkGePoint3d()));
        }
    for (const TQuRef<KYxFeature>& feature : part.GetAllFeatures())
        if (isPainted(KYxPaintTarget::Of(*feature)))
            AddPaintedNode(painted, feature, path);
    for (const TQuRef<KYxBody>& body : part.GetBodies())
        if (isPainted(KYxPaintTarget::Of(*body)))
            AddPaintedNode(painted, body, path);
    // The default target is the part as a whole; it comes last, after faces, features and bodies.
    if (isPainted({}))
        painted.push_back(MakeCounted<QIxPartSelection>(path, PkGePoint3d()));
    return painted;
}

PaintedSelections SelectPaintedOfAssembly(const TQuRef<KYxComponent>& assembly, const VOxScenePath& path)
{
    PaintedSelections painted;
    const TQuDatabase& database = *TQu::DatabaseOf(assembly);
    for (const KYxPaintTarget& target : KYxAppearances::GetPainted(database)) {
        if (KYxAppearances::Get(database, target).IsEmpty())
            continue; // another component has its numbers now
        const KYxOccurrencePath place = KYxOccurrenceUtil::GetPath(assembly, YAZxPassiveOccPath(target.place));
        VOxScenePath below, whole = path;
        if (place.IsEmpty() || !QVxPathUtil::PathToPath(place, below, false))
            continue; // it has been deleted
        // Starts at 1 because the first entry of the lower path is the assembly itself, which the
        // given path covers already.
        for (size_t i = 1; i < below.GetCount(); ++i)
            whole.Push(below[i]);
        if (!target.node) {
            // The selection of a component wants the path one entry shorter than that of a node
            // inside it.
            whole.Pop();
            painted.push_back(MakeCounted<WOxOccurrenceSelection>(whole, PkGePoint3d()));
        } else if (const TQuRef<KYxNode> node =
                       KYxOccurrenceUtil::GetComponent(place)->GetFragment()->GetNode(target.node))
            AddPaintedNode(painted, node, whole);
    }
    return painted;
}
} // namespace

std::vector<SmartPtr<ZOxSelection>> QVxSelectPainted(ZOxSceneDoc& document)
{
    const TQuRef<KYxComponent> component = KYxComponent::Of(document.GetTQuDb());
    if (!component || !KYxAppearances::HasPainted(document.GetTQuDb()))
        return {};
    const VOxScenePath path = QVxGetPathToModel(document);
    const auto part = TQuRefCast<KYxPart>(component);
    // A part asks each of its faces, features and bodies for paint, while an assembly goes through
    // the list of what is stored.
    return part ? SelectPaintedOfPart(*part, path) : SelectPaintedOfAssembly(component, path);
}
