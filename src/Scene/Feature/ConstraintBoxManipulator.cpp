#include "Scene/Feature/ConstraintBoxManipulator.h"

#include "QvVoObjects/ConstraintMarkers.h"
#include "QvVoObjects/ConstraintProxy.h"
#include "Scene/Feature/Resources.h"
#include "Scene/Selector/Resources.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VOData/DisplayList.h"
#include "ZOSrv/SceneDoc.h"

namespace {
void UpdateViews()
{
    if (VOxSceneView* view = VOxSceneUtil::GetActiveView())
        view->GetDocument()->UpdateViews();
}

// The markers that keep the place of the glyph's bar.
std::vector<TQuRef<QVxGeoConstraintStateAttr>> GetMarkers(const QVxGeoConstraintModelProxy& glyph,
                                                          const VOxDisplayList& bar)
{
    std::vector<TQuRef<QVxGeoConstraintStateAttr>> markers;
    const auto add = [&](const KYxObject& object) {
        if (const auto marker = TQu::FindAttribute<QVxGeoConstraintStateAttr>(object))
            markers.push_back(marker);
    };
    if (const TQuRef<KYxGeometry2> geometry = glyph.GetGeometry()) {
        const bool isAtDot = glyph.GetConstraintType() == KYxConstraint2Type::PointOnCurve ||
                             glyph.GetConstraintType() == KYxConstraint2Type::PointOnPoint;
        if (!isAtDot)
            add(*geometry);
        return markers;
    }
    for (const TQuRef<VOxDisplayListItem>& item : bar)
        if (const auto other = DynamicCast<QVxGeoConstraintModelProxy>(item->GetModelProxy());
            other && other->GetConstraint())
            add(*other->GetConstraint());
    return markers;
}
} // namespace

QVxConstraintBoxManipulator::QVxConstraintBoxManipulator(const TQuRef<VOxDisplayListItem>& glyph,
                                                         VOxSelection* selection)
    : VOxManipulator(VOxSelection::Point, selection), m_glyph(glyph)
{
    if (const TQuRef<VOxDisplayList> bar = glyph ? glyph->GetOwner() : nullptr)
        m_moved = bar->GetOwner();
}

bool QVxConstraintBoxManipulator::StartDrag(VOxGraphicsContext*, const PkGeLine3d& ray)
{
    m_isDragging = false;
    if (!m_glyph || !m_moved)
        return false;
    if (const SmartPtr<VOxSelection> selection = GetSelection())
        m_toSketch = selection->NetXform().inverse();
    FindPlace(ray, m_start);
    m_current = m_start;
    return true;
}

// A ray along the sketch leaves the place as it was.
bool QVxConstraintBoxManipulator::FindPlace(const PkGeLine3d& ray, PkGePoint3d& place) const
{
    PkGeLine3d inSketch = ray;
    inSketch.transformBy(m_toSketch);
    return inSketch.intersectWith(PkGePlane::kXYPlane, place);
}

bool QVxConstraintBoxManipulator::Drag(VOxGraphicsContext*, const PkGeLine3d& from, const PkGeLine3d& to)
{
    if (!m_glyph || !m_moved)
        return false;
    m_isDragging = true;
    PkGePoint3d start, end;
    if (FindPlace(from, start) && FindPlace(to, end)) {
        m_current = {end.x, end.y, 0};
        m_moved->SetTransform(PkGeMatrix3d().setToTranslation(end - start) * m_moved->GetTransform());
    }
    UpdateViews();
    return true;
}

bool QVxConstraintBoxManipulator::EndDrag(VOxGraphicsContext*)
{
    if (!m_glyph || !m_moved)
        return false;
    if (!std::exchange(m_isDragging, false))
        return true; // it was only a press
    if (const auto* glyph = dynamic_cast<const QVxGeoConstraintModelProxy*>(m_glyph->GetModelProxy().get()))
        for (const TQuRef<QVxGeoConstraintStateAttr>& marker : GetMarkers(*glyph, *m_glyph->GetOwner())) {
            marker->SetPt({m_current.x, m_current.y});
            marker->SetVector({m_current.x - m_start.x, m_current.y - m_start.y});
        }
    return true;
}

bool QVxConstraintBoxManipulator::CancelDrag(VOxGraphicsContext*)
{
    UpdateViews();
    return true;
}

uint32_t QVxConstraintBoxManipulator::GetPromptCursor()
{
    return m_isDragging ? UINT(IDC_MOVE_ANNOTATION) : UINT(IDC_SELECT_CURSOR);
}

JAxStringResource QVxConstraintBoxManipulator::GetPromptText()
{
    return m_isDragging ? JAxStringResource{MSG_MOVE_ANNOTATION} : JAxStringResource();
}
