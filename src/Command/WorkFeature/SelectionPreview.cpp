/*
 * Turns a selection into preview items in the space of the edited part.
 * AddSelectionPreviewGraphics asks for the geometry behind the selection and handles it as a
 * plane, a point or a line. Planes become a closed outline with a fill, and their size comes from
 * the body around them, from the work plane's own extent or from a request, in that order. Sizes
 * are worked out before placement, which is applied last, to the finished corners or ends.
 */
#include "Command/WorkFeature/SelectionPreview.h"

#include "Command/WorkFeature/CGTriadFrame.h"
#include "QvSrv/Mesh/MeshSelection.h"
#include "QvSrv/Mesh/PointCloudSelection.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvSrv/Selection/WorkFeature/WorkfeatReqSelection.h"
#include "QvSrv/WorkFeature/CGSelectUtil.h"
#include "QvSrv/WorkFeature/CGUtil.h"
#include "VOData/DisplayListItems.h"
#include "VOData/PrimAttr.h"
#include "Vy-Qoj/Geometry.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"
#include "ky/GeomUtil.h"
#include "ky/WorkFeature/Plane.h"

namespace {
template <class Item, class... Arguments> void AddItem(const TQuRef<VOxDisplayList>& list, Arguments&&... arguments)
{
    list->Add(TQuRef<Item>(new Item(std::forward<Arguments>(arguments)...))); // which deletes it
}

// Takes the corners as an open ring, each once. They are passed by value, so the placement changes
// only this copy. The first corner is then repeated at the end, because the line has to close and
// AddPreviewFill expects it: four corners become five points.
void AddOutline(const TQuRef<VOxDisplayList>& list, std::vector<PkGePoint3d> corners, const PkGeMatrix3d& placement)
{
    // Without this, front() would be called on an empty vector.
    if (corners.empty())
        return;
    for (PkGePoint3d& corner : corners)
        corner.transformBy(placement);
    corners.push_back(corners.front());
    AddItem<VOxDisplayListPolyLine>(list, corners);
    AddPreviewFill(list, corners);
}

// Between opposite corners, which are in the plane's own coordinates.
void AddRectangle(const TQuRef<VOxDisplayList>& list, const PkGePlanarEnt& plane, const PkGePoint3d& lowerLeft,
                  const PkGePoint3d& upperRight, const PkGeMatrix3d& placement)
{
    PkGePoint3d origin;
    PkGeVector3d x, y;
    plane.getCoordSystem(origin, x, y);
    // Maps the plane's coordinates to the model: (u, v, 0) becomes origin + u * x + v * y. With
    // the origin at (0, 0, 5) and x and y along the model's axes, (2, 3, 0) becomes (2, 3, 5).
    const PkGeMatrix3d toModel = PkGeMatrix3d().setCoordSystem(origin, x, y, x.crossProduct(y));
    // The corners go round the rectangle. From (0, 0) and (4, 2) come (0, 0), (4, 0), (4, 2) and
    // (0, 2); another order would make the sides cross. In the product, toModel acts first and the
    // placement second.
    AddOutline(list, {lowerLeft, {upperRight.x, lowerLeft.y, 0}, upperRight, {lowerLeft.x, upperRight.y, 0}},
               placement * toModel);
}

// Of the body or mesh on which the selection lies; empty when it lies on none.
BBox GetBodyBox(const SmartPtr<VOxSelection>& selection)
{
    if (const auto onMesh = DynamicCast<QVxMeshBodyNodeSelection>(selection))
        return onMesh->GetBoundingBox();
    const auto onBody = DynamicCast<QIxBodyNodeSelection>(selection);
    return onBody ? vyx::get_entity_box(onBody->GetBodyNode()->GetModelerBody()) : BBox();
}

// Tries three sources for the size. A body or mesh comes first, so a plane on a part is as large
// as that part, then the extent of a work plane, and last the box of a request.
void AddPlane(const SmartPtr<VOxSelection>& selection, const TQuRef<VOxDisplayList>& list, const PkGePlanarEnt& plane,
              const PkGeMatrix3d& placement, double margin)
{
    if (const BBox box = GetBodyBox(selection); !box.IsEmpty())
        return AddPlanePreview(list, plane, box, margin, placement);

    const auto object = DynamicCast<QVxObjectSelection>(selection);
    if (const auto workPlane = TQuRefCast<KYxPlane>(object ? object->GetSelectionObject() : nullptr)) {
        PkGePoint3d lowerLeft, upperRight; // as the view shows it
        workPlane->GetExtent(lowerLeft, upperRight);
        // Each corner moves outward by half the margin. With a margin of 0.1, an extent of 10 by 4
        // grows to 11 by 4.4.
        const PkGeVector3d grown = (upperRight - lowerLeft) * (margin / 2);
        return AddRectangle(list, workPlane->GetPlane(), lowerLeft - grown, upperRight + grown, placement);
    }
    BBox box;
    if (const auto request = DynamicCast<QVxWorkfeatReqSelection>(selection))
        box = request->BoundingBoxForPlaneInSelectedTargetsSpace();
    QVxCGUtil::RescaleBoundingBox(box, margin);
    // The plane is cut by the box, so the outline need not be a rectangle. Its corners get the
    // placement alone, without the step from plane to model coordinates that AddRectangle adds.
    AddOutline(list, KYxGeomUtil::Trim(plane, box), placement);
}

// On a body, the line is fitted to the body's box, grown by a fixed margin and not by the one the
// caller gave for planes. Elsewhere it runs between its own ends. An endless line without a body
// has no length to show, so nothing is added.
void AddLine(const SmartPtr<VOxSelection>& selection, const TQuRef<VOxDisplayList>& list, const PkGeLinearEnt3d& line,
             const PkGeMatrix3d& placement)
{
    constexpr double kMargin = 0.1;
    PkGePoint3d start, end;
    if (BBox box = GetBodyBox(selection); !box.IsEmpty()) {
        QVxCGUtil::RescaleBoundingBox(box, kMargin);
        if (!KYxGeomUtil::Projection(line, box, start, end))
            return;
    } else if (line.hasEnds()) {
        start = line.startPoint();
        end = line.endPoint();
    } else
        return;
    AddItem<VOxDisplayListLine>(list, placement * start, placement * end);
}
} // namespace

