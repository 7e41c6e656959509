/*
 * Gives commands their access to the triad and passes the calls on to one QVxTriadModifierImpl,
 * which has the transforms, values and flags. What is decided here is small: how the short forms
 * of ApplyDrag and ResetMatrix fill up their arguments, and how display flags are combined. The
 * constructor ties the notifier to this object, hands it over to the implementation and shows the
 * triad unless that is deferred. The implementation then lives until the destructor, so the
 * methods can also be called while the triad is hidden.
 */
#include "Command/Triad/TriadModifier.h"

#include "Command/Triad/TriadModifierImpl.h"
#include "Command/Triad/TriadNode.h"
#include "Command/Triad/TriadSceneViewObserver.h"
#include "ZOSrv/DocUtil.h"

// Two documents may be in play: SceneDoc returns the editing document found for the given one,
// while the place of the triad is made from the given document itself and the parent.
QVxTriadModifier::QVxTriadModifier(std::unique_ptr<QVxTriadModifierNotifier> notifier, ZOxSceneDoc* document,
                                   uint32_t selectable, uint32_t associated, const PkGeMatrix3d& start,
                                   const TQuRef<VOxGroupNode>& parent, bool defer)
    : m_document(KAxDocUtil::GetEditingDocument(document))
{
    // This has to come before the move below, which leaves the local pointer empty. A triad
    // without a notifier is allowed.
    if (notifier)
        notifier->m_modifier = this;
    // While the implementation is being constructed, m_impl is still null. A notifier that is
    // called that early must not call back into the modifier. The implementation gets a plain
    // pointer to this object, which stays valid because the modifier can't be copied or moved.
    m_impl = std::make_unique<QVxTriadModifierImpl>(this, std::move(notifier), QVxTriadPlace(document, parent),
                                                    selectable, associated, start);
    // By now m_impl is set, so whatever Initialize sets off can already use the modifier.
    if (!defer)
        Initialize();
}

// Defined here because the header only declares the implementation class, and the unique_ptr needs
// its full definition to delete it.
QVxTriadModifier::~QVxTriadModifier() = default;

void QVxTriadModifier::Initialize()
{
    m_impl->Initialize();
}
void QVxTriadModifier::Deactivate()
{
    m_impl->Deactivate();
}
void QVxTriadModifier::QuasiActivate()
{
    m_impl->QuasiActivate();
}
void QVxTriadModifier::QuasiDeactivate(bool keepHotZone)
{
    m_impl->QuasiDeactivate(keepHotZone);
}
void QVxTriadModifier::UpdateTriadGraphics()
{
    m_impl->UpdateTriadGraphics();
}

// --- Hot zones -------------------------------------------------------------------------------------------------------

void QVxTriadModifier::SelectableTriadSegments(uint32_t mask)
{
    m_impl->SelectableTriadSegments(mask);
}
uint32_t QVxTriadModifier::SelectableTriadSegments() const
{
    return m_impl->SelectableTriadSegments();
}
void QVxTriadModifier::AssociatedTriadSegments(uint32_t mask)
{
    m_impl->AssociatedTriadSegments(mask);
}
uint32_t QVxTriadModifier::AssociatedTriadSegments() const
{
    return m_impl->AssociatedTriadSegments();
}
void QVxTriadModifier::SetHotZone(EHotZone zone)
{
    m_impl->SetHotZone(zone);
}
QVxTriadModifier::EHotZone QVxTriadModifier::GetHotZone() const
{
    return m_impl->GetHotZone();
}
void QVxTriadModifier::HighlightTriadNode(EHotZone zone, bool highlight)
{
    m_impl->HighlightTriadNode(zone, highlight);
}
void QVxTriadModifier::Inert(bool inert)
{
    m_impl->Inert(inert);
}
bool QVxTriadModifier::IsDragging() const
{
    return m_impl->IsDragging();
}

// --- Drags by program ------------------------------------------------------------------------------------------------

