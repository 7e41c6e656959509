/*
 * Runs the step in which a punch tool is turned or given values, while its centre points lie in
 * the element's selection set. A mode chosen by SetMode or by a click on a sign waits in
 * m_nextMode until OnActivate takes it over, and OnNextState then hands control to the rotate
 * state or to the value entry. Changes end in Nominate, which gives the engine the points and asks
 * for a preview. The signs hang on a hint node below the engine's intermediate node, so they need
 * a living engine both when they are made and when they are removed.
 */
#include "Command/Placement/Feature/PunchToolProvider.h"

#include "Command/Placement/Feature/CatalogGlyphs.h"
#include "ZOUI/Command/TargetStateResolver.h"

#include <numbers>

QVxPunchToolProvider::QVxPunchToolProvider(QVxProviderCoordinator* coordinator,
                                           QVxPlacementInterfaceElementCtx* element)
    : QVxInterfaceProvider(coordinator, element), m_valueEntry(std::make_unique<QVxRVECController>())
{
    // The first callback snaps the angle, the second applies it, the third throws away the turn
    // that has not been absorbed yet. Angles are in radians: 45 * kDegree is about 0.785, an
    // eighth of a circle.
    m_rotate = std::make_unique<QVxPlaceRotateState>(
        this,
        [](double angle) {
            constexpr double kDegree = std::numbers::pi / 180;
            return SnapPlacementAngle(angle, 45 * kDegree, 5 * kDegree, 45 * kDegree);
        },
        [this](double angle) {
            // Snapping gives the same angle for many cursor positions, so the turn event is sent
            // just for a new one. The preview is asked for in either case.
            if (angle != GetMachinery().GetCurrentRotate())
                SetCurrentRotate(angle);
            Nominate(QVxProviderCoordinator::Hovered, nullptr);
        },
        [this] {
            GetMachinery().DropCurrentTransRot();
            Nominate(QVxProviderCoordinator::Hovered, nullptr);
        });
}

QVxPunchToolProvider::~QVxPunchToolProvider() = default;

void QVxPunchToolProvider::SetCurrentRotate(double angle)
{
    // Subscribers to the coordinator are told before and after the turn. The change runs inside
    // this call, so capturing the angle by reference is sound.
    GetCoordinator()->NotifyAround(PlacementTurned, [&] { GetMachinery().SetCurrentRotate(angle); });
}

void QVxPunchToolProvider::Nominate(QVxProviderCoordinator::FeedBackMode mode, const SmartPtr<VOxSelection>& selection)
{
    using Engine = QVxFeaturePreviewEngine;
    const SmartPtr<ZOxSelectionSet>& points = GetElementCtx()->GetSelectionSet();
    // This has to come before the preview: the punch tool engine counts these points and shows
    // nothing when there are none. Other engines may have other placement data, and then the cast
    // skips this.
    if (auto* data =
            dynamic_cast<QVxPunchToolPlacementData*>(GetCoordinator()->PreviewEngine()->CatalogPlacementData()))
        data->SetCenterPointSelSet(points);
    // A selection counts as a point even if the set is still empty.
    GetCoordinator()->PreviewEnable(selection || !points->IsEmpty());
    if (selection && !points->IsEmpty())
        GetElementCtx()->SetSatisfied(true);
    // Each call moves the preview, but a pick alone goes on to the computation below. While the
    // tool is being turned there is no selection, so the call ends with the move. A picked point
    // gives a move first and then a Compute, whose errors are dropped.
    GetCoordinator()->Preview(Engine::Move, GetElementMachinery(),
                              selection ? Engine::DropErrors : Engine::ReportErrors);
    if (selection && mode == QVxProviderCoordinator::Picked)
        GetCoordinator()->Preview(Engine::Compute, GetElementMachinery(), Engine::DropErrors);
}

// --- The step --------------------------------------------------------------------------------------------------------

YUxEventTarget* QVxPunchToolProvider::OnActivate()
{
    SetElementActive(true);
    m_previous = this;
    // A requested mode holds for one activation. After SetMode(Rotate) this step runs with Rotate
    // and m_nextMode is back at Points, so the following activation picks points unless something
    // asks again.
    m_mode = std::exchange(m_nextMode, Points);
    // Must follow the change of mode, since Highlight reads m_mode.
    Highlight(true);
    return nullptr;
}

ZOxState* QVxPunchToolProvider::OnNextState(ZOxState* finished)
{
    m_previous = nullptr;
    if (finished)
        return nullptr; // the command goes on with the points
    // Turning needs a point to turn about. Without one, as in the modes Points, ToolPoint and
    // Unused, the result is null and no child state starts.
    if (m_mode == Rotate && !GetElementCtx()->GetSelectionSet()->IsEmpty()) {
        const PkGeMatrix3d place = GetMachinery().GetPlacementMatrix();
        PkGePoint3d origin;
        PkGeVector3d x, y, z;
        place.getCoordSystem(origin, x, y, z);
        // The turn starts from the axes of the present placement and goes about its origin.
        m_rotate->GetTarget().Start({origin, x, y}, origin);
        m_previous = m_rotate.get();
    } else if (m_mode == ValueEntry)
        m_previous = m_valueEntry.get();
    return m_previous;
}

