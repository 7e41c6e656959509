// Selections of work points.
#pragma once

#include "QvSrv/Selection/WorkFeatureSelection.h"

// Selects a work point by way of a proxy, which is asked for the feature at each call. The base
// class names, compares and hashes by GetFeature, while this class adds the type name and
// classifies itself as a point.
class QVxWorkpointSelection : public QVxWorkFeatureSelection
{
    QVX_SELECTION_TYPE(QVxSelectionType::WorkPoint, QVxWorkFeatureSelection)

public:
    QVxWorkpointSelection(const SmartPtr<QVxWorkpointProxy>& proxy, const VOxScenePath& path, const PkGePoint3d& point)
        : QVxWorkFeatureSelection(path, point), m_proxy(proxy)
    {
    }

    const TQuRef<KYxPoint3>& GetWorkpoint() const { return m_proxy->GetFeature(); }

    TQuRef<KYxGeometry3> GetFeature() const override { return GetWorkpoint(); }
    std::wstring GetTypeName() const override;
    int Classify() const override { return VOxSelection::Point; }

private:
    SmartPtr<QVxWorkpointProxy> m_proxy;
};
