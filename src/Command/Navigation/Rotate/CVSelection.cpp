/*
 * Makes selections from the cube's display list items and lets a filter ask for them. The selector
 * rejects a filter early by type, then builds a selection from the item's proxy and has the filter
 * judge it. Direction, angle and number are read from the proxy, not copied.
 */
#include "Command/Navigation/Rotate/CVSelection.h"

#include "Command/Navigation/Rotate/Resources.h"
#include "KU/SelectionFilter.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"

constinit const VOxSelectionRecord QVxCVSelection::kRecord{.type = 567, .name = MSG_COMMON_VIEW_ITEM};

QVxCVSelection::QVxCVSelection(const SmartPtr<VOxDLModelProxy>& proxy, const VOxScenePath& path,
                               const PkGePoint3d& point)
    : VOxDLSelection(path, point), m_proxy(proxy)
{
    if (const VOxSceneView* view = VOxSceneUtil::GetActiveView())
        m_displayFilter = view->SpecialDisplayFilter();
}

uint32_t QVxCVSelection::GetItemId() const
{
    const QVxCVProxy* proxy = GetCVProxy();
    // 0 stands for no number, when the proxy is of another kind or has no item.
    return proxy && proxy->GetDisplayListItem() ? proxy->GetDisplayListItem()->GetId() : 0;
}

PkGeVector3d QVxCVSelection::GetDirection() const
{
    return GetCVProxy() ? GetCVProxy()->direction : PkGeVector3d::kIdentity;
}

double QVxCVSelection::GetRotationAngle() const
{
    return GetCVProxy() ? GetCVProxy()->angle : 0;
}

bool QVxCVSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    const auto* item = dynamic_cast<const QVxCVSelection*>(other.get());
    // Two picks are equal when they share the proxy, whatever the base class compares besides; an
    // invalid path equals nothing.
    return item && item->m_proxy == m_proxy && GetPath().IsValid() && VOxDLSelection::IsEqual(other);
}

namespace {
constexpr QVxNamedFilterItem::Texts kCommonViewTexts{L"CommonView", {L"CommonView"}};
} // namespace

QVxCVFilter::QVxCVFilter(uint32_t mask) : QVxFilterItemFor(kCommonViewTexts, mask) {}

bool QVxCVSelector::OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath&)
{
    return filter->PreQualify(typeid(QVxCVSelection));
}

// The selection of the caller is written on success alone; an item without a proxy gives none.
bool QVxCVSelector::OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxScenePath& path,
                                ZOxSelectionFilter* filter, PkGePoint3d& point)
{
    const auto proxy = DynamicCast<VOxDLModelProxy>(item->GetModelProxy());
    const SmartPtr<VOxSelection> made = proxy ? MakeCounted<QVxCVSelection>(proxy, path, point) : nullptr;
    if (!made || !filter->Qualify(SmartPtr<ZOxSelection>(made)))
        return false;
    *selection = made;
    return true;
}
