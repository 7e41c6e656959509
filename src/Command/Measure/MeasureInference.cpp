// What else a pick may stand for, in each mode of measuring: the centre of something round, the axis of a cylinder, …
// All this runs whenever the mouse moves.
#include "Command/Measure/MeasureDlgState.h"
#include "Command/Measure/SceneDocUI.h"
#include "QvSrv/Collector/FaceSelection.h"
#include "QvSrv/Measure/Measurement.h"
#include "QvSrv/Mesh/MeshRoundSelection.h"
#include "QvSrv/Selection/CacheSelection.h"
#include "QvSrv/Selection/GeomUtil.h"
#include "QvSrv/Selection/Part/RoundSelection.h"
#include "QvSrv/Selection/ViewTypeSelection.h"
#include "QvSrv/Selection/WorkFeature/UCSSelection.h"
#include "QvSrv/Selection/WorkFeature/WorkaxisSelection.h"
#include "QvSrv/Selection/WorkFeature/WorkplaneSelection.h"
#include "Scene/Part/Collector/ArcSelection.h"
#include "Scene/Part/Collector/AxisSelection.h"
#include "Vy-Qoj/Geometry.h"

#include <typeindex>
#include <unordered_map>

namespace {
using Kind = VOxBodyDLEntityEnums;

// Of a face or edge, whatever body it belongs to.
Kind::EGeomType GetKind(const SmartPtr<VOxSelection>& pick)
{
    // The three families of selections have no common way to ask for the shape, so each is tried
    // in turn. What belongs to none of them is Undetermined; FromEdge then removes the pick, while
    // FromFace derives no axis from it.
    if (const auto part = DynamicCast<QIxBodyNodeSelection>(pick))
        return part->GetGeomType();
    if (const auto collected = DynamicCast<YOxBodyNodeSelection>(pick))
        return collected->GetGeomType();
    const auto mesh = DynamicCast<QVxMeshBodyNodeSelection>(pick);
    return mesh ? mesh->GetGeomType() : Kind::Undetermined;
}

// Edges in cached graphics tell where the pick line passed: a point of the edge wins when that hits it.
bool IsPickedAt(const QIxEdgeSelection& edge, const PkGePoint3d& point)
{
    // An edge that isn't cached has no context and therefore no pick line. The answer is then
    // false, and its points are offered without precedence.
    const auto* cached = dynamic_cast<const QIxCacheEdgeSelection*>(&edge);
    const auto context = cached ? cached->GetCacheSelectionContext() : nullptr;
    const PkGePoint3d picked = edge.ClosestPoint();
    // The tolerance of the pick line at the picked spot is the reach. With a tolerance of 2, a
    // midpoint 1.5 away from the spot counts as hit, one 3 away doesn't, and one exactly 2 away
    // still does. The context is tested first, as it may be null.
    return context && context->GetPickLine().GetTolerance(picked) >= point.distanceTo(picked);
}

// Of sketches and drawings: arcs and circles, or also those of ellipses.
bool IsCircular(const QVxGeometrySelection& curve)
{
    // The geometry is allocated for this question and freed on return. A curve without any gives
    // false.
    const std::unique_ptr<PkGeEntity3d> form = curve.AllocPkGeRep();
    return form && form->isKindOf(PkGeEntity3d::kCircArc);
}
bool IsRound(const QVxGeometrySelection& curve)
{
    // The temporary that owns the geometry lives until the end of the statement, so the pointer is
    // still good when it is turned into a bool. An ellipse passes here but not in IsCircular,
    // which is why centres use this test and radii the other.
    return dynamic_cast<const PkGeEllipArc3d*>(curve.AllocPkGeRep().get());
}

// Another selection of the same face or edge, at the same place.
template <class Derived, class Pick, class Entity> SmartPtr<Derived> Rederive(const Pick& pick, const Entity& entity)
{
    // Derived must have a constructor that takes these four in this order. The body node is passed
    // on untested, so callers check it first.
    return MakeCounted<Derived>(pick.GetBodyNode(), entity, pick.GetPath(), pick.ClosestPoint());
}

// Makes the centre or the radius of a round edge, depending on the types given: one for parts, one
// for collected bodies and one for meshes. Null means that there is none, because the edge isn't
// round or has no body node.
template <class OfPart, class Collected, class OfMesh>
SmartPtr<VOxSelection> MakeOfRoundEdge(const SmartPtr<VOxSelection>& edge)
{
    const Kind::EGeomType kind = GetKind(edge);
    if (kind != Kind::Circle && kind != Kind::Ellipse)
        return nullptr;
    // Once the edge is known to be of a part, a missing body node ends the search with null; the
    // other families aren't tried.
    if (const auto part = DynamicCast<QIxEdgeSelection>(edge))
        return part->GetBodyNode() ? Rederive<OfPart>(*part, part->Edge()) : nullptr;
    // An arc on a mesh brings its geometry with it, so the new selection is made from the old one
    // and the arc, without a body node or entity.
    if (const auto onMesh = DynamicCast<QVxMeshArcSelection>(edge))
        return MakeCounted<OfMesh>(*onMesh, onMesh->GetArc());
    const auto collected = DynamicCast<YOxEdgeSelection>(edge);
    return collected && collected->GetBodyNode() ? Rederive<Collected>(*collected, collected->Edge()) : nullptr;
}

// --- One pick --------------------------------------------------------------------------------------------------------

class Inference
{
public:
    // Made for a single pick and dropped after one From… call. It keeps references to the caller's
    // pointers, so it mustn't be stored. The mode and whether there is an earlier pick are read
    // once and stay the same throughout.
    Inference(QVxSceneDocUI& ui, const SmartPtr<VOxSelection>& pick, const SmartPtr<ZOxSelectionSet>& candidates,
              const QVxMeasureDlgState& state)
        : m_ui(ui), m_pick(pick), m_candidates(candidates), m_state(state), m_mode(state.GetDistAngle()),
          m_hasPrevious(state.PreviousSelectionExists())
    {
    }

