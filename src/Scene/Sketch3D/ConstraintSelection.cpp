/*
 * Lets dimensions and bends of space sketches be selected, named by a target outside the scene and
 * found again from it. OnTarget turns a selection into a path and a coded object, and
 * GenerateFromTarget goes the other way through the constraint, its sketch, the scene node and the
 * dimension attribute. Bends have a class of their own because their arc decides whether they can
 * be deleted. The cached variant reads the same data from a stored render item and keeps the cache
 * path beside the real one.
 */
#include "Scene/Sketch3D/ConstraintSelection.h"

#include "KU/Document.h"
#include "KU/SelectionGenerator.h"
#include "QvSrv/Sketch/SketchUtil.h"
#include "QvVoObjects/Sketch3d/Sketch3dNode.h"
#include "Scene/Sketch3D/Resources.h"
#include "VOData/DataUtil.h"
#include "ZOSrv/DocUtil.h"
#include "tqu/Database.h"

#include <algorithm>

constinit const VOxSelectionRecord J4xConstraintSelection::kRecord{
    .type = 409, .name = MSG_SKETCH3D_DIMENSION, .word = L"3D sketch dimension", .rank = Curve};
constinit const VOxSelectionRecord J4xBendConstraintSelection::kRecord{
    .type = 407, .name = MSG_SKETCH3D_BEND, .word = L"3D sketch bend", .rank = Curve};
// Differs from the record of the plain dimension in the type number alone.
constinit const VOxSelectionRecord J4xCacheConstraintSelection::kRecord{
    .type = 667, .name = MSG_SKETCH3D_DIMENSION, .word = L"3D sketch dimension", .rank = Curve};

namespace {
// The codes by which constraints are named outside the model.
const struct
{
    const TQuMetaType* type;
    KUx::ObjectTypeEnum code;
} kCodes[] = {
    {KYxDistanceDimension3::_GetMeta(), 0x5014C00},     {KYxAngleDimension3::_GetMeta(), 0x5014D00},
    {KYxRadiusDimension3::_GetMeta(), 0x5014E00},       {KYxBendConstraint::_GetMeta(), 0x5014F00},
    {KYxSplineLengthDimension3::_GetMeta(), 0x501DF00}, {KYxConstraint3::_GetMeta(), 0x502DD00},
};

// Takes the first row whose type fits, so KYxConstraint3 has to stay last: placed earlier it would
// hide the rows after it. As it fits every constraint, the search always finds a row and the
// result can be dereferenced unchecked.
KUx::ObjectTypeEnum CodeOf(const KYxConstraint3& constraint)
{
    return std::ranges::find_if(kCodes, [&](const auto& each) { return tqu::IsKindOf(&constraint, each.type); })->code;
}

constexpr auto kGenerate = J4xConstraintSelection::GenerateFromTarget;
// Has one row for each code in kCodes. A code added there needs a row here too, or
// GenerateFromTarget isn't listed for the targets that OnTarget makes with it.
const KUxSelectionGenerator s_generators[] = {
    {QOxDocument::PartDocument, 0x5014C00, kGenerate}, {QOxDocument::PartDocument, 0x5014D00, kGenerate},
    {QOxDocument::PartDocument, 0x5014E00, kGenerate}, {QOxDocument::PartDocument, 0x5014F00, kGenerate},
    {QOxDocument::PartDocument, 0x501DF00, kGenerate}, {QOxDocument::PartDocument, 0x502DD00, kGenerate},
};
} // namespace

// The constraint is the node that carries the attribute. It stays null without an attribute or
// when the node is of another type, and the methods below allow for that.
J4xConstraintSelection::J4xConstraintSelection(const TQuRef<KYxSketch3d>& sketch,
                                               const TQuRef<QVxFeatureDimensionStateAttr>& attribute,
                                               const SmartPtr<QVxFeatureDimensionModelProxy>& proxy,
                                               const VOxScenePath& path, const PkGePoint3d& point)
    : QVxFeatureDimensionSelection(attribute, proxy, path, point), m_sketch(sketch),
      m_constraint(attribute ? TQuRefCast<KYxConstraint3>(attribute->GetNode()) : nullptr)
{
}

