// The base of the selections of what is found on a body: faces, edges, vertices, and points on them.
#pragma once

#include "QvSrv/Selection/Part/EntityDrawing.h"
#include "QvSrv/Selection/Part/PartSelectionBase.h"
#include "QvVoObjects/Part/BodyNode.h"

class QIxBodyNodeSelection : public QIxPartSelectionBase, public VOxBodyDLEntityEnums
{
    DECLARE_SELECTION(QIxPartSelectionBase)

public:
    // The path ends with the node, and the point is in its coordinates.
    QIxBodyNodeSelection(const TQuRef<QIxBodyNode>& node, const VYxENTITY& entity, const VOxScenePath& path,
                         const PkGePoint3d& point);

    const TQuRef<QIxBodyNode>& GetBodyNode() const { return m_node; }
    KUx::BodyType GetBodyType() const;
    bool IsMultiBody() const; // the part has other bodies too

    // What is selected, as it is at present. When the body no longer has it: as it was at last.
    VYxENTITY GetEntity() const;
    VYxFACE Face() const { return VYxFACE(GetEntity()); }
    VYxEDGE Edge() const { return VYxEDGE(GetEntity()); }

    TQuRef<VOxBodyDLEntity> GetDLEntity() const; // that shows the face or edge; empty when nothing does
    EGeomType GetGeomType() const;               // of the face or edge

    bool IsThere() const override; // also on the present body
    using QIxPartSelectionBase::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    uint32_t HashKey() const override;
    BBox BoundingBox() const override;

protected:
    class Drawing : public QVxEntityDrawing
    {
    public:
        Drawing(const QIxBodyNodeSelection& selection, VOxGraphicsContext* context)
            : QVxEntityDrawing(selection.m_node.get(), selection.NetXform(), context)
        {
        }
    };

    VYxENTITY GetMeasuredEntity() const override { return GetEntity(); }
    std::wstring GetNameInModel() const override; // the stable id of the entity

private:
    TQuRef<QIxBodyNode> m_node;
    mutable VYxENTITY m_entity; // in the version of the body that was last looked at
};