    void FromWorkFeature();
    void FromDrawingCurve();
    void FromSketchCurve();
    void From3dSketchCurve();
    void FromEdge();
    void FromFace();
    void FromMesh();

private:
    void FromStraightEdge();
    void FromCircularEdge();
    void FromOtherEdge();

    // Offer and Prefer differ in the last argument alone: false leaves the pick ahead of what
    // derives from it, true puts the derived selection first.
    void Offer(const SmartPtr<VOxSelection>& derived) { m_ui.InsertSelection(m_candidates, m_pick, derived, false); }
    void Prefer(const SmartPtr<VOxSelection>& derived) { m_ui.InsertSelection(m_candidates, m_pick, derived, true); }
    void Replace(const SmartPtr<VOxSelection>& derived) { m_ui.ReplaceSelection(m_candidates, m_pick, derived); }
    void Remove() { m_ui.RemoveSelection(m_candidates, m_pick); }

    bool IsRepeated(const SmartPtr<VOxSelection>& selection) const
    {
        // Without an earlier pick nothing is repeated, and the state isn't asked to compare.
        return m_hasPrevious && m_state.PreviousSelectionIsEqual(selection);
    }
    // A value edit wants the size of something round. With the dialog it stands among the results of the curve.
    bool WantsRadius() const { return !m_hasPrevious && !m_state.GetDialogUse(); }
    void OfferEdgeLoops() // in assemblies distances go from component to component
    {
        // Both flags are false so that the edge stays a candidate beside its loop. FromEdge passes
        // true for both when the loop is all that is wanted.
        if (!m_ui.IsAssemblyDocument())
            m_ui.MakeEdgeLoopLengthSelections(m_candidates, m_pick, false, false);
    }

