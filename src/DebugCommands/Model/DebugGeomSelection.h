// Makes debug geometry something that can be picked, as far as the filter names it.
#pragma once

#include "QvSrv/Debug/DebugGeomNode.h"
#include "QvSrv/Selection/GeometrySelection.h"
#include "VOData/DisplayListSelector.h"

class QVxDebugGeomSelection : public QVxMeasureableSelection
{
    DECLARE_SELECTION(QVxMeasureableSelection)

public:
    // The path ends with the node, and the point is in its coordinates.
    QVxDebugGeomSelection(const TQuRef<VOxDisplayListItem>& item, const VOxScenePath& path, const PkGePoint3d& point)
        : QVxMeasureableSelection(path, point), m_item(item)
    {
    }

    const TQuRef<VOxDisplayListItem>& GetItem() const { return m_item; } // empty once it was deleted

    bool IsThere() const override { return QVxMeasureableSelection::IsThere() && m_item; }
    using QVxMeasureableSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    uint32_t HashKey() const override;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
    BBox BoundingBox() const override;

    void SetTypes() override;
    PkGePoint3d MakePoint(bool inNode = false) const override;
    std::unique_ptr<PkGeCurve3d> MakeCurve(int mainType, bool inNode = false) const override; // lines and arcs have one
    double MakeValue() const override;
    bool CanMeasureAgainst(const SmartPtr<VOxSelection>& other) const override;
    bool SelectionAllowed(const YUxEvent&) const override { return true; }

private:
    PkGeMatrix3d GetItemXform(bool inNode) const;

    TQuRef<VOxDisplayListItem> m_item;
};

class QVxDebugGeomNodeSelector : public VOxDisplayListSelector
{
public:
    bool OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path) override;
    using VOxDisplayListSelector::OnSelection;
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxScenePath& path,
                     ZOxSelectionFilter* filter, PkGePoint3d& point) override;
};

class QVxDebugGeomNodeEx : public QVxDebugGeomNode::Extra
{
public:
    void SetSelector(VOxDisplayListNode& node) override;
};
