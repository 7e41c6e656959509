#include "Command/Input/TriadEventArgs.h"

#include "JAxShared/XmlElement.h"
#include "Windows/Text/Format.h"
#include "ZOUI/Interaction/Interactor.h"

#include <algorithm>
#include <array>

namespace {
using T = WAxTriadTypes;

constexpr wchar_t kHotZone[] = L"HotZone";
constexpr wchar_t kIsProgrammatic[] = L"IsProgrammatic";
constexpr wchar_t kDragEndComing[] = L"DragEndComing";
constexpr wchar_t kCancelled[] = L"Cancelled";
constexpr std::array<const wchar_t*, 3> kEquations{L"Equation", L"Equation2", L"Equation3"};

constexpr std::pair<T::EHotZone, const char*> kHotZoneNames[] = {
    {T::None, "(None)"},           {T::OriginSphere, "OriginSphere"},
    {T::DragX, "DragX"},           {T::DragY, "DragY"},
    {T::DragZ, "DragZ"},           {T::RotateX, "RotateX"},
    {T::RotateY, "RotateY"},       {T::RotateZ, "RotateZ"},
    {T::PlaneYZ, "PlaneYZ"},       {T::PlaneXZ, "PlaneXZ"},
    {T::PlaneXY, "PlaneXY"},       {T::RotateSphere, "RotateSphere"},
    {T::DragSphere, "DragSphere"},
};
constexpr std::pair<T::EActionType, const char*> kActionNames[] = {
    {T::NoAction, "(None)"},          {T::FreeDrag, "Free Drag"},         {T::AxialDrag, "Axial Drag"},
    {T::AxialRotate, "Axial Rotate"}, {T::SphereRotate, "Sphere Rotate"}, {T::PlanarDrag, "Planar Drag"},
};
constexpr std::pair<T::EAxisType, const char*> kAxisNames[] = {
    {T::NoAxis, "(None)"}, {T::XAxis, "X Axis"}, {T::YAxis, "Y Axis"}, {T::ZAxis, "Z Axis"}};

template <class Names, class Value> std::string NameOf(const Names& names, Value value)
{
    const auto found = std::ranges::find(names, value, [](const auto& entry) { return entry.first; });
    return found == std::end(names) ? "(Invalid Value)" : found->second;
}

bool Fail(std::wstring* error, const wchar_t* text)
{
    if (error)
        *error = text;
    return false;
}

// Nothing changes when the attribute is missing.
void ReadFlag(const KUxXmlElement& element, const wchar_t* name, bool& flag)
{
    if (element.attribute_exists(name))
        flag = std::wcstol(element.attribute_value(name).c_str(), nullptr, 10) != 0;
}

// --- Descriptions

std::wstring NameOfSubject(const WAxEventArgs& args)
{
    return args.Subject() ? args.Subject()->InternalName() : std::wstring();
}

std::wstring Describe(const wchar_t* type, const WAxEventArgs& args, const WAxTriadDragTypeArgs& drag)
{
    const std::string zone = WAxTriadDragTypeArgs::HotZoneString(drag.HotZone());
    const std::string action = WAxTriadDragTypeArgs::ActionString(drag.ActionType());
    const std::string axis = WAxTriadDragTypeArgs::AxisString(drag.AxisType());
    return type + (L" for " + NameOfSubject(args)) +
           FromUtf8(" hotzone " + zone + " action " + action + " axis " + axis);
}

std::wstring Describe(const wchar_t* type, const WAxEventArgs& args, const WAxTriadDragTypeArgs& drag,
                      const WAxTriadDragDistArgs& distances)
{
    CString values;
    values.Format(L" d1 %6.3f d2 %6.3f d3 %6.3f", distances.D1(), distances.D2(), distances.D3());
    return Describe(type, args, drag) + std::wstring(values);
}
} // namespace

// --- Parts of several events -----------------------------------------------------------------------------------------

std::string WAxTriadDragTypeArgs::HotZoneString(T::EHotZone zone)
{
    return NameOf(kHotZoneNames, zone);
}

std::string WAxTriadDragTypeArgs::ActionString(T::EActionType action)
{
    return NameOf(kActionNames, action);
}

std::string WAxTriadDragTypeArgs::AxisString(T::EAxisType axis)
{
    return NameOf(kAxisNames, axis);
}

void WAxTriadDragTypeArgs::SetHotZone(const std::string& name)
{
    for (const auto& [zone, text] : kHotZoneNames)
        if (name == text)
            m_zone = zone;
}

void WAxTriadDragTypeArgs::RecordDragType(KUxXmlElement& element) const
{
    element[kHotZone] = FromUtf8(HotZoneString(HotZone()));
    element[kIsProgrammatic] = m_isByProgram ? L"1" : L"0";
}

