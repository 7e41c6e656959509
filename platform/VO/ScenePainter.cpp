/*
 * Draws the layers of a view's picture into the current draw target of a graphics context. The
 * caller fixes their order by the order of its calls. Selections go through two more targets,
 * which lie on the context's stack for the time of the call, and each selection gets styles, line
 * width and transparency from the highlight options of its kind. All layers share the context, so
 * pushes and pops must stay balanced.
 */
#include "VO/ScenePainter.h"

#include "VO/FacetDrawTarget.h"
#include "VO/HighlightDrawTarget.h"
#include "VO/HighlightOption.h"
#include "VO/SceneViewObserver.h"
#include "VOData/DebugPreferences.h"
#include "VOData/DisplayListNode.h"
#include "VOData/GraphicsContext.h"
#include "VOData/RenderContext.h"
#include "VOData/ScopedRenderStyle.h"
#include "VOData/Selection.h"
#include "VOData/StandIn.h"
#include "ZOSrv/Preferences/HighlightOptions.h"

namespace {

// For which options a selection asks.
ZOxHighlightOptions::EKind GetHighlightKind(const VOxSelection& selection, bool isInAssembly)
{
    using Options = ZOxHighlightOptions;
    struct Row
    {
        int32_t type; // of selections
        Options::EKind inAssembly, inPart;
    };
    // The first row that matches wins, so a type that is also of another row's kind must stand
    // before that row. An occurrence of a pattern asks for AmPattern in an assembly and for
    // PmFeature in a part; what matches no row gets the common kind.
    static constexpr Row kRows[] = {
        {1100, Options::AmComponent, Options::PmCommon},  // component
        {337, Options::AmAxis, Options::PmAxis},          // axis of a face
        {654, Options::AmAxis, Options::PmAxis},          // work axis
        {565, Options::AmConstraint, Options::PmCommon},  // interface
        {1111, Options::AmConstraint, Options::PmCommon}, // what interfaces have become
        {576, Options::AmConstraint, Options::PmCommon},  // geometric constraint
        {363, Options::AmEdge, Options::PmEdge},          // edge
        {376, Options::AmFace, Options::PmFace},          // face
        {383, Options::AmPattern, Options::PmFeature},    // occurrence of a pattern
        {544, Options::AmWeldbead, Options::PmFeature},   // weld
        {527, Options::AmWeldbead, Options::PmFeature},   // cosmetic weld
        {540, Options::AmFeature, Options::PmFeature},    // feature of an assembly
        {377, Options::AmFeature, Options::PmFeature},    // feature
    };
    for (const Row& row : kRows)
        if (selection.IsKindOf(row.type))
            return isInAssembly ? row.inAssembly : row.inPart;
    return isInAssembly ? Options::AmCommon : Options::PmCommon;
}

// Not a sketch, nor anything else that stands beside them.
bool ShowsBodies(const TQuRef<VOxSceneNode>& node)
{
    return node && (node->IsOfModel() || !TQuRefCast<VOxDisplayListNode>(node));
}

// The highlight of one selection, where its options aren't the usual ones.
class Highlighting
{
public:
    // Sets width and transparency anew for each selection, so that nothing is left over from the
    // one before. The scoped styles last as long as the object, so it must live until the
    // selection is drawn.
    Highlighting(VOxGraphicsContext& context, VOxHighlightDrawTarget& target, ZOxHighlightOptions::EKind kind)
        : m_options(*ZOxHighlightOptions::GetCurrent()), m_kind(kind),
          m_filled(context, View::FilledHighlights, Choose(Options::FilledFaces, context, View::FilledHighlights)),
          m_faces(context, View::Faces, Choose(Options::FilledFaces, context, View::Faces)),
          m_edges(context, View::Edges, Choose(Options::ColoredEdges, context, View::Edges)),
          m_outlined(context, View::OutlinedHighlights,
                     Choose(Options::ColoredEdges, context, View::OutlinedHighlights))
    {
        constexpr float kNarrow = 1, kWide = 6;
        target.SetLineWidth(!IsChanged(Options::WideLines) ? VOxHighlightDrawTarget::kLineWidth
                            : IsOn(Options::WideLines)     ? kWide
                                                           : kNarrow);
        target.SetTransparency(GetTransparency());
    }

    bool IsAlwaysVisible(bool usually) const
    {
        return IsChanged(Options::AlwaysVisible) ? IsOn(Options::AlwaysVisible) : usually;
    }

private:
    using Options = ZOxHighlightOptions;
    using View = VOxGraphicsContext;

    bool IsOn(Options::EOption option) const { return (m_options.GetOptions(m_kind) & option) != 0; }
    // From what the view does by itself. Beads are small, and often lie behind the components that they join: these it
    // would draw as faces.
    bool IsChanged(Options::EOption option) const
    {
        constexpr uint32_t kUsualOfBeads =
            Options::FilledFaces | Options::WideLines | Options::ColoredEdges | Options::Translucent;
        const uint32_t usual = m_kind == Options::AmWeldbead ? kUsualOfBeads : Options::kUsualOptions[m_kind];
        // Exclusive or leaves the bits that differ from the usual ones: with 0110 chosen and 0100
        // usual, only 0010 is changed.
        return ((m_options.GetOptions(m_kind) ^ usual) & option) != 0;
    }
    bool Choose(Options::EOption option, const View& context, View::ERenderStyle style) const
    {
        // An option left as usual gives way to the style that the context has at that moment,
        // which DrawSelections may have limited to edges.
        return IsChanged(option) ? IsOn(option) : context.IsRenderStyleOn(style);
    }
    float GetTransparency() const // 1: opaque
    {
        if (IsChanged(Options::Translucent) && !IsOn(Options::Translucent))
            return 1;
        constexpr float kUsual = VOxHighlightDrawTarget::kTransparency, kMiddle = Options::kUsualTranslucency;
        const float wanted = m_options.GetTranslucencyForCompHighlight();
        if (m_kind != Options::AmComponent || wanted == kMiddle)
            return kUsual;
        // Two straight pieces meet at the middle: 0 gives 1, kMiddle gives kUsual, 1 gives 0. If
        // the middle were 0.5 and the usual value 0.4, then 0.25 would give 0.7 and 0.75 would
        // give 0.2.
        return wanted < kMiddle ? 1 - wanted / kMiddle * (1 - kUsual) : (1 - wanted) / (1 - kMiddle) * kUsual;
    }

