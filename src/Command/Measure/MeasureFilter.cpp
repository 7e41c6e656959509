// What can be picked in each mode of measuring.
#include "Command/Measure/SceneDocUI.h"
#include "KU/SelectionFilter.h"
#include "QvSrv/Debug/DebugGeomNode.h"
#include "QvSrv/Measure/Measurement.h"
#include "Scene/Mesh/MeshFilter.h"
#include "Scene/Mesh/PointCloudFilter.h"
#include "Scene/Mesh/TSFilter.h"
#include "Scene/Part/Collector/GeometryFilter.h"
#include "Scene/Part/EdgeFilter.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Part/VertexFilter.h"
#include "Scene/Sketch/SketchFilter.h"
#include "Scene/Sketch3D/Sketch3dFilter.h"
#include "Scene/Special/Underlay/PelmEntityNodeFilter.h"
#include "Scene/Work/COGFilter.h"
#include "Scene/Work/UCSFilter.h"
#include "Scene/Work/WorkFeatureFilter.h"

namespace {
using Cloud = QVxPointCloudFilter::EType;
using Pelm = QVxPelmEntityNodeFilter;

// Of bodies of any kind, unless the item asks for a shape too.
constexpr uint32_t kAnyVertex = QIxVertexFilter::SurfaceBodies | QIxVertexFilter::SurfaceBodiesAmongOthers;
// The bits of a subtype fall into two groups, shape and kind of body. Those here name bodies
// alone, so they are joined with a shape, as in kStraightEdge = Line | kOfEdge.
constexpr uint32_t kOfEdge = QIxEdgeFilter::SurfaceBodies | QIxEdgeFilter::SurfaceBodiesAmongOthers;
constexpr uint32_t kOfFace = QIxFaceFilter::SurfaceBodies | QIxFaceFilter::CompositeBodies;
// Shape and body together: AnyCurve says which edges, kOfEdge on which bodies. kAnyFace below is
// built the same way.
constexpr uint32_t kAnyEdge = QIxEdgeFilter::AnyCurve | kOfEdge;
constexpr uint32_t kAnyFace = QIxFaceFilter::AnyFace | kOfFace;
constexpr uint32_t kAnyEdgeMidpoint = QIxEdgeMidpointFilter::Line | QIxEdgeMidpointFilter::Circle |
                                      QIxEdgeMidpointFilter::Ellipse | QIxEdgeMidpointFilter::SurfaceBodies |
                                      QIxEdgeMidpointFilter::BodiesAmongOthers;
constexpr uint32_t kSketchMidpoint = WUxMidPointFilter::Lines | WUxMidPointFilter::Arcs;
constexpr uint32_t kSketch3dMidpoint = J4xMidPointFilter::Lines | J4xMidPointFilter::Circles;

// What developers have drawn beside the model.
class DebugGeometryFilter : public QVxFilterItemFor<QVxMeasureableSelection>
{
public:
    DebugGeometryFilter() : QVxFilterItemFor(kTexts, 0) {}

protected:
    bool Admits(const QVxMeasureableSelection& selection) override
    {
        // The node at the top of the path decides. The cast gives null for a node of another type,
        // which becomes false.
        return bool(TQuRefCast<QVxDebugGeomNode>(selection.GetPath().Top()));
    }

private:
    static constexpr Texts kTexts{L"Debug Geometry", {}};
};

// Fills the filter for one mode of measuring. It lives for one call of UpdateMeasureFilter and
// only adds: nothing here clears the filter, so whoever calls must have emptied it, or the items
// of the last mode would go on admitting picks.
class MeasureFilter
{
public:
    MeasureFilter(ZOxSelectionFilter& filter, ZOxSceneDoc* document) : m_filter(filter), m_document(document) {}

