/*
 * Gives selections of preview bodies a type and a name of their own.
 */
#include "QvSrv/Selection/Part/PreviewBodySelection.h"

#include "QvSrv/Feature/Resources.h"

constinit const VOxSelectionRecord QIxPreviewBodySelection::kRecord{
    .type = 384, .name = MSG_QV_PREVIEW_BODY, .word = L"preview body", .rank = Body};
