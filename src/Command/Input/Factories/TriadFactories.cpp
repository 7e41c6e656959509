// The triads that any command can have by name: each shows the parts that a common task needs.
#include "ZOUI/Interaction/TriadFactories.h"
#include "Command/Input/Factories/Resources.h"
#include "Command/Input/Triad.h"
#include "Command/Input/WAxTriadModifierImpl.h"
#include "Command/Triad/TriadDisplayFlags.h"
#include "JAx/Message.h"
#include "ZOUI/Interaction/InputFactory.h"

#include <numbers>

namespace {
using TriadKeys = WAxTriadFactories;
using T = WAxTriadTypes;

// One slot of TriadSetup::tooltips. A value-initialized slot has zone 0 and Create skips it, so a
// setup names just the zones for which it has a text.
struct Tooltip
{
    T::EHotZone zone;
    UINT text;
};

// A plain aggregate. The short setups fill it by position and the long ones by designators, which
// must follow the order of declaration. Inserting or moving a field therefore shifts or breaks the
// tables below: in {key, token, T::DragX | T::LabelX, 0, Flag::ShortArrows} the 0 is associated,
// and it has to be spelled out so that ShortArrows reaches displayFlags.
struct TriadSetup
{
    // Just the pointer is kept, so the characters must live as long as the factory. It serves both
    // as the name given to the base class and as an argument of each new triad.
    const wchar_t* key;
    // The id of a message, not its text: Create loads the text for each triad, so constructing the
    // factories at namespace scope loads none here.
    UINT token;
    // A mask of hot zones. Create passes it twice, to the constructor and to the view, and the two
    // must agree.
    uint32_t selectable;
    // A second mask of hot zones, which goes to the constructor alone. The rotation about X, for
    // instance, names DragY and DragZ here, the axes that span the plane of the turn.
    uint32_t associated = 0;
    uint32_t displayFlags = 0; // beside those that every triad has
    std::array<Tooltip, 3> tooltips = {};
    double angleScope = 0;     // 0: that of every triad
    bool startsBeside = false; // one centimetre along X from where it belongs
};

// Triad must have a constructor with the seven arguments used in Create, a GetTriadView, and
// WAxInput as a base. The base class gets WAxTriad::TriadTypeFactory() whichever Triad is chosen,
// so entity triads have the same type factory as the plain ones.
template <class Triad> class TriadFactory : public WAxInputFactory
{
public:
    explicit TriadFactory(const TriadSetup& setup)
        : WAxInputFactory(WAxTriad::TriadTypeFactory(), setup.key), m_setup(setup)
    {
    }

    WAxInput* Create(WAxInteractor* interactor, const std::wstring& name) const override;

private:
    // A copy, because the setups in the tables are temporaries that end with the constructor call.
    TriadSetup m_setup;
};

// Builds the triad first and then adjusts its view, since the constructor takes neither display
// flags, nor tooltips, nor an angle scope. The factory itself stays unchanged, so one factory can
// make any number of triads, each with its own name and interactor.
template <class Triad> WAxInput* TriadFactory<Triad>::Create(WAxInteractor* interactor, const std::wstring& name) const
{
    auto* triad = new Triad(interactor, name, WAxToken(JAxUtil::LoadJAxMessage(m_setup.token)), m_setup.key,
                            m_setup.selectable, m_setup.associated, PkGeMatrix3d::kIdentity);
    // The view is used without a test for null: a Triad used here has to have its view by the time
    // its constructor returns.
    QVxWAxTriadModifierImpl& view = *triad->GetTriadView();
    // Without this the arrow along Y and the arc on edges stay invisible.
    view.SelectableTriadSegments(m_setup.selectable);
    view.SetActiveDimension(WAxModifier::kNoDimension);
    // Zero leaves the scope that the view already has. Of the setups below, the revolve alone sets
    // one: 2π, a full turn in radians.
    if (m_setup.angleScope > 0)
        view.SetAngleScope(m_setup.angleScope);
    // Adds to the flags the view came with; setting m_setup.displayFlags alone would drop those. A
    // setup with 0 leaves them as they were.
    view.SetTriadDisplayFlags(view.GetTriadDisplayFlags() | m_setup.displayFlags);
    // Goes through all three slots and passes over empty ones instead of stopping there. The
    // revolve fills two, so its third slot loads no message.
    for (const Tooltip& tooltip : m_setup.tooltips)
        if (tooltip.zone)
            view.SetTooltip(tooltip.zone, JAxUtil::LoadJAxMessage(tooltip.text));
    // Set as a pending transformation, apart from the constructor, which gets the identity for
    // every triad.
    if (m_setup.startsBeside)
        view.SetPendingXformOfTriad(PkGeMatrix3d().setToTranslation({1, 0, 0}));
    return triad;
}

using Factory = TriadFactory<WAxTriad>;
using EntityFactory = TriadFactory<WAxEntityTriad>;

// The bits 0 to 21. A hot zone with a higher bit is not included and has to be added by name. The
// default triad uses this mask for both selectable and associated.
constexpr uint32_t kEverything = 0x3FFFFF; // but what belongs to special tasks
// The handles for one plane: its two axes, the plane itself and the labels of those axes. The
// setups that also rotate add the axis normal to it, so XY goes with RotateZ, YZ with RotateX and
// XZ with RotateY.
constexpr uint32_t kMoveXY = T::DragX | T::DragY | T::PlaneXY | T::LabelX | T::LabelY;
constexpr uint32_t kMoveYZ = T::DragY | T::DragZ | T::PlaneYZ | T::LabelY | T::LabelZ;
constexpr uint32_t kMoveXZ = T::DragX | T::DragZ | T::PlaneXZ | T::LabelX | T::LabelZ;
// Has no rotation in it; the triad that both moves and rotates adds kAxialRotations.
constexpr uint32_t kMove = T::OriginSphere | T::kAxialDrags | T::kPlanes | T::kLabels;

namespace Flag = QVxTriadDisplayFlag;
// For setups whose value is a distance along X: the linear draft and the pull direction.
constexpr uint32_t kLinearFeedback = Flag::Displacement | Flag::Ruler;
// For setups that turn the RotateSphere handle alone: the revolve and the draft.
constexpr uint32_t kAngularFeedback = Flag::ShortArrows | Flag::AngleArc | Flag::Displacement;

// --- The factories ---------------------------------------------------------------------------------------------------

const Factory WAxTriadDefaultFactory({TriadKeys::c_strDefault, MSG_TRIAD_INPUT, kEverything, kEverything}),
    WAxTriadCustomFactory({TriadKeys::c_strCustom, MSG_TRIAD_INPUT, T::Custom}),

