#include "Control/Dimension/RVECTouchHandlers.h"

#include "Control/Dimension/Resources.h"
#include "KU/Document.h"
#include "QvSrv/Selection/Sketch/SketchConstraintSelection.h"
#include "QvVoObjects/DimensionItem.h"
#include "Scene/Edit/FeaturePlacementPreviewSelection.h"
#include "Scene/Selector/Resources.h"
#include "Scene/Sketch/SketchFilter.h"
#include "Scene/Sketch3D/Sketch3dFilter.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/SceneDoc.h"

// --- What they have in common ----------------------------------------------------------------------------------------

std::wstring QVxDimensionTouchHandler::GetParameterName(const SmartPtr<ZOxSelection>& pick, TQuRef<KYxReal>& parameter)
{
    const TQuRef<KYxReal> found = pick && Knows(*pick) ? FindParameter(*pick) : nullptr;
    if (!found)
        return {};
    parameter = found;
    return found->GetName();
}

UINT QVxDimensionTouchHandler::GetCursorId(const SmartPtr<ZOxSelection>& pick)
{
    return pick && Knows(*pick) ? UINT(IDC_TOUCH_DIMENSION) : 0;
}

uint32_t QVxDimensionTouchHandler::GetPromptMessage(const SmartPtr<ZOxSelection>& pick)
{
    return pick && Knows(*pick) ? uint32_t(MSG_TOUCH_THIS_DIMENSION) : 0;
}

// While a component is edited in place its other places show the same dimensions.
static bool IsElsewhere(const SmartPtr<ZOxSelection>& pick)
{
    const auto seen = DynamicCast<VOxSelection>(pick);
    const ZOxSceneDoc* const front = KAxDocUtil::GetActiveDocument();
    return seen && front && !front->GetEditContext()->IsInScope(seen->GetPath());
}

bool QVxParametersFilter::Qualify(const SmartPtr<ZOxSelection>& pick)
{
    if (IsElsewhere(pick))
        return false;
    if (const auto inSketch = DynamicCast<WUxSketchSelection>(pick))
        return KAxDocUtil::DocumentOf(inSketch->GetSketch()) == m_getDocument();
    const auto dimension = DynamicCast<QVxFeatureDimensionSelection>(pick);
    const TQuRef<KYxReal> parameter = dimension ? dimension->GetParameter() : nullptr;
    return !parameter || KAxDocUtil::DocumentOf(parameter) == m_getDocument();
}

// --- Plane sketches --------------------------------------------------------------------------------------------------

void QVxWUxConstraintTouchHandler::AddFilters(ZOxSelectionFilter& filter)
{
    filter.Add(MakeCounted<WUxConstraintFilter>());
}

bool QVxWUxConstraintTouchHandler::Knows(const ZOxSelection& pick) const
{
    return pick.IsA<WUxConstraintSelection>();
}

TQuRef<KYxReal> QVxWUxConstraintTouchHandler::FindParameter(const ZOxSelection& pick) const
{
    const auto& selection = dynamic_cast<const WUxConstraintSelection&>(pick);
    const auto dimension = TQuRefCast<KYxDimensionConstraint2>(selection.GetConstraint());
    return dimension ? dimension->GetParameter() : nullptr;
}

// --- Features --------------------------------------------------------------------------------------------------------

void QVxFeatureDimensionTouchHandler::AddFilters(ZOxSelectionFilter& filter)
{
    filter.Add(MakeCounted<J4xConstraintFilter>()); // without it no space sketch is asked
    filter.Add(MakeCounted<QVxFeatureDimensionFilter>());
}

bool QVxFeatureDimensionTouchHandler::Knows(const ZOxSelection& pick) const
{
    return pick.IsA<QVxFeatureDimensionSelection>();
}

TQuRef<KYxReal> QVxFeatureDimensionTouchHandler::FindParameter(const ZOxSelection& pick) const
{
    return dynamic_cast<const QVxFeatureDimensionSelection&>(pick).GetParameter();
}

// --- Previews --------------------------------------------------------------------------------------------------------

namespace {
bool AreLinearOnesLeftOut()
{
    return QVxLinearDimensionPreviewSelectHelper::IsNeedFilterOutLinearDimension();
}
} // namespace

void QVxPreviewDimensionTouchHandler::AddFilters(ZOxSelectionFilter& filter)
{
    filter.Add(MakeCounted<QVxFeaturePlacementPreviewSelectFilterItem>());
}

bool QVxPreviewDimensionTouchHandler::Knows(const ZOxSelection& pick) const
{
    return pick.IsA<QVxFeaturePlacementPreviewSelection>();
}

TQuRef<KYxReal> QVxPreviewDimensionTouchHandler::FindParameter(const ZOxSelection& pick) const
{
    const auto& selection = dynamic_cast<const QVxFeaturePlacementPreviewSelection&>(pick);
    const auto dimension = TQuRefCast<QVxPlacementDimensionItem>(selection.GetDisplayList());
    const auto linear = dimension ? TQuRefCast<ZExLinDimState>(dimension->GetDimState()) : nullptr;
    return linear && !AreLinearOnesLeftOut() ? linear->GetParameter() : nullptr;
}

UINT QVxPreviewDimensionTouchHandler::GetCursorId(const SmartPtr<ZOxSelection>& pick)
{
    const UINT cursor = QVxDimensionTouchHandler::GetCursorId(pick);
    return cursor && AreLinearOnesLeftOut() ? IDC_PICK_CURSOR : cursor;
}

uint32_t QVxPreviewDimensionTouchHandler::GetPromptMessage(const SmartPtr<ZOxSelection>& pick)
{
    const uint32_t message = QVxDimensionTouchHandler::GetPromptMessage(pick);
    return message && AreLinearOnesLeftOut() ? MSG_PICK_PREVIEW_DIMENSION : message;
}

// --- All at once -----------------------------------------------------------------------------------------------------

void QVxRVECTouchProcessor::TouchHandlerFilter(ZOxSelectionFilter& filter, bool withPreview)
{
    QVxWUxConstraintTouchHandler().AddFilters(filter);
    QVxFeatureDimensionTouchHandler().AddFilters(filter);
    if (withPreview)
        QVxPreviewDimensionTouchHandler().AddFilters(filter);
    filter.Add(MakeCounted<QVxParametersFilter>(&KAxDocUtil::GetActiveServerDocument));
}

std::wstring QVxRVECTouchProcessor::TouchHandlerName(const SmartPtr<ZOxSelection>& pick, TQuRef<KYxReal>& parameter)
{
    std::wstring name = QVxWUxConstraintTouchHandler().GetParameterName(pick, parameter);
    if (name.empty())
        name = QVxFeatureDimensionTouchHandler().GetParameterName(pick, parameter);
    return name.empty() ? QVxPreviewDimensionTouchHandler().GetParameterName(pick, parameter) : name;
}
