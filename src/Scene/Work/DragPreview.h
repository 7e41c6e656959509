// Shows how a work feature will be while the user drags it.
#pragma once

#include "VO/SceneViewObserver.h"
#include "Windows/Types.h"
#include "pkge232/Geometry3d.h"

class VOxSceneView;

// It is seen in the active view for as long as it exists, and owns what it draws.
class QVxDragPreview : public VOxDLViewObserver
{
public:
    explicit QVxDragPreview(const PkGeMatrix3d& matrix);
    QVxDragPreview(const QVxDragPreview&) = delete;
    QVxDragPreview& operator=(const QVxDragPreview&) = delete;
    ~QVxDragPreview() override;

    void Redraw() const;

private:
    VOxSceneView* GetView() const; // null once it is closed

    HWND m_view = nullptr;
};
