// Makes the selections into which a pick on a body can turn. The kind of body decides which classes they have.
#pragma once

#include "VOData/MarkerStyle.h"
#include "VOData/Selection.h"
#include "Vy-Qoj/Entity.h"
#include "Windows/SmartPtr.h"

// Stands between the picking on bodies and the selection classes that come of it, so that the
// selector needn't name most of them. The selector first asks the type methods which classes the
// filter can take. As hits come in, it calls the creating methods and offers each result to the
// filter. Methods for entities of the body work in the coordinates of its node, those for features
// in the coordinates of the part or the assembly. PartBodyNodeSelectionCreator supplies the
// classes for parts.
class KYxAssemblyFeature;
class KYxCompositeFeature;
class KYxFeature;
class KYxPattern;
class KYxSilhoutteEdgeHelper;
class QIxBodyNode;

// The points are in the coordinates of the node, at which the path ends.
class BodyNodeSelectionCreatorBase
{
public:
    using Node = TQuRef<QIxBodyNode>;
    using Selection = SmartPtr<VOxSelection>;

    virtual ~BodyNodeSelectionCreatorBase() = default;

    // The result is only a candidate: the selector asks the filter about it before it goes to the
    // context.
    virtual Selection CreateEdgeSelection(const Node& node, const VYxEDGE& edge, const VOxScenePath& path,
                                          const PkGePoint3d& point) const = 0;
    // Expects the position of the vertex as the point, since the selector has compared that with
    // the pick.
    virtual Selection CreateVertexSelection(const Node& node, const VYxVERTEX& vertex, const VOxScenePath& path,
                                            const PkGePoint3d& point) const = 0;
    // Expects the middle of the edge as the point. The selector calls this only for an edge with
    // two different end vertices.
    virtual Selection CreateEdgeMidpointSelection(const Node& node, const VYxEDGE& edge, const VOxScenePath& path,
                                                  const PkGePoint3d& point) const = 0;
    // Style and point have to agree: Snapped for the middle or an end of the edge, Free for a pick
    // left where it was.
    virtual Selection CreateEdgePointSelection(const Node& node, const VYxEDGE& edge, const VOxScenePath& path,
                                               VOxMarkerStyle::EMarkerStyle style, const PkGePoint3d& point) const = 0;
    virtual Selection CreateFaceSelection(const Node& node, const VYxFACE& face, const VOxScenePath& path,
                                          const PkGePoint3d& point) const = 0;
    // Takes the same arguments as CreateFaceSelection. One hit can lead to both, and the selector
    // offers the point before the face.
    virtual Selection CreateFacePointSelection(const Node& node, const VYxFACE& face, const VOxScenePath& path,
                                               const PkGePoint3d& point) const = 0;
    // The point lies on the face of the loop. One edge can lead to several calls, one for each
    // loop whose face is hit.
    virtual Selection CreateLoopSelection(const Node& node, const VYxLOOP& loop, const VOxScenePath& path,
                                          const PkGePoint3d& point) const = 0;

    // The helper comes from a search at the picked point; planar faces don't get this far.
    virtual Selection CreateSilhouetteEdgeSelection(const Node& node, const VYxFACE& face, const VOxScenePath& path,
                                                    const PkGePoint3d& point,
                                                    const SmartPtr<KYxSilhoutteEdgeHelper>& helper) const = 0;
    // From here on the path ends one step higher, with the part, and the point is in the part's
    // coordinates. The caller applies the node's matrix before the call.
    virtual Selection CreateFeatureSelection(const TQuRef<KYxFeature>& feature, const VOxScenePath& partPath,
                                             const PkGePoint3d& point) const = 0;
    virtual Selection CreateCompositeFeatureSelection(const TQuRef<KYxCompositeFeature>& feature,
                                                      const VOxScenePath& partPath, const PkGePoint3d& point) const = 0;
    // The selector doesn't ask for occurrences while the active document is an assembly.
    virtual Selection CreatePatternOccurrenceSelection(const TQuRef<KYxPattern>& pattern, uint32_t occurrence,
                                                       const VOxScenePath& partPath,
                                                       const PkGePoint3d& point) const = 0;
    // The path ends with the node of the assembly.
    virtual Selection CreateAssemblyFeatureSelection(const TQuRef<KYxAssemblyFeature>& feature,
                                                     const VOxScenePath& assemblyPath,
                                                     const PkGePoint3d& point) const = 0;

