// Drags a new plane away from the picked one. Once its distance is open, only who takes hold of the picked plane, the
// edited one or the preview drags it: elsewhere in the view a drag changes nothing.
#pragma once

#include "KU/SelectionFilter.h"
#include "Scene/Edit/EditListener.h"

class QVxCGTool;

class QVxCGEditListener : public QVxEditListener
{
    DECLARE_DYNAMIC(QVxCGEditListener)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxCGEditListener(QVxCGTool& tool);

    YUxTargetStatus OnLButtonDown(YUxEvent* event);

private:
    bool IsOnPlane(YUxEvent* event);

    QVxCGTool& m_tool;
    ZOxSelectionFilter m_filter; // what may lie in front of the plane, and the plane
};
