// Shows over the scene what a drag is going to do. It is seen in the active view from Show until it is destroyed.
#pragma once

#include "VO/SceneViewObserver.h"
#include "Windows/Types.h"
#include "tqu/Owned.h"

class QVx3dXfmTransientPreview : public VOxDLViewObserver
{
public:
    explicit QVx3dXfmTransientPreview(const PkGeMatrix3d& toScene); // from the coordinates of what is drawn
    ~QVx3dXfmTransientPreview() override;

    void Show();
    void SetTransform(const PkGeMatrix3d& transform); // moves what is drawn, in its own coordinates
    void Redraw() const;                              // after the display list has changed

private:
    VOxSceneView* GetView() const;

    TQuOwned<VOxDisplayList> m_list;
    PkGeMatrix3d m_toScene;
    HWND m_view = nullptr; // a handle, since the view may be closed meanwhile
};
