// The base of the selections that are shown by the faces which features made: of features, and of what holds or repeats
// some.
#pragma once

#include "QvSrv/Selection/Part/PartSelectionBase.h"

#include <functional>

class KYxFeature;
class QIxBodyNode;
struct QIxFeatureOutline;

class QIxOutlinedSelection : public QIxPartSelectionBase
{
public:
    // The path ends with the node of the part.
    using QIxPartSelectionBase::QIxPartSelectionBase;

    TQuRef<QIxBodyNode> GetOutlinedBody() const; // the first that shows something of it; empty without one

    bool AllowSorterToDistinguishEqualSelections() const override { return true; } // the nearest of its hits counts
    using QIxPartSelectionBase::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override; // of the same object
    uint32_t HashKey() const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;

protected:
    virtual std::vector<const QIxFeatureOutline*> FindOutlines(QIxBodyNode& node) const = 0;
    static void AppendOutlines(const std::vector<TQuRef<KYxFeature>>& features, QIxBodyNode& node,
                               std::vector<const QIxFeatureOutline*>& outlines);

    std::wstring GetNameInModel() const override;
    KUxPathedObject OnTarget() const override;

private:
    // Of each body on which something of it is left.
    void ForEachOutline(const std::function<void(QIxBodyNode&, const QIxFeatureOutline&)>& visit) const;
};