void QVxTriadModifier::ApplyDrag(const std::wstring& e1, const std::wstring& e2, const std::wstring& e3, EHotZone zone,
                                 bool notify)
{
    m_impl->ApplyDrag(e1, e2, e3, zone, notify);
}
void QVxTriadModifier::ApplyDrag(const std::wstring& equation, EHotZone zone, bool notify)
{
    // Zones with a single value share the path of those with three; the places of the second and
    // third are filled with empty texts.
    m_impl->ApplyDrag(equation, {}, {}, zone, notify);
}
void QVxTriadModifier::ApplyDrag(double d1, double d2, double d3, EHotZone zone, bool notify)
{
    m_impl->ApplyDrag(d1, d2, d3, zone, notify);
}
void QVxTriadModifier::ApplyDrag(double value, EHotZone zone, bool notify)
{
    // The second and third values are filled with 0, as the form for equations fills them with
    // empty texts.
    m_impl->ApplyDrag(value, 0, 0, zone, notify);
}
void QVxTriadModifier::SilentDrag(const std::wstring& equation, EHotZone zone)
{
    m_impl->SilentDrag(equation, zone);
}

// --- Transforms ------------------------------------------------------------------------------------------------------

PkGeMatrix3d QVxTriadModifier::GetAppliedXformOfTriad() const
{
    return m_impl->GetAppliedXformOfTriad();
}
void QVxTriadModifier::SetAppliedXformOfTriad(const PkGeMatrix3d& matrix)
{
    m_impl->SetAppliedXformOfTriad(matrix);
}
PkGeMatrix3d QVxTriadModifier::GetPendingXformOfTriad() const
{
    return m_impl->GetPendingXformOfTriad();
}
void QVxTriadModifier::SetPendingXformOfTriad(const PkGeMatrix3d& matrix)
{
    m_impl->SetPendingXformOfTriad(matrix);
}
PkGeMatrix3d QVxTriadModifier::GetOriginalXfromOfTriad() const
{
    return m_impl->GetOriginalXfromOfTriad();
}
PkGeMatrix3d QVxTriadModifier::GetScaleMatrix() const
{
    return m_impl->GetScaleMatrix();
}
PkGeMatrix3d QVxTriadModifier::GetPreviousScaleMatrix() const
{
    return m_impl->GetPreviousScaleMatrix();
}
void QVxTriadModifier::ResetScaleMatrix()
{
    m_impl->ResetScaleMatrix();
}
void QVxTriadModifier::ResetMatrix(const PkGeMatrix3d& original, const PkGeMatrix3d& pending,
                                   const PkGeMatrix3d& applied, EHotZone zone, EFreeMoveType freeMove)
{
    m_impl->ResetMatrix(original, pending, applied, zone, freeMove);
}
void QVxTriadModifier::ResetMatrix(const PkGeMatrix3d& matrix, EHotZone zone, EFreeMoveType freeMove)
{
    // One matrix takes the place of all three, so the original transform moves as well. Drags of
    // the rotate sphere, which turn about the original, then have their centre here.
    m_impl->ResetMatrix(matrix, matrix, matrix, zone, freeMove);
}
void QVxTriadModifier::ResetTriad(const PkGeMatrix3d& matrix, EHotZone zone, EFreeMoveType freeMove)
{
    m_impl->ResetTriad(matrix, zone, freeMove);
}

// --- Values ----------------------------------------------------------------------------------------------------------

std::wstring QVxTriadModifier::GetEquation(EHotZone zone) const
{
    return m_impl->GetEquation(zone);
}
void QVxTriadModifier::DragScaleFactorForDistance(double factor)
{
    // The factor must not be 0, because drags of the sphere and along edges divide by it. A
    // negative one turns the sense of the distance.
    m_impl->DragScaleFactorForDistance(factor);
}
double QVxTriadModifier::DragScaleFactorForDistance() const
{
    return m_impl->DragScaleFactorForDistance();
}
void QVxTriadModifier::DragScaleFactorForAngle(double factor)
{
    // Must not be 0 either: the rotate sphere divides a full turn by it when it snaps to the full
    // circle.
    m_impl->DragScaleFactorForAngle(factor);
}
double QVxTriadModifier::DragScaleFactorForAngle() const
{
    return m_impl->DragScaleFactorForAngle();
}
void QVxTriadModifier::SetAngleScope(double angle)
{
    // Takes radians, and half a turn or more. The rotate sphere shifts its angle by whole turns,
    // which can't bring every angle into a range narrower than one turn. With π, an angle of 4
    // becomes 4 − 2π, about −2.28.
    m_impl->SetAngleScope(angle);
}
double QVxTriadModifier::GetAngleScope() const
{
    return m_impl->GetAngleScope();
}
void QVxTriadModifier::AdaptiveDragIncrement(bool adaptive)
{
    m_impl->AdaptiveDragIncrement(adaptive);
}
bool QVxTriadModifier::AdaptiveDragIncrement() const
{
    return m_impl->AdaptiveDragIncrement();
}
void QVxTriadModifier::RestrictDragTo(EHotZone zone, WAx::ERelation relation1, const std::wstring& equation1,
                                      WAx::ERelation relation2, const std::wstring& equation2,
                                      WAxTriadValueRestriction::EType type)
{
    m_impl->RestrictDragTo(zone, relation1, equation1, relation2, equation2, type);
}
void QVxTriadModifier::DescribeUsingXml(KUxXmlElement& element) const
{
    m_impl->DescribeUsingXml(element);
}

