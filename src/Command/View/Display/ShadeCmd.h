// How one view shows the model: visual style, projection, shadows and other effects. Give one to each scene view.
#pragma once

#include "MFC/CmdTarget.h"

class CCmdUI;
class VOxSceneView;

class QVxShadeCmd : public CCmdTarget
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxShadeCmd(VOxSceneView* view) : m_view(view) {}

    void OnVisualStyle(UINT id);
    void OnRealistic(UINT id);
    void OnCommandVisualStyleSettings();
    void OnProjection(UINT id);
    void OnPerspectiveWithOrthoFaces();
    void OnShadows(UINT id);
    void OnGroundReflection();
    void OnRayTracing();
    void OnTextures(UINT id);
    void OnRefineAppearance();
    void OnComponentOpacity(UINT id);

    void OnUpdateVisualStyle(CCmdUI* ui);
    void OnUpdateProjection(CCmdUI* ui);
    void OnUpdateShadows(CCmdUI* ui);
    void OnUpdateGroundReflection(CCmdUI* ui);
    void OnUpdateRayTracing(CCmdUI* ui);
    void OnUpdateTextures(CCmdUI* ui);
    void OnUpdateRefineAppearance(CCmdUI* ui);
    void OnUpdateComponentOpacity(CCmdUI* ui);

private:
    void Finish(); // draws the view anew, and records how it is now

    VOxSceneView* m_view; // which owns this
};
