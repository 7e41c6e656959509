// Selections of client features: all that belongs to one is selected together.
#pragma once

#include "QvSrv/Selection/Part/PartSelectionBase.h"
#include "ky/Part/ClientFeature.h"

class VOxSelectionContextBase;

class QVxClientFeatureSelectionBase : public QIxPartSelectionBase
{
public:
    const TQuRef<KYxFeature>& GetFeature() const { return m_feature; }
    TQuRef<KYxClientFeature> GetClientFeature() const { return TQuRefCast<KYxClientFeature>(m_feature); }

    TQuRef<TQuIDed> GetSelectionObject() const override { return m_feature; }
    bool IsHealthy() const override { return m_feature && QIxPartSelectionBase::IsHealthy(); }
    using QIxPartSelectionBase::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    bool AllowSorterToDistinguishEqualSelections() const override { return true; } // the nearest of its hits counts
    uint32_t HashKey() const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;

protected:
    // The path ends with the node of the component.
    QVxClientFeatureSelectionBase(const TQuRef<KYxFeature>& feature, const VOxScenePath& path, const PkGePoint3d& point)
        : QIxPartSelectionBase(path, point), m_feature(feature)
    {
    }

    bool IsWholeStep() const override { return true; }
    std::wstring GetNameInModel() const override;
    KUxPathedObject OnTarget() const override;

private:
    TQuRef<KYxFeature> m_feature; // or another one that shows graphics of an application
};

// Of a part.
class QIxClientFeatureSelection : public QVxClientFeatureSelectionBase
{
    DECLARE_SELECTION(QVxClientFeatureSelectionBase)

public:
    QIxClientFeatureSelection(const TQuRef<KYxFeature>& feature, const VOxScenePath& path, const PkGePoint3d& point)
        : QVxClientFeatureSelectionBase(feature, path, point)
    {
    }

    static SmartPtr<VOxSelection> GenerateFromTarget(const KUxPathedObject& target); // null: names none
    // The client feature to which what is selected belongs; null when it belongs to none.
    static SmartPtr<VOxSelection> InterpretSelection(const SmartPtr<VOxSelection>& selection);
    // Adds the client feature of the object, on which something was picked, to the pick if its filter takes that.
    static void AddOwner(VOxSelectionContextBase& pick, const SmartPtr<VOxSelection>& picked,
                         const TQuRef<KYxNode>& object);
};

// Of an assembly.
class QVxAssemblyClientFeatureSelection : public QVxClientFeatureSelectionBase
{
    DECLARE_SELECTION(QVxClientFeatureSelectionBase)

public:
    QVxAssemblyClientFeatureSelection(const TQuRef<KYxFeature>& feature, const VOxScenePath& path,
                                      const PkGePoint3d& point)
        : QVxClientFeatureSelectionBase(feature, path, point)
    {
    }

    static SmartPtr<VOxSelection> GenerateFromTarget(const KUxPathedObject& target);
    static SmartPtr<VOxSelection> InterpretSelection(const SmartPtr<VOxSelection>& selection);
};
