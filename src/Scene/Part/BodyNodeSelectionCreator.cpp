/*
 * Builds the selection objects for picks on bodies of parts. Most creating methods just wrap their
 * arguments in a new object of one class and hand it over in a smart pointer, without asking a
 * filter. The type methods at the end name these classes, so that QIxBodyNodeSelector can ask a
 * filter about a class before it makes anything. Only composite features need a decision, because
 * one that was derived is replaced by its base feature. The creator has no state, so the calls may
 * come in any order.
 */
#include "Scene/Part/BodyNodeSelectionCreator.h"

#include "QvSrv/Selection/Assembly/AssemblyFeatureSelection.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvSrv/Selection/Part/FeatureSelection.h"
#include "QvSrv/Selection/Part/LoopSelection.h"
#include "QvSrv/Selection/Part/SilhoutteEdgeSelection.h"
#include "QvSrv/Selection/Part/VertexSelection.h"
#include "ky/Browser/BrowserCollector.h"
#include "ky/Part/BaseSolidFeature.h"
#include "ky/Part/Pattern.h"

using Selection = BodyNodeSelectionCreatorBase::Selection;

Selection PartBodyNodeSelectionCreator::CreateEdgeSelection(const Node& node, const VYxEDGE& edge,
                                                            const VOxScenePath& path, const PkGePoint3d& point) const
{
    return new QIxEdgeSelection(node, edge, path, point);
}

Selection PartBodyNodeSelectionCreator::CreateVertexSelection(const Node& node, const VYxVERTEX& vertex,
                                                              const VOxScenePath& path, const PkGePoint3d& point) const
{
    // The selector passes the position of the vertex as the point, not the place of the pick.
    return new QIxVertexSelection(node, vertex, path, point);
}

Selection PartBodyNodeSelectionCreator::CreateEdgeMidpointSelection(const Node& node, const VYxEDGE& edge,
                                                                    const VOxScenePath& path,
                                                                    const PkGePoint3d& point) const
{
    // Here the point is the middle of the edge, which the selector has already found to be near
    // the pick.
    return new QIxEdgeMidpointSelection(node, edge, path, point);
}

Selection PartBodyNodeSelectionCreator::CreateEdgePointSelection(const Node& node, const VYxEDGE& edge,
                                                                 const VOxScenePath& path,
                                                                 VOxMarkerStyle::EMarkerStyle style,
                                                                 const PkGePoint3d& point) const
{
    // The style goes with the point: Snapped if the selector moved it to the middle or an end of
    // the edge, Free if it kept the pick.
    return new QIxEdgePointSelection(node, edge, path, style, point);
}

Selection PartBodyNodeSelectionCreator::CreateFaceSelection(const Node& node, const VYxFACE& face,
                                                            const VOxScenePath& path, const PkGePoint3d& point) const
{
    return new QIxFaceSelection(node, face, path, point);
}

Selection PartBodyNodeSelectionCreator::CreateFacePointSelection(const Node& node, const VYxFACE& face,
                                                                 const VOxScenePath& path,
                                                                 const PkGePoint3d& point) const
{
    return new QIxFacePointSelection(node, face, path, point);
}

Selection PartBodyNodeSelectionCreator::CreateLoopSelection(const Node& node, const VYxLOOP& loop,
                                                            const VOxScenePath& path, const PkGePoint3d& point) const
{
    // The point is the hit on the face that owns the loop, though the pick started from an edge.
    return new QIxLoopSelection(node, loop, path, point);
}

Selection
PartBodyNodeSelectionCreator::CreateSilhouetteEdgeSelection(const Node& node, const VYxFACE& face,
                                                            const VOxScenePath& path, const PkGePoint3d& point,
                                                            const SmartPtr<KYxSilhoutteEdgeHelper>& helper) const
{
    // The helper was found for this face and point; the selector doesn't call this without one.
    return new QIxSilhoutteEdgeSelection(node, face, path, point, helper);
}

