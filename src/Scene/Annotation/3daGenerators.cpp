// Makes the selections of annotations that a program or a transcript names by their model objects.
#include "KU/SelectionGenerator.h"
#include "QvVoObjects/PathUtil.h"
#include "Scene/Annotation/3daCompositeSelection.h"
#include "Scene/Annotation/3daKinds.h"

namespace {
// Empty when the target holds anything but a KUxIDedObject. The makers below rely on that to
// answer null for a target they can't read.
TQuRef<TQuIDed> GetNamedObject(const KUxPathedObject& target)
{
    const auto object = DynamicCast<KUxIDedObject>(target.Object());
    return object ? object->ObjectRef() : nullptr;
}

// From the component, or already down to the node.
template <class Node> TQuRef<Node> Find3daScenePath(const TQuRef<TQuIDed>& object, VOxScenePath& path)
{
    const auto node = object ? VOxDataUtil::GetSceneTagMap().GetScene<Node>(object) : nullptr;
    // A target's path may already end in the node. Pushing it regardless would put it there twice,
    // and the path would no longer match that of a selection picked in the view.
    if (node && path.Top() != TQuRef<VOxSceneNode>(node))
        path.Push(node);
    // When this is null the path has been left as it came, so callers test the node before they
    // use either.
    return node;
}

// An annotation of another kind isn't selected under the code.
template <KUx::ObjectTypeEnum code> JAxSelection* GenerateFromTarget(KUxPathedObject target)
{
    const auto annotation = TQuRefCast<ZEx3DAnnotation>(GetNamedObject(target));
    const QVx3daKind* kind = annotation ? QVx3daKind::Find(annotation->GetAnnotationType()) : nullptr;
    VOxScenePath path = VOxScenePath::ConvertFrom(target.Path());
    // A linear dimension has the code 0x5021200 in the table. Named under 0x5021600 it gets no
    // node here, and so no selection.
    const auto node = kind && kind->code == code ? Find3daScenePath<QVx3DAnnotationNode>(annotation, path) : nullptr;
    // A node is looked for only once a kind was found, so testing the node also covers the kind.
    return node ? kind->generate(node.get(), path) : nullptr;
}

// Doesn't ask the table of kinds: whatever calls itself a dimension gets the general
// QVx3daDimSelection, not the class of its kind.
JAxSelection* Generate3daDimSelectionFromTarget(KUxPathedObject target)
{
    const auto annotation = TQuRefCast<ZEx3DAnnotation>(GetNamedObject(target));
    VOxScenePath path = VOxScenePath::ConvertFrom(target.Path());
    const auto node =
        annotation && annotation->IsDimension() ? Find3daScenePath<QVx3DAnnotationNode>(annotation, path) : nullptr;
    return node ? new QVx3daDimSelection(node.get(), path, PkGePoint3d::kOrigin) : nullptr;
}

// The object isn't cast to a class of composites. The search for a QVx3daCompositeNode that
// belongs to it decides.
JAxSelection* GenerateCompositeFromTarget(KUxPathedObject target)
{
    VOxScenePath path = VOxScenePath::ConvertFrom(target.Path());
    const auto node = Find3daScenePath<QVx3daCompositeNode>(GetNamedObject(target), path);
    return node ? new QVx3daCompositeSelection(node.get(), path, PkGePoint3d::kOrigin) : nullptr;
}

// In parts and in assemblies.
struct Generators
{
    Generators(KUx::ObjectTypeEnum code, KUxSelectionGenerator::Maker maker)
        : part(QOxDocument::PartDocument, code, maker), assembly(QOxDocument::AssemblyDocument, code, maker)
    {
    }

    KUxSelectionGenerator part, assembly;
};

// The code is given once and serves both as the key of the entry and as the code that the maker
// checks, so the two can't drift apart.
template <KUx::ObjectTypeEnum code> struct KindGenerators : Generators
{
    KindGenerators() : Generators(code, &GenerateFromTarget<code>) {}
};

// Each code becomes a direct base class, so a code may be listed only once. Hole notes and thread
// notes share 0x5022E00, which therefore stands here a single time.
template <KUx::ObjectTypeEnum... codes> struct AllKinds : KindGenerators<codes>...
{
};

// Those of Scene/Annotation/3daKinds.cpp.
const AllKinds<0x5021200, 0x5021600, 0x5021800, 0x5021700, 0x5022E00, 0x5021B00, 0x5022B00, 0x5023800, 0x502F200,
               0x5021F00, 0x502B100, 0x5030200>
    s_kinds;
const Generators s_dimensions(0x5020E00, Generate3daDimSelectionFromTarget);
const Generators s_composites(QVx3daCompositeSelection::kObjectType, GenerateCompositeFromTarget);
// The maker keeps 0x502B100 because it compares with the code in the table. Made for 0x5032200 it
// would match no row and yield nothing.
const Generators s_notes(0x5032200, &GenerateFromTarget<0x502B100>); // their other code
} // namespace
