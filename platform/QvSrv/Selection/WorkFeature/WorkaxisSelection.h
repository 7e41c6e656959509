// Selections of work axes.
#pragma once

#include "QvSrv/Selection/WorkFeature/WorkFeatureSelection.h"

// Selects a work axis by way of a proxy, which is asked for the feature at each call. The base
// class names, compares and hashes by GetFeature, and draws its markers where GetGrips puts them.
class QVxWorkaxisSelection : public QVxWorkFeatureSelection
{
    DECLARE_SELECTION(QVxWorkFeatureSelection)

public:
    QVxWorkaxisSelection(const SmartPtr<QVxWorkaxisProxy>& proxy, const VOxScenePath& path, const PkGePoint3d& point)
        : QVxWorkFeatureSelection(path, point), m_proxy(proxy)
    {
    }

    const TQuRef<KYxLine3>& GetWorkaxis() const { return m_proxy->GetFeature(); }

    TQuRef<KYxGeometry3> GetFeature() const override { return GetWorkaxis(); }

protected:
    std::vector<PkGePoint3d> GetGrips() const override;

private:
    SmartPtr<QVxWorkaxisProxy> m_proxy;
};
