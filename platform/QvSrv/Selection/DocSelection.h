// Selections of whole documents: the one at the top of the model browser, or a component in one of its places.
#pragma once

#include "VOData/Selection.h"
#include "ky/OccurrencePath.h"

class KYxComponent;
class ZOxSceneDoc;

class QVxDocSelection : public VOxSelection
{
    DECLARE_SELECTION(VOxSelection)

public:
    // The path ends with the node of the component, or of an instance of it.
    explicit QVxDocSelection(const VOxScenePath& path, const PkGePoint3d& point = {});

    TQuRef<KYxComponent> GetComponent() const;   // empty while it is missing
    ZOxSceneDoc* GetSceneDoc() const;            // that of the component, or null
    KYxOccurrencePath GetOccurrencePath() const; // empty for what is at the top

    const JAxHierPath* GetHierPath(const std::type_info& type, bool allowDerived = true) override;
    using VOxSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;

protected:
    std::wstring GetNameInModel() const override;
};
