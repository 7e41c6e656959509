/*
 * Takes the rays of a drag from the scene to the part, has the derived class work out the
 * placement in Begin and Step, and moves the preview there. A held preview marks a running drag,
 * and without one Drag changes nothing.
 */
#include "Scene/Edit/TriadDragManipulator.h"

#include "QvSrv/Triad/XfmSceneUtil.h"
#include "Scene/Edit/TransientPreview.h"
#include "pkge232/Curves3d.h"

QVxTriadDragManipulator::QVxTriadDragManipulator(UINT cursor, UINT prompt)
    : VOxManipulator(VOxSelection::Point, nullptr), m_cursor(cursor), m_prompt(prompt)
{
}

QVxTriadDragManipulator::~QVxTriadDragManipulator() = default;

bool QVxTriadDragManipulator::StartDrag(VOxGraphicsContext*, const PkGeLine3d& ray)
{
    const PkGeMatrix3d toScene = QVx3dXfmSceneUtil::GetXformFromSelectedPartToRoot(GetSelection().get());
    m_toPart = toScene.inverse();
    m_preview = ReplaceTriad(toScene);
    PkGeLine3d start = ray;
    start.transformBy(m_toPart);
    Begin(start);
    return true;
}

bool QVxTriadDragManipulator::Drag(VOxGraphicsContext*, const PkGeLine3d& from, const PkGeLine3d& to)
{
    PkGeLine3d before = from, now = to;
    before.transformBy(m_toPart);
    now.transformBy(m_toPart);
    if (m_preview && Step(before, now)) {
        m_preview->SetTransform(GetPlacement());
        OnMoved();
    }
    return true;
}

bool QVxTriadDragManipulator::EndDrag(VOxGraphicsContext*)
{
    // The exchange makes a second call do nothing. The old preview is destroyed with the
    // condition, hence before the triad comes back.
    if (std::exchange(m_preview, nullptr))
        RestoreTriad();
    return true;
}
