/*
 * Builds curvature combs as polylines and keeps the nodes that show them up to date. Clear starts
 * a comb afresh, and Add appends that of one curve and keeps the longest tooth, so Clear has to
 * come first. Nodes below a sketch are matched with its curves by UpdateThoseOf. Nodes of analyses
 * collect faces or edges and hand them to ShowOn, which rebuilds the list when something has
 * changed.
 */
#include "QvVoObjects/Analysis/CurvatureCombNode.h"

#include "QvVoObjects/Part/PartNode.h"
#include "QvVoObjects/Part/PieceBesideModel.h"
#include "VOData/DataUtil.h"
#include "VOData/DisplayListItems.h"
#include "VOData/DisplayListSelector.h"
#include "VOData/PrimAttr.h"
#include "Vy-Qoj/GeRep.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/Preferences/ColorScheme.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"
#include "ky/Part/Part.h"
#include "pkge232/Curvature3d.h"

#include <algorithm>
#include <map>

TQU_TRANSIENT_META_IMPL(QVxATCurvatureCombCurveDLNode, VOxDisplayListNode)
TQU_TRANSIENT_META_IMPL(QVxATCombLinesNode, QVxATCurvatureCombCurveDLNode)
TQU_TRANSIENT_META_IMPL(QVxATCurvatureNode, QVxATCombLinesNode)
TQU_TRANSIENT_META_IMPL(QVxATTransientCurvatureNode, QVxATCombLinesNode)

// --- A comb ----------------------------------------------------------------------------------------------------------

double QVxCurveDLUtil::AddCurvatureComb(VOxDisplayList& list, const PkGeCurve3d& curve, const KYxCombValues& values)
{
    // A negative scale is allowed and turns the teeth to the other side. The check of the density
    // also keeps the division below from dividing by 0.
    if (values.density <= 0 || values.scale == 0)
        return 0;
    // The line that joins the tips looks smooth, also between the teeth of a sparse comb.
    const auto density = size_t(values.density), between = std::max<size_t>(4, 60 / density);
    // Density 10 gives 60 / 10 = 6 steps from tooth to tooth, 60 in all. Density 20 would give 3,
    // so the minimum of 4 holds, and there are 80.
    const std::vector<double> places = PkGeEqualSteps(curve, density * between);
    std::vector<PkGePoint3d> points;
    double longest = 0;
    for (size_t i = 0; i < places.size(); ++i) {
        // The curvature vector points to the centre of the bend, hence the minus sign.
        const PkGeVector3d tooth = PkGeCurvature(curve, places[i]) * -double(values.scale);
        const PkGePoint3d foot = curve.evalPoint(places[i]), tip = foot + tooth;
        if (i % between == 0) { // down the tooth, and up again
            points.insert(points.end(), {tip, foot});
            longest = std::max(longest, tooth.length());
        }
        // All is one polyline: at a tooth it goes tip, foot, tip, and between teeth from tip to
        // tip. That draws teeth and joining line in one go.
        points.push_back(tip);
    }
    // The comb of a straight line would lie on the line itself, so it isn't added. The length is
    // answered all the same.
    if (longest > PkGeContext::gTol.equalPoint())
        list.Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListPolyLine(std::move(points))));
    return longest;
}

QVxATCurvatureCombCurveDLNode::QVxATCurvatureCombCurveDLNode(const TQuRef<KYxNode>& object)
    : m_object(object), m_isPreview(!object)
{
    SetSelector(nullptr); // a click goes to the curve
}

bool QVxATCurvatureCombCurveDLNode::IsHiddenBelow(const VOxScenePath& above) const
{
    // Nodes made without an object count as previews, those of transient analyses too, and stay
    // visible beside the work.
    return !m_isPreview && QVxComponentNode::IsBesideWork(above);
}

void QVxATCurvatureCombCurveDLNode::Clear(const KYxCombValues& values)
{
    ClearDisplayList();
    // The attributes are dropped before the colour is pushed, or each update would put another
    // colour on top of the last. The colour is read anew, so a changed scheme shows after the next
    // Clear.
    GetDisplayList()->SetAttributes(nullptr);
    GetDisplayList()->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(
        KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme()->GetCurvatureCombColor()));
    m_values = values;
    m_longestTooth = 0;
}

