// Selections of work planes.
#pragma once

#include "QvSrv/Selection/WorkFeature/WorkFeatureSelection.h"

// Selects a work plane by way of a proxy, which is asked for the feature at each call. The base
// class names, compares and hashes by GetFeature, and draws markers at the corners from GetGrips.
class QVxWorkplaneSelection : public QVxWorkFeatureSelection
{
    DECLARE_SELECTION(QVxWorkFeatureSelection)

public:
    QVxWorkplaneSelection(const SmartPtr<QVxWorkplaneProxy>& proxy, const VOxScenePath& path, const PkGePoint3d& point)
        : QVxWorkFeatureSelection(path, point), m_proxy(proxy)
    {
    }

    const TQuRef<KYxPlane>& GetWorkplane() const { return m_proxy->GetFeature(); }

    TQuRef<KYxGeometry3> GetFeature() const override { return GetWorkplane(); }

protected:
    std::vector<PkGePoint3d> GetGrips() const override;

private:
    SmartPtr<QVxWorkplaneProxy> m_proxy;
};