Selection PartBodyNodeSelectionCreator::CreateFeatureSelection(const TQuRef<KYxFeature>& feature,
                                                               const VOxScenePath& partPath,
                                                               const PkGePoint3d& point) const
{
    // The point is already in the coordinates of the part, at whose node the path ends.
    return new QIxFeatureSelection(feature, partPath, point);
}

// What was derived from another part is one feature, however many steps took it over.
Selection PartBodyNodeSelectionCreator::CreateCompositeFeatureSelection(const TQuRef<KYxCompositeFeature>& feature,
                                                                        const VOxScenePath& partPath,
                                                                        const PkGePoint3d& point) const
{
    const auto derived = TQuRefCast<KYxDerivedOccDataCollector>(feature);
    // A base that is missing, or isn't derived itself, falls through to the composite selection.
    // Two collectors with the same derived feature give selections of the same base.
    if (const TQuRef<KYxBaseSolidFeature> base = derived ? derived->GetDerivedFeature() : nullptr;
        base && base->IsDerived())
        return new QIxFeatureSelection(base, partPath, point);
    return feature ? new QIxCompositeFeatureSelection(feature, partPath, point) : nullptr;
}

Selection PartBodyNodeSelectionCreator::CreatePatternOccurrenceSelection(const TQuRef<KYxPattern>& pattern,
                                                                         uint32_t occurrence,
                                                                         const VOxScenePath& partPath,
                                                                         const PkGePoint3d& point) const
{
    // The number is the one that FindPickedOccurrences paired with this pattern, and it means
    // nothing without it.
    return new QIxPatternOccuranceSelection(pattern, occurrence, partPath, point);
}

Selection PartBodyNodeSelectionCreator::CreateAssemblyFeatureSelection(const TQuRef<KYxAssemblyFeature>& feature,
                                                                       const VOxScenePath& assemblyPath,
                                                                       const PkGePoint3d& point) const
{
    // The class of the result is left to this function, and none of the type methods below answers
    // for it.
    return QVxAssemblyFeatureSelection::ConstructAssemblyFeatureSelection(feature, assemblyPath, point);
}

// Each type method must name the class that its creating method makes. If CreateEdgeSelection came
// to make another class, the filter would be asked about the wrong one, and wanted edges could be
// skipped.
const std::type_info& PartBodyNodeSelectionCreator::EdgeSelectionType() const
{
    return typeid(QIxEdgeSelection);
}
const std::type_info& PartBodyNodeSelectionCreator::VertexSelectionType() const
{
    return typeid(QIxVertexSelection);
}
const std::type_info& PartBodyNodeSelectionCreator::EdgePointSelectionType() const
{
    return typeid(QIxEdgePointSelection);
}
const std::type_info& PartBodyNodeSelectionCreator::EdgeMidpointSelectionType() const
{
    return typeid(QIxEdgeMidpointSelection);
}
const std::type_info& PartBodyNodeSelectionCreator::FaceSelectionType() const
{
    return typeid(QIxFaceSelection);
}
const std::type_info& PartBodyNodeSelectionCreator::FacePointSelectionType() const
{
    return typeid(QIxFacePointSelection);
}
const std::type_info& PartBodyNodeSelectionCreator::LoopSelectionType() const
{
    return typeid(QIxLoopSelection);
}
const std::type_info& PartBodyNodeSelectionCreator::SilhouetteEdgeSelectionType() const
{
    return typeid(QIxSilhoutteEdgeSelection);
}
// The selector takes the answer for this class as the answer for composite and assembly features
// as well, though their selections can have other classes.
const std::type_info& PartBodyNodeSelectionCreator::FeatureSelectionType() const
{
    return typeid(QIxFeatureSelection);
}
const std::type_info& PartBodyNodeSelectionCreator::PatternOccurrenceSelectionType() const
{
    return typeid(QIxPatternOccuranceSelection);
}
