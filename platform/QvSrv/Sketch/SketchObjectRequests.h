// Change texts, pictures and blocks of sketches, and the names of what a model holds.
#pragma once

#include "ZOSrv/ChangeRequest.h"
#include "ky/Sketch/SketchRigidSetDef.h"
#include "ky/Text/String.h"

class QVxRenameDesignNodeRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxRenameDesignNodeRequest)

public:
    explicit QVxRenameDesignNodeRequest(const TQuRef<KYxNode>& node = {}, const std::wstring& name = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxNode> m_node;
    std::wstring m_name;
};

class QVxRenameSketchRigidSetDefRequest : public QVxRenameDesignNodeRequest
{
    DECLARE_DYNCREATE(QVxRenameSketchRigidSetDefRequest)

public:
    explicit QVxRenameSketchRigidSetDefRequest(const TQuRef<KYxSketchRigidSetDef>& definition = {},
                                               const std::wstring& name = {})
        : QVxRenameDesignNodeRequest(definition, name)
    {
    }
};

class QVxDeleteBlocksRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxDeleteBlocksRequest)

public:
    explicit QVxDeleteBlocksRequest(const std::vector<TQuRef<KYxSketchRigidSetDef>>& blocks = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    std::vector<TQuRef<KYxSketchRigidSetDef>> m_blocks;
};

// Deletes things that lie in a sketch, in the plane or in space, with what can't be without them. Those that are gone
// already are no error.
class QVxDeleteSketchObjectsRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxDeleteSketchObjectsRequest)

public:
    explicit QVxDeleteSketchObjectsRequest(const TQuRef<KYxNode>& sketch = {},
                                           const std::vector<TQuRef<KYxNode>>& objects = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxNode> m_sketch;
    std::vector<TQuRef<KYxNode>> m_objects;
};

// The corners are in the coordinates of the sketch.
class QVxResizeSketchTextRequest : public ZOxChangeRequest
{
    DECLARE_DYNCREATE(QVxResizeSketchTextRequest)

public:
    explicit QVxResizeSketchTextRequest(const TQuRef<KYxString>& text = {}, const PkGePoint3d& lowerLeft = {},
                                        const PkGePoint3d& upperRight = {});

    JAxResult _Execute(ZOxSceneDoc* document) override;

protected:
    void ExchangeArguments(ZOxRequestArguments& arguments) override;

private:
    TQuRef<KYxString> m_text;
    PkGePoint3d m_lowerLeft, m_upperRight;
};
