// Move annotations: their texts, the nodes of their leaders, and the places to which they are attached. What belongs to
// the same composite goes with them. All points are in the coordinates of the component.
#pragma once

#include "QvSrv/Sketch/SketchObjectRequests.h"
#include "ZOSrv/ChangeRequest.h"
#include "Ze/Annotation/CompositeAnnotation.h"

class QVx3daMoveRequest : public ZOxChangeRequest
{
public:
    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    QVx3daMoveRequest(const TQuRef<ZEx3DAnnotation>& annotation, const PkGePoint3d& point);

    void ExchangeArguments(ZOxRequestArguments& arguments) override;
    virtual void Apply(ZEx3daLayout& layout) const = 0;

    const PkGePoint3d& GetPoint() const { return m_point; }

private:
    TQuRef<ZEx3DAnnotation> m_annotation;
    PkGePoint3d m_point;
};

class QVx3daMoveDimTextRequest : public QVx3daMoveRequest
{
    DECLARE_DYNCREATE(QVx3daMoveDimTextRequest)

public:
    explicit QVx3daMoveDimTextRequest(const TQuRef<ZEx3DAnnotation>& dimension = {}, const PkGePoint3d& text = {});

protected:
    void Apply(ZEx3daLayout& layout) const override;
};

// The bend of the leader of a diameter, a radius or a note: the text stands there.
class QVx3daMoveDimElbowRequest : public QVx3daMoveRequest
{
    DECLARE_DYNCREATE(QVx3daMoveDimElbowRequest)

public:
    explicit QVx3daMoveDimElbowRequest(const TQuRef<ZEx3DAnnotation>& dimension = {}, const PkGePoint3d& elbow = {});

protected:
    void Apply(ZEx3daLayout& layout) const override;
};

// A node of the leader; with the root the symbol goes too.
class QVx3dSymbolMoveRootRequest : public QVx3daMoveRequest
{
    DECLARE_DYNCREATE(QVx3dSymbolMoveRootRequest)

public:
    explicit QVx3dSymbolMoveRootRequest(const TQuRef<ZEx3DAnnotation>& symbol = {}, const PkGePoint3d& point = {},
                                        int node = ZExLeaderNodeTree::kRoot);

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;
    void Apply(ZEx3daLayout& layout) const override;

private:
    int m_node;
};

class QVx3dSymbolMoveOriginRequest : public QVx3daMoveRequest // of a general note
{
    DECLARE_DYNCREATE(QVx3dSymbolMoveOriginRequest)

public:
    explicit QVx3dSymbolMoveOriginRequest(const TQuRef<ZEx3DAnnotation>& note = {}, const PkGePoint3d& origin = {});

protected:
    void Apply(ZEx3daLayout& layout) const override;
};

class QVx3dSymbolModifyLandingLineRequest : public QVx3daMoveRequest
{
    DECLARE_DYNCREATE(QVx3dSymbolModifyLandingLineRequest)

public:
    enum EModificationType : int // which of its lines
    {
        LandingLine = 0,
        SecondLandingLine = 1,
    };

    explicit QVx3dSymbolModifyLandingLineRequest(const TQuRef<ZEx3DAnnotation>& symbol = {},
                                                 const PkGePoint3d& end = {}, EModificationType type = LandingLine);

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;
    void Apply(ZEx3daLayout& layout) const override;

private:
    int m_type;
};

// To another place on the same face or edge, see ZEx3daLayout::MoveAnchor.
class QVx3daAnnotationMoveAnchorRequest : public QVx3daMoveRequest
{
    DECLARE_DYNCREATE(QVx3daAnnotationMoveAnchorRequest)

public:
    explicit QVx3daAnnotationMoveAnchorRequest(const PkGePoint3d& anchor = {},
                                               const TQuRef<ZEx3DAnnotation>& annotation = {}, int index = 0);

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;
    void Apply(ZEx3daLayout& layout) const override;

private:
    int m_index; // among the points to which it is attached
};

// --- What isn't a move -----------------------------------------------------------------------------------------------

class QVx3DARenameRequest : public QVxRenameDesignNodeRequest
{
public:
    using QVxRenameDesignNodeRequest::QVxRenameDesignNodeRequest;
};

class QVx3daComposeRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVx3daComposeRequest)

public:
    explicit QVx3daComposeRequest(const std::wstring& name = {},
                                  const std::vector<TQuRef<ZEx3DAnnotation>>& members = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::wstring m_name;
    std::vector<TQuRef<ZEx3DAnnotation>> m_members;
};
