// What selections that were picked in cached graphics know beside what they are.
#pragma once

#include "QvVoObjects/Assembly/CachedGraphics.h"
#include "VOData/PickVolume.h"

#include <optional>

class VOxSelectionContextBase;

// How the pick came to a render item.
class QIxCacheSelectionContext : public CountedObj
{
public:
    QIxCacheSelectionContext(const VOxSelectionContextBase& context, const PkGeMatrix3d& itemNetXform);

    const VOxPickLine& GetPickLine() const { return m_line; } // in the coordinates of the item

private:
    VOxPickLine m_line;
};

class QVxCachedSelInterface
{
public:
    QVxCachedSelInterface() = default;
    QVxCachedSelInterface(const VOxCachedRenderItem& item, const SmartPtr<QIxCacheSelectionContext>& context,
                          const VOxScenePath& cachePath)
        : m_item(item), m_context(context), m_cachePath(cachePath)
    {
    }
    virtual ~QVxCachedSelInterface() = default;

    const SmartPtr<QIxCacheSelectionContext>& GetCacheSelectionContext() const { return m_context; }
    const VOxScenePath& GetCachePath() const { return m_cachePath; }

    virtual std::unique_ptr<PkGeCurve3d> GetOccTreeCurve() const; // null when it isn't stored

private:
    std::optional<VOxCachedRenderItem> m_item;
    SmartPtr<QIxCacheSelectionContext> m_context;
    VOxScenePath m_cachePath;
};
