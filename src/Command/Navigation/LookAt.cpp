/*
 * Works out the camera for a view of the selected object; moving the view there is left to the
 * caller. LookAt finds the function for the selection's type in a table. Faces, work planes,
 * sketches, dimensions and parts become a Frame, for which LookAtFrame chooses the side and FindUp
 * the upward direction before LookFrom places the eye. Triad parts go straight to LookFrom, and an
 * edge merely rolls and shifts the given camera. An empty result means that there is no such view.
 */
#include "Command/Navigation/LookAt.h"

#include "Command/MoveRotate/XfmTriadSelection.h"
#include "QvSrv/Selection/Assembly/AssemblyFeatureSelection.h"
#include "QvSrv/Selection/Part/EdgeSelection.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvSrv/Selection/Part/PartSelection.h"
#include "QvSrv/Selection/Sketch/SketchGeomSelections.h"
#include "QvSrv/Selection/WorkFeature/COGSelection.h"
#include "QvSrv/Selection/WorkFeature/UCSSelection.h"
#include "QvSrv/Selection/WorkFeature/WorkplaneSelection.h"
#include "Scene/Sketch3D/ConstraintSelection.h"
#include "Vy-Qoj/Geometry.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/ModelingSettings.h"

namespace {
using View = std::optional<JOxWorldCamera>;

bool IsMinimumRotation()
{
    return VOxDisplayPreferences::GetDisplayPreferences()->IsViewMinimumRotation();
}

// A plane with its directions in the scene.
struct Frame
{
    PkGePoint3d target;
    PkGeVector3d x, y, normal;
};

// With minimum rotation this is whichever of x, -x, y and -y lies nearest to the camera's present
// up vector. If up has the products 0.2 with x and -0.9 with y, the result is -y.
PkGeVector3d FindUp(const JOxWorldCamera& camera, const Frame& frame)
{
    if (!IsMinimumRotation())
        return frame.y;
    const PkGeVector3d& up = camera.GetUpVector();
    constexpr double kRounding = 1e-6; // from the isometric view both are as near
    // On a tie y wins. Without the margin, rounding would decide between the two, and the same
    // view could turn out differently from one call to the next.
    const bool isAlongX = std::abs(up.dotProduct(frame.x)) > std::abs(up.dotProduct(frame.y)) + kRounding;
    const PkGeVector3d& nearest = isAlongX ? frame.x : frame.y;
    return up.dotProduct(nearest) < 0 ? -nearest : nearest;
}

JOxWorldCamera LookFrom(const JOxWorldCamera& camera, const PkGePoint3d& target, const PkGeVector3d& toEye,
                        const PkGeVector3d& up)
{
    JOxWorldCamera result = camera;
    result.SetTarget(target, true);
    // With no distance between eye and target, the new eye would land on the target and leave no
    // line of sight. Starting over from the given camera and shifting it by the offset of the
    // targets keeps its old distance instead.
    if (result.GetDistance() <= PkGeContext::gTol.equalPoint()) { // the eye is just there
        result = camera;
        result.Dolly(target - camera.GetTarget());
    }
    // The direction to the eye must have unit length, or it would scale the distance: a target at
    // the origin, toEye (0, 0, 1) and distance 50 put the eye at (0, 0, 50).
    result.SetPositionTargetUpVector(target + toEye * result.GetDistance(), target, up);
    return result;
}

JOxWorldCamera LookAtFrame(const JOxWorldCamera& camera, const Frame& frame)
{
    // The view direction runs away from the eye, so a positive product with the normal means that
    // the camera already sees the back. Staying on that side saves turning the view over.
    const bool isBehind = IsMinimumRotation() && frame.normal.dotProduct(camera.GetViewDirection()) > 0;
    return LookFrom(camera, frame.target, isBehind ? -frame.normal : frame.normal, FindUp(camera, frame));
}

// What the user draws in the plane meanwhile stays upright.
Frame MakeFrame(const PkGePlane& plane, const PkGeMatrix3d& toScene, ZOxSceneDoc* document)
{
    // The plane's own axes are the starting point; they may be turned in any way within it.
    PkGePoint3d origin;
    PkGeVector3d x, y;
    plane.getCoordSystem(origin, x, y);
    const QVxCommandCtx* const edited =
        document ? document->FindActiveContext(ZOxSceneDoc::ECommandContext::Sketch) : nullptr;
    if (edited && edited->GetSketch()) {
        const PkGeMatrix3d sketch = edited->GetSketchTransform();
        // The sketch's axes fit when its origin lies in the plane and the normals are parallel.
        // They replace x and y alone: the side to look from still comes from the plane's normal.
        // The comparison takes place before toScene is applied, which then moves either pair of
        // axes alike.
        if (plane.isOn(sketch * PkGePoint3d::kOrigin) && plane.normal().isParallelTo(sketch * PkGeVector3d::kZAxis)) {
            x = sketch * PkGeVector3d::kXAxis;
            y = sketch * PkGeVector3d::kYAxis;
        }
    }
    return {toScene * origin, toScene * x, toScene * y, toScene * plane.normal()};
}

View LookAtFace(const JOxWorldCamera& camera, VOxSelection& selection)
{
    // A cast to a reference throws on a wrong type instead of yielding null. It relies on the
    // table in LookAt, which matches the type before it calls.
    const auto& picked = dynamic_cast<const QIxFaceSelection&>(selection);
    const VYxFACE face = picked.Face();
    PkGePoint3d center;
    // Fills in the centre that becomes the target. A face that isn't planar ends here without a
    // view.
    if (!vyx::planar_face_property(face, center))
        return {};
    return LookAtFrame(camera, MakeFrame(PkGePlane(center, vyx::plane_normal(face)), selection.NetXform(),
                                         KAxDocUtil::DocumentOf(picked.GetPart())));
}

View LookAtPlane(const JOxWorldCamera& camera, VOxSelection& selection, const TQuRef<KYxPlane>& plane)
{
    if (!plane)
        return {};
    VOxScenePath part = selection.GetPath(); // the object's own node moves what is drawn of it
    part.Pop();
    return LookAtFrame(camera, MakeFrame(plane->GetPlane(), part.NetXform(), KAxDocUtil::DocumentOf(plane)));
}

View LookAtWorkplane(const JOxWorldCamera& camera, VOxSelection& selection)
{
    return LookAtPlane(camera, selection, dynamic_cast<const QVxWorkplaneSelection&>(selection).GetWorkplane());
}

// At the plane that its document's settings name.
View LookAtCoordinateSystem(const JOxWorldCamera& camera, VOxSelection& selection)
{
    const TQuRef<KYxUCS>& system = dynamic_cast<const QVxUCSSelection&>(selection).GetUCS();
    if (!system)
        return {};
    // Any value other than XZ and YZ means the XY plane.
    const int32_t plane = KYxModelingSettings::GetUCSSettings(*TQu::DatabaseOf(system)).defaultPlane;
    return LookAtPlane(camera, selection,
                       plane == UCSSettings::XZ   ? system->GetPlaneXZ()
                       : plane == UCSSettings::YZ ? system->GetPlaneYZ()
                                                  : system->GetPlaneXY());
}

View LookAtCenterPlane(const JOxWorldCamera& camera, VOxSelection& selection)
{
    // Without a document MakeFrame skips the search for an edited sketch, and the plane keeps its
    // own axes.
    return LookAtFrame(camera, MakeFrame(PkGePlane::kXYPlane, selection.NetXform(), nullptr));
}

// The callers put this point into a Frame as it is, without a transform, so it counts as a point
// of the scene. An empty box has no centre, and the scene's origin stands in for it.
PkGePoint3d GetMiddle(const VOxSelection& selection)
{
    const BBox box = selection.BoundingBox();
    return box.IsEmpty() ? PkGePoint3d::kOrigin : box.Center();
}

// At the front of the sketch, with its X axis to the right.
View LookAtSketch(const JOxWorldCamera& camera, VOxSelection& selection)
{
    const PkGeMatrix3d toScene = selection.NetXform();
    return LookAtFrame(camera, {GetMiddle(selection), toScene * PkGeVector3d::kXAxis, toScene * PkGeVector3d::kYAxis,
                                toScene * PkGeVector3d::kZAxis});
}

// At the plane in which the dimension is drawn.
View LookAtDimension(const JOxWorldCamera& camera, VOxSelection& selection)
{
    const auto& dimension = dynamic_cast<const J4xConstraintSelection&>(selection);
    if (!dimension.GetFeatureDimensionAttr())
        return {};
    // Leads from the dimension's own frame to the scene: the attribute's frame applies first, then
    // the transform of the selection.
    const PkGeMatrix3d frame = selection.NetXform() * dimension.GetFeatureDimensionAttr()->GetFrame();
    return LookAtFrame(camera, {GetMiddle(selection), frame * PkGeVector3d::kXAxis, frame * PkGeVector3d::kYAxis,
                                frame * PkGeVector3d::kZAxis});
}

// At the plane that the part of the triad lies in, or along it for a ring. Arrows and the origin have no sides.
View LookAtTriad(const JOxWorldCamera& camera, VOxSelection& selection)
{
    const auto& part = dynamic_cast<const QVx3dXfmTriadSelection&>(selection);
    // For a part of the Z axis this is {x, y, z}. PlaneXY is then seen from z with y up, and
    // RotateZ from y with x up, so that the ring appears edge-on. Calling LookFrom directly
    // bypasses the minimum rotation setting: side and up direction are the same wherever the
    // camera was.
    const auto [first, second, axis] = Get3dXfmHotZoneAxes(part.HotZone());
    const PkGeMatrix3d toScene = selection.NetXform();
    const PkGePoint3d target = toScene * PkGePoint3d::kOrigin;
    switch (part.GetHotZoneKind()) {
    case QVx3dXfmTriadSelection::PlaneKind:
        return LookFrom(camera, target, toScene * axis, toScene * second);
    case QVx3dXfmTriadSelection::RotationKind:
        return LookFrom(camera, target, toScene * second, toScene * first);
    default:
        return {};
    }
}

// From above or below, however the part lies.
View LookAtPart(const JOxWorldCamera& camera, VOxSelection& selection)
{
    // The X and Y axes turn with the part, but the normal is the scene's own Z. Without minimum
    // rotation the view is therefore from above.
    const PkGeMatrix3d toScene = selection.NetXform();
    return LookAtFrame(camera, {GetMiddle(selection), toScene * PkGeVector3d::kXAxis, toScene * PkGeVector3d::kYAxis,
                                PkGeVector3d::kZAxis});
}

// The camera goes on looking the same way. The edge becomes horizontal, and what was picked of it comes to the middle.
View LookAtEdge(const JOxWorldCamera& camera, VOxSelection& selection)
{
    const TQuRef<VOxBodyDLEntity> shown = dynamic_cast<const QIxEdgeSelection&>(selection).GetDLEntity();
    PkGePoint3d start, end;
    if (!shown || !shown->GetEdgeVertices(start, end))
        return {};
    const PkGeMatrix3d toScene = selection.NetXform();
    // Perpendicular to both the line of sight and the edge, which is what makes the edge
    // horizontal. Looking along (0, 0, -1) at an edge along (1, 0, 0) gives (0, -1, 0), and the
    // opposite edge direction gives (0, 1, 0). So the order of the vertices decides which way is
    // up, unless minimum rotation flips the vector towards the present one.
    PkGeVector3d up = camera.GetViewDirection().crossProduct((toScene * (end - start)).normal());
    // An edge along the line of sight has no cross product to turn by.
    if (up.isZeroLength())
        return {};
    if (IsMinimumRotation() && up.dotProduct(camera.GetUpVector()) < 0)
        up.negate();
    JOxWorldCamera result = camera;
    result.SetUpVector(up);
    // The closest point is in the selection's own coordinates and needs the transform. The camera
    // is shifted by the offset between the targets, which keeps its direction and distance.
    result.Dolly(toScene * selection.ClosestPoint() - camera.GetTarget());
    return result;
}
} // namespace

