/*
 * Gives the box and cylinder previews type names of their own, while both use the selection record
 * of their common base.
 */
#include "QvSrv/Selection/BoundingVolumeSelection.h"

#include "QvSrv/Selection/Resources.h"

constinit const VOxSelectionRecord QVxBoundingVolumePreviewSelection::kRecord{
    .type = 672, .word = L"bounding volume", .rank = Annotation};

std::wstring QVxBBoxPreviewSelection::GetTypeName() const
{
    return GetTypeNameString(MSG_QV_BOUNDING_BOX);
}

std::wstring QVxBoundingCylinderPreviewSelection::GetTypeName() const
{
    return GetTypeNameString(MSG_QV_BOUNDING_CYLINDER);
}
