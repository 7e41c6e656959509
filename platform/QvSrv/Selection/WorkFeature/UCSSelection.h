// Selections of coordinate systems that the user has made.
#pragma once

#include "QvSrv/Selection/Part/PartSelectionBase.h"
#include "QvVoObjects/WorkFeature/UCSNode.h"

class QVxUCSSelection : public QIxPartSelectionBase
{
    DECLARE_SELECTION(QIxPartSelectionBase)

public:
    // The path ends with the node that shows it.
    QVxUCSSelection(const SmartPtr<QVxUCSProxy>& proxy, const VOxScenePath& path, const PkGePoint3d& point)
        : QIxPartSelectionBase(path, point), m_proxy(proxy)
    {
    }

    // As a pick in that occurrence of the component would give it; null when it isn't shown.
    static SmartPtr<QVxUCSSelection> Make(const TQuRef<KYxUCS>& system, VOxScenePath component);

    const TQuRef<KYxUCS>& GetUCS() const { return m_proxy->GetUCS(); }
    TQuRef<TQuIDed> GetSelectionObject() const override { return GetUCS(); }

    bool IsHealthy() const override { return GetUCS() && QIxPartSelectionBase::IsHealthy(); }
    using QIxPartSelectionBase::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    uint32_t HashKey() const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;

    // It is measured at its origin.
    void SetTypes() override { QIxPartSelectionBase::SetTypes(MeasuredPoint, OtherPoint, PointGeom); }
    PkGePoint3d MakePoint(bool inNode = false) const override;

protected:
    bool IsWholeStep() const override { return true; }
    std::wstring GetNameInModel() const override;
    KUxPathedObject OnTarget() const override;

private:
    SmartPtr<QVxUCSProxy> m_proxy;
};
