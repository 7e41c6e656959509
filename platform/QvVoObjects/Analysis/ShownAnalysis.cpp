/*
 * Decides which faces an analysis covers and colours them. Settings::Of reads the active setup of
 * a part into plain values that can be compared, and the constructor makes the value scale from
 * them. The Color functions pick the faces, for bodies of the model, of collectors or of freeform
 * shapes, and choose draft, curvature or stripes by the kind of the style. GetValue answers for
 * one point the number behind the colour.
 */
#include "QvVoObjects/Analysis/ShownAnalysis.h"

#include "QvVoObjects/Part/BodyNode.h"
#include "QvVoObjects/Part/PieceBesideModel.h"
#include "Vy-Qoj/Pieces.h"
#include "Vy-Qoj/TSpline.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Part/Part.h"

#include <algorithm>

namespace {
// A pattern that is neither horizontal nor vertical becomes rings.
VOxMirroredStripes GetStripes(const VOxZebraStyle& zebra)
{
    return {.pattern = zebra.pattern == VOxZebraStyle::Horizontal ? VOxMirroredStripes::Level
                       : zebra.pattern == VOxZebraStyle::Vertical ? VOxMirroredStripes::Upright
                                                                  : VOxMirroredStripes::Rings,
            .count = zebra.density,
            .width = zebra.thickness,
            .opacity = zebra.opacity};
}
} // namespace

QVxShownAnalysis::Settings QVxShownAnalysis::Settings::Of(const KYxPart& part)
{
    const VOxAnalysisSetup::Ref active = VOxAnalysisSetup::GetActive(part);
    if (!active || !active->IsVisible())
        return {};
    Settings settings{.style = active->GetStyle(), .isWholeBody = active->IsWholeBody(), .faces = active->FindFaces()};
    for (const TQuRef<KYxFeature>& feature : active->GetFeatures())
        if (feature)
            settings.features.push_back(feature->GetNodeId());
    // Each kind fills in just what its colours depend on. A value that doesn't matter stays at its
    // default, and so can't make two settings differ.
    switch (settings.style.kind) {
    case VOxAnalysisStyle::Zebra:
        return settings;
    case VOxAnalysisStyle::Draft:
        settings.start = active->GetValue(VOxAnalysisSetup::kStart);
        settings.end = active->GetValue(VOxAnalysisSetup::kEnd);
        settings.pull = active->GetPullVector();
        // The flip goes into the vector here, so that colouring and GetValue use the same
        // direction without asking for it.
        if (settings.style.draft.isFlipped)
            settings.pull = -settings.pull;
        return settings;
    case VOxAnalysisStyle::Gaussian:
        settings.start = active->GetValue(VOxAnalysisSetup::kMinimum);
        settings.end = active->GetValue(VOxAnalysisSetup::kMaximum);
        return settings;
    default: // its lines and sections lie beside the faces
        // Empty settings, not the ones begun above, so that such an analysis equals none at all.
        return {};
    }
}

QVxShownAnalysis::QVxShownAnalysis(const Settings& settings) : m_settings(settings)
{
    // Draft and Gaussian are the kinds with a scale. The Color functions rely on this: they
    // dereference it for these two kinds, and the one for freeform bodies takes a missing scale to
    // mean stripes.
    const VOxAnalysisStyle& style = settings.style;
    if (style.kind == VOxAnalysisStyle::Draft)
        m_scale.emplace(settings.start, settings.end, style.draft.isGradient);
    else if (style.kind == VOxAnalysisStyle::Gaussian)
        m_scale.emplace(settings.start, settings.end, style.gaussian.isGradient);
}

std::vector<VYxFACE> QVxShownAnalysis::GetFaces(QIxBodyNode& body) const
{
    const VYxBODY shape = body.GetModelerBody();
    if (m_settings.style.kind == VOxAnalysisStyle::None || m_settings.isBesideModel || !shape)
        return {};
    if (m_settings.isWholeBody)
        return vyx::get_all_faces(shape);
    std::vector<VYxFACE> faces;
    // A reference counts if the body it is found on shares its data with this shape; those to
    // other bodies are passed over. One reference can yield several faces.
    for (const KYxWorkReference& each : m_settings.faces)
        if (vyx::find_owning_entity(VOxAnalysisSetup::FindOnBody(each)).GetData() == shape.GetData())
            for (const VYxENTITY& piece : vyx::find_pieces(shape, each.entity))
                faces.push_back(VYxFACE(piece));
    // Features that have no outline on this body are skipped.
    for (const uint32_t feature : m_settings.features)
        if (const QIxFeatureOutline* outline = body.GetFeatureOutline(feature))
            faces.insert(faces.end(), outline->faces.begin(), outline->faces.end());
    return faces;
}