// --- Value fields ----------------------------------------------------------------------------------------------------

uint32_t QVxTriadModifier::ActiveDimension() const
{
    return m_impl->ActiveDimension();
}
PkGePoint3d QVxTriadModifier::DimensionPosition(ZOxMiniToolbar* toolbar, ZOxView* view, uint32_t field) const
{
    return m_impl->DimensionPosition(toolbar, view, field);
}
PkGePoint3d QVxTriadModifier::DimensionClientPosition(ZOxMiniToolbar* toolbar, ZOxView* view, uint32_t field) const
{
    return m_impl->DimensionClientPosition(toolbar, view, field);
}
void QVxTriadModifier::SetTooltip(EHotZone zone, const std::wstring& text)
{
    m_impl->SetTooltip(zone, text);
}
void QVxTriadModifier::CommandName(const std::wstring& name)
{
    m_impl->CommandName(name);
}
void QVxTriadModifier::InternalName(const std::string& name)
{
    m_impl->InternalName(name);
}
std::string QVxTriadModifier::InternalName() const
{
    return m_impl->InternalName();
}

// --- Look ------------------------------------------------------------------------------------------------------------

void QVxTriadModifier::SetTriadDisplayFlags(uint32_t flags)
{
    // Adds to the flags that are set, whereas the method of the same name in the implementation
    // replaces them all. Binary 0101 with 0010 gives 0111.
    m_impl->SetTriadDisplayFlags(m_impl->GetTriadDisplayFlags() | flags);
}
void QVxTriadModifier::UnsetTriadDisplayFlags(uint32_t flags)
{
    // Takes away only the given flags: binary 0111 without 0010 gives 0101. A flag that wasn't set
    // makes no difference.
    m_impl->SetTriadDisplayFlags(m_impl->GetTriadDisplayFlags() & ~flags);
}
void QVxTriadModifier::ClearTriadDisplayFlags()
{
    m_impl->SetTriadDisplayFlags(0);
}
void QVxTriadModifier::PositionAtTip(bool atTip)
{
    m_impl->PositionAtTip(atTip);
}
double QVxTriadModifier::GetEdgeArcRadius() const
{
    // The const of this method doesn't reach the implementation, since a unique_ptr hands out its
    // object as it is. Getters and setters of the arc therefore use the same GetEdgeArc.
    return m_impl->GetEdgeArc().radius;
}
void QVxTriadModifier::SetEdgeArcRadius(double radius)
{
    // GetEdgeArc returns a reference, so this writes straight into the arc of the implementation.
    // Nothing is checked or redrawn here; UpdateTriadGraphics has to follow, as for both angles.
    m_impl->GetEdgeArc().radius = radius;
}
double QVxTriadModifier::GetEdgeArcStartAngle() const
{
    return m_impl->GetEdgeArc().startAngle;
}
void QVxTriadModifier::SetEdgeArcStartAngle(double angle)
{
    m_impl->GetEdgeArc().startAngle = angle;
}
double QVxTriadModifier::GetEdgeArcEndAngle() const
{
    return m_impl->GetEdgeArc().endAngle;
}
void QVxTriadModifier::SetEdgeArcEndAngle(double angle)
{
    m_impl->GetEdgeArc().endAngle = angle;
}
QVxTriadNode* QVxTriadModifier::GetTriadNode() const
{
    // The node comes and goes with the display of the triad, so ask for it again after Initialize
    // or Deactivate instead of keeping the pointer.
    return m_impl->GetTriadNode();
}
QVxTriadSceneViewObserver* QVxTriadModifier::TriadSceneViewObserver() const
{
    return m_impl->TriadSceneViewObserver();
}
