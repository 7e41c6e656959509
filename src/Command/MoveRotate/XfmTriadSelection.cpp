/*
 * Sorts the hot zones of a move triad by kind and axis, and derives from these how a part is
 * picked, highlighted and looked at. The action type of a zone gives its kind, which decides both
 * the filter bit that admits the part and whether its own colours survive the highlight. The axis
 * of a zone gives a triple of model axes, and the last of these, led through the triad's matrix,
 * is the part's direction.
 */
#include "Command/MoveRotate/XfmTriadSelection.h"

#include "Command/Triad/Resources.h"
#include "Jo/DrawTargetSurrogate.h"
#include "VOData/GraphicsContext.h"

using T = WAxTriadTypes;

constinit const VOxSelectionRecord QVx3dXfmTriadSelection::kRecord{
    .type = 507, .name = MSG_TRIAD, .word = L"triad", .rank = Point};

namespace {
// Takes the colours of what is drawn past the highlight, which makes its lines thicker instead.
class OwnColors : public JOxDrawTargetSurrogate
{
public:
    // Being on the stack is tied to the object's lifetime. Pop names no target, so whatever is
    // pushed later must be popped before this object goes.
    explicit OwnColors(JOxDrawTargetStack& stack) : m_stack(stack) { m_stack.Push(*this); }
    ~OwnColors() override { m_stack.Pop(); }

    void SetColor(const JOxColor& color) override { m_stack.Bottom()->SetColor(color); }
    void SetMaterial(const JOxMaterial& material) override { m_stack.Bottom()->SetMaterial(material); }
    void SetLineStyle(const JOxLineStyle& style) override
    {
        JOxDrawTargetSurrogate::SetLineStyle({style.pattern, 2 * style.width, style.isHandDrawn});
    }

private:
    JOxDrawTargetStack& m_stack;
};
} // namespace

void QVx3dXfmTriadSelection::Draw(VOxGraphicsContext* context, bool isPreview)
{
    const auto triad = TQuRefCast<QVx3dXfmTriadNode>(GetPath().Top());
    // Lives until Draw returns, so the surrogate is still on the stack while the base class draws
    // the ring.
    std::optional<OwnColors> ownColors;
    if (triad && triad->GetTriadType() == QVx3dXfmTriadNode::OfSketch3d && GetHotZoneKind() == RotationKind)
        ownColors.emplace(context->GetDrawTargetStack());
    QVxItemSelection::Draw(context, isPreview);
}

QVx3dXfmTriadSelection::EHotZoneKind QVx3dXfmTriadSelection::GetHotZoneKind(EHotZone zone)
{
    switch (T::GetActionType(zone)) {
    case T::FreeDrag:
        // The action alone doesn't make an origin: another zone that drags freely has no kind.
        return zone == T::OriginSphere ? OriginKind : NoKind;
    case T::AxialDrag:
        return AxisKind;
    case T::AxialRotate:
        return RotationKind;
    case T::PlanarDrag:
        return PlaneKind;
    default:
        return NoKind;
    }
}

// --- Axes ------------------------------------------------------------------------------------------------------------

T::EAxisType Get3dXfmHotZoneAxisIndex(T::EHotZone zone)
{
    return zone & QVx3dXfmTriadNode::kAllSegments ? T::GetAxisType(zone) : T::NoAxis;
}

PkGeVector3d Get3dXfmHotZoneDirection(T::EHotZone zone, const PkGeMatrix3d& triad)
{
    return triad * Get3dXfmHotZoneAxes(zone)[2];
}

// The cyclic order keeps each triple right-handed: for the Y axis it is {z, x, y}, and z cross x
// is y. A zone without an axis gets three zero vectors.
std::array<PkGeVector3d, 3> Get3dXfmHotZoneAxes(T::EHotZone zone)
{
    const PkGeVector3d &x = PkGeVector3d::kXAxis, &y = PkGeVector3d::kYAxis, &z = PkGeVector3d::kZAxis;
    switch (Get3dXfmHotZoneAxisIndex(zone)) {
    case T::XAxis:
        return {y, z, x};
    case T::YAxis:
        return {z, x, y};
    case T::ZAxis:
        return {x, y, z};
    default:
        return {};
    }
}

// --- Picking ---------------------------------------------------------------------------------------------------------

namespace {
constexpr QVxNamedFilterItem::Texts kTexts{
    MSG_TRIAD_PARTS, {MSG_TRIAD_ORIGIN, MSG_TRIAD_AXIAL_DRAGS, MSG_TRIAD_ROTATIONS, MSG_TRIAD_PLANES}};

// Lets every triad of that class be picked, whoever shows it.
class QVx3dXfmTriadNodeEx : public QVx3dXfmTriadNode::Extra
{
public:
    void SetSelector(VOxDisplayListNode& node) override { node.SetSelector(std::make_unique<QVx3dXfmTriadSelector>()); }
};
const QVx3dXfmTriadNodeEx s_extension;
} // namespace

QVx3dXfmTriadFilter::QVx3dXfmTriadFilter(uint32_t subtypes) : QVxFilterItemFor(kTexts, subtypes) {}

bool QVx3dXfmTriadFilter::Admits(const QVx3dXfmTriadSelection& part)
{
    const QVx3dXfmTriadSelection::EHotZoneKind kind = part.GetHotZoneKind();
    // Kinds count from 1 and subtypes are bits: RotationKind is 3, and 1 << 2 is 4, Rotations.
    // NoKind has to drop out first, as it would shift by -1.
    return kind && IsSelectable(1u << (kind - 1));
}
