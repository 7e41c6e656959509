/*
 * Collects lines and filled rectangles in a display list and draws them with a device camera in
 * place of that of the scene. The state of the target is pushed before and popped after, so that
 * the scene's own drawing isn't affected.
 */
#include "Scene/Selector/SelTransientObj.h"

#include "Jo/AllLineStrategy.h"
#include "Jo/DrawTarget.h"

int QVxSelTransientObj::AddLine(const PkGePoint3d& start, const PkGePoint3d& end, JOxLineStyle::ELinePattern pattern,
                                const JOxColor& color)
{
    return m_displayList.Add(MakeCounted<JOxDisplayListLine>(start, end, pattern, color));
}

int QVxSelTransientObj::AddRect(const PkGePoint3d& corner, const PkGePoint3d& opposite,
                                JOxLineStyle::ELinePattern pattern, const JOxColor& color)
{
    // Two triangles share the diagonal: corner 0,0 and opposite 4,3 add the points 4,0 and 0,3.
    const std::vector<PkGePoint3d> triangles{corner,   {opposite.x, corner.y, 0}, opposite, corner,
                                             opposite, {corner.x, opposite.y, 0}};
    return m_displayList.Add(MakeCounted<JOxDisplayListTriangles>(triangles, pattern, color));
}

void QVxSelTransientObj::Draw()
{
    constexpr uint32_t kSavedState = 0x180031; // camera, matrix, line style and colour
    JOxDrawTarget* target = GetDrawTarget();
    if (!target)
        return;
    target->Push(kSavedState, 0);
    target->SetDeviceCamera(1.0, -1.0);
    {
        // The inner block ends the strategy's life before the state is popped.
        const JOxAllLineStrategy strategy(*target);
        m_displayList.Draw(*target);
    }
    target->Pop(0);
}
