// Shows over the scene what a drag is going to do. It is seen in the active view from Show until it is destroyed.
#pragma once

#include "VO/SceneViewObserver.h"
#include "Windows/Types.h"
#include "tqu/Owned.h"

class QVxDragViewObserver : public VOxDLViewObserver
{
public:
    explicit QVxDragViewObserver(const PkGeMatrix3d& toScene); // from the coordinates of what is drawn
    ~QVxDragViewObserver() override;

    void Show();
    void Redraw() const; // after the display list has changed

private:
    VOxSceneView* GetView() const;

    TQuOwned<VOxDisplayList> m_list;
    HWND m_view = nullptr; // a handle, since the view may be closed meanwhile
};