QVxAnalysisColoring::CurvatureValue QVxShownAnalysis::GetCurvature(VOxCurvatureAnalysisStyle::EDisplayChannel channel)
{
    switch (channel) {
    case VOxCurvatureAnalysisStyle::Mean:
        return &VYxCurvatures::GetMean;
    case VOxCurvatureAnalysisStyle::Maximum:
        return &VYxCurvatures::GetMaximum;
    // Any other channel shows the Gaussian curvature.
    default:
        return &VYxCurvatures::GetGaussian;
    }
}

QVxAnalysisColoring::Coloring QVxShownAnalysis::Color(QIxBodyNode& body) const
{
    // For settings beside the model GetFaces is empty, so the answer is null. The function for
    // collectors does the reverse and answers null for settings of the model.
    return Color(body.GetModelerBody(), GetFaces(body));
}

QVxAnalysisColoring::Coloring QVxShownAnalysis::Color(const VYxBODY& ofCollector) const
{
    if (m_settings.style.kind == VOxAnalysisStyle::None || !m_settings.isBesideModel)
        return nullptr;
    std::vector<VYxFACE> faces;
    // These faces have no reference that leads to a body of the model, so they are compared by
    // name, unless the whole body is analysed.
    for (const VYxFACE& face : vyx::get_all_faces(ofCollector))
        if (m_settings.isWholeBody ||
            std::ranges::count(m_settings.faces, QVxPieceBesideModel::GetName(face), &KYxWorkReference::entity))
            faces.push_back(face);
    return Color(ofCollector, faces);
}

QVxAnalysisColoring::Coloring QVxShownAnalysis::Color(const VYxBODY& body, const std::vector<VYxFACE>& faces) const
{
    if (faces.empty())
        return nullptr;
    const VOxAnalysisStyle& style = m_settings.style;
    // The style gives the facet length as a fraction of the body: diagonal 300 and value 100 make
    // 300 / 100 = 3, and a greater value makes finer facets. At 0 the length is left open, and
    // WithStripes may still choose one.
    const double longestFacet = style.facetLength > 0 ? vyx::get_entity_box(body).Diagonal() / style.facetLength : 0;
    if (style.kind == VOxAnalysisStyle::Draft)
        return QVxAnalysisColoring::ByDraft(faces, m_settings.pull, *m_scale, longestFacet);
    if (style.kind == VOxAnalysisStyle::Gaussian)
        return QVxAnalysisColoring::ByCurvature(faces, GetCurvature(m_settings.style.gaussian.channel), *m_scale,
                                                longestFacet);
    return QVxAnalysisColoring::WithStripes(faces, GetStripes(style.zebra), longestFacet);
}

// Its control mesh is what is seen: each face has one normal, and each corner has its curvature.
QVxAnalysisColoring::Coloring QVxShownAnalysis::Color(const KOxBODY& body, const VOxBodyDisplayList& list) const
{
    const VOxAnalysisStyle& style = m_settings.style;
    // Single faces can't be chosen on a freeform body: it is coloured as a whole or not at all.
    if (style.kind == VOxAnalysisStyle::None || m_settings.isBesideModel || !m_settings.isWholeBody)
        return nullptr;
    // No mesh is passed, since the faces bring their own from the display list.
    const auto coloring = m_scale ? std::make_shared<VOxFaceColoring>(*m_scale, nullptr)
                                  : std::make_shared<VOxFaceColoring>(GetStripes(style.zebra), nullptr);
    std::vector<VYxCurvatures> curvatures;
    // One entry for each corner of the control mesh, found below by the corner's index. Faces that
    // meet in a corner therefore get the same colour there.
    if (style.kind == VOxAnalysisStyle::Gaussian)
        curvatures = kox::GetCurvatures(body);
    for (const VOxBodyDLEntity* face : list.GetFaces()) {
        // For stripes this stays empty, as in WithStripes.
        std::vector<float> places;
        if (style.kind == VOxAnalysisStyle::Draft)
            for (const PkGeVector3d& normal : face->GetMesh().normals)
                places.push_back(m_scale->GetPlace(vyx::get_draft_angle(normal, m_settings.pull)));
        else if (style.kind == VOxAnalysisStyle::Gaussian)
            for (const uint32_t corner : body.GetMesh()->faces[face->GetIndex()])
                places.push_back(m_scale->GetPlace(GetCurvature(style.gaussian.channel)(curvatures[corner])));
        coloring->AddFace(face->GetIndex(), face->GetMesh(), std::move(places));
    }
    return coloring;
}

std::optional<double> QVxShownAnalysis::GetValue(const VYxFACE& face, const PkGePoint3d& point) const
{
    // Takes the same measures as the colouring, but at the very point on the face instead of at
    // the points of a mesh. It doesn't check whether the face is among the analysed ones.
    switch (m_settings.style.kind) {
    case VOxAnalysisStyle::Draft:
        return vyx::get_draft_angle(vyx::face_normal(face, point), m_settings.pull);
    case VOxAnalysisStyle::Gaussian:
        return GetCurvature(m_settings.style.gaussian.channel)(vyx::get_curvatures(face, point));
    default:
        return {};
    }
}