std::optional<JOxWorldCamera> LookAt(const JOxWorldCamera& camera, const SmartPtr<ZOxSelection>& selection)
{
    // The first matching row wins, and IsKindOf is asked row by row. A type that derives from
    // another one listed here has to stand before it to get its own function.
    static const std::pair<int32_t, View (*)(const JOxWorldCamera&, VOxSelection&)> kKinds[] = {
        {QIxFaceSelection::SelectionTypeID(), &LookAtFace},
        {QIxEdgeSelection::SelectionTypeID(), &LookAtEdge},
        {WUxCurveSelection::SelectionTypeID(), &LookAtSketch},
        {WUxSketchObjectSelection::SelectionTypeID(), &LookAtSketch},
        {QVxAssemblyFeatureSketchSelection::SelectionTypeID(), &LookAtSketch},
        {QVxWorkplaneSelection::SelectionTypeID(), &LookAtWorkplane},
        {QVx3dXfmTriadSelection::SelectionTypeID(), &LookAtTriad},
        {J4xConstraintSelection::SelectionTypeID(), &LookAtDimension},
        {QIxPartSelection::SelectionTypeID(), &LookAtPart},
        {QVxCOGWorkplaneSelection::SelectionTypeID(), &LookAtCenterPlane},
        {QVxUCSSelection::SelectionTypeID(), &LookAtCoordinateSystem},
    };
    const SmartPtr<VOxSelection> inScene = VOxToSceneSelection(selection);
    if (!inScene || inScene->GetPath().IsEmpty())
        return {};
    for (const auto& [type, look] : kKinds)
        if (inScene->IsKindOf(type))
            return look(camera, *inScene);
    return {};
}
