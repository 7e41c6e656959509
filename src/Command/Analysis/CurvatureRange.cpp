/*
 * Finds the least and the greatest value of one curvature channel over what an analysis covers.
 * The constructor does all the work and takes one of three ways, for a T-spline, for a document in
 * CE or for the bodies of a part. Faces go through the overload for a face, which gets their
 * curvatures from a mesh and hands them to the overload that widens the limits.
 */
#include "Command/Analysis/CurvatureRange.h"

#include "QvSrv/Analysis/AnalysisCommon.h"
#include "QvSrv/Collector/FaceSelection.h"
#include "QvSrv/Selection/Part/FeatureSelection.h"
#include "QvSrv/WorkFeature/ReferenceUtil.h"
#include "QvVoObjects/Mesh/TSBodyNode.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Mesh.h"
#include "Vy-Qoj/Topology.h"

#include <algorithm>

void QVxATCurvatureRange::Add(std::span<const VYxCurvatures> curvatures)
{
    for (const VYxCurvatures& each : curvatures) {
        const double value = m_value(each);
        // The limits start the wrong way round, so the first value sets both. After 0.2 and -0.1
        // they are -0.1 and 0.2.
        m_least = std::min(m_least, value);
        m_greatest = std::max(m_greatest, value);
    }
}

void QVxATCurvatureRange::Add(const VYxFACE& face)
{
    // A plane needs no mesh: one default set of curvatures stands for the whole face.
    if (vyx::is_PlanarFace(face)) {
        const VYxCurvatures flat;
        Add({&flat, 1});
        return;
    }
    // The member lets go of the previous mesh only after the new one has been got, and it keeps
    // the mesh alive while its curvatures are read.
    m_mesh = vyx::facet_body(vyx::find_owning_entity(face));
    Add(m_mesh->FaceCurvatures(face));
}

QVxATCurvatureRange::QVxATCurvatureRange(const QVxATGaussianData& data, const ZOxSelectionSet& picked)
    : m_value(QVxShownAnalysis::GetCurvature(data.GetDisplayChannel()))
{
    const TQuRef<QIxPartNode> part = data.GetPartNode();
    if (!part)
        return;
    // The body of a T-spline is measured as a whole, whatever is picked.
    if (data.IsTSpline()) {
        if (const TQuRef<VOxTSBodyDLNode> node = QVxATCommon::GetTSBodyNode(part))
            Add(kox::GetCurvatures(node->GetBody()));
        return;
    }
    if (QVxATCommon::IsInCE(data.GetDocument())) {
        for (const SmartPtr<ZOxSelection>& each : picked.GetSelections())
            if (const auto face = DynamicCast<YOxFaceSelection>(each))
                Add(VYxFACE(face->GetEntity()));
        // A picked face may come a second time here, which can't change a least or greatest value.
        if (data.IsWholeBody())
            for (const VYxFACE& face : QVxATCommon::GetCEAllFaces(data.GetDocument()))
                Add(face);
        return;
    }

    QVxShownAnalysis::Settings settings{.isWholeBody = data.IsWholeBody()};
    settings.style.kind = VOxAnalysisStyle::Gaussian;
    for (const SmartPtr<ZOxSelection>& each : picked.GetSelections())
        if (const auto feature = DynamicCast<QIxFeatureSelection>(each))
            settings.features.push_back(feature->Feature()->GetNodeId());
        else
            settings.faces.push_back(QVxReferenceUtil::MakeReference(each));
    if (picked.IsEmpty()) { // it is as it was stored last
        settings.faces = data.GetFaces();
        for (const TQuRef<KYxFeature>& feature : data.GetFeatures())
            if (feature)
                settings.features.push_back(feature->GetNodeId());
    }
    const QVxShownAnalysis analysis(settings);
    for (const TQuRef<KYxBody>& body : part->GetPart()->GetBodies())
        if (const TQuRef<QIxBodyNode> node = part->GetBodyNode(body))
            for (const VYxFACE& face : analysis.GetFaces(*node))
                Add(face);
}
