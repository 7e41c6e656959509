// Selections of whole bodies of parts.
#pragma once

#include "QvSrv/Selection/PartSelectionBase.h"

// Selects a whole body instead of one of its faces or edges: the node tells which body is meant,
// and the path in which place.
class QIxBodyNode;

class QIxBodySelection : public QIxPartSelectionBase
{
    QVX_SELECTION_TYPE(QVxSelectionType::Body, QIxPartSelectionBase)

public:
    // The point may be left empty when the selection is made just to draw, as
    // QVxDocSelection::Draw does.
    QIxBodySelection(const TQuRef<QIxBodyNode>& node, const VOxScenePath& path, const PkGePoint3d& point);

    const TQuRef<QIxBodyNode>& BodyNode() const { return m_node; }

    TQuRef<TQuIDed> GetSelectionObject() const override; // the body
    std::wstring GetTypeName() const override;
    std::vector<std::wstring> Dump_Name() const override;
    int Classify() const override { return VOxSelection::Body; }
    bool AllowSorterToDistinguishEqualSelections() const override { return true; } // the nearest of its hits counts
    using QIxPartSelectionBase::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;

private:
    // BodyNode returns a reference to this member, so whoever needs the node for longer than the
    // selection lives has to copy it.
    TQuRef<QIxBodyNode> m_node;
};
