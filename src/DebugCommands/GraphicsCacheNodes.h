// What developers see of a document's graphics cache: a tree for each of three views.
#pragma once

#include "QvSrv/Assembly/CacheAccessor.h"
#include "VOData/CacheDebugNode.h"

class ZOxSceneDoc;

// One place of a component.
class DebugCacheMetaNode : public VOxCacheDebugNode
{
public:
    DebugCacheMetaNode(const std::wstring& path, std::shared_ptr<const HLx::CacheMetaDatum> datum)
        : VOxCacheDebugNode(path), m_datum(std::move(datum))
    {
    }

    void UpdateProperties() override;

private:
    std::shared_ptr<const HLx::CacheMetaDatum> m_datum;
};

class DebugCacheRootMetaNode : public VOxCacheDebugNode
{
public:
    explicit DebugCacheRootMetaNode(const ZOxSceneDoc& document);

    void UpdateChildren() override;

private:
    CacheAccessor m_cache;
};

class DebugRootBulkNode : public VOxCacheDebugNode
{
public:
    void UpdateChildren() final;

protected:
    DebugRootBulkNode(const wchar_t* displayId, const ZOxSceneDoc& document)
        : VOxCacheDebugNode(displayId), m_document(document)
    {
    }

    virtual bool FindNodes(List& nodes) const = 0; // false: none can be there

    const ZOxSceneDoc& m_document;

private:
    bool m_areChildrenDone = false;
};

// What the cache holds.
class DebugCacheRootBulkNode : public DebugRootBulkNode
{
public:
    explicit DebugCacheRootBulkNode(const ZOxSceneDoc& document);

private:
    bool FindNodes(List& nodes) const override;
};

// What is seen in the scene.
class DebugWorldRootBulkNode : public DebugRootBulkNode
{
public:
    explicit DebugWorldRootBulkNode(const ZOxSceneDoc& document);

private:
    bool FindNodes(List& nodes) const override;
};
