// The planes, axes and the centre point at the origin of one component, which commands show for a while so that they
// can be picked.
#pragma once

#include "KU/SelectionSet.h"
#include "QvVoObjects/WorkFeatureNode.h"

#include <map>

class QVxCachedGraphicsComponentNode;
class VOxScenePath;

// One of them, as it was shown before.
class QVxOriginGeometryData
{
public:
    QVxOriginGeometryData() = default;
    explicit QVxOriginGeometryData(const TQuRef<QVxWorkFeatureNode>& node);

    const TQuRef<QVxWorkFeatureNode>& GetFullGfxSceneNode() const { return m_node; }
    const PkGePoint3d& GetLowerLeft() const { return m_lowerLeft; } // of a plane; of an axis its ends
    const PkGePoint3d& GetUpperRight() const { return m_upperRight; }
    bool IsExcluded() const { return m_isExcluded; } // the user sees it anyway, as large as he left it

private:
    TQuRef<QVxWorkFeatureNode> m_node;
    PkGePoint3d m_lowerLeft, m_upperRight;
    bool m_isExcluded = false;
};

// Those that were picked while they were shown, with the picks.
struct QVxPickedOriginGeometry
{
    QVxOriginGeometryData data{};
    std::vector<SmartPtr<ZOxSelection>> picks{};
};
using QVxPickedOriginGeometries = std::map<TQuRef<KYxGeometry3>, QVxPickedOriginGeometry>;

class QVxOriginUtil
{
public:
    // The path ends with the node of the component. A component that is shown by cached graphics has none.
    static std::vector<QVxOriginGeometryData>
    GetOriginGeometries(const VOxScenePath& path, const TQuRef<QVxCachedGraphicsComponentNode>& cached = {});
    static QVxOriginGeometryData GetOriginGeomData(const TQuRef<QVxWorkFeatureNode>& node)
    {
        return QVxOriginGeometryData(node);
    }
    // Only what the scene shows changes. They fit the component while they are visible, and what was picked goes on
    // doing so.
    static void MakeOriginGeometriesVisible(bool visible, const std::vector<QVxOriginGeometryData>& geometries,
                                            const QVxPickedOriginGeometries& picked, const VOxScenePath& path);
};