void QVxATCurvatureCombCurveDLNode::Add(const PkGeCurve3d& curve)
{
    m_longestTooth = std::max(m_longestTooth, QVxCurveDLUtil::AddCurvatureComb(*GetDisplayList(), curve, m_values));
}

// --- Of sketches -----------------------------------------------------------------------------------------------------

void QVxATCurvatureCombCurveDLNode::Show(const KYxNode& curve, const KYxCombValues& values, const VOxSceneNode& sketch)
{
    Clear(values);
    if (const std::unique_ptr<PkGeCurve3d> course = KYxCurvatureComb::GetCourse(curve)) {
        // The course doesn't come in the coordinates of the sketch's node, so the inverse of the
        // node's matrix brings it there. Without a course the comb stays empty.
        course->transformBy(sketch.Matrix().inverse());
        Add(*course);
    }
}

void QVxATCurvatureCombCurveDLNode::UpdateThoseOf(QVxSketchNodeBase& node, const KYxFeature& sketch)
{
    // Existing combs are filed by their curve. Each curve that still wants a comb takes its own
    // out of the map, and what remains at the end is obsolete.
    std::map<TQuRef<KYxNode>, TQuRef<QVxATCurvatureCombCurveDLNode>> known;
    for (const TQuRef<VOxSceneNode>& child : node.GetChildren())
        if (const auto comb = TQuRefCast<QVxATCurvatureCombCurveDLNode>(child); comb && !comb->m_isPreview)
            known[comb->m_object] = comb;
    for (const TQuRef<KYxNode>& curve : sketch.GetContents()) {
        // A null entry, a hidden curve and one without comb values are treated alike: an existing
        // comb stays in the map and is removed below.
        const std::optional<KYxCombValues> values =
            curve && curve->IsVisible() ? KYxCurvatureComb::Get(*curve) : std::nullopt;
        if (!values)
            continue;
        TQuRef<QVxATCurvatureCombCurveDLNode> comb;
        if (const auto found = known.find(curve); found != known.end()) {
            comb = found->second;
            known.erase(found);
        } else {
            comb = TQuNew<QVxATCurvatureCombCurveDLNode>(*node.GetSegment(), curve);
            node.AddChild(comb);
        }
        comb->Show(*curve, *values, node);
    }
    // These belong to curves that are gone, hidden or without a comb now. They leave the scene
    // before they are deleted.
    for (const auto& [curve, comb] : known) {
        node.RemoveChild(comb);
        TQuRefDeleteTarget(comb);
    }
}

// --- Of analyses -----------------------------------------------------------------------------------------------------

void QVxATCombLinesNode::ShowOn(const std::vector<VYxENTITY>& entities, const VOxCombStyle& style)
{
    // Describes what is to be shown by style, body data, kind and index. The pointers share
    // ownership of the body data, so a new body can't turn up at the address of an old one and
    // pass for it.
    Shown shown{.style = style};
    for (const VYxENTITY& entity : entities)
        shown.pieces.push_back({entity.GetData(), entity.GetKind(), entity.GetIndex()});
    // The transient node comes here at each drawing, so an unchanged comb must cost little.
    if (shown == m_shown)
        return;
    m_shown = shown;
    // Without entities the values are 0, so that density and scale tell of no comb either.
    Clear(entities.empty() ? KYxCombValues{0, 0} : KYxCombValues{style.density, style.scale});
    constexpr double kDeviation = 0.001; // of the chords of a line
    for (const VYxENTITY& entity : entities) {
        // An edge gets its comb alone, as the body shows the edge itself. Whatever isn't an edge
        // is taken for a face below, so callers may pass nothing but faces and edges.
        if (vyx::is_EDGE(entity)) {
            if (const std::unique_ptr<PkGeCurve3d> course = vyx::make_curve3d(VYxEDGE(entity)))
                Add(*course);
            continue;
        }
        for (const bool isFirst : {true, false})
            if (isFirst ? style.showsFirst : style.showsSecond)
                for (const auto& line : vyx::make_lines_along(VYxFACE(entity), style.surfaceDensity, isFirst)) {
                    // The line along the face is drawn too, because nothing else shows where the
                    // teeth stand.
                    GetDisplayList()->Add(
                        TQuRef<VOxDisplayListItem>(new VOxDisplayListPolyLine(line->getSamplePoints(kDeviation))));
                    Add(*line);
                }
    }
}

