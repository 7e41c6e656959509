// Draws geometry and texts over a view until they are cleared. They belong to no scene and can't be picked.
#pragma once

#include "JOData/Color.h"
#include "VO/SceneViewObserver.h"
#include "pkge232/Curves3d.h"
#include "tqu/Owned.h"

class QVxPkGeVisualizer
{
public:
    QVxPkGeVisualizer() = default;
    QVxPkGeVisualizer(const QVxPkGeVisualizer&) = delete;
    QVxPkGeVisualizer& operator=(const QVxPkGeVisualizer&) = delete;

    // Of what is added from now on.
    void SetColor(const JOxColor& color) { m_color = color; }

    void AddPoint(const PkGePoint3d& point);
    void AddBBox(const BBox& box);
    void AddText(const std::wstring& text, const PkGePoint3d& lowerLeft);
    void AddGeometry(const PkGeEntity3d& geometry); // a point, or a curve with ends

    // Shows what was added since the last time, in coordinates that the matrix places in the scene. Without a view it
    // is forgotten.
    void Display(VOxSceneView* view, const PkGeMatrix3d& toScene);
    void ClearDisplay();

    // --- For other modules
    const JOxColor& GetColor() const { return m_color; }

private:
    using Lists = std::vector<TQuOwned<VOxDisplayList>>;

    class Observer : public VOxSceneViewObserver
    {
    public:
        explicit Observer(const Lists& lists) : m_lists(lists) {}
        ~Observer() override;

        void Show(VOxSceneView* view); // null: nowhere
        void OnRenderScene(VOxGraphicsContext& context) override;
        BBox BoundingBox(VOxGraphicsContext* context) override;
        void OnViewDestroy() override { m_view = nullptr; }

    private:
        const Lists& m_lists;
        VOxSceneView* m_view = nullptr;
    };

    void Add(VOxDisplayListItem* item);

    JOxColor m_color;
    Lists m_shown;
    TQuOwned<VOxDisplayList> m_added;
    Observer m_observer{m_shown};
};
