/*
 * Drags a copy of the annotation while the annotation's own node is hidden. StartDrag makes the
 * copy and its preview, Drag brings each ray into the component's coordinates and lets Move change
 * the copy, and EndDrag or CancelDrag shows the node again. After that GetRequest compares the
 * copy's layout with the one at the start, and asks the derived class for a request only if they
 * differ. The copy therefore outlives the preview.
 */
#include "Scene/AnnotationDrag/3daManipulatorBase.h"

#include "Jo/SeenPlane.h"
#include "Scene/Annotation/3daKinds.h"
#include "Scene/Edit/TransientPreview.h"
#include "VOData/DataUtil.h"
#include "VOData/DisplayListItems.h"
#include "VOData/GraphicsContext.h"
#include "VOData/PrimAttr.h"
#include "Vy-Qoj/Geometry.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Preferences/ColorScheme.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Util.h"

#include <algorithm>
#include <cmath>

QVx3daManipulatorBase::QVx3daManipulatorBase(VOxSelection* selection, const TQuRef<QVx3DAnnotationNode>& node,
                                             VOxSelection::EClass rank)
    : VOxManipulator(rank, selection), m_node(node)
{
}

QVx3daManipulatorBase::~QVx3daManipulatorBase()
{
    // A drag that was neither ended nor cancelled would otherwise leave the annotation hidden.
    Finish();
}

PkGePoint3d QVx3daManipulatorBase::GetPickedPoint() const
{
    const SmartPtr<VOxSelection> selection = GetSelection();
    return selection ? selection->ClosestPoint() : PkGePoint3d();
}

void QVx3daManipulatorBase::Show(bool isShown)
{
    if (!m_util)
        return;
    std::vector<TQuRef<ZEx3DAnnotation>> all{m_util->GetAnnotation()};
    if (all.front())
        for (const TQuRef<ZEx3DAnnotation>& other : all.front()->GetMovedWith())
            all.push_back(other);
    // An annotation that has no node in the scene map is passed over.
    for (const TQuRef<ZEx3DAnnotation>& each : all)
        if (const auto node = VOxDataUtil::GetSceneTagMap().GetScene<QVx3DAnnotationNode>(each))
            node->SetVisible(isShown);
}

bool QVx3daManipulatorBase::StartDrag(VOxGraphicsContext*, const PkGeLine3d& ray)
{
    const SmartPtr<VOxSelection> selection = GetSelection();
    // What an earlier drag has left must not become a request of this one.
    m_hasEnded = false;
    m_cursor = Follows;
    m_util = QVx3daAnnoUtilFactory::Create(GetAnnotation());
    // FindGrip reads the copy through GetUtil, so m_util has to be set before it is called.
    const std::optional<PkGePoint3d> grip = m_util && selection ? FindGrip() : std::nullopt;
    if (!grip)
        return false;
    const PkGeMatrix3d toScene = selection->NetXform();
    m_toComponent = toScene.inverse();
    PkGeLine3d inComponent = ray;
    inComponent.transformBy(m_toComponent);
    PkGePoint3d point;
    // Keeps the grip from jumping to the mouse. With the grip at (5, 2) and a ray that meets the
    // plane at (4, 2) the offset is (1, 0), so a later hit at (7, 3) puts the grip at (8, 3). A
    // ray that misses the plane gives no offset.
    m_grabOffset = inComponent.intersectWith(m_util->GetPlane(), point) ? *grip - point : PkGeVector3d();
    m_preview = std::make_unique<QVx3dXfmTransientPreview>(toScene);
    DrawCopy();
    // Hidden only when there is a preview, since Finish takes the preview as the sign that it has
    // to show the annotation again.
    Show(false);
    m_preview->Show();
    return true;
}

bool QVx3daManipulatorBase::Move(const PkGeLine3d& ray)
{
    PkGePoint3d point;
    // Without a hit the copy stays where it was, but the result is still true, so a release there
    // keeps the last place.
    if (m_isPlaneSeen && ray.intersectWith(m_util->GetPlane(), point))
        MoveGrip(point + m_grabOffset);
    return true;
}

bool QVx3daManipulatorBase::Drag(VOxGraphicsContext* context, const PkGeLine3d& from, const PkGeLine3d& to)
{
    if (!m_preview || !GetAnnotation())
        return false;
    const JOxDrawTarget* target = context ? context->GetDrawTarget() : nullptr;
    PkGePlane plane = m_util->GetPlane();
    // The rays come in scene coordinates, so the plane is taken there for this test; Move gets the
    // ray in the component's.
    plane.transformBy(m_toComponent.inverse());
    // Without a draw target there is no view to judge by, and the plane counts as seen.
    m_isPlaneSeen = !target || JOxSeenDrag().Step(target->GetViewTransform(), plane, from, to);
    PkGeLine3d ray = to;
    ray.transformBy(m_toComponent);
    m_cursor = Move(ray) ? Follows : Stuck;
    DrawCopy();
    m_preview->Redraw();
    return true;
}

