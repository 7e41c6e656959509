#include "Scene/Special/Linked/OleImageManipulator.h"

#include "QvSrv/Linked/OleImageRequests.h"
#include "Scene/Sketch3D/Resources.h"
#include "Scene/Special/Linked/OleLinkEmbedEntrySelection.h"
#include "Scene/Special/Linked/Resources.h"
#include "Scene/Work/Resources.h"

namespace {
// The handles of the frame, see QVxOleLinkEmbedEntrySelection::BuildDisplayList.
enum EFrameHandle : uint32_t
{
    TopLeft = 1,
    TopRight = 2,
    BottomRight = 3,
    BottomLeft = 4,
    Top = 5,
    Right = 6,
    Bottom = 7,
    Left = 8,
};
} // namespace

TQuRef<QVxOleImageNode> QVxOleImageManipulator::GetImageNode() const
{
    return TQuRefCast<QVxOleImageNode>(GetSelection()->GetPath().Top());
}

bool QVxOleImageManipulator::CanBeHidden() const
{
    const TQuRef<QVxOleImageNode> node = GetImageNode();
    return node && !node->IsInFront();
}

bool QVxOleImageManipulator::MakePreview(VOxDisplayList& preview, const VOxGraphicsContext*)
{
    const TQuRef<QVxOleImageNode> node = GetImageNode();
    if (!node)
        return false;
    m_upperLeft = node->GetUpperLeft();
    m_lowerRight = node->GetLowerRight();
    QVxOleLinkEmbedEntrySelection::BuildDisplayList(m_upperLeft, m_lowerRight, preview);
    return true;
}

void QVxOleImageManipulator::MovePreview(VOxDisplayList& preview, const PkGeLine3d& from, const PkGeLine3d& to)
{
    PkGePoint3d start, end;
    if (!from.intersectWith(PkGePlane::kXYPlane, start) || !to.intersectWith(PkGePlane::kXYPlane, end))
        return;
    Move(end - start);
    QVxOleLinkEmbedEntrySelection::BuildDisplayList(m_upperLeft, m_lowerRight, preview);
}

// --- As a whole ------------------------------------------------------------------------------------------------------

void QVxOleImageMover::Move(const PkGeVector3d& way)
{
    m_upperLeft += way;
    m_lowerRight += way;
}

SmartPtr<ZOxChangeRequest> QVxOleImageMover::MakeRequest() const
{
    const TQuRef<QVxOleImageNode> node = GetImageNode();
    return node ? MakeCounted<QVxMoveOleImageRequest>(node, m_upperLeft) : nullptr;
}

uint32_t QVxOleImageMover::GetPromptCursor()
{
    return IDC_MOVE_WORK_PLANE;
}

JAxStringResource QVxOleImageMover::GetPromptText()
{
    return MSG_MOVE_PICTURE;
}

// --- By a handle -----------------------------------------------------------------------------------------------------

QVxOleImageStretcher::QVxOleImageStretcher(VOxSelection* selection, uint32_t handle)
    : QVxOleImageManipulator(selection), m_handle(handle)
{
}

bool QVxOleImageStretcher::MakePreview(VOxDisplayList& preview, const VOxGraphicsContext* context)
{
    if (!QVxOleImageManipulator::MakePreview(preview, context))
        return false;
    m_a = m_upperLeft;
    m_b = m_lowerRight;
    m_width = m_b.x - m_a.x;
    m_height = m_a.y - m_b.y;
    return true;
}

// Where the mouse has taken the corners is kept, so that no movement gets lost while the picture can't follow it.
void QVxOleImageStretcher::Move(const PkGeVector3d& way)
{
    const bool isLeft = m_handle == TopLeft || m_handle == BottomLeft || m_handle == Left;
    const bool isTop = m_handle == TopLeft || m_handle == TopRight || m_handle == Top;
    if (m_handle != Top && m_handle != Bottom)
        (isLeft ? m_a : m_b).x += way.x;
    if (m_handle != Left && m_handle != Right)
        (isTop ? m_a : m_b).y += way.y;

    PkGePoint3d a = m_a, b = m_b;
    if (m_handle <= BottomLeft) {
        // A corner keeps the proportions: what has grown more counts, and the rest follows.
        const double width = b.x - a.x, height = a.y - b.y;
        if (height * m_width > width * m_height)
            (isLeft ? a : b).x = isLeft ? b.x - height * m_width / m_height : a.x + height * m_width / m_height;
        else
            (isTop ? a : b).y = isTop ? b.y + width * m_height / m_width : a.y - width * m_height / m_width;
    }
    if (b.x <= a.x || a.y <= b.y)
        return; // it stays as it was
    m_upperLeft = a;
    m_lowerRight = b;
}

SmartPtr<ZOxChangeRequest> QVxOleImageStretcher::MakeRequest() const
{
    const TQuRef<QVxOleImageNode> node = GetImageNode();
    return node ? MakeCounted<QVxResizeOleImageRequest>(node, m_upperLeft, m_lowerRight.x - m_upperLeft.x,
                                                        m_upperLeft.y - m_lowerRight.y)
                : nullptr;
}

uint32_t QVxOleImageStretcher::GetPromptCursor()
{
    if (m_handle == TopRight || m_handle == BottomLeft)
        return IDC_DRAG_SPLINE_HANDLE; // the same arrow
    if (m_handle == Left || m_handle == Right)
        return IDC_STRETCH_ACROSS;
    if (m_handle == Top || m_handle == Bottom)
        return IDC_STRETCH_UPRIGHT;
    return IDC_STRETCH;
}

JAxStringResource QVxOleImageStretcher::GetPromptText()
{
    return MSG_STRETCH_PICTURE;
}
