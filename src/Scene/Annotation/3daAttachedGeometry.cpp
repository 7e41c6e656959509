// What is drawn of the model beside a selected annotation: the geometry to which it is attached, the hole that a note
// describes, the welds of a symbol.
#include "QvQeObjects/BrowserHelper.h"
#include "QvSrv/Selection/Part/BodyNodeSelection.h"
#include "QvSrv/Selection/Part/BodySelection.h"
#include "QvSrv/Selection/Sketch/SketchConstraintSelection.h"
#include "QvSrv/WorkFeature/ReferenceUtil.h"
#include "QvVoObjects/ComponentNode.h"
#include "QvVoObjects/PathUtil.h"
#include "Scene/Annotation/3daSelection.h"
#include "Scene/Dimension/FeatureDimensionSelection.h"
#include "VOData/ScopedRenderStyle.h"
#include "ZOSrv/DocUtil.h"
#include "Ze/Annotation/FormattedDimBoxState.h"
#include "Ze/Annotation/SurfaceTextureValues.h"
#include "Ze/Annotation/ToleranceStates.h"
#include "Ze/DimensionStyle.h"
#include "Ze/Weld/WeldState.h"
#include "ky/Part/Feature.h"

namespace {
// Draws an object of the model as if it had been picked in the component to which the path leads.
// The part of the path below the component is cut off first, since the object has its own place
// there. A null object, a path without a component or a node that yields no scene selection draws
// nothing.
void DrawObject(const TQuRef<KYxNode>& object, const VOxScenePath& path, VOxGraphicsContext* context, bool isPreview)
{
    const VOxScenePath component = QVxComponentNode::GetPathToComponent(path);
    const auto selection = object && !component.IsEmpty()
                               ? DynamicCast<VOxSelection>(QVxBrowserHelper::SelectNode(object, component))
                               : nullptr;
    if (selection)
        selection->Draw(context, isPreview);
}
} // namespace

// Draws the geometry that the annotation refers to. The selections are made at the first call and
// kept in m_attached, so later calls don't have to resolve the references again.
void QVx3daSelection::DrawAttached(VOxGraphicsContext* context, bool isPreview)
{
    if (!GetAnnotation())
        return;
    // An empty list also means that no reference could be resolved so far, in which case the next
    // call tries again. A list with entries is not rebuilt here.
    if (m_attached.empty())
        for (const KYxWorkReference& geometry : GetAnnotation()->GetReferences())
            if (const auto attached = QVx3daSymSelection::CreateAssocGeomSelection(geometry, GetPath()))
                m_attached.push_back(attached);
    // Of faces the outline: on one in their own colour nobody could read the letters.
    const VOxScopedRenderStyle filled(*context, VOxGraphicsContext::FilledHighlights, false);
    // The kept selections may outlive what they select, so each is asked at every drawing whether
    // it is still there.
    for (const SmartPtr<VOxSelection>& attached : m_attached)
        if (attached->IsThere())
            attached->Draw(context, isPreview);
}

// --- Symbols ---------------------------------------------------------------------------------------------------------

SmartPtr<VOxSelection> QVx3daSymSelection::CreateAssocGeomSelection(const KYxWorkReference& geometry,
                                                                    const VOxScenePath& path)
{
    // The reference is resolved within the component that holds the annotation, hence the
    // shortened path. The result is null when the reference has no node or the path has no
    // component.
    const VOxScenePath component = QVxComponentNode::GetPathToComponent(path);
    return geometry.node && !component.IsEmpty() ? QVxReferenceUtil::MakeSelection(geometry, component) : nullptr;
}

SmartPtr<VOxSelection> QVx3daSymSelection::CreateAnchorGeomSelection(const TQuRef<ZEx3DAnnotation>& symbol,
                                                                     const VOxScenePath& path)
{
    // The first reference counts as the anchor; further ones are ignored.
    return symbol && !symbol->GetReferences().empty() ? CreateAssocGeomSelection(symbol->GetReferences().front(), path)
                                                      : nullptr;
}

SmartPtr<VOxSelection> QVx3daSymSelection::CreateAnchorBodySelection(const TQuRef<ZEx3DAnnotation>& symbol,
                                                                     const VOxScenePath& path)
{
    // Goes from the anchor to its body in two steps: the anchor's selection must be one of a body
    // node, and the node at the end of its path must be a QIxBodyNode. If either fails, for
    // instance because the symbol has no references, the result is null. No point was picked on
    // the body, so the origin stands in for it.
    const auto onBody = DynamicCast<QIxBodyNodeSelection>(CreateAnchorGeomSelection(symbol, path));
    const auto node = onBody ? TQuRefCast<QIxBodyNode>(onBody->GetPath().Top()) : nullptr;
    return node ? MakeCounted<QIxBodySelection>(node, onBody->GetPath(), PkGePoint3d::kOrigin) : nullptr;
}

JAxResult QVx3daSelection::GetStyle(SmartPtr<ZExStyleWrapper>& style) const
{
    // The order of the tests matters: the last branch takes any state that is left, so surface
    // textures and welds must be recognised before it. Without a state the caller's style stays
    // untouched, and the result is the same as otherwise.
    const TQuRef<ZExDraftingState> state = GetAnnotation() ? GetAnnotation()->GetState() : nullptr;
    if (const auto texture = TQuRefCast<ZExSurfTXTState>(state))
        style = MakeCounted<ZExSurfaceTextureStyleWrapper>(texture);
    else if (const auto weld = TQuRefCast<ZExWeldState>(state))
        style = MakeCounted<ZExWeldStyleWrapper>(weld);
    else if (state)
        style = MakeCounted<ZExDimensionStyleWrapper>(state);
    return {};
}

