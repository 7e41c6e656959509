/*
 * Keeps the display list of a sketch, with a map from objects to the numbers of the items that
 * show them. Clear starts an update, Show and ShowGeometry then fill list and map, and GetItems
 * and LookUp go back from an object to its items. Select and Render wrap the inherited calls:
 * dimensions may be left out, and a sketch being edited is drawn in front. Asking for spline
 * handles or dropping them can run Update again, so items looked up earlier may no longer be those
 * in the list.
 */
#include "QvVoObjects/Sketch/SketchNodeBase.h"

#include "QvVoObjects/ComponentNode.h"
#include "QvVoObjects/DimensionItem.h"
#include "QvVoObjects/ObjectKind.h"
#include "VOData/GraphicsContext.h"
#include "VOData/PrimAttr.h"
#include "VOData/RenderContext.h"
#include "VOData/SelectionContext.h"
#include "ZOSrv/Preferences/ColorScheme.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"
#include "ky/Component/ModelingSettings.h"
#include "ky/Sketch/LineProperties.h"

#include <algorithm>

TQU_TRANSIENT_META_IMPL(QVxSketchNodeBase, VOxDisplayListNode)

bool QVxSketchNodeBase::IsHiddenBelow(const VOxScenePath& above) const
{
    return QVxComponentNode::IsHiddenByAssembly(above, m_object);
}

static SmartPtr<VOxPrimitiveAttr> MakeInFront()
{
    // Squeezes depth into the nearest tenth of the range: what is drawn with it covers whatever
    // lies deeper than 0.1, and still sorts by depth within itself.
    return MakeCounted<VOxDepthRangePrimAttr>(0.0, 0.1);
}

// Not while the sketch is edited: then nothing hides it.
static bool AreDimensionsHidden(const TQuRef<KYxNode>& sketch, const VOxScenePath& path)
{
    // Without a sketch, or for a kind that has no switches, the dimensions stay.
    const auto getSwitches = sketch ? QVxObjectKinds::Get(*sketch, &QVxObjectKind::getSwitches) : nullptr;
    return getSwitches && getSwitches(*sketch) && QVxComponentNode::IsHiddenByAssembly(path, KYX_SKETCH_DIMENSIONS);
}

void QVxSketchNodeBase::Select(VOxSelectionContextBase* context)
{
    // A named object lives through the inherited call below; a temporary would be gone before it.
    const QVxWithoutDimensions hidden(AreDimensionsHidden(m_object, context->Path()));
    VOxDisplayListNode::Select(context);
}

void QVxSketchNodeBase::Render(VOxRenderContext* context)
{
    const QVxWithoutDimensions hidden(AreDimensionsHidden(m_object, context->Path()));
    if (!IsEdited())
        return VOxDisplayListNode::Render(context);
    VOxPrimAttrCtx& attributes = *context->GetGraphicsContext()->GetPrimAttrCtx();
    // Popped again after the list, so that what is drawn next doesn't inherit the depth range.
    attributes.Push(MakeInFront());
    VOxDisplayListNode::Render(context);
    attributes.Pop();
}

void QVxSketchNodeBase::Clear()
{
    SetVisible(IsVisible() || IsEdited()); // also when it stands behind the end marker
    // List, map and counter are reset together: a number left in the map would lead to some other
    // object's item once Show counts from 1 again.
    ClearDisplayList();
    m_items.clear();
    m_lastItem = 0;
}

void QVxSketchNodeBase::Show(const TQuRef<KYxNode>& object, const TQuRef<VOxDisplayListItem>& item)
{
    GetDisplayList()->Add(item, ++m_lastItem);
    // An object may have several items: if its two get the numbers 4 and 5, the entry is {4, 5},
    // and LookUp gives item 4.
    m_items[object].push_back(m_lastItem);
}

QVxLinePropertiesData QVxSketchNodeBase::GetLineProperties(const KYxNode& geometry) const
{
    // Empty properties make ShowGeometry fall back to the standard colour and set no width.
    return KYxLineProperties::IsSuppressed(*m_object) ? QVxLinePropertiesData() : KYxLineProperties::Get(geometry);
}

void QVxSketchNodeBase::ShowGeometry(const TQuRef<KYxNode>& geometry, const TQuRef<VOxDisplayListItem>& item)
{
    Show(geometry, item);
    const QVxLinePropertiesData properties = GetLineProperties(*geometry);
    const JOxColor standard =
        KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme()->GetSketchPreviewColor();
    item->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(JOxMaterial(properties.color.value_or(standard))));
    if (IsEdited())
        item->PushAttribute(MakeInFront()); // also where it is drawn alone, highlighted
    const TQuRef<KYxModelingSettings> settings = KYxModelingSettings::Of(*TQu::DatabaseOf(m_object));
    const KYxLineWeightDisplay display = settings ? settings->GetLineWeights() : KYxLineWeightDisplay();
    if (const auto width = properties.weight ? display.GetWidth(*properties.weight) : std::nullopt)
        item->PushAttribute(MakeCounted<VOxLineStylePrimAttr>(JOxLineStyle{.width = *width}));
}

std::vector<TQuRef<VOxDisplayListItem>> QVxSketchNodeBase::GetItems(const TQuRef<KYxNode>& object)
{
    if (object == m_object)
        return {GetDisplayList()};
    std::vector<TQuRef<VOxDisplayListItem>> items;
    // Looked up with find, as [] would add an empty entry for an object that shows nothing.
    if (const auto found = m_items.find(object); found != m_items.end())
        for (const uint32_t id : found->second)
            if (const TQuRef<VOxDisplayListItem> item = GetDisplayList()->FindItem(id, 0))
                items.push_back(item);
    return items;
}

TQuRef<VOxDisplayListItem> QVxSketchNodeBase::LookUp(const TQuRef<KYxNode>& object)
{
    const std::vector<TQuRef<VOxDisplayListItem>> items = GetItems(object);
    return items.empty() ? nullptr : items.front();
}

bool QVxSketchNodeBase::ShowsHandlesOf(const TQuRef<KYxNode>& spline) const
{
    return std::ranges::find(m_withHandles, spline) != m_withHandles.end();
}

void QVxSketchNodeBase::AddSplineHandlesToDisplayList(const TQuRef<KYxNode>& spline)
{
    if (ShowsHandlesOf(spline))
        return;
    // Noted before the update, which can ask ShowsHandlesOf what to draw.
    m_withHandles.push_back(spline);
    Update();
}

void QVxSketchNodeBase::RemoveSplineHandlesFromDisplayList()
{
    // Emptied before Update runs, so that it finds no spline with handles; if there were none, the
    // rebuild is saved.
    if (!std::exchange(m_withHandles, {}).empty())
        Update();
}
