/*
 * Keeps two registries in one shared instance, from tools to builders and from commands to tools,
 * and has helpers without state for sizes, selections and scene nodes. The registries hold plain
 * pointers to runtime classes and are searched from the front. A library that registers its
 * classes has to take them out with RemoveClasses when it is unloaded, or the pointers left here
 * would dangle. The three searches for a selected work feature share one template and differ only
 * in the type they ask for.
 */
#include "QvSrv/WorkFeature/CGUtil.h"

#include "QvSrv/Selection/GeometrySelection.h"
#include "VOData/DataUtil.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/Part.h"

#include <algorithm>

namespace {
// Goes through the set in its order. Points and lines drawn in a sketch can have the same types as
// work points and axes, so the type alone isn't enough and sketched ones are passed over.
template <class Feature> TQuRef<Feature> FirstSelected(const SmartPtr<ZOxSelectionSet>& selections)
{
    if (selections)
        for (const SmartPtr<ZOxSelection>& selection : selections->GetSelections())
            if (const auto object = DynamicCast<QVxObjectSelection>(selection))
                if (const auto feature = TQuRefCast<Feature>(object->GetSelectionObject());
                    feature && !feature->IsSketched())
                    return feature;
    return {};
}
} // namespace

QVxCGUtil& QVxCGUtil::Get()
{
    static QVxCGUtil util;
    return util;
}

void QVxCGUtil::AddCGRequestBuilderClass(const CRuntimeClass* toolClass, const CRuntimeClass* builderClass)
{
    if (const std::pair pair(toolClass, builderClass); !std::ranges::count(m_builders, pair))
        m_builders.push_back(pair);
}

void QVxCGUtil::GetCGRequestBuilderClasses(const CRuntimeClass* toolClass,
                                           std::vector<const CRuntimeClass*>& classes) const
{
    // Appends to what the list already holds; a caller who wants the builders of this tool alone
    // has to pass an empty one.
    for (const auto& [tool, builder] : m_builders)
        if (tool == toolClass)
            classes.push_back(builder);
}

void QVxCGUtil::AddToolClass(uint32_t command, const CRuntimeClass* toolClass)
{
    // The earlier entry goes first, so a command has one tool at most and the last registration
    // wins.
    std::erase_if(m_tools, [&](const auto& each) { return each.first == command; });
    m_tools.emplace_back(command, toolClass);
}

const CRuntimeClass* QVxCGUtil::GetToolClass(uint32_t command) const
{
    const auto found = std::ranges::find(m_tools, command, &std::pair<uint32_t, const CRuntimeClass*>::first);
    return found == m_tools.end() ? nullptr : found->second;
}

void QVxCGUtil::RemoveClasses(const CRuntimeClass* toolClass)
{
    std::erase_if(m_builders, [&](const auto& each) { return each.first == toolClass; });
    std::erase_if(m_tools, [&](const auto& each) { return each.second == toolClass; });
}

void QVxCGUtil::BBoxToWorkPlane(const BBox& box, const PkGePlane& plane, PkGePoint3d& lowerLeft,
                                PkGePoint3d& upperRight, double margin)
{
    KYxPlane::Fit(box, plane, margin, lowerLeft, upperRight);
}

void QVxCGUtil::RescaleBoundingBox(BBox& box, double factor)
{
    if (box.IsEmpty())
        return;
    // Half of the growth goes to each side: with a factor of 0.2, an extent from 0 to 10 becomes
    // -1 to 11.
    const PkGeVector3d more = (box.Max() - box.Min()) * (factor / 2);
    box = {box.Min() - more, box.Max() + more};
}

void QVxCGUtil::IncludeBBoxesOfPartWorkplanes(ZOxSceneDoc* document, BBox& box)
{
    // Without a document, or when its component isn't a part, the box stays as it is.
    const auto part = document ? TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb())) : nullptr;
    if (!part)
        return;
    for (const TQuRef<KYxFeature>& feature : part->GetAllFeatures())
        if (const auto plane = TQuRefCast<KYxPlane>(feature))
            box.Extend(plane->GetBoundingBox());
}

TQuRef<KYxPoint3> QVxCGUtil::GetSelectedWorkpoint(const SmartPtr<ZOxSelectionSet>& selections)
{
    return FirstSelected<KYxPoint3>(selections);
}

TQuRef<KYxPlane> QVxCGUtil::GetSelectedWorkplane(const SmartPtr<ZOxSelectionSet>& selections)
{
    return FirstSelected<KYxPlane>(selections);
}

TQuRef<KYxLine3> QVxCGUtil::GetSelectedWorkaxis(const SmartPtr<ZOxSelectionSet>& selections)
{
    return FirstSelected<KYxLine3>(selections);
}

TQuRef<VOxSceneNode> QVxCGUtil::GetSceneNode(const TQuRef<KYxNode>& node)
{
    return VOxDataUtil::GetSceneTagMap().GetScene(node, VOxSceneNode::_GetMeta());
}

bool QVxCGUtil::IsFlipNeededByCoedge(const VYxEDGE& edge)
{
    return vyx::runs_against_face(edge);
}