namespace {
// Bodies that are hidden or have no node in the scene contribute nothing. Which faces of the
// others count is decided by GetFaces of the analysis.
std::vector<VYxENTITY> FindAnalyzedFaces(const KYxPart& part, const QVxShownAnalysis& analysis)
{
    std::vector<VYxENTITY> faces;
    for (const TQuRef<KYxBody>& body : part.GetBodies())
        if (const auto node = VOxDataUtil::GetSceneTagMap().GetScene<QIxBodyNode>(body); node && body->IsVisible())
            for (const VYxFACE& face : analysis.GetFaces(*node))
                faces.push_back(face);
    return faces;
}

std::vector<VYxENTITY> GetPieces(const VYxBODY& body)
{
    std::vector<VYxENTITY> pieces;
    std::ranges::copy(vyx::get_all_faces(body), std::back_inserter(pieces));
    std::ranges::copy(vyx::get_all_edges(body), std::back_inserter(pieces));
    return pieces;
}
} // namespace

void QVxATCurvatureNode::Update()
{
    // If the setup is inactive, hidden or not in a part, this stays empty, and ShowOn then clears
    // the comb.
    std::vector<VYxENTITY> faces;
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(*m_setup));
    if (part && m_setup->IsActive() && m_setup->IsVisible()) {
        // Range and pull direction are left out, since they matter for colours and not for
        // choosing faces.
        QVxShownAnalysis::Settings settings{
            .style = m_setup->GetStyle(), .isWholeBody = m_setup->IsWholeBody(), .faces = m_setup->FindFaces()};
        for (const TQuRef<KYxFeature>& feature : m_setup->GetFeatures())
            if (feature)
                settings.features.push_back(feature->GetNodeId());
        faces = FindAnalyzedFaces(*part, QVxShownAnalysis(settings));
    }
    ShowOn(faces, m_setup->GetStyle().curvature);
}

void QVxATTransientCurvatureNode::Show(QIxPartNode& part, const QVxShownAnalysis::Settings& settings)
{
    Remove(part);
    const auto node = TQuNew<QVxATTransientCurvatureNode>(*part.GetSegment(), settings);
    // Update reads the part, so it has to be set before.
    node->m_part = TQuRef<QIxPartNode>(&part);
    part.AddChild(node);
    node->Update();
}

void QVxATTransientCurvatureNode::Remove(QIxPartNode& part)
{
    // A copy of the children, because RemoveChild changes those of the part during the loop.
    const std::vector<TQuRef<VOxSceneNode>> children = part.GetChildren();
    for (const TQuRef<VOxSceneNode>& child : children)
        if (const auto node = TQuRefCast<QVxATTransientCurvatureNode>(child)) {
            part.RemoveChild(node);
            TQuRefDeleteTarget(node);
        }
}

void QVxATTransientCurvatureNode::Update()
{
    const QVxShownAnalysis::Settings& settings = m_analysis.GetSettings();
    std::vector<VYxENTITY> entities;
    // GetFaces answers nothing for an analysis beside the model. There the faces and edges of the
    // collectors' bodies are compared by name with the chosen ones, and a piece is taken once,
    // however often its name is listed.
    if (!settings.isBesideModel)
        entities = FindAnalyzedFaces(*m_part->GetPart(), m_analysis);
    else
        for (const TQuRef<QUxCollector>& collector : m_part->GetEEInstanceNode()->GetCollectors())
            for (const VYxBODY& body : collector->GetAllGeometries())
                for (const VYxENTITY& piece : GetPieces(body))
                    if (std::ranges::count(settings.faces, QVxPieceBesideModel::GetName(piece),
                                           &KYxWorkReference::entity))
                        entities.push_back(piece);
    ShowOn(entities, settings.style.curvature);
}

BBox QVxATTransientCurvatureNode::BoundingBox(VOxSceneContext* context)
{
    // The teeth reach beyond the part, so the box has to be that of the current comb and not of
    // the last one drawn.
    Update();
    return QVxATCombLinesNode::BoundingBox(context);
}

void QVxATTransientCurvatureNode::Render(VOxRenderContext* context)
{
    // Nobody tells this node of changes to the part, so it looks for them before it draws.
    Update();
    QVxATCombLinesNode::Render(context);
}
