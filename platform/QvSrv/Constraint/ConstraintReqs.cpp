/*
 * Carries out what the user does with the constraint glyphs of sketches: deleting a constraint,
 * detaching projected geometry and closing bars. Bars are attributes on the objects, so closing
 * one deletes its glyph markers, while each constraint has its own flag for whether its glyph is
 * shown. The first three requests exchange their arguments by name; closing bars has none to
 * exchange.
 */
#include "QvSrv/Constraint/ConstraintReqs.h"

#include "QvSrv/Constraint/Resources.h"
#include "QvSrv/Constraint/Util.h"
#include "ZOSrv/RequestArguments.h"
#include "ky/Sketch3d/Sketch3d.h"

#include <algorithm>

IMPLEMENT_CHANGE_REQUEST(QVxDeleteConstraintRequest, ZOxChangeRequest, L"DeleteSketchConstraint")
IMPLEMENT_CHANGE_REQUEST(QVxBreakLinkRequest, ZOxChangeRequest, L"BreakSketchLink")
IMPLEMENT_CHANGE_REQUEST(QVxNormalLoopReqEx, ZOxChangeRequest, L"BreakGeometryLink")
IMPLEMENT_DYNAMIC(QVxCloseConstraintBarReq, ZOxNoTxnRequest)

namespace {
using qvsrv::QVxUtil;

// Everything that is shown of the object but its dot.
void CloseBar(const KYxObject& object)
{
    // Deletes the glyph markers attached to the object; the marker of a coincident dot is kept,
    // and attributes of other kinds are untouched.
    for (const TQuRef<TQuIDed>& attribute : TQu::GetAttributes(object))
        if (TQuRefCast<QVxGlyphMarker>(attribute) && !TQuRefCast<QVxShowCoincidentDotAttr>(attribute))
            TQuRefDeleteTarget(attribute);
}

// Constraints whose glyphs no bar shows any more.
template <class Marker, class Sketch> void HideGlyphs(const TQuRef<Sketch>& sketch)
{
    // A null sketch is allowed, so a caller can try both kinds of sketch without testing which it
    // has.
    if (sketch)
        for (const auto& constraint : sketch->GetConstraints())
            if (std::ranges::none_of(constraint->GetGeometries(),
                                     [](const auto& each) { return each && TQu::FindAttribute<Marker>(*each); }))
                constraint->SetFlag(constraint->GlyphShown, false);
}
} // namespace

// --- Constraints -----------------------------------------------------------------------------------------------------

QVxDeleteConstraintRequest::QVxDeleteConstraintRequest(const TQuRef<KYxPlanarSketch>& sketch,
                                                       const TQuRef<KYxConstraint2>& constraint,
                                                       const TQuRef<KYxGeometry2>& geometry)
    : ZOxChangeRequest(MSG_QV_DELETE_CONSTRAINT, TQU_CHANGES_MODEL), m_sketch(sketch), m_constraint(constraint),
      m_geometry(geometry)
{
}

void QVxDeleteConstraintRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Sketch", m_sketch);
    arguments(L"Constraint", m_constraint);
    // Optional, because a constraint can be deleted without naming the geometry from whose bar it
    // was taken.
    arguments.Optional(L"Geometry", m_geometry);
}

JAxResult QVxDeleteConstraintRequest::_Execute(ZOxSceneDoc*)
{
    if (!m_sketch || !m_constraint)
        return JAxResult(MSG_QV_NO_CONSTRAINT);
    // On an error the bar is left alone.
    if (const JAxResult error = m_sketch->Delete(m_constraint); error.IsError())
        return error;
    // Asked after the deletion, so only the remaining constraints count. With two displayed
    // constraints one is left and the bar stays; with one the list is empty and the bar closes.
    // Projected geometry keeps its bar in either case.
    if (m_geometry && !m_geometry->IsGeomFlagOn(KYxGeometry2::Projected) &&
        QVxUtil::GetDisplayConstraints(*m_sketch, *m_geometry).empty())
        CloseBar(*m_geometry);
    return JAxResult::Ok();
}

// --- Projected geometry ----------------------------------------------------------------------------------------------

QVxBreakLinkRequest::QVxBreakLinkRequest(const std::vector<TQuRef<KYxGeometry2>>& geometries,
                                         const std::vector<TQuRef<KYxProjectCutEdges>>& projections)
    : ZOxChangeRequest(MSG_QV_BREAK_LINK, TQU_CHANGES_MODEL), m_geometries(geometries), m_projections(projections)
{
}

void QVxBreakLinkRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Geometries", m_geometries);
    arguments(L"Projections", m_projections);
}

JAxResult QVxBreakLinkRequest::_Execute(ZOxSceneDoc*)
{
    // The listed geometry stops following before the projections are deleted, so it no longer
    // follows them when they go. Null geometry is skipped.
    for (const TQuRef<KYxGeometry2>& geometry : m_geometries)
        if (geometry)
            geometry->StopFollowing();
    for (const TQuRef<KYxProjectCutEdges>& projection : m_projections)
        TQuRefDeleteTarget(projection);
    return JAxResult::Ok();
}

QVxNormalLoopReqEx::QVxNormalLoopReqEx(const TQuRef<KYxGeometry2>& geometry)
    : ZOxChangeRequest(MSG_QV_BREAK_LINK, TQU_CHANGES_MODEL), m_geometry(geometry)
{
}

void QVxNormalLoopReqEx::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Geometry", m_geometry);
}

JAxResult QVxNormalLoopReqEx::_Execute(ZOxSceneDoc*)
{
    // With a single geometry there is nothing left to do without it, so null is an error here.
    if (!m_geometry)
        return JAxResult(MSG_QV_NO_GEOMETRY);
    m_geometry->StopFollowing();
    return JAxResult::Ok();
}

// --- Bars ------------------------------------------------------------------------------------------------------------

QVxCloseConstraintBarReq::QVxCloseConstraintBarReq(const std::vector<TQuRef<KYxNode>>& objects,
                                                   const TQuRef<KYxNode>& sketch)
    : ZOxNoTxnRequest(MSG_QV_CLOSE_BAR, TQU_CHANGES_DISPLAY), m_objects(objects), m_sketch(sketch)
{
}

JAxResult QVxCloseConstraintBarReq::_Execute(ZOxSceneDoc*)
{
    // The bars must be closed first, since HideGlyphs judges by the markers that are left.
    for (const TQuRef<KYxNode>& object : m_objects)
        if (object)
            CloseBar(*object);
    // The sketch is of one kind or the other; the cast that doesn't fit gives null and its call
    // does nothing.
    HideGlyphs<QVxGeoConstraintStateAttr>(TQuRefCast<KYxPlanarSketch>(m_sketch));
    HideGlyphs<QVxGeoConstraint3StateAttr>(TQuRefCast<KYxSketch3d>(m_sketch));
    // Comes last, so that the scene is updated from the final markers and flags.
    QVxUtil::UpdateScene(m_sketch);
    return JAxResult::Ok();
}
