/*
 * Shows the visible points and curves of a space sketch, in the colour scheme's preview colour.
 * Update rebuilds the display list from the sketch, ShowGeometry makes the items, and Show numbers
 * them so that LookUp can find the one for an object. The splines in m_withHandles decide which
 * handles are drawn, and a change to them runs Update.
 */
#include "QvVoObjects/Sketch3dNode.h"

#include "VOData/DisplayListItems.h"
#include "VOData/PrimAttr.h"
#include "ZOSrv/ColorScheme.h"
#include "ZOSrv/Preferences.h"
#include "ZOSrv/Util.h"

#include <algorithm>

TQU_TRANSIENT_META_IMPL(J4xSketch3dNode, VOxDisplayListNode)

void J4xSketch3dNode::Update()
{
    // Cleared together with the map and the counter, since numbers start at 1 again and old
    // entries would name the wrong items.
    ClearDisplayList();
    m_items.clear();
    m_lastItem = 0;
    for (const TQuRef<KYxGeometry3>& geometry : m_sketch->GetGeometries())
        if (!HidesAsHandle(*geometry))
            ShowGeometry(geometry);
}

void J4xSketch3dNode::Show(const TQuRef<KYxNode>& object, const TQuRef<VOxDisplayListItem>& item)
{
    GetDisplayList()->Add(item, ++m_lastItem);
    // Keeps the first number: if an object is shown as items 3 and 7, LookUp gives 3.
    m_items.try_emplace(object, m_lastItem);
}

TQuRef<VOxDisplayListItem> J4xSketch3dNode::LookUp(const TQuRef<KYxNode>& object)
{
    const auto found = m_items.find(object);
    return found == m_items.end() ? nullptr : GetDisplayList()->FindItem(found->second, 0);
}

void J4xSketch3dNode::ShowGeometry(const TQuRef<KYxGeometry3>& geometry)
{
    if (!geometry->IsVisible())
        return;
    TQuRef<VOxDisplayListItem> item;
    if (const auto point = TQuRefCast<KYxPoint3>(geometry)) {
        item = TQuRef<VOxDisplayListItem>(new VOxDisplayListPoint(point->GetPoint()));
        item->SetModelProxy(MakeCounted<J4xPoint3ModelProxy>(point));
    } else if (const auto curve = TQuRefCast<KYxCurve3>(geometry)) {
        const std::unique_ptr<PkGeCurve3d> shape = curve->GetCurve();
        if (!shape)
            return;
        constexpr double kDeviation = 0.001; // of its chords
        // The curve is drawn as chords through sample points; shape itself is gone when the method
        // ends.
        item = TQuRef<VOxDisplayListItem>(new VOxDisplayListPolyLine(shape->getSamplePoints(kDeviation)));
        item->SetModelProxy(MakeCounted<J4xCurve3ModelProxy>(curve));
    } else
        return;
    Show(geometry, item);
    const JOxColor color =
        KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme()->GetSketchPreviewColor();
    item->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(JOxMaterial(color)));
}

// --- Spline handles --------------------------------------------------------------------------------------------------

bool J4xSketch3dNode::HidesAsHandle(const KYxGeometry3& geometry) const
{
    const auto isHidden = [&](const KYxGeometry3& each) {
        const auto* handle = dynamic_cast<const KYxHandle3*>(&each);
        // A handle is hidden unless its spline is in the list; what is no handle is never hidden
        // here.
        return handle && std::ranges::find(m_withHandles, handle->GetOwnerSpline()) == m_withHandles.end();
    };
    const auto* point = dynamic_cast<const KYxPoint3*>(&geometry);
    if (!point)
        return isHidden(geometry);
    const std::vector<TQuRef<KYxCurve3>> curves = point->GetCurveUses();
    // The test for empty keeps a point that no curve uses, for which all_of would be true. A point
    // shared by a hidden handle and its spline stays as well.
    return !curves.empty() && std::ranges::all_of(curves, [&](const auto& curve) { return isHidden(*curve); });
}

void J4xSketch3dNode::AddSplineHandlesToDisplayList(const TQuRef<KYxSpline3>& spline)
{
    // Keeps a spline from being listed twice and saves a rebuild that would change nothing.
    if (std::ranges::find(m_withHandles, spline) != m_withHandles.end())
        return;
    m_withHandles.push_back(spline);
    Update();
}

void J4xSketch3dNode::RemoveSplineHandlesFromDisplayList()
{
    // The list is emptied before Update reads it; had the splines been dropped afterwards, their
    // handles would be drawn once more.
    if (!std::exchange(m_withHandles, {}).empty())
        Update();
}