bool WAxTriadDragTypeArgs::InitializeDragType(const KUxXmlElement& element, std::wstring* error)
{
    ReadFlag(element, kIsProgrammatic, m_isByProgram);
    if (!element.attribute_exists(kHotZone))
        return Fail(error, L"No hotzone specified");
    SetHotZone(ToUtf8(element.attribute_value(kHotZone)));
    return HotZone() || Fail(error, L"Invalid hotzone specified");
}

void WAxTriadDragDistArgs::RecordDistEquations(KUxXmlElement& element) const
{
    for (size_t i = 0; i < kEquations.size(); ++i)
        if (const std::wstring& text = m_values.texts[i]; !text.empty() && text != L"0.0")
            element[kEquations[i]] = text;
}

bool WAxTriadDragDistArgs::InitializeDistances(const KUxXmlElement& element, const WAxTriad& triad, bool areAngles,
                                               std::wstring* error)
{
    for (size_t i = 0; i < kEquations.size(); ++i) {
        std::wstring& text = m_values.texts[i];
        if (element.attribute_exists(kEquations[i]))
            text = element.attribute_value(kEquations[i]);
        bool isValid = false;
        m_values.values[i] = areAngles ? triad.AngularStringToDouble(text, &isValid, T::None)
                                       : triad.LinearStringToDouble(text, &isValid, T::None);
        if (!isValid)
            return Fail(error, L"Invalid equation for triad events");
    }
    return true;
}

// --- What they say to developers -------------------------------------------------------------------------------------

std::wstring WAxTriadPreStartDragEventArgs::Description() const
{
    return Describe(L"WAxTriadPreStartDragEventArgs", *this, *this);
}

std::wstring WAxTriadPreRestrictedDragEventArgs::Description() const
{
    return Describe(L"WAxTriadPreRestrictedDragEventArgs", *this, *this, *this);
}

std::wstring WAxTriadPreEndDragEventArgs::Description() const
{
    return Describe(L"WAxTriadPreEndDragEventArgs", *this, *this, *this);
}

std::wstring WAxTriadPreClickEventArgs::Description() const
{
    return L"WAxClickTriadPreEventArgs for " + NameOfSubject(*this) + L" action Click Pre Event";
}

std::wstring WAxTriadStartDragEventArgs::Description() const
{
    return Describe(L"WAxTriadStartDragEventArgs", *this, *this);
}

std::wstring WAxTriadDragEventArgs::Description() const
{
    return Describe(L"WAxTriadDragEventArgs", *this, *this, *this) +
           (m_isEndComing ? L" drag end coming" : L" no drag end") +
           (ProgrammaticDrag() ? L" Not Dragging" : L" Dragging");
}

std::wstring WAxTriadRestrictedDragEventArgs::Description() const
{
    return Describe(L"WAxTriadRestrictedDragEventArgs", *this, *this, *this);
}

std::wstring WAxTriadEndDragEventArgs::Description() const
{
    return Describe(L"WAxTriadEndDragEventArgs", *this, *this, *this) +
           (m_isCancelled ? L" cancelled" : L" not cancelled");
}

std::wstring WAxTriadRestrictedEndDragEventArgs::Description() const
{
    return Describe(L"WAxTriadRestrictedEndDragEventArgs", *this, *this, *this) +
           (m_isCancelled ? L" cancelled" : L" not cancelled");
}

std::wstring WAxTriadHoverEventArgs::Description() const
{
    return L"WAxTriadHoverEventArgs for " + NameOfSubject(*this) + L" action Mouse Hover";
}

std::wstring WAxTriadQuasiActivatedEventArgs::Description() const
{
    return L"WAxTriadQuasiActivatedEventArgs for " + NameOfSubject(*this) + L" action quasi activate Event";
}

std::wstring WAxTriadQuasiDeactivatedEventArgs::Description() const
{
    return L"WAxTriadQuasiDeactivatedEventArgs for " + NameOfSubject(*this) + L" action quasi deactive Event";
}

std::wstring WAxTriadValueChangedArgs::Description() const
{
    return L"WAxTriadChangeValueArgs for " + NameOfSubject(*this) + L" action change dimension " +
           std::to_wstring(m_dimension) + L" value to " + m_text + L" Event";
}

// --- The journal -----------------------------------------------------------------------------------------------------

bool WAxTriadStartDragEventArgs::Record(KUxXmlElement& element, std::wstring*)
{
    RecordDragType(element);
    return true;
}