    QVxSceneDocUI& m_ui;
    const SmartPtr<VOxSelection>& m_pick;
    const SmartPtr<ZOxSelectionSet>& m_candidates;
    const QVxMeasureDlgState& m_state;
    const uint32_t m_mode;
    const bool m_hasPrevious;
};

// The distance of a thing to itself is of no use, so a work feature that was picked before is
// taken away. In other modes it stays as it is.
void Inference::FromWorkFeature()
{
    if (m_mode == QVxMeasurement::Distance && IsRepeated(m_pick))
        Remove();
}

// --- Curves of drawings and sketches ---------------------------------------------------------------------------------

void Inference::FromDrawingCurve()
{
    // The table in InferSelections leads here for exactly this type, so the cast succeeds and the
    // result is used untested. FromSketchCurve and From3dSketchCurve rely on the same.
    const auto curve = DynamicCast<QVxPelmCurveSelection>(m_pick);
    // The type to be made is passed as an empty argument, because the template parameter of a
    // lambda can't be named comfortably in a call.
    const auto make = [&]<class Derived>(std::type_identity<Derived>) {
        return MakeCounted<Derived>(curve->GetNode(), curve->GetItem(), curve->GetCursorHitItem(), curve->GetPath(),
                                    curve->ClosestPoint());
    };
    // For an angle the centre counts, which an ellipse has as well as a circle. The radius below
    // needs a true circle, as an ellipse has no single one.
    if (m_mode == QVxMeasurement::Angle && IsRound(*curve))
        Prefer(make(std::type_identity<QVxPelmEllipArcCenterPointSelection>()));
    if (m_mode == QVxMeasurement::Distance && WantsRadius() && IsCircular(*curve))
        Prefer(make(std::type_identity<QVxPelmArcRadiusSelection>()));
}

void Inference::FromSketchCurve()
{
    const auto curve = DynamicCast<WUxCurveSelection>(m_pick);
    // Does nothing unless the state asks for sketch loops. With replacePick the loop takes the
    // place of the curve; without it the curve can still be picked.
    const auto offerLoops = [&](bool replacePick) {
        if (m_state.GetSketchLoops())
            m_ui.MakeSketchLoopLengthSelections(m_candidates, m_pick, replacePick, replacePick);
    };
    switch (m_mode) {
    case QVxMeasurement::Area:
        return m_ui.MakeSketchAreaSelections(m_candidates, m_pick);
    case QVxMeasurement::LoopLength:
        return offerLoops(true);
    case QVxMeasurement::Distance:
        if (WantsRadius() && IsCircular(*curve))
            Prefer(MakeCounted<WUxArcRadiusSelection>(curve->GetSketch(), curve->GetSketchGeomOccGeom(),
                                                      curve->GetPath(), curve->ClosestPoint()));
        // Comes after the radius, and keeps the curve: here a loop is one more thing to choose,
        // while in LoopLength it is the purpose.
        return offerLoops(false);
    default:
        return;
    }
}

// Unlike FromSketchCurve this doesn't ask GetSketchLoops, and it derives nothing for areas or
// angles.
void Inference::From3dSketchCurve()
{
    const auto curve = DynamicCast<J4xCurveSelection>(m_pick);
    if (m_mode == QVxMeasurement::Distance && WantsRadius() && IsCircular(*curve))
        Prefer(MakeCounted<J4xArcRadiusSelection>(curve->GetSketch3d(), curve->GetCurve(), curve->GetPath(),
                                                  curve->ClosestPoint()));
    if (m_mode == QVxMeasurement::Distance || m_mode == QVxMeasurement::LoopLength) {
        // The same distinction as for flat sketches: the loop replaces the curve in LoopLength and
        // stands beside it in Distance.
        const bool replacePick = m_mode == QVxMeasurement::LoopLength;
        m_ui.Make3dSketchLoopLengthSelections(m_candidates, m_pick, replacePick, replacePick);
    }
}

// --- Edges -----------------------------------------------------------------------------------------------------------

void Inference::FromEdge()
{
    // Areas and loops are settled before the shape is looked at, since an edge of any shape can
    // bound them.
    if (m_mode == QVxMeasurement::Area)
        return m_ui.MakeEdgeAreaSelections(m_candidates, m_pick);
    if (m_mode == QVxMeasurement::LoopLength)
        return m_ui.MakeEdgeLoopLengthSelections(m_candidates, m_pick, true, true);
    switch (GetKind(m_pick)) {
    case Kind::Line:
        return FromStraightEdge();
    case Kind::Circle:
        return FromCircularEdge();
    case Kind::Ellipse:
    case Kind::OtherCurve:
        return FromOtherEdge();
    // An edge whose shape can't be told gives nothing to measure and is no longer a candidate.
    default:
        return Remove();
    }
}

void Inference::FromStraightEdge()
{
    // For an angle a straight edge stands for itself through its direction, so its points would
    // only be in the way.
    if (m_mode != QVxMeasurement::Distance)
        return;
    // Returns at once, so a second pick of the same edge offers neither its midpoint nor its
    // vertex nor its loop.
    if (IsRepeated(m_pick))
        return Remove();
    // Straight edges of meshes and collected bodies are other types. They stay candidates as they
    // are, without points or loops.
    const auto edge = DynamicCast<QIxEdgeSelection>(m_pick);
    if (!edge)
        return;
    // Whether the point or the edge comes first depends on the cursor: near the midpoint of a
    // cached edge the midpoint wins, elsewhere the edge does. Either point may be null and is then
    // skipped.
    const auto offerPoint = [&](const SmartPtr<QIxEdgeSelectionBase>& point) {
        if (point)
            m_ui.InsertSelection(m_candidates, m_pick, point, IsPickedAt(*edge, point->ClosestPoint()));
    };
    offerPoint(QVxGeomUtil::MakeMidpointSelection(edge));
    offerPoint(QVxGeomUtil::MakeVertexSelection(edge));
    OfferEdgeLoops();
}

void Inference::FromCircularEdge()
{
    // Made before the modes are told apart, as both need it. Without a centre the edge is left
    // among the candidates unchanged.
    const SmartPtr<VOxSelection> center = QVxSceneDocUI::MakeEdgeCenterPointSelection(m_pick);
    if (!center)
        return;
    if (m_mode == QVxMeasurement::Distance) {
        // Offered before the test for repetition, so the loop can still be chosen when the edge or
        // its centre was picked earlier.
        OfferEdgeLoops();
        if (IsRepeated(center) || IsRepeated(m_pick))
            return Remove();
        // The centre goes behind the edge, the radius in front of it. The radius exists whenever
        // the centre does, since MakeOfRoundEdge puts the same conditions on both.
        Offer(center);
        if (WantsRadius())
            Prefer(QVxSceneDocUI::MakeEdgeArcRadiusSelection(m_pick));
    } else if (m_hasPrevious) {
        // A round edge has no direction. After a point its centre can serve as the next point;
        // after anything else there is no angle to be had, and the edge goes.
        if (m_state.PreviousSelectionIsPoint())
            Replace(center);
        else
            Remove();
    } else if (m_state.SelectionIsFullCircle(m_pick)) {
        // Of a full circle only the centre is left. An arc, in the branch below, stays available
        // behind its centre.
        Replace(center);
    } else {
        Prefer(center);
    }
}

void Inference::FromOtherEdge()
{
    if (m_mode == QVxMeasurement::Distance)
        OfferEdgeLoops();
    // In Distance the edge goes only if it is the one picked before. In the other modes any
    // earlier pick is enough: an ellipse may be the first pick of an angle, but not the second.
    if (m_mode == QVxMeasurement::Distance ? IsRepeated(m_pick) : m_hasPrevious)
        Remove();
}

// --- Faces -----------------------------------------------------------------------------------------------------------

void Inference::FromFace()
{
    if (m_mode == QVxMeasurement::LoopLength)
        return m_ui.MakeFaceLoopLengthSelections(m_candidates, m_pick);
    const Kind::EGeomType kind = GetKind(m_pick);
    // Null for planes, spheres and other shapes, and also when the face yields no axis. Both
    // branches below depend on that.
    const SmartPtr<VOxSelection> axis =
        kind == Kind::Cylinder || kind == Kind::Cone ? QVxSceneDocUI::MakeAxisSelection(m_pick) : nullptr;
    if (m_mode == QVxMeasurement::Distance) {
        // Either entry may be null and is then passed over. The one picked earlier is left out, so
        // from a cylinder whose axis was the first pick only the face itself is still offered.
        for (const SmartPtr<VOxSelection>& derived : {axis, QVxSceneDocUI::MakeCenterPointSelection(m_pick)})
            if (derived && !IsRepeated(derived))
                Offer(derived);
        // The face goes last, after what derives from it has been offered: a second pick on the
        // same cylinder can still mean its axis.
        if (IsRepeated(m_pick))
            Remove();
    } else if (m_mode == QVxMeasurement::Angle && axis) {
        // For an angle the axis speaks for the whole face, so the face never stays beside it. A
        // plane has no axis here and remains a candidate for its own direction.
        if (IsRepeated(axis))
            Remove();
        else
            Replace(axis);
    }
}

// A mesh approximates round things by flat sides. If the pick lies on such a thing, that is put
// forward in its place; otherwise edges and faces are treated like those of other bodies, and
// vertices and midpoints are left alone.
void Inference::FromMesh()
{
    const SmartPtr<VOxSelection> round = QVxFindRoundOnMesh(*DynamicCast<QVxMeshBodyNodeSelection>(m_pick));
    if (!round) {
        if (m_pick->IsA<QVxMeshEdgeSelection>())
            FromEdge();
        else if (m_pick->IsA<QVxMeshFaceSelection>())
            FromFace();
        return;
    }
    // Compared by content, as several sides of one cylinder can lie under the cursor and each
    // finds its own object for it. The list is read afresh on every call, so the second call sees
    // what has changed since the first.
    const auto isOffered = [&] {
        return std::ranges::any_of(m_candidates->GetSelections(),
                                   [&](const SmartPtr<ZOxSelection>& each) { return each->IsEqual(round); });
    };
    if (!isOffered()) {
        Prefer(round);
        // The caller goes through a copy of the list and wouldn't reach the new selection, so its
        // inferences are made here. An arc or a cylinder leads to FromEdge or FromFace, which
        // don't come back here. They may remove or replace it, as when it was picked before; the
        // test below then finds it gone, and the side goes too.
        m_ui.InferSelections(round, m_candidates, m_state);
    }
    // Where there are few sides, as on a lampshade, one of them may be meant: it is offered behind.
    if (m_mode != QVxMeasurement::Distance || !isOffered())
        Remove();
}
} // namespace

