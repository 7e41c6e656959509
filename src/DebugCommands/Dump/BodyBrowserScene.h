// The scene of the body browser: one body at a time, beside a cross in the origin, and what is selected of it.
#pragma once

#include "DebugCommands/Dump/BodyData.h"
#include "QvSrv/Selection/Part/BodyNodeSelection.h"
#include "QvVoObjects/Part/FaceColorAttr.h"

class QVxTestDisplayListNode : public VOxDisplayListNode
{
    TQU_META(QVxTestDisplayListNode)

public:
    QVxTestDisplayListNode();
};

// Shows a body that maybe no part has.
class QVxDebugBodyNode : public QIxBodyNode
{
    TQU_META(QVxDebugBodyNode)

public:
    QVxDebugBodyNode() : QIxBodyNode({}) {}

    void SetBody(const VYxBODY& body);
    void Select(VOxSelectionContextBase* context) override;

protected:
    VYxBODY GetPresentGeometry() const override { return m_body; }

private:
    VYxBODY m_body;
};

// Several faces and edges of the body that belong together.
class QVxDebugPartsSelection : public QIxBodyNodeSelection
{
    DECLARE_SELECTION(QIxBodyNodeSelection)

public:
    QVxDebugPartsSelection(const TQuRef<QIxBodyNode>& node, std::vector<VYxENTITY> parts, const VOxScenePath& path);

    using QIxBodyNodeSelection::IsEqual;
    bool IsEqual(const SmartPtr<VOxSelection>& other) const override;
    BBox BoundingBox() const override;

protected:
    const std::vector<VYxENTITY>& GetParts() const { return m_parts; }
    BBox GetBox() const; // in the coordinates of the node

private:
    std::vector<VYxENTITY> m_parts;
};

class QVxDebugLumpSelection : public QVxDebugPartsSelection // is seen as a box
{
    DECLARE_SELECTION(QVxDebugPartsSelection)

public:
    using QVxDebugPartsSelection::QVxDebugPartsSelection;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
};

class QVxDebugShellSelection : public QVxDebugPartsSelection
{
    DECLARE_SELECTION(QVxDebugPartsSelection)

public:
    using QVxDebugPartsSelection::QVxDebugPartsSelection;
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
};

// What shows the entity of the row in the view. Null for bodies and wires.
SmartPtr<VOxSelection> CreateDebugEntitySelection(const QVxVYxENTITYDebugBodyData& row, const TQuRef<QIxBodyNode>& node,
                                                  const VOxScenePath& path);
