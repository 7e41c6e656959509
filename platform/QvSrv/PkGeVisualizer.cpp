/*
 * Collects points, lines, texts and curves in a pending display list and draws finished lists over
 * one view. The Add methods fill m_added, Display gives it a matrix and attributes and moves it to
 * m_shown, and the observer, which reads m_shown by reference, draws it when the view renders.
 * What is added later waits for the next Display.
 */
#include "QvSrv/PkGeVisualizer.h"

#include "VO/SceneView.h"
#include "VOData/DisplayListItems.h"
#include "VOData/DisplayListText.h"
#include "VOData/PrimAttr.h"

void QVxPkGeVisualizer::Add(VOxDisplayListItem* item)
{
    const TQuRef<VOxDisplayListItem> added(item);
    item->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(m_color));
    if (!m_added)
        m_added = TQuOwned(new VOxDisplayList);
    m_added->Add(added);
}

void QVxPkGeVisualizer::AddPoint(const PkGePoint3d& point)
{
    Add(new VOxDisplayListPoint(point, 9));
}

void QVxPkGeVisualizer::AddBBox(const BBox& box)
{
    if (box.IsEmpty())
        return;
    // A closed rectangle at each of the two heights and four upright lines give the twelve edges:
    // 4 + 4 + 4.
    const PkGePoint3d a = box.Min(), b = box.Max();
    for (const double z : {a.z, b.z})
        Add(new VOxDisplayListPolyLine({{a.x, a.y, z}, {b.x, a.y, z}, {b.x, b.y, z}, {a.x, b.y, z}, {a.x, a.y, z}}));
    for (const double x : {a.x, b.x})
        for (const double y : {a.y, b.y})
            Add(new VOxDisplayListLine({x, y, a.z}, {x, y, b.z}));
}

void QVxPkGeVisualizer::AddText(const std::wstring& text, const PkGePoint3d& lowerLeft)
{
    auto* item = new VOxDisplayListText(text, lowerLeft);
    item->SetHotspot(0);
    Add(item);
}

// A curve without ends matches neither branch and adds nothing, since it has no finite polyline.
void QVxPkGeVisualizer::AddGeometry(const PkGeEntity3d& geometry)
{
    constexpr double kDeviation = 1e-3;
    if (const auto* point = dynamic_cast<const PkGePosition3d*>(&geometry))
        AddPoint(point->point3d());
    else if (const auto* curve = dynamic_cast<const PkGeCurve3d*>(&geometry); curve && curve->hasEnds())
        Add(new VOxDisplayListPolyLine(curve->getSamplePoints(kDeviation)));
}

void QVxPkGeVisualizer::Display(VOxSceneView* view, const PkGeMatrix3d& toScene)
{
    // Without a view only the pending list goes; lists that were shown earlier stay.
    if (!m_added || !view)
        return m_added.reset();
    m_added->SetTransform(toScene);
    m_added->PushAttribute(MakeCounted<VOxDepthRangePrimAttr>(0.0, 0.1)); // in front of the model
    m_added->PushAttribute(MakeCounted<VOxLineStylePrimAttr>(JOxLineStyle{JOxLineStyle::kSolid, 3}));
    m_shown.push_back(std::move(m_added));
    // The observer watches one view, so another view than last time takes over the earlier lists
    // too.
    m_observer.Show(view);
}

void QVxPkGeVisualizer::ClearDisplay()
{
    m_added.reset();
    m_shown.clear();
    m_observer.Show(nullptr);
}

QVxPkGeVisualizer::Observer::~Observer()
{
    // The view must not keep a pointer to an observer that is gone.
    Show(nullptr);
}

void QVxPkGeVisualizer::Observer::Show(VOxSceneView* view)
{
    // This comes before the early return because the lists may have changed while the view is the
    // same.
    for (VOxSceneView* each : {m_view, view})
        if (each)
            each->InvalidateView(ZOX_UPDATE_SCENE, false);
    if (m_view == view)
        return;
    if (m_view)
        m_view->RemoveTransientObserver(this);
    if (view)
        view->AddTransientObserver(this);
    m_view = view;
}

void QVxPkGeVisualizer::Observer::OnRenderScene(VOxGraphicsContext& context)
{
    for (const TQuOwned<VOxDisplayList>& list : m_lists) {
        // Each list starts from the identity, whatever matrix was set before it.
        context.GetDrawTarget()->SetModelingMatrix(PkGeMatrix3d::kIdentity);
        list->Draw(&context, context.GetPrimAttrCtx());
    }
}

BBox QVxPkGeVisualizer::Observer::BoundingBox(VOxGraphicsContext*)
{
    BBox box;
    for (const TQuOwned<VOxDisplayList>& list : m_lists)
        box.Extend(list->BoundingBox(nullptr));
    return box;
}