    // These two come first, since the styles below are initialized through Choose, which reads
    // them.
    const Options& m_options;
    const Options::EKind m_kind;
    const VOxScopedRenderStyle m_filled, m_faces, m_edges, m_outlined;
};

} // namespace

void VOxScenePainter::DrawScene(VOxSceneNode& root, const VOxScenePath& opaquePath)
{
    VOxDetail& detail = m_context.GetDetail();
    detail.BeginScene(m_context.GetFlags() & VOxGraphicsContext::Interactive, m_context.GetModelTolerance());
    VOxRenderContext render(&m_context);
    render.FadeInstancesBeside(opaquePath);
    // Declared outside the condition, as it must outlive its time on the stack.
    VOxFacetDrawTarget facets;
    const bool showsFacets = VOxDebugPreferences::ShowFacets();
    if (showsFacets)
        m_context.GetDrawTargetStack().Push(facets);
    render.RenderNode(root);
    if (showsFacets)
        m_context.GetDrawTargetStack().Pop();
    detail.EndScene();
}

void VOxScenePainter::DrawSelections(const SmartPtr<ZOxSelectionSet>& selections, bool isPreview, bool isInAssembly)
{
    JOxDrawTargetStack& stack = m_context.GetDrawTargetStack();
    VOxHighlightDrawTarget highlight(selections->GetColor(), selections->IsColorOverrideEnabled());
    VOxSlicingDrawTarget slicing;
    stack.Push(highlight);
    stack.Push(slicing);
    using View = VOxGraphicsContext;
    const bool edgesOnly = QVxConfigureHighlightOption::IsNoShadedHighlighting();
    // These three hold for the whole set; options of a kind that differ from the usual ones still
    // win over them in Highlighting.
    const VOxScopedRenderStyle filled(m_context, View::FilledHighlights,
                                      m_context.IsRenderStyleOn(View::FilledHighlights) && !edgesOnly);
    const VOxScopedRenderStyle faces(m_context, View::Faces, m_context.IsRenderStyleOn(View::Faces) && !edgesOnly);
    const VOxScopedRenderStyle edges(m_context, View::Edges, m_context.IsRenderStyleOn(View::Edges) || edgesOnly);
    for (const SmartPtr<ZOxSelection>& selection : selections->GetSelections()) {
        const SmartPtr<VOxSelection> inScene = VOxToSceneSelection(selection);
        // Passed over before anything is pushed, so that Push and Pop of the highlight stay
        // paired.
        if (!inScene)
            continue;
        slicing.SetParts(VOxSlicingDrawTarget::Remaining(inScene->GetPath()));
        const Highlighting highlighting(m_context, highlight, GetHighlightKind(*inScene, isInAssembly));
        highlight.SetHandDrawn(m_areEdgesHandDrawn && ShowsBodies(inScene->GetPath().Top()));
        highlight.Push(0, 0);
        highlight.Begin();
        highlight.SetAlwaysVisible(highlighting.IsAlwaysVisible(selections->IsAlwaysVisible()));
        if (selection->IsDisplayedAsBoundingBox() || VOxDebugPreferences::GetDoBoundingBoxShortcut())
            slicing.DrawPolyline(VOxOutlineOf(inScene->BoundingBox()));
        else
            inScene->Draw(&m_context, isPreview);
        highlight.Pop(0);
    }
    // The two targets are local, so the stack must lose them before the method ends.
    stack.Pop();
    stack.Pop();
}

void VOxScenePainter::DrawObserversBefore(std::span<VOxSceneViewObserver* const> observers)
{
    Tell(observers, &VOxSceneViewObserver::OnPreRenderScene);
}

void VOxScenePainter::DrawObservers(std::span<VOxSceneViewObserver* const> observers)
{
    // Two rounds, so that the calls of OnPostRenderScene come after all those of OnRenderScene.
    Tell(observers, &VOxSceneViewObserver::OnRenderScene);
    Tell(observers, &VOxSceneViewObserver::OnPostRenderScene);
}

void VOxScenePainter::Tell(std::span<VOxSceneViewObserver* const> observers,
                           void (VOxSceneViewObserver::*draw)(VOxGraphicsContext&))
{
    for (VOxSceneViewObserver* observer : observers) {
        if (!observer->IsActive())
            continue;
        // Push and Pop keep what one observer does to the state of the target from the next; the
        // local makes both go to the same target.
        JOxDrawTarget* target = m_context.GetDrawTarget();
        target->Push(0, 0);
        (observer->*draw)(m_context);
        target->Pop(0);
    }
}
