// Selections of whole documents: the one at the top of the model browser, or a component in one of its places.
#pragma once

#include "QvSrv/Selection/GeometrySelection.h"
#include "ky/Assembly/OccurrencePath.h"

class KYxComponent;
class ZOxSceneDoc;

class QVxDocSelection : public QVxMeasureableSelection
{
    DECLARE_SELECTION(QVxMeasureableSelection)

public:
    // The path ends with the node of the component, or of an instance of it.
    explicit QVxDocSelection(const VOxScenePath& path, const PkGePoint3d& point = {});

    TQuRef<KYxComponent> GetComponent() const;   // empty while it is missing
    ZOxSceneDoc* GetSceneDoc() const;            // that of the component, or null
    KYxOccurrencePath GetOccurrencePath() const; // empty for what is at the top

    const JAxHierPath* GetHierPath(const std::type_info& type, bool allowDerived = true) override;
    using QVxMeasureableSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    void SetTypes() override { QVxMeasureableSelection::SetTypes(MeasuredPart, 0, OtherGeom); }
    VYxShape MakeShape() const override; // of all bodies that stand there, as the assembly has cut them

protected:
    std::wstring GetNameInModel() const override;
};