void AddSelectionPreviewGraphics(const SmartPtr<VOxSelection>& selection, const TQuRef<VOxDisplayList>& list,
                                 double margin)
{
    if (DynamicCast<QVxPointCloudSelection>(selection))
        return;
    // This pointer owns the geometry; plane, point and line below only borrow it until the
    // function returns. If it is null, the casts give null too and nothing is added.
    const std::unique_ptr<PkGeEntity3d> rep = QVxCGSelectUtil::GetPkGeRep(selection);
    const PkGeMatrix3d placement = GetTransformToEditedPart(selection);
    if (const auto* plane = dynamic_cast<PkGePlanarEnt*>(rep.get()))
        AddPlane(selection, list, *plane, placement, margin);
    else if (const auto* point = dynamic_cast<PkGePosition3d*>(rep.get()))
        AddItem<VOxDisplayListPoint>(list, placement * point->point3d());
    else if (const auto* line = dynamic_cast<PkGeLinearEnt3d*>(rep.get()))
        AddLine(selection, list, *line, placement);
}

void AddPlanePreview(const TQuRef<VOxDisplayList>& list, const PkGePlanarEnt& plane, const BBox& box, double margin,
                     const PkGeMatrix3d& placement)
{
    // Only a point and the normal are taken over. The corners are measured along the axes of this
    // new plane, so AddRectangle must get the same one and not the caller's.
    const PkGePlane fresh(plane.pointOnPlane(), plane.normal()); // with the axes that a work plane has
    PkGePoint3d lowerLeft, upperRight;
    QVxCGUtil::BBoxToWorkPlane(box, fresh, lowerLeft, upperRight, margin);
    AddRectangle(list, fresh, lowerLeft, upperRight, placement);
}

void AddPreviewFill(const TQuRef<VOxDisplayList>& list, const std::vector<PkGePoint3d>& outline)
{
    // Counts the repeated last point, so four is a triangle, the least that has an area.
    if (outline.size() < 4)
        return;
    const std::vector<PkGePoint3d> points(outline.begin(), outline.end() - 1);
    std::vector<uint32_t> corners;
    // A fan of triangles from corner 0. A rectangle comes with five points and keeps four, so i is
    // 2 and then 3, which gives 0, 1, 2 and 0, 2, 3. The fan stays inside the outline only if that
    // is convex.
    for (uint32_t i = 2; i < points.size(); ++i)
        corners.insert(corners.end(), {0, i - 1, i});
    const TQuRef<VOxDisplayListMesh> mesh(new VOxDisplayListMesh(points, corners));

    JOxMaterial material(
        KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme()->GetInactiveComponentColor());
    material.SetTransparency(0.05f); // nearly clear
    constexpr int kPriority = 3;     // as strong as the colour of the list
    mesh->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(material, kPriority));
    constexpr int kOverHighlights = 30; // a plane may lie on the face that was picked for it
    mesh->PushAttribute(MakeCounted<VOxDepthPriorityPrimAttr>(kOverHighlights));
    list->Add(mesh);
}
