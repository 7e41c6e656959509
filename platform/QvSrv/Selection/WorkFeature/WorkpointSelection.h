// Selections of work points.
#pragma once

#include "QvSrv/Selection/WorkFeature/WorkFeatureSelection.h"

// Selects a work point by way of a proxy, which is asked for the feature at each call. It leaves
// GetGrips to the base class, whose empty list means that only the node's own graphics are drawn.
class QVxWorkpointSelection : public QVxWorkFeatureSelection
{
    DECLARE_SELECTION(QVxWorkFeatureSelection)

public:
    QVxWorkpointSelection(const SmartPtr<QVxWorkpointProxy>& proxy, const VOxScenePath& path, const PkGePoint3d& point)
        : QVxWorkFeatureSelection(path, point), m_proxy(proxy)
    {
    }

    const TQuRef<KYxPoint3>& GetWorkpoint() const { return m_proxy->GetFeature(); }

    TQuRef<KYxGeometry3> GetFeature() const override { return GetWorkpoint(); }

private:
    SmartPtr<QVxWorkpointProxy> m_proxy;
};
