// The planes, axes and the centre point at the origin of one component, which commands show for a while so that they
// can be picked.
#pragma once

#include "KU/SelectionSet.h"
#include "QvVoObjects/WorkFeature/WorkFeatureNode.h"
#include "VOData/ScenePath.h"

#include <map>

// One of them, as it was shown before.
class QVxOriginGeometryData
{
public:
    explicit QVxOriginGeometryData(const TQuRef<QVxWorkFeatureNode>& node = {});

    const TQuRef<QVxWorkFeatureNode>& GetFullGfxSceneNode() const { return m_node; }
    bool IsExcluded() const { return m_isExcluded; } // the user sees it anyway, as large as he left it

private:
    TQuRef<QVxWorkFeatureNode> m_node;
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
    // The path ends with the node of the component. Of one that isn't loaded there are none.
    static std::vector<QVxOriginGeometryData> GetOriginGeometries(const VOxScenePath& path);
    // Only the scene changes, and only at the end of the path. They fit the component while they are visible, and what
    // was picked goes on doing so.
    static void ShowFitted(QVxWorkFeatureNode& node, bool isFitted); // or as the model has it
    static void MakeOriginGeometriesVisible(bool visible, const std::vector<QVxOriginGeometryData>& geometries,
                                            const QVxPickedOriginGeometries& picked, const VOxScenePath& path);
};
