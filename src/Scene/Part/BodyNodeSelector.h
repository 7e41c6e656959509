// Turns hits on the faces and edges of a body into what the filter asks for: these themselves, points on them, loops,
// features, or the whole body.
#pragma once

#include "Scene/Part/SectionView.h"
#include "VOData/DisplayListSelector.h"
#include "Vy-Qoj/Entity.h"

class BodyNodeSelectionCreatorBase;
class KYxFeature;
class QIxBodyNode;
class VOxSelectionContextBase;

// It lives for one pick on one body. What the filter accepts goes straight into the set of the pick.
class QIxBodyNodeSelector : public VOxDisplayListSelector
{
public:
    // The context has come to the node.
    QIxBodyNodeSelector(VOxSelectionContextBase* context, const TQuRef<QIxBodyNode>& node,
                        const BodyNodeSelectionCreatorBase* creator);

    bool OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path) override;
    bool SelectsBodyEdges(ZOxSelectionFilter* filter) override;
    using VOxDisplayListSelector::OnSelection;
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxDLSelectionContext* context,
                     PkGePoint3d& point) override;

private:
    // The selections of which the filter admits the class.
    struct Wanted
    {
        bool IsOnEdges() const { return vertex || edgePoint || midpoint || edge || loop; }

        bool body, feature, occurrence, vertex, edgePoint, midpoint, edge, loop, facePoint, face, silhouette;
    };

    bool IsNear(const PkGePoint3d& modelPoint, const PkGePoint3d& point) const;

    bool SelectBody(const PkGePoint3d& point); // true: nothing else of it is wanted
    void SelectOnEdge(const VYxEDGE& edge, VOxDLSelectionContext& context, const PkGePoint3d& point);
    void SelectVertex(const VYxVERTEX& start, const VYxVERTEX& end, const VOxDLSelectionContext& context,
                      const PkGePoint3d& point);
    void SelectEdgePoint(const VYxEDGE& edge, const PkGePoint3d& point);
    void SelectLoops(const VYxEDGE& edge, VOxDLSelectionContext& context);
    void SelectOnFace(const VYxFACE& face, const VOxDLSelectionContext& context, const PkGePoint3d& point);
    void AddFaceFeatureSelections(const VYxENTITY& entity, const VOxDLSelectionContext& context,
                                  const PkGePoint3d& point);
    void AddFacePatternOccurrenceSelections(const VYxFACE& face, const VOxDLSelectionContext& context,
                                            const PkGePoint3d& point);
    void OfferFeature(const TQuRef<KYxFeature>& feature, const VOxScenePath& partPath, const PkGePoint3d& point);
    template <class ClientSelection> void OfferOrClient(const SmartPtr<VOxSelection>& selection);
    bool Offer(const SmartPtr<VOxSelection>& selection); // to the filter; true when it is selected now

    VOxSelectionContextBase* m_context;
    TQuRef<QIxBodyNode> m_node;
    const BodyNodeSelectionCreatorBase* m_creator;
    Wanted m_wanted;
    QVxSectionView m_section;
};
