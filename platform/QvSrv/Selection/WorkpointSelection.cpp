/*
 * Gives work point selections their type name from the resources.
 */
#include "QvSrv/Selection/WorkpointSelection.h"

#include "QvSrv/Selection/Resources.h"

std::wstring QVxWorkpointSelection::GetTypeName() const
{
    return GetTypeNameString(MSG_QV_WORK_POINT);
}