// Each lookup passes null on to the next, and one check after them catches a failure at any step.
// The caller gets a new object. There is no pick here, so the origin stands in for the picked
// point.
JAxSelection* J4xConstraintSelection::GenerateFromTarget(KUxPathedObject target)
{
    const auto object = DynamicCast<KUxIDedObject>(target.Object());
    const auto constraint = object ? TQuRefCast<KYxConstraint3>(object->ObjectRef()) : nullptr;
    const TQuRef<KYxSketch3d> sketch = constraint ? constraint->GetSketch3d() : nullptr;
    const auto node = VOxDataUtil::GetSceneTagMap().GetScene<J4xSketch3dNode>(sketch);
    const auto attribute = constraint ? TQu::FindAttribute<QVxFeatureDimensionStateAttr>(*constraint) : nullptr;
    if (!sketch || !node || !attribute)
        return nullptr;
    VOxScenePath path = VOxScenePath::ConvertFrom(target.Path());
    // The target's path may or may not include the sketch node already. It must end with it
    // exactly once, since GetDlItem reads the sketch node from the top.
    if (path.Top() != node)
        path.Push(node);
    const auto proxy = MakeCounted<QVxFeatureDimensionModelProxy>(attribute);
    if (TQuRefCast<KYxBendConstraint>(constraint))
        return new J4xBendConstraintSelection(sketch, attribute, proxy, path, PkGePoint3d::kOrigin);
    return new J4xConstraintSelection(sketch, attribute, proxy, path, PkGePoint3d::kOrigin);
}

// Gives an empty target without a constraint. Otherwise the code follows from the type: an angle
// dimension goes out as 0x5014D00, a constraint of no listed special type as 0x502DD00.
KUxPathedObject J4xConstraintSelection::OnTarget() const
{
    const TQuRef<KYxConstraint3> constraint = GetConstraint();
    if (!constraint)
        return {};
    KUxPath path(TQu::DatabaseOf(constraint));
    GetPath().ConvertTo(path);
    return {path, MakeCounted<KUxIDedObject>(constraint, CodeOf(*constraint))};
}

TQuRef<VOxDisplayListItem> J4xConstraintSelection::GetDlItem() const
{
    const auto node = TQuRefCast<J4xSketch3dNode>(GetPath().Top());
    return node ? node->LookUp(GetConstraint()) : nullptr;
}

// Of the constraints, just these four kinds of dimension can be deleted here, and only in the
// active sketch. A null constraint fits none of the casts, so the last line doesn't dereference
// it.
bool J4xConstraintSelection::CanDelete() const
{
    const TQuRef<KYxConstraint3> constraint = GetConstraint();
    const bool isDimension =
        TQuRefCast<KYxDistanceDimension3>(constraint) || TQuRefCast<KYxAngleDimension3>(constraint) ||
        TQuRefCast<KYxRadiusDimension3>(constraint) || TQuRefCast<KYxSplineLengthDimension3>(constraint);
    return isDimension && !QVxSketchUtil::SketchIsNotActive(constraint->GetSketch3d());
}

// A bend goes by its arc: without one, or with one that is kept or barred from deletion by the
// user, the answer is no.
bool J4xBendConstraintSelection::CanDelete() const
{
    const TQuRef<KYxBendConstraint> bend = GetBendConstraint();
    const TQuRef<KYxCircle3> arc = bend ? bend->GetArc() : nullptr;
    return arc && !QVxSketchUtil::SketchIsNotActive(arc->GetSketch3d()) && !arc->IsNonUserDeletable() &&
           !arc->IsGeomFlagOn(KYxGeometry3::Kept);
}

namespace {
TQuRef<KYxSketch3d> SketchOf(const VOxCachedRenderItem& item)
{
    const auto node = TQuRefCast<J4xSketch3dNode>(item.GetSource());
    return node ? node->GetSketch() : nullptr;
}

TQuRef<QVxFeatureDimensionStateAttr> AttributeOf(const VOxCachedRenderItem& item)
{
    const auto proxy = item.FindModelProxy<QVxFeatureDimensionModelProxy>();
    return proxy ? proxy->GetFeatureDimensionAttr() : nullptr;
}
} // namespace

// Everything for the base is taken from the render item. The base gets the real path, while the
// cache path goes to QVxCachedSelInterface, so GetPath and GetSelectedPath give different paths.
J4xCacheConstraintSelection::J4xCacheConstraintSelection(const VOxCachedRenderItem& item,
                                                         const SmartPtr<QIxCacheSelectionContext>& context,
                                                         const VOxScenePath& cachePath)
    : J4xConstraintSelection(SketchOf(item), AttributeOf(item), item.FindModelProxy<QVxFeatureDimensionModelProxy>(),
                             QVxCachedGraphicsUtil::CachePathToRealPath(cachePath), item.IntersectPt()),
      QVxCachedSelInterface(item, context, cachePath)
{
}

ZOxSceneDoc* J4xCacheConstraintSelection::GetDocument() const
{
    return GetSketch3d() ? KAxDocUtil::DocumentOf(GetSketch3d()) : nullptr;
}

// The picked point doesn't count: two picks on one dimension under the same cache path are equal.
// HashKey is constant, so equal selections can't differ in it.
bool J4xCacheConstraintSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    const auto cached = DynamicCast<J4xCacheConstraintSelection>(other);
    return cached && cached->GetSelectedPath() == GetSelectedPath() && cached->GetConstraint() == GetConstraint();
}