void QVxPunchToolProvider::OnChildFinished(ZOxState* child, int64_t reason)
{
    // Only a turn that was finished properly becomes part of the placement. For any other reason
    // nothing is absorbed here.
    if (child == m_rotate.get() && reason == yux::kDone)
        AbsorbCurrentTransRot();
}

void QVxPunchToolProvider::OnTerminate(int64_t)
{
    m_previous = nullptr;
    SetElementActive(false);
    // Points satisfy the element however the step ended. An empty set leaves its state as it was.
    if (!GetElementCtx()->GetSelectionSet()->IsEmpty())
        GetElementCtx()->SetSatisfied(true);
    Highlight(false);
}

SmartPtr<ZOxSelectionSet> QVxPunchToolProvider::GetSelectionSet() const
{
    // In the other modes there is no set to offer, so a click meant for turning is not taken for a
    // new point.
    return m_mode == Points ? GetElementCtx()->GetSelectionSet() : nullptr;
}

// --- Its signs -------------------------------------------------------------------------------------------------------

void QVxPunchToolProvider::CreateDisplay(const TQuRef<VOxDisplayList>& hints, bool isInPlacement)
{
    const QVxFeaturePreviewEngine& engine = *GetCoordinator()->PreviewEngine();
    if (!IsShownIn(isInPlacement) || !engine.GetIntermediateNode())
        return;
    // A second call would otherwise leave the earlier hint node under the engine's node.
    RemoveDisplay(hints, isInPlacement);
    m_hintNode = TQuNew<QVxTRHintPreviewNode>(TQu::TransientSegment(), engine.CatalogPlacementData()->GetInterfaceCtx(),
                                              QVxTRHintPreviewNode::WithFeature);
    engine.GetIntermediateNode()->AddChild(m_hintNode);
    if (const TQuRef<KYxPlanarSketch> sketch = GetMachinery().PlanarSketch()) {
        m_sketchNode = TQuNew<QVxSketchPreviewNode>(TQu::TransientSegment(), sketch);
        m_hintNode->AddChild(m_sketchNode);
    }
    UpdateDisplay(hints, isInPlacement);
}

void QVxPunchToolProvider::UpdateDisplay(const TQuRef<VOxDisplayList>&, bool)
{
    if (!m_hintNode)
        return;
    if (m_sketchNode)
        m_sketchNode->Update();
    // The sign for turning comes with the first point and goes with the last one. It is made at
    // the origin with the X and Y axes, in the coordinates of the hint node.
    const bool hasPoints = !GetElementCtx()->GetSelectionSet()->IsEmpty();
    if (hasPoints && !m_rotateGlyph) {
        m_rotateGlyph = TQuRef<QVxCatalogDragGlyph>(new QVxCatalogRotateGlyph(
            GetElementCtx()->GetTemplateArg(), PkGePoint3d::kOrigin, PkGeVector3d::kXAxis, PkGeVector3d::kYAxis));
        m_hintNode->GetDisplayList()->Add(m_rotateGlyph);
    } else if (!hasPoints && m_rotateGlyph) {
        m_hintNode->GetDisplayList()->Remove(m_rotateGlyph, true);
        m_rotateGlyph = {};
    }
    // A sign that was just made has no highlight colour yet.
    Highlight(IsElementActive());
}

void QVxPunchToolProvider::RemoveDisplay(const TQuRef<VOxDisplayList>&, bool)
{
    // The engine is used without a test, which is why the coordinator shuts it down before it lets
    // go of it.
    const TQuRef<QIxCatalogIntermediateNode>& parent = GetCoordinator()->PreviewEngine()->GetIntermediateNode();
    if (m_hintNode) {
        if (parent)
            parent->RemoveChild(m_hintNode);
        m_hintNode->Destroy();
    }
    // With the hint node gone, UpdateDisplay returns at once until CreateDisplay has run again.
    m_hintNode = {};
    m_sketchNode = {};
    m_rotateGlyph = {};
}

void QVxPunchToolProvider::Highlight(bool isActive)
{
    // In Points mode the rotate sign is lit too, as turning is on offer there.
    const bool isMeant = isActive && m_mode != ToolPoint && m_mode != Unused;
    QVxHintColors::Replace(m_rotateGlyph, {QVxHintColors::Make(*GetElementCtx(), isMeant)});
}

bool QVxPunchToolProvider::OwnsDisplayItem(const TQuRef<VOxDisplayListItem>& item) const
{
    const auto* glyph = dynamic_cast<const QVxCatalogGlyph*>(item.get());
    return glyph && glyph->GetTemplateArg() == GetElementCtx()->GetTemplateArg();
}

void QVxPunchToolProvider::OnDisplayItemPicked(const SmartPtr<ZOxSelection>& pick)
{
    // This takes effect at the next OnActivate. A hint sign of another kind leads back to Points,
    // and a pick that is no hint leaves the waiting mode alone.
    if (const auto* hint = dynamic_cast<const QVxTRHintPreviewSelection*>(pick.get()))
        m_nextMode = TQuRefCast<QVxCatalogToolPointGlyph>(hint->GetDlItem()) ? ToolPoint
                     : TQuRefCast<QVxCatalogRotateGlyph>(hint->GetDlItem())  ? Rotate
                                                                             : Points;
}