    WAxTriadXAxisRotateFactory({TriadKeys::c_strXAxisRotate, MSG_TRIAD_INPUT_ROTATE_AXIS, T::RotateX | T::LabelX,
                                T::DragY | T::DragZ}),
    WAxTriadYAxisRotateFactory({TriadKeys::c_strYAxisRotate, MSG_TRIAD_INPUT_ROTATE_AXIS, T::RotateY | T::LabelY,
                                T::DragX | T::DragZ}),
    WAxTriadZAxisRotateFactory({TriadKeys::c_strZAxisRotate, MSG_TRIAD_INPUT_ROTATE_AXIS, T::RotateZ | T::LabelZ,
                                T::DragX | T::DragY}),
    WAxTriadXAxisTranslateFactory({TriadKeys::c_strXAxisTranslate, MSG_TRIAD_INPUT_MOVE_AXIS, T::DragX | T::LabelX, 0,
                                   Flag::ShortArrows}),
    WAxTriadYAxisTranslateFactory({TriadKeys::c_strYAxisTranslate, MSG_TRIAD_INPUT_MOVE_AXIS, T::DragY | T::LabelY, 0,
                                   Flag::ShortArrows}),
    WAxTriadZAxisTranslateFactory({TriadKeys::c_strZAxisTranslate, MSG_TRIAD_INPUT_MOVE_AXIS, T::DragZ | T::LabelZ, 0,
                                   Flag::ShortArrows}),

