/*
 * Builds the trees behind the three cache views, filling children and properties only when they
 * are asked for. The constructor of a root either invites the user to expand it or says why there
 * is nothing to see. The meta data root loads the cache at once and later makes one child for each
 * map entry, while the two bulk roots share one UpdateChildren and differ in where FindNodes
 * looks.
 */
#include "DebugCommands/GraphicsCacheNodes.h"

#include "QvVoObjects/Assembly/CachedGraphicsDebug.h"
#include "Windows/Text/Format.h"
#include "ZOSrv/SceneDoc.h"

static void TellToExpand(VOxCacheDebugNode& root)
{
    root.SetProperty(L"Expand tree and select to see details", {});
}

static void TellWhyNotLoaded(VOxCacheDebugNode& root, const wchar_t* reason)
{
    root.SetProperty(L"Cache not loaded", reason);
}

static constexpr wchar_t kSavedWithout[] = L"Document was not saved with cache enabled";

void DebugCacheMetaNode::UpdateProperties()
{
    // The first call sets at least the type, so later calls end here and no property is added
    // twice.
    if (!Properties().empty())
        return;
    const wchar_t* type = L"Undefined";
    // A flag that matches no case leaves the type as "Undefined", which differs from the explicit
    // "Unknown".
    switch (m_datum->GetFlags()) {
    case HLx::UnknownInstance:
        type = L"Unknown";
        break;
    case HLx::ComponentInstance:
        type = L"Component";
        break;
    case HLx::PatternInstance:
        type = L"Pattern";
        break;
    case HLx::WeldInstance:
        type = L"Weld";
        break;
    }
    SetProperty(L"Type", type);
    InsertPropertySpacer();
    const PkGeMatrix3d& place = m_datum->GetTransform();
    // Writes the 4 by 4 matrix as four properties: row 0 is labelled "Transform", rows 1 to 3
    // "..".
    for (int row = 0; row < 4; ++row)
        SetProperty(row ? L".." : L"Transform",
                    FormatText(row ? L"%f, %f, %f, %f" : L"%f, %f %f, %f",
                               {place(row, 0), place(row, 1), place(row, 2), place(row, 3)}));
}

DebugCacheRootMetaNode::DebugCacheRootMetaNode(const ZOxSceneDoc& document)
    : VOxCacheDebugNode(L"Meta data occurrence path nodes")
{
    if (!QVxCachedGraphicsDebug::HasGraphicsCache(document)) {
        TellWhyNotLoaded(*this, kSavedWithout);
        return;
    }
    m_cache.Load(document);
    TellToExpand(*this);
}

void DebugCacheRootMetaNode::UpdateChildren()
{
    // Keeps repeated expanding from adding the same children again.
    if (!m_children.empty())
        return;
    const CacheAccessor::Map& places = m_cache.MetaMap();
    for (auto place = places.rbegin(); place != places.rend(); ++place) // the last ones first
        m_children.push_back(std::make_unique<DebugCacheMetaNode>(place->first.MakePassiveKey(), place->second));
}

void DebugRootBulkNode::UpdateChildren()
{
    // A flag is needed rather than a look at m_children, because a search that found nothing also
    // counts as done. The first call gets false and goes on; later ones get true and return.
    if (std::exchange(m_areChildrenDone, true))
        return;
    // FindNodes has to run before the test for emptiness. When it returns false no message is
    // added, as the constructor has already given a reason.
    if (FindNodes(m_children) && m_children.empty())
        SetProperty(L"Document", L"No bulk nodes found");
}

DebugCacheRootBulkNode::DebugCacheRootBulkNode(const ZOxSceneDoc& document)
    : DebugRootBulkNode(L"Bulk data render nodes from cache", document)
{
    if (!QVxCachedGraphicsDebug::HasGraphicsCache(document))
        TellWhyNotLoaded(*this, kSavedWithout);
    else if (!document.IsLWResolvedState())
        TellWhyNotLoaded(*this, L"Document not open in Express mode");
    else
        TellToExpand(*this);
}

bool DebugCacheRootBulkNode::FindNodes(List& nodes) const
{
    // Same condition as in the constructor: cached render nodes are read only in the express mode.
    if (!m_document.IsLWResolvedState())
        return false;
    QVxCachedGraphicsDebug::GetCachedGraphicsDebugInfo(m_document, nodes);
    return true;
}

DebugWorldRootBulkNode::DebugWorldRootBulkNode(const ZOxSceneDoc& document)
    : DebugRootBulkNode(L"Bulk data render nodes from world", document)
{
    TellToExpand(*this);
}

bool DebugWorldRootBulkNode::FindNodes(List& nodes) const
{
    QVxCachedGraphicsDebug::GetWorldDebugInfo(m_document, nodes);
    return true;
}
