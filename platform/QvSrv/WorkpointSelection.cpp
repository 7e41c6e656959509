/*
 * Answers the type name of a selected work point from string resources.
 */
#include "QvSrv/WorkpointSelection.h"

#include "QvSrv/Resources.h"

std::wstring QVxWorkpointSelection::GetTypeName() const
{
    return GetTypeNameString(MSG_QV_WORK_POINT);
}
