/*
 * Lets custom graphics and two kinds of client feature selections pass while the item is active,
 * and supplies its text.
 */
#include "Scene/Special/CustomGraphicsFilter.h"

#include "JAx/Message.h"
#include "MFC/String.h"
#include "QvSrv/Selection/CustomGraphicsSelection.h"
#include "QvSrv/Selection/Part/ClientFeatureSelection.h"
#include "Scene/Special/Resources.h"

VOxCustomGraphicsFilter::VOxCustomGraphicsFilter(uint32_t subtypes)
    : VOxTypeFilterItem(typeid(VOxCustomGraphicsSelection), subtypes, true)
{
}

bool VOxCustomGraphicsFilter::GetString(int, CString&)
{
    return true; // there is nothing to tell apart
}

bool VOxCustomGraphicsFilter::GetString(CString& text)
{
    text = JAxUtil::LoadJAxMessage(MSG_CUSTOM_GRAPHICS);
    return !text.empty();
}

bool VOxCustomGraphicsFilter::Qualify(const SmartPtr<VOxSelection>& selection)
{
    // The base is set up with the graphics type alone, so the feature types have to be named here;
    // null fails before its type is asked.
    return IsActive() && selection &&
           selection->IsA<VOxCustomGraphicsSelection, QVxAssemblyClientFeatureSelection, QIxClientFeatureSelection>();
}
