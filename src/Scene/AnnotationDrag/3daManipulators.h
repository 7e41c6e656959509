// What can be dragged of annotations.
#pragma once

#include "QvSrv/Annotation/MoveRequests.h"
#include "Scene/AnnotationDrag/3daManipulatorBase.h"

// The text of a dimension.
class QVx3daDimTextManipulator : public QVx3daManipulatorBase
{
public:
    using QVx3daManipulatorBase::QVx3daManipulatorBase;
    bool MovesWhole() const override { return true; }

protected:
    std::optional<PkGePoint3d> FindGrip() override { return GetUtil().GetStartLayout().textPoint; }
    void MoveGrip(const PkGePoint3d& grip) override { GetUtil().MoveText(grip); }
    SmartPtr<ZOxChangeRequest> MakeRequest() const override;
};

// The bend of the leader of a diameter, a radius or a note.
class QVx3daDimElbowManipulator : public QVx3daDimTextManipulator
{
public:
    using QVx3daDimTextManipulator::QVx3daDimTextManipulator;

protected:
    SmartPtr<ZOxChangeRequest> MakeRequest() const override;
};

// Drags nothing, but opens the dimension.
class QVx3daDimEditManipulator : public QVx3daManipulatorBase
{
public:
    using QVx3daManipulatorBase::QVx3daManipulatorBase;

protected:
    std::optional<PkGePoint3d> FindGrip() override { return GetPickedPoint(); }
    SmartPtr<ZOxChangeRequest> MakeRequest() const override { return nullptr; }
};

// A node of a leader. With the root the symbol goes too; whoever grabs the end grabs the root.
class QVx3daRootPointManipulator : public QVx3daManipulatorBase
{
public:
    using QVx3daManipulatorBase::QVx3daManipulatorBase;
    bool MovesWhole() const override; // not by a bend of its leader

protected:
    std::optional<PkGePoint3d> FindGrip() override;
    void MoveGrip(const PkGePoint3d& grip) override { GetUtil().MoveNode(m_node, grip); }
    SmartPtr<ZOxChangeRequest> MakeRequest() const override;

    virtual int FindNode(const ZExLeaderNodeTree& leader) const;

private:
    int m_node = 0;
};

// A symbol by its text.
class QVx3daLeaderTextManipulator : public QVx3daRootPointManipulator
{
public:
    using QVx3daRootPointManipulator::QVx3daRootPointManipulator;

protected:
    int FindNode(const ZExLeaderNodeTree&) const override { return ZExLeaderNodeTree::kRoot; }
};
using QVx3daSurfaceTextureManipulator = QVx3daLeaderTextManipulator;

class QVx3daGeneralNoteManipulator : public QVx3daDimTextManipulator
{
public:
    using QVx3daDimTextManipulator::QVx3daDimTextManipulator;

protected:
    SmartPtr<ZOxChangeRequest> MakeRequest() const override;
};

class QVx3daLandingLineManipulator : public QVx3daManipulatorBase
{
public:
    using ELine = QVx3dSymbolModifyLandingLineRequest::EModificationType;

    QVx3daLandingLineManipulator(VOxSelection* selection, const TQuRef<QVx3DAnnotationNode>& node, ELine line,
                                 VOxSelection::EClass rank)
        : QVx3daManipulatorBase(selection, node, rank), m_line(line)
    {
    }

protected:
    std::optional<PkGePoint3d> FindGrip() override;
    void MoveGrip(const PkGePoint3d& grip) override;
    SmartPtr<ZOxChangeRequest> MakeRequest() const override;

private:
    const ELine m_line;
    PkGePoint3d m_grip, m_end;
};

// The place to which an annotation is attached: it slides along its edge, or over its face.
class QVx3daAnchorPointManipulator : public QVx3daManipulatorBase
{
public:
    using QVx3daManipulatorBase::QVx3daManipulatorBase;

protected:
    std::optional<PkGePoint3d> FindGrip() override;
    bool Move(const PkGeLine3d& ray) override { return GetUtil().MoveAnchor(size_t(m_anchor), ray); }
    SmartPtr<ZOxChangeRequest> MakeRequest() const override;

    int GetAnchor() const { return m_anchor; }

private:
    int m_anchor = 0; // among the points to which it is attached
};

class QVx3daCurveAnchorPointManipulator : public QVx3daAnchorPointManipulator
{
public:
    using QVx3daAnchorPointManipulator::QVx3daAnchorPointManipulator;
    static bool CanCreateFor(const QVx3daSelection& selection);
};

class QVx3daSurfaceAnchorPointManipulator : public QVx3daAnchorPointManipulator
{
public:
    using QVx3daAnchorPointManipulator::QVx3daAnchorPointManipulator;
    static bool CanCreateFor(const QVx3daSelection& selection);
};