    // The classes of these selections, for the first question to a filter.
    virtual const std::type_info& EdgeSelectionType() const = 0;
    // Must name the class that CreateVertexSelection makes, and the methods below are paired in
    // the same way. With a wrong class, the filter's early answer would speak of something else.
    virtual const std::type_info& VertexSelectionType() const = 0;
    virtual const std::type_info& EdgePointSelectionType() const = 0;
    virtual const std::type_info& EdgeMidpointSelectionType() const = 0;
    virtual const std::type_info& FaceSelectionType() const = 0;
    virtual const std::type_info& FacePointSelectionType() const = 0;
    virtual const std::type_info& LoopSelectionType() const = 0;
    virtual const std::type_info& SilhouetteEdgeSelectionType() const = 0;
    // Stands for composite and assembly features too, which have no type method. If the filter
    // refuses this class early, none of the three is offered.
    virtual const std::type_info& FeatureSelectionType() const = 0;
    virtual const std::type_info& PatternOccurrenceSelectionType() const = 0;
};

// Keeps no state and has only const methods, so one object can serve several selectors.
class PartBodyNodeSelectionCreator : public BodyNodeSelectionCreatorBase
{
public:
    Selection CreateEdgeSelection(const Node& node, const VYxEDGE& edge, const VOxScenePath& path,
                                  const PkGePoint3d& point) const override;
    Selection CreateVertexSelection(const Node& node, const VYxVERTEX& vertex, const VOxScenePath& path,
                                    const PkGePoint3d& point) const override;
    Selection CreateEdgeMidpointSelection(const Node& node, const VYxEDGE& edge, const VOxScenePath& path,
                                          const PkGePoint3d& point) const override;
    Selection CreateEdgePointSelection(const Node& node, const VYxEDGE& edge, const VOxScenePath& path,
                                       VOxMarkerStyle::EMarkerStyle style, const PkGePoint3d& point) const override;
    Selection CreateFaceSelection(const Node& node, const VYxFACE& face, const VOxScenePath& path,
                                  const PkGePoint3d& point) const override;
    Selection CreateFacePointSelection(const Node& node, const VYxFACE& face, const VOxScenePath& path,
                                       const PkGePoint3d& point) const override;
    Selection CreateLoopSelection(const Node& node, const VYxLOOP& loop, const VOxScenePath& path,
                                  const PkGePoint3d& point) const override;
    Selection CreateSilhouetteEdgeSelection(const Node& node, const VYxFACE& face, const VOxScenePath& path,
                                            const PkGePoint3d& point,
                                            const SmartPtr<KYxSilhoutteEdgeHelper>& helper) const override;
    Selection CreateFeatureSelection(const TQuRef<KYxFeature>& feature, const VOxScenePath& partPath,
                                     const PkGePoint3d& point) const override;
    // Puts the base feature in place of a collector of derived data, so the result isn't always a
    // QIxCompositeFeatureSelection. For a null feature it is null.
    Selection CreateCompositeFeatureSelection(const TQuRef<KYxCompositeFeature>& feature, const VOxScenePath& partPath,
                                              const PkGePoint3d& point) const override;
    Selection CreatePatternOccurrenceSelection(const TQuRef<KYxPattern>& pattern, uint32_t occurrence,
                                               const VOxScenePath& partPath, const PkGePoint3d& point) const override;
    // The point is in the coordinates of the assembly; the selector converts it from those of the
    // part first.
    Selection CreateAssemblyFeatureSelection(const TQuRef<KYxAssemblyFeature>& feature,
                                             const VOxScenePath& assemblyPath, const PkGePoint3d& point) const override;

    // Whoever changes the class made by a method above has to change the matching one here.
    const std::type_info& EdgeSelectionType() const override;
    const std::type_info& VertexSelectionType() const override;
    const std::type_info& EdgePointSelectionType() const override;
    const std::type_info& EdgeMidpointSelectionType() const override;
    const std::type_info& FaceSelectionType() const override;
    const std::type_info& FacePointSelectionType() const override;
    const std::type_info& LoopSelectionType() const override;
    const std::type_info& SilhouetteEdgeSelectionType() const override;
    const std::type_info& FeatureSelectionType() const override;
    const std::type_info& PatternOccurrenceSelectionType() const override;
};
