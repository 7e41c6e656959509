/*
 * Lets a picked glyph of a planar or spatial sketch act as its constraint or as the bar around it.
 * The constructor tells the two apart by the id of the display list item, and the name, the target
 * and the deletion follow that choice. WithGlyph finds the concrete kind of proxy and hands it to
 * generic lambdas, which reach the overloads for Plane or Space. Delete changes nothing itself but
 * hands out a request, and OnDraw shows what the constraint binds before it highlights the glyphs.
 */
#include "Scene/Feature/GeoConstraintSelection.h"

#include "KU/Document.h"
#include "QvSrv/Constraint/ConstraintReqs.h"
#include "QvSrv/Constraint/Util.h"
#include "QvSrv/Sketch/SketchUtil.h"
#include "QvVoObjects/Sketch/ConstraintMarkers.h"
#include "QvVoObjects/Sketch/RigidSetInstanceNode.h"
#include "Scene/Feature/Resources.h"
#include "VOData/DataUtil.h"
#include "VOData/GraphicsContext.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Sketch/DerivedCurves2.h"
#include "ky/Sketch/SketchPattern.h"
#include "ky/Sketch3d/Sketch3d.h"

#include <algorithm>

constinit const VOxSelectionRecord QVxGeoConstraintSelection::kRecord{
    .type = 576, .name = MSG_CONSTRAINT, .word = L"constraint", .rank = Point};

// --- What either kind of sketch does with its glyphs -----------------------------------------------------------------