    void AddForDistance();
    void AddForFirstOfAngle();
    void AddForPointOfAngle();
    void AddForSideOfAngle();
    void AddForLoopLength();
    void AddForArea();

private:
    // Item can't be deduced and has to be named by the caller; the arguments go to its constructor
    // as they are. The item is counted, so it needs no owner here.
    template <class Item, class... Arguments> void Add(const Arguments&... arguments)
    {
        m_filter.Add(MakeCounted<Item>(arguments...));
    }
    // One item for each.
    template <class Item> void AddEach(std::initializer_list<uint32_t> subtypes)
    {
        // A separate item for every subtype, where joining them with | would give a single item
        // for all of them.
        for (const uint32_t each : subtypes)
            Add<Item>(each);
    }
    void AddCloud(Cloud type) { Add<QVxPointCloudFilter>(type, true, m_document); }
    // The type of selection goes along with the subtypes, since curves and points of drawings
    // share one class of filter.
    template <class Selection> void AddPelm(uint32_t subtypes)
    {
        Add<Pelm>(typeid(Selection), subtypes, Pelm::AllItems);
    }
    void AddSketchAndWorkPoints();
    void AddFacesWithDirection();

    // Held by reference, so the filter has to outlive this object; it does, as the object is local
    // to UpdateMeasureFilter.
    ZOxSelectionFilter& m_filter;
    ZOxSceneDoc* m_document;
};

// The points shared by distances, the first pick of an angle and the later picks of an angle
// through three points. The plane at the centre of gravity is among them, so AddForSideOfAngle,
// which takes no points and doesn't call this, has to add that plane itself.
void MeasureFilter::AddSketchAndWorkPoints()
{
    Add<WUxPointFilter>(WUxPointFilter::Cached);
    Add<WUxMidPointFilter>(kSketchMidpoint);
    Add<QVxWorkpointFilter>(0u);
    Add<QVxCOGWorkpointFilter>();
    Add<QVxCOGWorkplaneFilter>();
    Add<QIxVertexFilter>(kAnyVertex);
    Add<QIxViewTypeVertexFilter>(kAnyVertex);
    Add<QIxEdgeMidpointFilter>(kAnyEdgeMidpoint);
}

// A plane, or the axis of a cylinder or cone.
void MeasureFilter::AddFacesWithDirection()
{
    // The list is named because it is used twice; its array lives as long as the name does. Three
    // shapes through two classes of filter make six items. Each shape carries kOfFace, so that the
    // kinds of body are the same for all three.
    const auto shapes = {QIxFaceFilter::Plane | kOfFace, QIxFaceFilter::Cylinder | kOfFace,
                         QIxFaceFilter::Cone | kOfFace};
    AddEach<QIxFaceFilter>(shapes);
    AddEach<QIxViewTypeFaceFilter>(shapes);
}

// The widest of the lists. It doesn't depend on earlier picks: what has been picked before is
// taken out later, among the candidates, by Inference and QVxMeasureSelAdjuster.
void MeasureFilter::AddForDistance()
{
    AddSketchAndWorkPoints();
    Add<QVxUCSFilter>(0u);
    Add<QVxWorkaxisFilter>(0u);
    Add<WUxCurveFilter>(WUxCurveFilter::AnyKind);
    Add<QIxEdgeFilter>(kAnyEdge);
    Add<QIxViewTypeEdgeFilter>(kAnyEdge);
    Add<QVxWorkplaneFilter>(0u);
    Add<J4xPointFilter>(J4xPointFilter::Cached);
    Add<J4xMidPointFilter>(kSketch3dMidpoint);
    // Handles of splines and the like are kept out here by a bit of their own; AddForLoopLength
    // takes AnyKind without it.
    Add<J4xCurveFilter>(J4xCurveFilter::AnyKind | J4xCurveFilter::ExceptHandles);
    Add<YOxVertexFilter>(YOxVertexFilter::Any);
    Add<YOxEdgeFilter>(YOxEdgeFilter::Any);
    Add<QIxFaceFilter>(kAnyFace);
    Add<QIxViewTypeFaceFilter>(kAnyFace);
    Add<YOxFaceFilter>(YOxFaceFilter::Any);
    AddCloud(Cloud::CloudPlane);
    AddCloud(Cloud::CloudPoint);
    Add<QVxTSVertexFilter>();
    AddPelm<QVxPelmCurveSelection>(Pelm::AnyEntity);
    AddPelm<QVxPelmPointSelection>(Pelm::Points);
    // A sphere is welcome for a distance but is missing from kMeshFaceWithDirection, as it has no
    // direction from which an angle could be taken.
    Add<VOxMeshFaceFilter>(VOxMeshFaceFilter::Plane | VOxMeshFaceFilter::Cylinder | VOxMeshFaceFilter::Cone |
                           VOxMeshFaceFilter::Sphere);
    Add<VOxMeshEdgeFilter>(VOxMeshEdgeFilter::AnyCurve);
    Add<VOxMeshVertexFilter>(0u);
    Add<VOxMeshEdgeMidPointFilter>(VOxMeshEdgeMidPointFilter::AnyCurve);
    Add<DebugGeometryFilter>();
}

constexpr uint32_t kRoundEdge = QIxEdgeFilter::Ellipse | kOfEdge; // its centre is a point
constexpr uint32_t kStraightEdge = QIxEdgeFilter::Line | kOfEdge;
// The same three shapes as in AddFacesWithDirection, for meshes. Keep the two and
// kCollectedFaceWithDirection in step, or faces would behave differently from body to body.
constexpr uint32_t kMeshFaceWithDirection =
    VOxMeshFaceFilter::Plane | VOxMeshFaceFilter::Cylinder | VOxMeshFaceFilter::Cone;
constexpr uint32_t kMeshMidpoint =
    VOxMeshEdgeMidPointFilter::Line | VOxMeshEdgeMidPointFilter::Circle | VOxMeshEdgeMidPointFilter::Ellipse;
// Filters of collected faces have their own bits for bodies, so kOfFace can't be used here.
constexpr uint32_t kCollectedFaceWithDirection = YOxFaceFilter::Plane | YOxFaceFilter::Cylinder | YOxFaceFilter::Cone |
                                                 YOxFaceFilter::SolidBodies | YOxFaceFilter::SurfaceBodies;

// The first pick may be a point or something with a direction, and it isn't known yet which. The
// list therefore covers what AddForPointOfAngle and AddForSideOfAngle take between them; a kind
// added to either of those belongs here too.
void MeasureFilter::AddForFirstOfAngle()
{
    AddSketchAndWorkPoints();
    Add<QVxWorkaxisFilter>(0u);
    Add<WUxCurveFilter>(WUxCurveFilter::Lines);
    // Two items, one for straight and one for round edges. Edges of other shapes are not let in.
    AddEach<QIxEdgeFilter>({kStraightEdge, kRoundEdge});
    AddEach<QIxViewTypeEdgeFilter>({kStraightEdge, kRoundEdge});
    Add<QVxWorkplaneFilter>(0u);
    AddFacesWithDirection();
    Add<J4xPointFilter>(J4xPointFilter::Cached);
    Add<J4xMidPointFilter>(kSketch3dMidpoint);
    Add<J4xCurveFilter>(J4xCurveFilter::Lines);
    Add<YOxVertexFilter>(YOxVertexFilter::Any);
    Add<YOxEdgeFilter>(YOxEdgeFilter::Any);
    Add<YOxFaceFilter>(kCollectedFaceWithDirection);
    AddCloud(Cloud::CloudPlane);
    AddCloud(Cloud::CloudPoint);
    Add<QVxTSVertexFilter>();
    AddPelm<QVxPelmCurveSelection>(Pelm::AnyEntity);
    AddPelm<QVxPelmPointSelection>(Pelm::Points);
    Add<VOxMeshFaceFilter>(kMeshFaceWithDirection);
    Add<VOxMeshEdgeFilter>(VOxMeshEdgeFilter::Line | VOxMeshEdgeFilter::CircleOrEllipse);
    Add<VOxMeshVertexFilter>(0u);
    Add<VOxMeshEdgeMidPointFilter>(kMeshMidpoint);
}

// For the later picks of an angle through three points. Things that only have a direction, such as
// work axes, planes and straight edges of parts, are left out.
void MeasureFilter::AddForPointOfAngle()
{
    AddSketchAndWorkPoints();
    // A round edge is let in for the sake of its centre: when the earlier pick is a point,
    // Inference::FromCircularEdge puts the centre in place of a circular edge.
    Add<QIxEdgeFilter>(kRoundEdge);
    Add<QIxViewTypeEdgeFilter>(kRoundEdge);
    Add<J4xPointFilter>(J4xPointFilter::Cached);
    Add<J4xMidPointFilter>(kSketch3dMidpoint);
    Add<YOxVertexFilter>(YOxVertexFilter::Any);
    Add<YOxEdgeFilter>(YOxEdgeFilter::Ellipse | YOxEdgeFilter::SolidBodies | YOxEdgeFilter::SurfaceBodies |
                       YOxEdgeFilter::WireBodies);
    AddCloud(Cloud::CloudPoint);
    Add<QVxTSVertexFilter>();
    AddPelm<QVxPelmCurveSelection>(Pelm::AnyEntity);
    AddPelm<QVxPelmPointSelection>(Pelm::Points);
    Add<VOxMeshEdgeFilter>(VOxMeshEdgeFilter::CircleOrEllipse);
    Add<VOxMeshVertexFilter>(0u);
    Add<VOxMeshEdgeMidPointFilter>(kMeshMidpoint);
}

// For the second pick when the angle lies between two directions. Vertices, midpoints and round
// edges of parts are left out, because a point gives no direction.
void MeasureFilter::AddForSideOfAngle()
{
    Add<QVxCOGWorkplaneFilter>();
    Add<QVxWorkaxisFilter>(0u);
    Add<WUxCurveFilter>(WUxCurveFilter::Lines);
    Add<QIxEdgeFilter>(kStraightEdge);
    Add<QIxViewTypeEdgeFilter>(kStraightEdge);
    Add<QVxWorkplaneFilter>(0u);
    AddFacesWithDirection();
    Add<J4xCurveFilter>(J4xCurveFilter::Lines);
    Add<YOxEdgeFilter>(YOxEdgeFilter::Any);
    Add<YOxFaceFilter>(kCollectedFaceWithDirection);
    AddCloud(Cloud::CloudPlane);
    // Lines alone, where the lists that also accept points take AnyEntity: a curve of a drawing
    // could stand for its centre there, but not here.
    AddPelm<QVxPelmCurveSelection>(Pelm::Lines);
    Add<VOxMeshFaceFilter>(kMeshFaceWithDirection);
    Add<VOxMeshEdgeFilter>(VOxMeshEdgeFilter::Line);
}

// The picks lead to loops rather than being loops: Inference::FromFace turns a face into the loops
// around it, and FromSketchCurve turns a curve into the loop to which it belongs.
void MeasureFilter::AddForLoopLength()
{
    Add<WUxPointFilter>(WUxPointFilter::Cached);
    Add<WUxCurveFilter>(WUxCurveFilter::AnyKind);
    Add<QIxFaceFilter>(kAnyFace);
    Add<QIxViewTypeFaceFilter>(kAnyFace);
    Add<J4xPointFilter>(J4xPointFilter::Cached);
    Add<J4xCurveFilter>(J4xCurveFilter::AnyKind);
    Add<YOxFaceFilter>(YOxFaceFilter::Any);
}

// Curves and edges have no area of their own. They are let in because Inference makes areas of
// them, through MakeSketchAreaSelections and MakeEdgeAreaSelections.
void MeasureFilter::AddForArea()
{
    Add<WUxCurveFilter>(WUxCurveFilter::AnyKind);
    Add<QIxEdgeFilter>(kAnyEdge);
    Add<QIxViewTypeEdgeFilter>(kAnyEdge);
    Add<QIxFaceFilter>(kAnyFace);
    Add<QIxViewTypeFaceFilter>(kAnyFace);
    Add<YOxFaceFilter>(YOxFaceFilter::Any);
}
} // namespace

// Adds the items for the mode to a filter that the caller has already cleared. It has to be called
// again after each pick of an angle, since the list depends on what has been picked so far.
void QVxSceneDocUI::UpdateMeasureFilter(ZOxSelectionFilter& filter, uint32_t mode, bool noPreviousSelections,
                                        bool isThreePointAngle, const SmartPtr<VOxSelection>&)
{
    MeasureFilter measured(filter, GetDocument());
    switch (mode) {
    case QVxMeasurement::Distance:
        return measured.AddForDistance();
    case QVxMeasurement::Angle:
        // The order of the tests matters: without an earlier pick the wide list is used, whatever
        // isThreePointAngle says. After a point only points follow, and after a direction only
        // directions.
        return noPreviousSelections ? measured.AddForFirstOfAngle()
               : isThreePointAngle  ? measured.AddForPointOfAngle()
                                    : measured.AddForSideOfAngle();
    case QVxMeasurement::LoopLength:
        return measured.AddForLoopLength();
    case QVxMeasurement::Area:
        return measured.AddForArea();
    default:
        // For PartDistance and ComponentDistance QVxMeasureSelState::UpdateFilter has already
        // added an item of its own.
        return; // whole components are picked
    }
}
