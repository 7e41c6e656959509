// Shows the glass cube in a view, and lets it be picked.
#pragma once

#include "VO/SceneViewObserver.h"
#include "Windows/Types.h"

class QVxCommonViewPreviewNode;

class QVxCVObserver : public VOxSceneSelectObserver
{
public:
    explicit QVxCVObserver(const TQuRef<QVxCommonViewPreviewNode>& cube);
    ~QVxCVObserver() override;

    void Attach(); // to the active view
    void Detach();

    void OnRenderScene(VOxGraphicsContext& context) override;
    BBox BoundingBox(VOxGraphicsContext* context) override;
    void Select(const VOxScenePick& pick, const SmartPtr<ZOxSelectionSet>& candidates) override;

private:
    TQuRef<QVxCommonViewPreviewNode> m_cube;
    HWND m_view = nullptr; // a handle, since the view may be closed meanwhile
};
