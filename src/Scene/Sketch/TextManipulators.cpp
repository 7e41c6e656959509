/*
 * Starts the edit command for a sketch text on a double click, and resizes its box when a hot
 * point is dragged. In a drag, MakePreview has to come first: it reads the box into two corners
 * and adds one polyline to the preview. MovePreview then shifts the sides that belong to the hot
 * point and redraws that polyline, and MakeRequest turns the corners reached into a resize
 * request. The corners and the moved flag are the state these three share.
 */
#include "Scene/Sketch/TextManipulators.h"

#include "KU/SelectionSet.h"
#include "QvSrv/Selection/Sketch/SketchTextSelection.h"
#include "QvSrv/Sketch/SketchObjectRequests.h"
#include "Scene/Edit/Resources.h"
#include "Scene/Sketch/Resources.h"
#include "VOData/DisplayListItems.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Util.h"
#include "Ze/Annotation/StringUtil.h"
#include "ky/Sketch/PlanarSketch.h"

namespace {
constexpr uint32_t kChangesModel = 1;

bool MayChange(const ZOxSceneDoc* document)
{
    return document && document->UI()->PermittedCommand(kChangesModel);
}

// Which sides of the box move with a hot point: -1 for the left or lower one, 1 for the one opposite.
struct Grip
{
    int x, y;
    uint32_t cursor;
};

// Hot points 0 to 7 go clockwise from the lower left corner, so 4 is the upper right one with both
// sides at 1. An index of 8 or more takes the last entry, which moves the same sides as 0 under
// another cursor.
const Grip& GetGrip(uint32_t hotPoint)
{
    static constexpr Grip grips[] = {
        {-1, -1, IDC_RESIZE_RISING}, {-1, 0, IDC_RESIZE_HORIZONTAL}, {-1, 1, IDC_RESIZE_FALLING},
        {0, 1, IDC_RESIZE_VERTICAL}, {1, 1, IDC_RESIZE_RISING},      {1, 0, IDC_RESIZE_HORIZONTAL},
        {1, -1, IDC_RESIZE_FALLING}, {0, -1, IDC_RESIZE_VERTICAL},   {-1, -1, IDC_DRAG_SEVERAL}};
    return grips[std::min<size_t>(hotPoint, std::size(grips) - 1)];
}

bool EditText(const SmartPtr<VOxSelection>& selected)
{
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    const auto selection = DynamicCast<QVxSketchTextSelection>(selected);
    const auto text = selection ? TQuRefCast<KYxString>(selection->GetNode()) : nullptr;
    // The permission is asked of the server document, the preselection of the active one. Exactly
    // one object may be preselected.
    if (!MayChange(KAxDocUtil::GetActiveServerDocument()) || !document ||
        document->GetPreSelectionSet()->GetCount() != 1 || !text || !selection->IsOnActiveSketch())
        return false;
    ZOxUtil::InvokeCommand(text->GetTextType() == KYxString::AtPoint ? ID_EDIT_SKETCH_TEXT : ID_EDIT_GEOMETRY_TEXT,
                           nullptr, true);
    return true;
}
} // namespace

bool QVxSketchTextEditManipulator::StartDialog(VOxGraphicsContext*, PkGePoint3d*)
{
    return EditText(GetSelection());
}

// Small letters lie behind the hot points.
bool QVxSketchTextManipulator::StartDialog(VOxGraphicsContext*, PkGePoint3d*)
{
    return EditText(GetSelection());
}

QVxSketchTextManipulator::QVxSketchTextManipulator(const TQuRef<KYxString>& text, uint32_t hotPoint,
                                                   VOxSelection* selection)
    : QVxPreviewManipulator(selection), m_text(text), m_hotPoint(hotPoint)
{
}

uint32_t QVxSketchTextManipulator::GetPromptCursor()
{
    return GetGrip(m_hotPoint).cursor;
}

// The first corner is repeated at the end to close the polyline.
std::vector<PkGePoint3d> QVxSketchTextManipulator::GetOutline() const
{
    return {m_low, {m_low.x, m_high.y, 0}, m_high, {m_high.x, m_low.y, 0}, m_low};
}

bool QVxSketchTextManipulator::MakePreview(VOxDisplayList& preview, const VOxGraphicsContext*)
{
    if (!m_text || !m_text->GetConstraint() || !MayChange(KAxDocUtil::DocumentOf(m_text)))
        return false;
    const BBox box = QVxStringUtil::GetBBox(*m_text);
    m_low = box.Min();
    m_high = box.Max();
    // Forgets an earlier drag, so that a mere click makes no request.
    m_hasMoved = false;
    preview.Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListPolyLine(GetOutline())));
    return true;
}

// Each offset is added to the corners as the last call left them, so "from" has to be where that
// call's "to" was. A line that doesn't meet the sketch plane leaves the box as it is.
void QVxSketchTextManipulator::MovePreview(VOxDisplayList& preview, const PkGeLine3d& from, const PkGeLine3d& to)
{
    PkGePoint3d start, end;
    if (!from.intersectWith(PkGePlane::kXYPlane, start) || !to.intersectWith(PkGePlane::kXYPlane, end))
        return;
    constexpr double kMinWidth = 0.5, kMinHeight = 0.01;
    const Grip& grip = GetGrip(m_hotPoint);
    // The moving side stops short of the fixed one, so the box can't turn over: with x from 0 to
    // 2, dragging the left side by 3 gives min(3, 2 - 0.5) = 1.5.
    if (grip.x < 0)
        m_low.x = std::min(m_low.x + end.x - start.x, m_high.x - kMinWidth);
    else if (grip.x > 0)
        m_high.x = std::max(m_high.x + end.x - start.x, m_low.x + kMinWidth);
    if (grip.y < 0)
        m_low.y = std::min(m_low.y + end.y - start.y, m_high.y - kMinHeight);
    else if (grip.y > 0)
        m_high.y = std::max(m_high.y + end.y - start.y, m_low.y + kMinHeight);
    m_hasMoved = true;
    // Relies on the polyline from MakePreview being the first item of the preview.
    TQuRefCast<VOxDisplayListPolyLine>(preview.GetItemAt(0))->SetPoints(GetOutline());
}

SmartPtr<ZOxChangeRequest> QVxSketchTextManipulator::MakeRequest() const
{
    if (!m_hasMoved || !m_text)
        return nullptr;
    return MakeCounted<QVxResizeSketchTextRequest>(m_text, m_low, m_high);
}