namespace {
// A frame around all that the annotation has in its plane.
TQuRef<VOxDisplayListItem> MakePlaneFrame(const ZEx3daLayout& layout)
{
    PkGePoint3d origin;
    PkGeVector3d right, up;
    layout.GetPlane().getCoordSystem(origin, right, up);
    std::vector<PkGePoint3d> points = layout.points;
    points.insert(points.end(), layout.vertices.begin(), layout.vertices.end());
    points.push_back(layout.textPoint);
    BBox box;
    for (const PkGePoint3d& point : points) {
        // Measured along the plane's own axes, so that the frame lies in the plane however that is
        // turned in the component.
        const PkGePoint3d inPlane{(point - origin).dotProduct(right), (point - origin).dotProduct(up), 0};
        box.Extend({inPlane, inPlane});
    }
    constexpr double kMargin = 1; // centimetres
    // The margin also gives the frame an area when all points coincide: a single point gets a
    // square of 2 by 2.
    const PkGePoint3d low = box.Min() - PkGeVector3d(kMargin, kMargin, 0),
                      high = box.Max() + PkGeVector3d(kMargin, kMargin, 0);
    const auto at = [&](double x, double y) { return origin + right * x + up * y; };
    const TQuRef<VOxDisplayListItem> frame(new VOxDisplayListPolyLine(
        {at(low.x, low.y), at(high.x, low.y), at(high.x, high.y), at(low.x, high.y), at(low.x, low.y)}));
    frame->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(
        KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme()->GetSecondarySelectColor()));
    return frame;
}
} // namespace

void QVx3daManipulatorBase::DrawCopy() const
{
    VOxDisplayList& list = *m_preview->GetDisplayList();
    m_util->Draw(list);
    if (m_showsPlane)
        list.Add(MakePlaneFrame(m_util->GetLayout()));
    AddGuides(list);
}

void QVx3daManipulatorBase::Finish()
{
    // The exchange lets only the first call after a start show the annotation; the destructor may
    // call again after EndDrag.
    if (std::exchange(m_preview, nullptr))
        Show(true);
}

bool QVx3daManipulatorBase::EndDrag(VOxGraphicsContext*)
{
    // Has to be worked out before Finish drops the preview. A release on Stuck leaves nothing to
    // request.
    m_hasEnded = m_preview && m_cursor == Follows;
    Finish();
    return true;
}

bool QVx3daManipulatorBase::CancelDrag(VOxGraphicsContext*)
{
    Finish();
    return true;
}

namespace {
// Whoever drags something back to where it was changes nothing.
bool HasMoved(const ZEx3daLayout& from, const ZEx3daLayout& to)
{
    // Points closer than the absolute resolution are the same. Lists of different lengths are
    // never equal.
    const auto isSame = [](const PkGePoint3d& a, const PkGePoint3d& b) { return a.distanceTo(b) < vyx::get_resabs(); };
    return !isSame(from.textPoint, to.textPoint) || std::abs(from.landing - to.landing) >= vyx::get_resabs() ||
           !std::ranges::equal(from.points, to.points, isSame) ||
           !std::ranges::equal(from.vertices, to.vertices, isSame);
}
} // namespace

SmartPtr<ZOxChangeRequest> QVx3daManipulatorBase::GetRequest()
{
    // The exchange comes first, so an ended drag is asked about once: a second call gives null,
    // whether or not the first one made a request.
    const bool hasMoved =
        std::exchange(m_hasEnded, false) && GetAnnotation() && HasMoved(m_util->GetStartLayout(), m_util->GetLayout());
    return hasMoved ? MakeRequest() : nullptr;
}

bool QVx3daManipulatorBase::StartDialog(VOxGraphicsContext*, PkGePoint3d*)
{
    constexpr uint32_t kEdits = 1;
    ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
    const QVx3daKind* kind = m_node ? QVx3daKind::Of(*m_node) : nullptr;
    // A missing node has left kind null, and so opens no dialog either.
    if (!document || !document->UI()->PermittedCommand(kEdits) || !kind)
        return false;
    ZOxUtil::InvokeCommand(kind->dialog, nullptr, true);
    return true;
}
