// The bases of the selections of bodies that a collector holds, and of what is found on them.
#pragma once

#include "QvSrv/Selection/GeometrySelection.h"
#include "QvSrv/Selection/Part/EntityDrawing.h"
#include "QvVoObjects/Part/MultiBodyNode.h"

class YOxSelectionBase : public QVxGeometrySelection
{
    DECLARE_SELECTION(QVxGeometrySelection)

public:
    const TQuRef<YOxMultiBodyNode>& GetBodyNode() const { return m_node; }
    TQuRef<QUxCollector> GetCollector() const { return m_node ? m_node->GetCollector() : nullptr; }
    TQuRef<KYxPart> GetPart() const { return m_part; } // beside whose model it is shown

protected:
    YOxSelectionBase(const TQuRef<YOxMultiBodyNode>& node, const VOxScenePath& path, const PkGePoint3d& point);

private:
    TQuRef<YOxMultiBodyNode> m_node;
    TQuRef<KYxPart> m_part;
};

class YOxBodyNodeSelection : public YOxSelectionBase, public VOxBodyDLEntityEnums
{
    DECLARE_SELECTION(YOxSelectionBase)

public:
    // The path ends with the node; the point and the box are in its coordinates.
    YOxBodyNodeSelection(const TQuRef<YOxMultiBodyNode>& node, const VYxENTITY& entity, const VOxScenePath& path,
                         const PkGePoint3d& point, const BBox& box);

    virtual VYxENTITY GetEntity() const { return m_entity; } // what is selected
    VYxFACE Face() const { return VYxFACE(m_entity); }       // on which it is
    VYxEDGE Edge() const { return VYxEDGE(m_entity); }
    QUxRef GetEERef() const; // its body, as the collector knows it

    TQuRef<VOxBodyDLEntity> GetDLEntity() const; // that shows the face or edge; empty when nothing does
    EGeomType GetGeomType() const;               // of the face or edge

    const BBox& GetBoundingBox() const { return m_box; }

    using YOxSelectionBase::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    uint32_t HashKey() const override;
    BBox BoundingBox() const override { return m_box.TransformedBy(NetXform()); }

    // --- For other modules
    void SetBoundingBox(const BBox& box) { m_box = box; }

protected:
    static constexpr float kThickLine = 3;      // pixels
    static constexpr double kPointSize = 0.001; // of what stands for a point: half of a box, or a radius

    void TakeBoxWhenEmpty(const BBox& box)
    {
        if (m_box.IsEmpty())
            m_box = box;
    }
    BBox GetEntityBox() const;
    bool IsRepaired() const; // bodies that a collector holds can be changed by hand only then

    class Drawing : public QVxEntityDrawing
    {
    public:
        Drawing(const YOxBodyNodeSelection& selection, VOxGraphicsContext* context)
            : QVxEntityDrawing(selection.GetBodyNode().get(), selection.NetXform(), context)
        {
        }
    };

    VYxENTITY GetMeasuredEntity() const override { return GetEntity(); }
    std::wstring GetNameInModel() const override; // the stable id of the entity

private:
    VYxENTITY m_entity;
    BBox m_box;
};
