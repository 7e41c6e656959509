#include "QvSrv/Selection/GeometrySelection.h"

#include "ky/BrowserUtil.h"

constinit const VOxSelectionRecord QVxMeasureableSelection::kRecord{.type = 588};

constinit const VOxSelectionRecord QVxObjectSelection::kRecord{.type = 612};

constinit const VOxSelectionRecord QVxGeometrySelection::kRecord{.type = 577};

bool QVxObjectSelection::AllowInFolder() const
{
    return KYxBrowserUtil::CanBeInFolder(TQuRefCast<KYxNode>(GetSelectionObject()));
}
