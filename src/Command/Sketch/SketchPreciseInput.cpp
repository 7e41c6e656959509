#include "Command/Sketch/SketchPreciseInput.h"

#include "ZOUI/Command/State.h"

#include <numbers>

using MTB = ZOxMiniToolbar;

namespace {
constexpr wchar_t kInputType[] = L"PreciseInput_InputType";
constexpr const wchar_t* kInputTypes[] = {L"PreciseInput_XY", L"PreciseInput_PointXAngleX",
                                          L"PreciseInput_PointYAngleX", L"PreciseInput_DistacneOriginAngleX"};
constexpr const wchar_t* kLabels[] = {L"PreciseInput_LabelX", L"PreciseInput_LabelY", L"PreciseInput_LabelDistance",
                                      L"PreciseInput_LabelAngle"};
} // namespace

bool QVxSketchPreciseInput::s_bShowMTB = false;
QVxSketchPreciseInput::InputType QVxSketchPreciseInput::s_inputType = XAndY;

QVxSketchPreciseInput::QVxSketchPreciseInput()
    : QVxPreciseInput(L"QVxSketchPreciseInputMTB", s_bShowMTB, QVxPreciseInputTriad::InSketch,
                      {{L"PreciseInput_RVEC_X"},
                       {L"PreciseInput_RVEC_Y"},
                       {L"PreciseInput_RVEC_DISTANCE", Distance},
                       {L"PreciseInput_RVEC_ANGLE", Angle}})
{
}

// --- The toolbar ----------------------------------------------------------------------------------------------------

std::array<QVxSketchPreciseInput::EField, 2> QVxSketchPreciseInput::GetFieldsOf(InputType type)
{
    switch (type) {
    case XAndAngle:
        return {X, Turn};
    case YAndAngle:
        return {Y, Turn};
    case DistanceAndAngle:
        return {Length, Turn};
    default:
        return {X, Y};
    }
}

void QVxSketchPreciseInput::PrepareToolbar()
{
    GetMiniToolbar()->SetItemInfo(kInputType, MTB::CurrentEntry, s_inputType);
    const std::array<EField, 2> shown = GetFieldsOf(s_inputType);
    for (size_t field = 0; field < FieldCount; ++field) {
        const bool isShown = std::ranges::find(shown, field) != shown.end();
        for (const wchar_t* item : {kLabels[field], GetField(field).item})
            GetMiniToolbar()->SetItemInfo(item, MTB::Visible, isShown);
    }
    if (std::ranges::find(shown, GetFocusedField()) == shown.end())
        FocusField(shown[0]); // another command has changed the type
}

void QVxSketchPreciseInput::OnSetVisible(bool visible)
{
    SetVisible(visible);
    if (ZOxState* state = GetCurrentState())
        state->OnCmdMsg(QVX_PRECISE_INPUT_SHOWN, CN_FRAMEWORK_EVENT, &visible, nullptr);
}

void QVxSketchPreciseInput::OnClicked(const std::wstring& item)
{
    if (const auto type = std::ranges::find(kInputTypes, item); type != std::end(kInputTypes))
        OnInputType(InputType(type - kInputTypes));
    else
        QVxPreciseInput::OnClicked(item);
}

void QVxSketchPreciseInput::OnInputType(InputType type)
{
    s_inputType = type;
    if (GetMiniToolbar())
        PrepareToolbar();
    for (const EField field : GetFieldsOf(type))
        ReadField(field); // an angle may be of use only together with certain others
    FocusField(GetFieldsOf(type)[0]);
    PostToActiveView(QVX_PRECISE_INPUT_REFRESH);
}

unsigned QVxSketchPreciseInput::RemainingDOF() const
{
    const std::array<EField, 2> fields = GetFieldsOf(s_inputType);
    return unsigned(std::ranges::count_if(fields, [this](EField field) { return !GetField(field).IsValid(); }));
}