namespace {
using Plane = QVxGeoConstraintModelProxy;
using Space = QVxGeoConstraint3ModelProxy;

// Calls with the proxy as what it is. A proxy of another kind gives nothing.
template <class Call> auto WithGlyph(const SmartPtr<VOxDLModelProxy>& proxy, const Call& call)
{
    // The call has to return the same type for both kinds. For another proxy the answer is that
    // type's empty value: false, an empty string or a null pointer.
    if (const auto* plane = dynamic_cast<const Plane*>(proxy.get()))
        return call(*plane);
    if (const auto* space = dynamic_cast<const Space*>(proxy.get()))
        return call(*space);
    return decltype(call(std::declval<const Plane&>()))();
}

TQuRef<KYxNode> CurveOf(const Plane& glyph)
{
    // Answering the common base type lets IsFree treat curves of both sketch kinds alike. A
    // geometry that is no curve gives null.
    return TQuRefCast<KYxCurve2>(glyph.GetGeometry());
}

TQuRef<KYxNode> CurveOf(const Space& glyph)
{
    return TQuRefCast<KYxCurve3>(glyph.GetGeometry());
}

// Nothing that was made for another object can be deleted.
template <class Glyph> bool IsFree(const Glyph& glyph)
{
    // A null node counts as free, so a reference that leads nowhere does not block deletion.
    const auto isFree = [](const TQuRef<KYxNode>& node) { return !node || !node->HasState(KYxConstraint2::OfObject); };
    if (glyph.GetConstraint())
        return isFree(glyph.GetConstraint());
    // Without a constraint, a geometry that is no curve is free. A curve is free if none of its
    // reference geometries was made for an object, which also holds when it has none.
    return !CurveOf(glyph) || std::ranges::all_of(qvsrv::QVxUtil::GetReferenceGeometries(*glyph.GetGeometry()), isFree);
}

// A coincident constraint is taken from the curve that it holds a point on.
TQuRef<KYxGeometry2> FindBound(const Plane& glyph)
{
    if (!TQuRefCast<KYxCoincident2>(glyph.GetConstraint()))
        return glyph.GetGeometry();
    const std::vector<TQuRef<KYxGeometry2>>& bound = glyph.GetConstraint()->GetGeometries();
    // Of two geometries the first is taken if it is a curve, otherwise the second without a test:
    // {point, curve} gives the curve. With three the glyph's own geometry decides, and other
    // counts give null.
    if (bound.size() == 2)
        return TQuRefCast<KYxCurve2>(bound[0]) ? bound[0] : bound[1];
    return bound.size() == 3 ? glyph.GetGeometry() : nullptr;
}

SmartPtr<ZOxChangeRequest> MakeDelete(const Plane& glyph)
{
    // The order matters: a constraint goes before the geometry, and a geometry that comes from cut
    // edges has its link broken before the general request is considered.
    if (glyph.GetConstraint())
        return MakeCounted<QVxDeleteConstraintRequest>(glyph.GetSketch(), glyph.GetConstraint(), FindBound(glyph));
    if (!glyph.GetGeometry())
        return nullptr;
    if (const auto cut = KYxFragment::GetImmediateKindOfPredecessor<KYxProjectCutEdges>(*glyph.GetGeometry()))
        return MakeCounted<QVxBreakLinkRequest>(cut->GetGeometries(), std::vector{cut});
    return MakeCounted<QVxNormalLoopReqEx>(glyph.GetGeometry());
}

template <class Marker, class Glyph> SmartPtr<ZOxChangeRequest> MakeClose(const Glyph& glyph, const VOxDisplayList& bar)
{
    std::vector<TQuRef<KYxNode>> objects;
    // A bar at a geometry can be closed only if that geometry has the marker. Otherwise the
    // constraints of the bar are collected without such a test, and items with other proxies or
    // without a constraint are passed over.
    if (glyph.GetGeometry()) {
        if (!TQu::FindAttribute<Marker>(*glyph.GetGeometry()))
            return nullptr;
        objects.push_back(glyph.GetGeometry());
    } else
        for (const TQuRef<VOxDisplayListItem>& item : bar)
            if (const auto other = DynamicCast<Glyph>(item->GetModelProxy()); other && other->GetConstraint())
                objects.push_back(other->GetConstraint());
    return MakeCounted<QVxCloseConstraintBarReq>(objects, glyph.GetSketch());
}

SmartPtr<ZOxChangeRequest> MakeClose(const Plane& glyph, const VOxDisplayList& bar)
{
    // The explicit marker type selects the template. Without it this overload would call itself.
    return MakeClose<QVxGeoConstraintStateAttr>(glyph, bar);
}

// Pattern dimensions go with their pattern.
bool IsKept(const Plane& glyph)
{
    // A pattern dimension that has no pattern is not kept.
    const auto dimension = TQuRefCast<KYxPatternDim2>(glyph.GetConstraint());
    return dimension && dimension->GetPattern();
}

// The blocks whose points it binds: they are shown as a whole.
std::vector<TQuRef<VOxSceneNode>> FindBlocks(const Plane& glyph)
{
    // The tag map leads from a block instance to its scene node. Instances without such a node are
    // left out.
    std::vector<TQuRef<VOxSceneNode>> blocks;
    if (glyph.GetConstraint())
        for (const TQuRef<KYxGeometry2>& geometry : glyph.GetConstraint()->GetGeometries())
            if (const auto point = TQuRefCast<KYxRigidSetInstanceGeom2>(geometry))
                if (const auto block =
                        VOxDataUtil::GetSceneTagMap().GetScene<WUxRigidSetInstanceNode>(point->GetInstance()))
                    blocks.push_back(block);
    return blocks;
}

void DrawAll(VOxGraphicsContext* context, const TQuRef<VOxSceneNode>& node)
{
    JOxDrawTarget* target = context->GetDrawTarget();
    // Push and Pop enclose the children too, so a child is drawn with the matrices of its parents
    // times its own, and the caller's matrix comes back afterwards.
    target->Push(0, 0);
    target->SetModelingMatrix(target->GetModelingMatrix() * node->Matrix());
    if (const auto shown = TQuRefCast<VOxDisplayListNode>(node))
        shown->GetDisplayList()->Draw(context, context->GetPrimAttrCtx());
    if (const auto group = TQuRefCast<VOxGroupNode>(node))
        for (const TQuRef<VOxSceneNode>& child : group->GetChildren())
            DrawAll(context, child);
    target->Pop(0);
}

// What the glyph is about.
TQuOwned<VOxDisplayList> MakeShown(const Plane& glyph)
{
    // The constraint goes before the geometry. With neither the result is empty, and OnDraw then
    // leaves out the blocks as well.
    if (glyph.GetConstraint())
        return qvsrv::QVxUtil::GetConstraintDispList(*glyph.GetConstraint());
    return glyph.GetGeometry() ? qvsrv::QVxUtil::GetRefConsDispList(glyph.GetGeometry()) : TQuOwned<VOxDisplayList>();
}

// --- In space, where commands delete the constraints themselves ------------------------------------------------------

bool IsKept(const Space&)
{
    // The generic lambdas are compiled for both kinds of glyph, so the overloads for Space must
    // exist even where they have nothing to do.
    return false;
}

std::vector<TQuRef<VOxSceneNode>> FindBlocks(const Space&)
{
    return {};
}

SmartPtr<ZOxChangeRequest> MakeDelete(const Space&)
{
    // Null makes Delete leave the caller's request as it is.
    return nullptr;
}

SmartPtr<ZOxChangeRequest> MakeClose(const Space& glyph, const VOxDisplayList& bar)
{
    return MakeClose<QVxGeoConstraint3StateAttr>(glyph, bar);
}

TQuOwned<VOxDisplayList> MakeShown(const Space& glyph)
{
    if (glyph.GetConstraint())
        return qvsrv::QVxUtil::GetConstraintDispList(*glyph.GetConstraint());
    return glyph.GetGeometry() ? qvsrv::QVxUtil::GetRefConstraintDispList(glyph.GetGeometry())
                               : TQuOwned<VOxDisplayList>();
}

bool IsInDrawing(const TQuRefBase& object)
{
    const ZOxSceneDoc* document = KAxDocUtil::DocumentOf(object);
    return document && document->GetDocumentType() == QOxDocument::DrawingDocument;
}
} // namespace