    WAxTriadXYPlaneTranslateFactory({TriadKeys::c_strXYPlaneTranslate, MSG_TRIAD_INPUT_MOVE_PLANE, kMoveXY}),
    WAxTriadYZPlaneTranslateFactory({TriadKeys::c_strYZPlaneTranslate, MSG_TRIAD_INPUT_MOVE_PLANE, kMoveYZ}),
    WAxTriadXZPlaneTranslateFactory({TriadKeys::c_strXZPlaneTranslate, MSG_TRIAD_INPUT_MOVE_PLANE, kMoveXZ}),
    WAxTriadXYPlaneTranslateAndRotateFactory({TriadKeys::c_strXYPlaneTranslateAndRotate, MSG_TRIAD_INPUT_PLACE_PLANE,
                                              kMoveXY | T::RotateZ}),
    WAxTriadYZPlaneTranslateAndRotateFactory({TriadKeys::c_strYZPlaneTranslateAndRotate, MSG_TRIAD_INPUT_PLACE_PLANE,
                                              kMoveYZ | T::RotateX}),
    WAxTriadXZPlaneTranslateAndRotateFactory({TriadKeys::c_strXZPlaneTranslateAndRotate, MSG_TRIAD_INPUT_PLACE_PLANE,
                                              kMoveXZ | T::RotateY}),
    WAxTriad3DRotateFactory({TriadKeys::c_str3DRotate, MSG_TRIAD_INPUT_ROTATE, T::kAxialRotations | T::kLabels}),
    WAxTriad3DTranslateFactory({TriadKeys::c_str3DTranslate, MSG_TRIAD_INPUT_MOVE, kMove}),
    WAxTriad3DTranslateAndRotateFactory({TriadKeys::c_str3DTranslateAndRotate, MSG_TRIAD_INPUT_PLACE,
                                         kMove | T::kAxialRotations}),

    WAxTriadLinearDraftFactory({.key = TriadKeys::c_strLinearDraft,
                                .token = MSG_TRIAD_INPUT_TAPER,
                                .selectable = T::DragX | T::RotateSphere,
                                .displayFlags = kLinearFeedback,
                                .tooltips = {{{T::DragX, MSG_TRIAD_TIP_DISTANCE},
                                              {T::RotateSphere, MSG_TRIAD_TIP_TAPER},
                                              {T::LinearTick, MSG_TRIAD_TIP_DISTANCE_TICK}}}}),
    WAxTriadRevolveFactory({.key = TriadKeys::c_strRevolve,
                            .token = MSG_TRIAD_INPUT_REVOLVE,
                            .selectable = T::RotateSphere,
                            .displayFlags = kAngularFeedback,
                            .tooltips = {{{T::RotateSphere, MSG_TRIAD_TIP_REVOLVE},
                                          {T::AngularTick, MSG_TRIAD_TIP_REVOLVE_TICK}}},
                            .angleScope = 2 * std::numbers::pi,
                            .startsBeside = true}),
    WAxTriadDraftFactory({.key = TriadKeys::c_strDraft,
                          .token = MSG_TRIAD_INPUT_DRAFT,
                          .selectable = T::RotateSphere,
                          .displayFlags = kAngularFeedback,
                          .tooltips = {{{T::RotateSphere, MSG_TRIAD_TIP_DRAFT},
                                        {T::AngularTick, MSG_TRIAD_TIP_DRAFT_TICK}}},
                          .startsBeside = true}),
    WAxTriadDirectionFactory({.key = TriadKeys::c_strPullDirection,
                              .token = MSG_TRIAD_INPUT_PULL_DIRECTION,
                              .selectable = T::DragX,
                              .displayFlags = kLinearFeedback,
                              .tooltips = {{{T::DragX, MSG_TRIAD_TIP_PULL_DIRECTION}}}}),
    WAxTriadHoleLinearPointFactory({.key = TriadKeys::c_strHoleLinearPoint,
                                    .token = MSG_TRIAD_INPUT_HOLE_POINT,
                                    .selectable = T::DragSphere,
                                    .tooltips = {{{T::DragSphere, MSG_TRIAD_TIP_DISTANCE}}}}),
    WAxTriadHoleRadiusFactory({TriadKeys::c_strHoleDiameter, MSG_TRIAD_INPUT_MOVE_AXIS, T::eDragRadius});

// These make a WAxEntityTriad instead of a WAxTriad, from the same kind of setup. The last one
// combines DragY and EdgeArc, the two handles that depend on Create passing the mask to the view
// as well.
const EntityFactory WAxTriadEdgeDragFactory({TriadKeys::c_strAlongEdgeTranslate, MSG_TRIAD_INPUT_MOVE_AXIS,
                                             T::eFollowEdge, 0, Flag::ShortArrows}),
    WAxTriadSphereEdgesDragFactory({TriadKeys::c_strAlongEdgesTranslateSphere, MSG_TRIAD_INPUT_MOVE_AXIS,
                                    T::eFollowEdgesSphere, 0, Flag::Grips}),
    WAxTriadCurveEdgesRadiusDragFactory({TriadKeys::c_strCurveEdgeRadius, MSG_TRIAD_INPUT_MOVE_AXIS,
                                         T::DragY | T::EdgeArc, 0, Flag::ShortArrows});
} // namespace
