/*
 * Passes a mouse drag on to the navigation tool as the begin, update and end of one operation.
 */
#include "Command/Navigation/ZorloNavDragger.h"

#include "VO/SceneView.h"
#include "VO/ZorloNavTool.h"

void QVxZorloNavDragger::BeginOperation(int operation, CPoint point, VOxSceneView* view)
{
    BeginChange(point, view);
    // With NoOperation the drag still starts, but the tool isn't told of a beginning.
    if (operation != VOxZorloNavTool::NoOperation)
        view->GetZorloNavTool()->DoACBeginOperation(operation, point.x, point.y, true, false);
}

void QVxZorloNavDragger::Drag(CPoint point)
{
    constexpr int kMouseMove = 12;
    if (VOxSceneView* view = GetView())
        view->GetZorloNavTool()->DoACUpdateOperationParams(point.x, point.y, kMouseMove);
    SetLastPoint(point);
}

void QVxZorloNavDragger::EndOperation()
{
    VOxZorloNavTool* tool = GetView() ? GetView()->GetZorloNavTool() : nullptr;
    if (tool)
        tool->DoACEndOperation(tool->GetCurrentOperation(), true, false);
}

void QVxZorloNavDragger::End()
{
    // The tool's operation ends before the base class's drag, because EndOperation finds the tool
    // through GetView.
    EndOperation();
    QVxViewDragger::End();
}
