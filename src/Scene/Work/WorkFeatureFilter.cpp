#include "Scene/Work/WorkFeatureFilter.h"

#include "JAx/Message.h"
#include "MFC/String.h"
#include "QvSrv/Selection/WorkaxisSelection.h"
#include "QvSrv/Selection/WorkplaneSelection.h"
#include "QvSrv/Selection/WorkpointSelection.h"
#include "Scene/Work/Resources.h"

bool QVxWorkFeatureFilter::Qualify(const SmartPtr<VOxSelection>& selection)
{
    if (!IsActive() || !selection || !selection->IsKindOf(m_selectionType))
        return false;
    const auto& feature = static_cast<const QVxWorkFeatureSelection&>(*selection);
    return !feature.RolledOut() && !feature.AfterStopNode();
}

bool QVxWorkFeatureFilter::GetString(int index, CString& text)
{
    return index == 0 && GetString(text);
}

bool QVxWorkFeatureFilter::GetString(CString& text)
{
    text = L"SingleBox";
    return true;
}

QVxWorkplaneFilter::QVxWorkplaneFilter(uint32_t subtypes)
    : QVxWorkFeatureFilter(typeid(QVxWorkplaneSelection), QVxWorkplaneSelection::SelectionTypeID(), subtypes)
{
}

QVxWorkaxisFilter::QVxWorkaxisFilter(uint32_t subtypes)
    : QVxWorkFeatureFilter(typeid(QVxWorkaxisSelection), QVxWorkaxisSelection::SelectionTypeID(), subtypes)
{
}

QVxWorkpointFilter::QVxWorkpointFilter(uint32_t subtypes)
    : QVxWorkFeatureFilter(typeid(QVxWorkpointSelection), QVxWorkpointSelection::SelectionTypeID(), subtypes)
{
}

bool QVxWorkpointFilter::Qualify(const SmartPtr<VOxSelection>& selection)
{
    // The model has no 3D sketches yet, so every work point lies in none.
    return QVxWorkFeatureFilter::Qualify(selection) && (IsSelectable(OfNoSketch) || !IsSelectable(OfSketches));
}

bool QVxWorkpointFilter::GetString(int index, CString& text)
{
    if (index != 0)
        return false;
    text = JAxUtil::LoadJAxMessage(MSG_SINGLE_WORK_POINT);
    return !text.empty();
}

bool QVxWorkpointFilter::GetString(CString& text)
{
    text = JAxUtil::LoadJAxMessage(MSG_WORK_POINTS);
    return !text.empty();
}