// One value that was typed may be meant for the next point too.
void QVxSketchPreciseInput::ResetInputs()
{
    const auto [first, second] = GetFieldsOf(s_inputType);
    if (!GetMiniToolbar() || !GetField(first).isTyped || !GetField(second).isTyped)
        return;
    Type(first, {});
    Type(second, {});
    FocusField(first);
    PostToActiveView(QVX_PRECISE_INPUT_REFRESH);
}

void QVxSketchPreciseInput::SetPlane(EHotZone zone)
{
    if (zone != WAxTriadTypes::None)
        return;
    for (size_t field = 0; field < FieldCount; ++field)
        Type(field, {});
    PostToActiveView(QVX_PRECISE_INPUT_REFRESH);
}

// --- The point ------------------------------------------------------------------------------------------------------

// A line at the angle must meet the one on which the coordinate holds the point.
bool QVxSketchPreciseInput::IsUsable(size_t field) const
{
    if (field != Turn)
        return true;
    const double angle = GetField(Turn).value, tolerance = PkGeContext::gTol.equalVector();
    return !(s_inputType == XAndAngle && std::abs(std::cos(angle)) <= tolerance) &&
           !(s_inputType == YAndAngle && std::abs(std::sin(angle)) <= tolerance);
}

QVxSketchPreciseInput::Frame QVxSketchPreciseInput::GetFrame() const
{
    const PkGePoint3d origin = GetRelativeOrigin();
    const PkGeVector3d x = GetNetXForm() * PkGeVector3d::kXAxis;
    return {{origin.x, origin.y}, std::atan2(x.y, x.x)};
}

std::unique_ptr<PkGeCurve2d> QVxSketchPreciseInput::MakeCurve(EField field, const Frame& frame) const
{
    const double value = GetField(field).value;
    const PkGeVector2d x = frame.GetDirection(0), y = frame.GetDirection(std::numbers::pi / 2);
    switch (field) {
    case X:
        return std::make_unique<PkGeLine2d>(frame.origin + x * value, y);
    case Y:
        return std::make_unique<PkGeLine2d>(frame.origin + y * value, x);
    case Length:
        return std::make_unique<PkGeCircArc2d>(frame.origin, value);
    default:
        if (s_inputType == DistanceAndAngle)
            return std::make_unique<PkGeRay2d>(frame.origin, frame.GetDirection(value));
        return std::make_unique<PkGeLine2d>(frame.origin, frame.GetDirection(value));
    }
}

void QVxSketchPreciseInput::AdjustInput(PkGePoint2d& point, Curves& curves)
{
    const Frame frame = GetFrame();
    Curves held;
    for (const EField field : GetFieldsOf(s_inputType)) {
        ReadField(field);
        if (GetField(field).isTyped)
            held.push_back(MakeCurve(field, frame));
    }
    if (held.size() == 1)
        point = held[0]->closestPointTo(point);
    else if (held.size() == 2) {
        // The second value always holds the point on a straight line.
        const std::vector<PkGePoint2d> places = held[0]->intersectWith(static_cast<PkGeLinearEnt2d&>(*held[1]));
        const auto nearest = std::ranges::min_element(
            places, {}, [before = point](const PkGePoint2d& place) { return place.distanceTo(before); });
        if (nearest != places.end())
            point = *nearest;
    }
    std::ranges::move(held, std::back_inserter(curves));
    ShowPoint(point, frame);
}

// The same numbers, typed, would lead there.
void QVxSketchPreciseInput::ShowPoint(const PkGePoint2d& point, const Frame& frame)
{
    const PkGeVector2d way = point - frame.origin;
    const double x = way.dotProduct(frame.GetDirection(0)),
                 y = way.dotProduct(frame.GetDirection(std::numbers::pi / 2));
    const auto round = [](double length) { return std::abs(length) < 1e-9 ? 0 : length; }; // no full turn for nothing
    const double turn = std::atan2(round(y), round(x));
    ShowValue(X, x);
    ShowValue(Y, y);
    ShowValue(Length, way.length());
    ShowValue(Turn, turn < 0 ? turn + 2 * std::numbers::pi : turn);
}