void QVx3daSymSelection::Draw(VOxGraphicsContext* context, bool isPreview)
{
    // A selection made for a preview shows the symbol alone. This is a property of the selection;
    // the argument isPreview is just handed on to whatever gets drawn.
    if (!m_isForPreview)
        DrawAttached(context, isPreview);
    QVx3daSelection::Draw(context, isPreview);
}

void QVx3daGDTSelection::Draw(VOxGraphicsContext* context, bool isPreview)
{
    QVx3daSymSelection::Draw(context, isPreview);
    // A frame that applies all over concerns the whole body, so the body is drawn in addition to
    // the attached geometry, which the base has drawn by now. Selections for a preview leave it
    // out, as the base does with the geometry.
    const auto frame = GetAnnotation() && !IsForPreview() ? GetAnnotation()->GetState<ZExGDTState>() : nullptr;
    if (frame && frame->IsAllOver())
        if (const SmartPtr<VOxSelection> body = CreateAnchorBodySelection(GetAnnotation(), GetSelectedPath()))
            body->Draw(context, isPreview);
}

// --- Dimensions ------------------------------------------------------------------------------------------------------

SmartPtr<VOxSelection> QVx3daDimSelection::CreatePromotedDimSelection(QVx3DAnnotationNode* node,
                                                                      const VOxScenePath& path,
                                                                      const PkGePoint3d& point)
{
    // Finds the dimension in the model from which the annotation was promoted, and selects it in
    // the same component. There are two sources: a dimension of a planar sketch, or else a
    // parameter that belongs to a feature.
    const TQuRef<ZEx3DAnnotation> annotation = node ? node->GetAnnotation() : nullptr;
    const auto state = annotation ? annotation->GetState<ZExFormattedDimBoxState>() : nullptr;
    VOxScenePath shown = QVxComponentNode::GetPathToComponent(path);
    // An overridden value gives null even when the annotation still has a promoted source.
    if (!state || state->HasFlag(ZExFormattedDimBoxState::ValueOverridden) || shown.IsEmpty())
        return nullptr;
    if (const auto dimension = TQuRefCast<KYxDimensionConstraint2>(annotation->GetPromoted())) {
        const TQuRef<KYxPlanarSketch> sketch = dimension->GetPlanarSketch();
        // PushNodeOf extends the path by the sketch's node, which the selection of a sketch
        // dimension needs in its path. If the sketch has no such node there, nothing can be
        // selected.
        if (!sketch || !QVxPathUtil::PushNodeOf<WUxSketchNode>(sketch, shown))
            return nullptr;
        return MakeCounted<WUxDimensionSelection>(sketch, dimension, shown, point);
    }
    return QVxFeatureDimensionSelection::Find(TQuRefCast<KYxReal>(annotation->GetPromoted()), shown);
}

void QVx3daDimSelection::Draw(VOxGraphicsContext* context, bool isPreview)
{
    DrawAttached(context, isPreview);
    QVx3daSelection::Draw(context, isPreview);
    // This selection is made anew at each drawing and not kept, unlike the attached geometry, so a
    // change of the state or the source shows at once.
    if (const SmartPtr<VOxSelection> promoted = CreatePromotedDimSelection(GetNode().get(), GetPath(), ClosestPoint()))
        promoted->Draw(context, isPreview);
}

// --- Notes of holes and threads --------------------------------------------------------------------------------------

void QVx3daHoleNoteSelection::Draw(VOxGraphicsContext* context, bool isPreview)
{
    // The feature is drawn before the note and its geometry. A member of a composite leaves it
    // out.
    if (GetAnnotation() && !IsCompositeMember())
        DrawObject(GetAnnotation()->GetFeature(), GetPath(), context, isPreview);
    QVx3daDimSelection::Draw(context, isPreview);
}

void QVx3daThreadNoteSelection::Draw(VOxGraphicsContext* context, bool isPreview)
{
    // As for hole notes, with the feature that the thread note describes.
    if (GetAnnotation() && !IsCompositeMember())
        DrawObject(GetAnnotation()->GetFeature(), GetPath(), context, isPreview);
    QVx3daDimSelection::Draw(context, isPreview);
}

// --- Symbols of welds ------------------------------------------------------------------------------------------------

bool QVxWeldSymbolSelection::CanDelete() const
{
    // A dumb symbol can be deleted only while its own document is the active one. For other
    // symbols the document isn't compared.
    return GetAnnotation() &&
           (!IsDumbWeldingSymbol() || KAxDocUtil::DocumentOf(GetAnnotation()) == KAxDocUtil::GetActiveServerDocument());
}

void QVxWeldSymbolSelection::Draw(VOxGraphicsContext* context, bool isPreview)
{
    // A dumb symbol is drawn like other symbols, with the geometry to which it is attached.
    if (IsDumbWeldingSymbol())
        return QVx3daSymSelection::Draw(context, isPreview);
    if (!GetAnnotation())
        return;
    // Others show the welds that their state lists instead. Entries of the list that aren't
    // features are skipped.
    for (const TQuRef<KYxNode>& weld : GetAnnotation()->GetState()->GetShown())
        if (TQuRefCast<KYxFeature>(weld))
            DrawObject(weld, GetPath(), context, isPreview);
    // Calls the base of QVx3daSymSelection directly, because that class would draw the attached
    // geometry as well.
    QVx3daSelection::Draw(context, isPreview);
}
