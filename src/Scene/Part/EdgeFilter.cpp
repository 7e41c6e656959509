/*
 * Judges picked edges, their midpoints and other points on them by the sub-type bits set in each
 * filter. The constructors register further selection types for the early test by type, and Admits
 * then judges the selection itself. Edges and midpoints must pass on both body and curve type,
 * while edge points are judged by their body alone.
 */
#include "Scene/Part/EdgeFilter.h"

#include "QvSrv/Selection/CacheSelection.h"
#include "QvSrv/Selection/ViewTypeSelection.h"
#include "Scene/Part/Resources.h"
#include "Vy-Qoj/Geometry.h"

namespace {
// The texts stand in the order of the bits in ESubType, from Line to ExceptWireBodies.
constexpr QVxNamedFilterItem::Texts kEdgeTexts{MSG_EDGES,
                                               {MSG_LINEAR_EDGES, MSG_CIRCULAR_EDGES, MSG_OTHER_EDGES,
                                                MSG_EDGES_OF_SOLIDS, MSG_EDGES_OF_SURFACES, MSG_EDGES_OF_OTHER_BODIES}};
constexpr QVxNamedFilterItem::Texts kMidpointTexts{
    MSG_MIDPOINTS, {MSG_MIDPOINTS_OF_SOLIDS, MSG_MIDPOINTS_OF_SURFACES, MSG_POINTS_OF_OTHER_BODIES}};
constexpr QVxNamedFilterItem::Texts kEdgePointTexts{
    MSG_EDGE_POINTS, {MSG_EDGE_POINTS_OF_SOLIDS, MSG_EDGE_POINTS_OF_SURFACES, MSG_POINTS_OF_OTHER_BODIES}};

// An edge that isn't shown at present has no display entity that knows its type.
QIxEdgeSelection::EGeomType TypeOf(const QIxEdgeSelectionBase& selection)
{
    // Zero means that the type isn't known, and only then is the curve itself asked. The result is
    // never undetermined, as curves of other kinds count as OtherCurve.
    if (const auto type = selection.GetGeomType())
        return type;
    switch (vyx::get_curve_equation(selection.Edge()).kind) {
    case vyx::CurveEquation::Kind::Line:
        return QIxEdgeSelection::Line;
    case vyx::CurveEquation::Kind::Circle:
        return QIxEdgeSelection::Circle;
    case vyx::CurveEquation::Kind::Ellipse:
        return QIxEdgeSelection::Ellipse;
    default:
        return QIxEdgeSelection::OtherCurve;
    }
}
} // namespace

QIxEdgeFilter::QIxEdgeFilter(uint32_t subtypes) : QVxFilterItemFor(kEdgeTexts, subtypes)
{
    AddPreQualifyTypeInfo(typeid(QIxCacheEdgeSelection));
}

bool QIxEdgeFilter::Admits(const QIxEdgeSelection& edge)
{
    // The type is tested again here against the registered ones, which is how the derived filter
    // narrows what this method admits.
    if (!PreQualify(typeid(edge)) || !AdmitsBodyOnEdges(edge, ExceptSolidBodies))
        return false;

    switch (TypeOf(edge)) {
    case QIxEdgeSelection::Line:
        return IsSelectable(Line);
    case QIxEdgeSelection::Circle:
    case QIxEdgeSelection::Ellipse:
        // Circles share the bit of ellipses: with subtypes 0x2 both pass on curve type, and lines
        // don't. The midpoint filter has a bit for each instead.
        return IsSelectable(Ellipse);
    default:
        return IsSelectable(OtherCurve);
    }
}

QIxViewTypeEdgeFilter::QIxViewTypeEdgeFilter(uint32_t subtypes) : QIxEdgeFilter(subtypes)
{
    // The base constructor has already registered its types. Without clearing them, ordinary edges
    // would still pass the type test in Admits.
    ClearPreQualifyTypeInfo();
    AddPreQualifyTypeInfo(typeid(QIxViewTypeEdgeSelection));
}

QIxEdgeMidpointFilter::QIxEdgeMidpointFilter(uint32_t subtypes) : QVxFilterItemFor(kMidpointTexts, subtypes)
{
    AddPreQualifyTypeInfo(typeid(QIxCacheEdgeMidpointSelection));
}

bool QIxEdgeMidpointFilter::Admits(const QIxEdgeMidpointSelection& midpoint)
{
    // Among several bodies even those of solids have to be asked for.
    if (!AdmitsBodyOnEdges(midpoint, ExceptSolidBodies) || (!IsSelectable(BodiesAmongOthers) && midpoint.IsMultiBody()))
        return false;

    switch (TypeOf(midpoint)) {
    case QIxEdgeSelection::Line:
        return IsSelectable(Line);
    case QIxEdgeSelection::Circle:
        return IsSelectable(Circle);
    case QIxEdgeSelection::Ellipse:
        return IsSelectable(Ellipse);
    default:
        return IsSelectable(OtherCurve);
    }
}

QIxEdgePointFilter::QIxEdgePointFilter(uint32_t subtypes) : QVxFilterItemFor(kEdgePointTexts, subtypes)
{
    // Points on edges come from picks of edges, so the early test has to let edges through as
    // well.
    AddPreQualifyTypeInfo(typeid(QIxEdgeSelection));
}

bool QIxEdgePointFilter::Admits(const QIxEdgePointSelection& point)
{
    return AdmitsBodyOnEdges(point, ExceptSolidBodies);
}
