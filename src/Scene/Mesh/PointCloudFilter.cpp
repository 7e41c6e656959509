/*
 * Admits point cloud selections that are in the model and, if a document was given, belong to it
 * and have the filter's type; the flag for measuring has no influence on that.
 */
#include "Scene/Mesh/PointCloudFilter.h"

#include "ZOSrv/DocUtil.h"

namespace {
constexpr QVxNamedFilterItem::Texts kCloudTexts{L"PointCloud Selection", {L"PointCloud"}};
}

QVxPointCloudFilter::QVxPointCloudFilter(EType type, bool isMeasuring, ZOxSceneDoc* document)
    : QVxFilterItemFor(kCloudTexts, 0), m_type(type), m_isMeasuring(isMeasuring), m_document(document)
{
}

bool QVxPointCloudFilter::Admits(const QVxPointCloudSelection& selection)
{
    if (!selection.IsInModel())
        return false;
    return !m_document ||
           (KAxDocUtil::DocumentOf(selection.GetHolder()) == m_document && selection.GetFilterType() == m_type);
}