QVxGeoConstraintSelection::QVxGeoConstraintSelection(const SmartPtr<VOxDLModelProxy>& proxy, const VOxScenePath& path,
                                                     const PkGePoint3d& point)
    : VOxDLSelection(path, point), m_proxy(proxy)
{
    const TQuRef<VOxDisplayListItem> item = proxy ? proxy->GetDisplayListItem() : nullptr;
    // The glyph number and the one after it are the ids of the bar's own items; another id means
    // the constraint. With glyph number 40, ids 40 and 41 stand for the bar and 42 for the
    // constraint. Without an item or a known proxy the answer is false.
    m_isConstraint = item && WithGlyph(proxy, [&](const auto& glyph) {
                         const uint32_t number = glyph.GetGlyphNumber();
                         return item->GetId() != number && item->GetId() != number + 1;
                     });
}

bool QVxGeoConstraintSelection::IsThere() const
{
    // A proxy of another kind counts as gone, since WithGlyph then answers false.
    return VOxDLSelection::IsThere() && WithGlyph(m_proxy, [](const auto& glyph) {
               return !glyph.GetConstraint().IsMissing() && !glyph.GetGeometry().IsMissing();
           });
}

const JAxHierPath* QVxGeoConstraintSelection::GetHierPath(const std::type_info& type, bool)
{
    return type == typeid(VOxScenePath) && GetPath().IsValid() ? &GetPath() : nullptr;
}

bool QVxGeoConstraintSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    const auto glyph = DynamicCast<QVxGeoConstraintSelection>(other);
    // With an invalid path a selection equals nothing, not even one with the same proxy.
    return glyph && GetPath().IsValid() && VOxDLSelection::IsEqual(other) && m_proxy == glyph->m_proxy;
}

