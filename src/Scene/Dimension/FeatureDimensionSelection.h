// A dimension of a feature, as it is picked. Dimensions of sketches in space derive from it.
#pragma once

#include "QvVoObjects/DimensionStateAttr.h"
#include "VOData/Selection.h"

class JAxSelection;

class QVxFeatureDimensionSelection : public VOxSelection
{
    DECLARE_SELECTION(VOxSelection)

public:
    QVxFeatureDimensionSelection(const TQuRef<QVxFeatureDimensionStateAttr>& attribute,
                                 const SmartPtr<QVxFeatureDimensionModelProxy>& proxy, const VOxScenePath& path,
                                 const PkGePoint3d& point)
        : VOxSelection(path, point), m_proxy(proxy), m_attribute(attribute)
    {
    }

    // As a pick would give it; null when the dimension isn't shown.
    static JAxSelection* GenerateFromTarget(KUxPathedObject target);
    static SmartPtr<QVxFeatureDimensionSelection> Find(const TQuRef<KYxReal>& parameter, VOxScenePath component);

    const TQuRef<QVxFeatureDimensionStateAttr>& GetFeatureDimensionAttr() const { return m_attribute; }
    TQuRef<KYxReal> GetParameter() const { return m_attribute ? m_attribute->GetParameter() : nullptr; }
    bool IsOnText() const override { return m_isOnText; }
    void SetOnText(bool isOnText) { m_isOnText = isOnText; }
    virtual TQuRef<VOxDisplayListItem> GetDlItem() const { return m_proxy ? m_proxy->GetDlItem() : nullptr; }

    bool IsThere() const override { return VOxSelection::IsThere() && m_attribute && !GetParameter().IsMissing(); }
    using VOxSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    // The same dimension is selected whether it was picked on its text or elsewhere.
    bool ExcludeManipulatorFromIsEqual() const override { return true; }
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    virtual void OnDraw(VOxGraphicsContext* context, bool isPreview);
    BBox BoundingBox() const override;

protected:
    KUxPathedObject OnTarget() const override;
    std::wstring GetNameInModel() const override;

private:
    SmartPtr<QVxFeatureDimensionModelProxy> m_proxy;
    TQuRef<QVxFeatureDimensionStateAttr> m_attribute;
    bool m_isOnText = false;
};