// Chooses the inference by the exact type of the pick, which must not be null. A type that isn't
// in the table stays among the candidates untouched. The table is built on the first call and then
// kept, as this is called for each candidate.
void QVxSceneDocUI::InferSelections(const SmartPtr<VOxSelection>& pick, const SmartPtr<ZOxSelectionSet>& candidates,
                                    const QVxMeasureDlgState& state)
{
    // Only of these: what derives from them stands for something else.
    static const std::unordered_map<std::type_index, void (Inference::*)()> kinds{
        {typeid(QVxWorkaxisSelection), &Inference::FromWorkFeature},
        {typeid(QVxWorkplaneSelection), &Inference::FromWorkFeature},
        {typeid(QVxUCSSelection), &Inference::FromWorkFeature},
        {typeid(WUxCurveSelection), &Inference::FromSketchCurve},
        {typeid(WUxEllipseSelection), &Inference::FromSketchCurve},
        {typeid(J4xCurveSelection), &Inference::From3dSketchCurve},
        {typeid(QVxPelmCurveSelection), &Inference::FromDrawingCurve},
        {typeid(QIxEdgeSelection), &Inference::FromEdge},
        {typeid(QIxViewTypeEdgeSelection), &Inference::FromEdge},
        {typeid(QIxCacheEdgeSelection), &Inference::FromEdge},
        {typeid(QVxMeshArcSelection), &Inference::FromEdge},
        {typeid(YOxEdgeSelection), &Inference::FromEdge},
        {typeid(QIxFaceSelection), &Inference::FromFace},
        {typeid(QIxViewTypeFaceSelection), &Inference::FromFace},
        {typeid(QIxCacheFaceSelection), &Inference::FromFace},
        {typeid(QVxMeshCylinderSelection), &Inference::FromFace},
        {typeid(YOxFaceSelection), &Inference::FromFace},
        {typeid(QVxMeshVertexSelection), &Inference::FromMesh},
        {typeid(QVxMeshEdgeMidPointSelection), &Inference::FromMesh},
        {typeid(QVxMeshEdgeSelection), &Inference::FromMesh},
        {typeid(QVxMeshFaceSelection), &Inference::FromMesh},
    };
    // The temporary Inference lives until the call has returned, so its references to the
    // arguments hold. The parentheses around .* are needed, because a call would otherwise bind
    // first.
    if (const auto kind = kinds.find(typeid(*pick)); kind != kinds.end())
        (Inference(*this, pick, candidates, state).*kind->second)();
}