bool WAxTriadStartDragEventArgs::Initialize(const KUxXmlElement& element, std::wstring* error)
{
    if (!InitializeDragType(element, error))
        return false;
    auto* triad = static_cast<WAxTriad*>(Subject());
    triad->SetHotZone(HotZone());
    if (WAxInteractor* interactor = triad->Interactor())
        interactor->CallInputEventSink(triad, WAxModifierStartInteractiveDragEventArgs(triad));
    triad->OnTriadViewChanged(*this);
    return true;
}

bool WAxTriadDragStepEventArgs::Record(KUxXmlElement& element, std::wstring*)
{
    RecordDragType(element);
    RecordDistEquations(element);
    return true;
}

bool WAxTriadDragStepEventArgs::ReadDrag(const KUxXmlElement& element, std::wstring* error)
{
    return InitializeDragType(element, error) &&
           InitializeDistances(element, *Triad(), ActionType() & (T::AxialRotate | T::SphereRotate), error);
}

void WAxTriadDragStepEventArgs::DragAgain()
{
    Triad()->ApplyDrag(Equation1(), Equation2(), Equation3(), HotZone(), false);
    Triad()->OnTriadViewChanged(*this);
}

void WAxTriadDragStepEventArgs::TellEnd()
{
    WAxTriad* triad = Triad();
    WAxInteractor* interactor = triad->Interactor();
    if (!interactor)
        return;
    interactor->CallInputEventSink(triad, WAxModifierEndInteractiveDragEventArgs(triad));
    interactor->CallInputEventSink(triad, WAxModifierPositionChangedEventArgs(triad, false));
}

bool WAxTriadDragEventArgs::Record(KUxXmlElement& element, std::wstring* error)
{
    WAxTriadDragStepEventArgs::Record(element, error);
    if (m_isEndComing)
        element[kDragEndComing] = L"1";
    return true;
}

bool WAxTriadDragEventArgs::Initialize(const KUxXmlElement& element, std::wstring* error)
{
    if (!ReadDrag(element, error))
        return false;
    ReadFlag(element, kDragEndComing, m_isEndComing);
    if (m_isEndComing)
        SetFlag(UpdatesPreview, false); // the end does
    DragAgain();
    return true;
}

bool WAxTriadRestrictedDragEventArgs::Initialize(const KUxXmlElement& element, std::wstring* error)
{
    if (!ReadDrag(element, error))
        return false;
    DragAgain();
    return true;
}

bool WAxTriadEndDragEventArgs::Record(KUxXmlElement& element, std::wstring* error)
{
    WAxTriadDragStepEventArgs::Record(element, error);
    if (m_isCancelled)
        element[kCancelled] = L"1";
    return true;
}

bool WAxTriadEndDragEventArgs::Initialize(const KUxXmlElement& element, std::wstring* error)
{
    if (!ReadDrag(element, error))
        return false;
    ReadFlag(element, kCancelled, m_isCancelled);
    DragAgain();
    TellEnd();
    return true;
}

bool WAxTriadRestrictedEndDragEventArgs::Initialize(const KUxXmlElement& element, std::wstring* error)
{
    if (!ReadDrag(element, error))
        return false;
    DragAgain();
    TellEnd();
    return true;
}

// --- Made by name ----------------------------------------------------------------------------------------------------

namespace {
template <class Args> class TriadEventArgsFactory : public WAxEventArgsFactory
{
public:
    using WAxEventArgsFactory::WAxEventArgsFactory;

    std::unique_ptr<WAxEventArgs> Make(WAxInput* input) const override
    {
        auto* triad = dynamic_cast<WAxTriad*>(input);
        if (!triad)
            return nullptr;
        auto args = std::make_unique<Args>(triad);
        args->SetFlag(WAxEventArgs::RecordsSteps, true); // it comes from a journal
        return args;
    }
};

const TriadEventArgsFactory<WAxTriadStartDragEventArgs> s_startDragFactory("WAxTriadStartDragEventArgs");
const TriadEventArgsFactory<WAxTriadDragEventArgs> s_dragFactory("WAxTriadDragEventArgs");
const TriadEventArgsFactory<WAxTriadRestrictedDragEventArgs> s_restrictedDragFactory("WAxTriadRestrictedDragEventArgs");
const TriadEventArgsFactory<WAxTriadEndDragEventArgs> s_endDragFactory("WAxTriadEndDragEventArgs");
const TriadEventArgsFactory<WAxTriadRestrictedEndDragEventArgs>
    s_restrictedEndDragFactory("WAxTriadEndRestrictedDragEventArgs", "WAxTriadRestrictedEndDragEventArgs");
const TriadEventArgsFactory<WAxTriadHoverEventArgs> s_hoverFactory("WAxTriadHoverEventArgs");
} // namespace
