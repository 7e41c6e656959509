// Draws one object of the scene over the picture, in a colour that nothing else has.
#pragma once

#include "VO/SceneViewObserver.h"
#include "VOData/ScenePath.h"

class QVxDumpSelectSceneNodeObserver : public VOxSceneViewObserver
{
public:
    QVxDumpSelectSceneNodeObserver() = default;
    ~QVxDumpSelectSceneNodeObserver() override { Clear(); }

    // Each replaces what was shown. The path leads to the node that is shown, or that has the item.
    void SetSceneNode(VOxSceneView* view, const VOxScenePath& path);
    void SetDisplayListItem(VOxSceneView* view, const VOxScenePath& path, const TQuRef<VOxDisplayListItem>& item);
    void Clear();

    void OnRenderScene(VOxGraphicsContext& context) override;
    BBox BoundingBox(VOxGraphicsContext* context) override;
    void OnViewDestroy() override { m_view = nullptr; }

private:
    void Show(VOxSceneView* view, const VOxScenePath& path, const TQuRef<VOxDisplayListItem>& item);

    VOxSceneView* m_view = nullptr;
    VOxScenePath m_path;
    TQuRef<VOxDisplayListItem> m_item;
};