// --- What an edge or face has besides itself -------------------------------------------------------------------------

SmartPtr<VOxSelection> QVxSceneDocUI::MakeEdgeCenterPointSelection(const SmartPtr<VOxSelection>& edge)
{
    return MakeOfRoundEdge<QIxEdgeCenterPointSelection, YOxEdgeCenterPointSelection, QVxMeshEdgeCenterPointSelection>(
        edge);
}

SmartPtr<VOxSelection> QVxSceneDocUI::MakeEdgeArcRadiusSelection(const SmartPtr<VOxSelection>& edge)
{
    return MakeOfRoundEdge<QIxEdgeArcRadiusSelection, YOxEdgeArcRadiusSelection, QVxMeshEdgeArcRadiusSelection>(edge);
}

// Gives the axis of a cylinder or cone in any of the three families, or null. Parts know their
// axis, a cylinder on a mesh brings its geometry along, and for collected faces it is computed.
SmartPtr<VOxSelection> QVxSceneDocUI::MakeAxisSelection(const SmartPtr<VOxSelection>& face)
{
    if (const auto part = DynamicCast<QIxFaceSelection>(face))
        return part->GetBodyNode() && part->GetAxis() ? Rederive<QIxAxisSelection>(*part, part->Face()) : nullptr;
    if (const auto onMesh = DynamicCast<QVxMeshCylinderSelection>(face))
        return MakeCounted<QVxMeshAxisSelection>(*onMesh, onMesh->GetCylinder());
    const auto collected = DynamicCast<YOxFaceSelection>(face);
    // Both are filled by get_face_axis, which is asked last, when it is certain that there is a
    // face on a body. They hold nothing useful if it fails.
    PkGePoint3d point;
    PkGeVector3d direction;
    if (!collected || !collected->GetBodyNode() || !vyx::get_face_axis(collected->Face(), point, direction))
        return nullptr;
    // Rederive has no place for an axis, so it is set afterwards, before anyone else sees the
    // selection.
    const auto axis = Rederive<YOxAxisSelection>(*collected, collected->Face());
    axis->SetAxis(point, direction);
    return axis;
}

// Faces of parts alone can have a centre here. Those of meshes and collected bodies give null,
// which FromFace skips.
SmartPtr<VOxSelection> QVxSceneDocUI::MakeCenterPointSelection(const SmartPtr<VOxSelection>& face)
{
    const auto part = DynamicCast<QIxFaceSelection>(face);
    return part && part->GetBodyNode() && part->GetCenter() ? Rederive<QIxCenterPointSelection>(*part, part->Face())
                                                            : nullptr;
}