std::wstring QVxGeoConstraintSelection::GetNameInModel() const
{
    return WithGlyph(m_proxy, [&](const auto& glyph) {
        std::wstring name;
        // A bar is named after its geometry, and so is a glyph without a constraint. With neither
        // the name stays empty.
        if (m_isConstraint && glyph.GetConstraint())
            name = glyph.GetConstraint()->Describe();
        else if (glyph.GetGeometry())
            name = glyph.GetGeometry()->GetName();
        std::erase(name, L'"');
        return name;
    });
}

KUxPathedObject QVxGeoConstraintSelection::OnTarget() const
{
    return WithGlyph(m_proxy, [&](const auto& glyph) -> KUxPathedObject {
        if (!m_isConstraint || !glyph.GetConstraint())
            return {};
        // The path belongs to the database of the constraint, so it is made for that one before
        // the scene path is converted into it.
        KUxPath path(TQu::DatabaseOf(glyph.GetConstraint()));
        GetPath().ConvertTo(path);
        return {path, MakeCounted<KUxIDedObject>(glyph.GetConstraint(), 0)};
    });
}

bool QVxGeoConstraintSelection::CanDelete() const
{
    return WithGlyph(m_proxy, [](const auto& glyph) {
        // The sketch must be active and the glyph still in a display list. A glyph of no type then
        // passes without more tests; the others must be neither kept nor made for an object. This
        // does not look at m_isConstraint, so a constraint that is kept also prevents closing
        // through its glyph.
        return !QVxSketchUtil::SketchIsNotActive(glyph.GetSketch()) && glyph.GetDisplayListItem() &&
               (glyph.GetConstraintType() == glyph.GetGlyph().kNoType || (!IsKept(glyph) && IsFree(glyph)));
    });
}

JAxResult QVxGeoConstraintSelection::Delete(SmartPtr<ZOxChangeRequest>& request)
{
    const SmartPtr<ZOxChangeRequest> made = WithGlyph(m_proxy, [&](const auto& glyph) -> SmartPtr<ZOxChangeRequest> {
        if (m_isConstraint)
            return MakeDelete(glyph);
        const TQuRef<VOxDisplayListItem> item = glyph.GetDisplayListItem();
        // The owner of the item is the bar, in which MakeClose looks for the other constraints.
        return item ? MakeClose(glyph, *item->GetOwner()) : nullptr;
    });
    if (made)
        request = made;
    // The result is Ok even if no request was made, so a caller has to look at the request.
    return JAxResult::Ok();
}

// What the constraint binds, its glyph, and those beside its other geometry. A bar is drawn as it always is.
void QVxGeoConstraintSelection::OnDraw(VOxGraphicsContext* context, bool)
{
    WithGlyph(m_proxy, [&](const auto& glyph) {
        const TQuRef<VOxDisplayListItem> item = glyph.GetDisplayListItem();
        if (!item || glyph.GetConstraintType() == glyph.GetGlyph().kNoType)
            return;
        m_shown = MakeShown(glyph);
        if (m_shown) {
            JOxDrawTarget* target = context->GetDrawTarget();
            // The depth range and the line style are meant for the bound geometry and the blocks.
            // Pop ends them before the glyphs are highlighted.
            target->Push(0, 0);
            if (IsInDrawing(glyph.GetSketch()))
                target->SetDepthRange(0.051, 0.2);
            else
                target->SetLineStyle({.width = 2});
            m_shown->Draw(context, context->GetPrimAttrCtx());
            for (const TQuRef<VOxSceneNode>& block : FindBlocks(glyph))
                DrawAll(context, block);
            target->Pop(0);
        }
        qvsrv::QVxUtil::HighlightConstraintBar(context, TQuRefCast<VOxDisplayListMesh>(item));
        for (const TQuRef<VOxDisplayListMesh>& other : qvsrv::QVxUtil::GetAssociatedMesh(glyph))
            qvsrv::QVxUtil::HighlightConstraintBar(context, other);
    });
}
