/*
 * Keeps an analysis as a follower of its component and ties it to the faces, features and
 * expressions it was defined with. Create makes and names it, then leaves the rest to Redefine,
 * which stores the definition, turns the expressions into parameters through SetValues and ends
 * with Follow. Follow brings the picks up to date with the model and notes whether any geometry is
 * left. GetDefinition goes the other way, and what it returns can be given to Redefine again. The
 * style has to be stored before SetValues runs, since its kind decides which values there are.
 */
#include "ky/Analysis/AnalysisSetup.h"

#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Pieces.h"
#include "Vy-Qoj/Topology.h"
#include "WyKernel/UnitManager.h"
#include "ky/Component/Component.h"
#include "ky/Description.h"
#include "ky/Parameters/ParamUtil.h"
#include "ky/Part/Body.h"
#include "ky/Resources.h"
#include "ky/WorkFeature/PickTime.h"
#include "ky/WorkFeature/WorkFeatures.h"
#include "tqu/ValueImpl.h"

#include <algorithm>

TQU_META_IMPL(VOxAnalysisSetup, KYxFollower)

VOxAnalysisSetup::VOxAnalysisSetup() = default;

// --- Values ----------------------------------------------------------------------------------------------------------

const std::vector<VOxAnalysisSetup::Value>& VOxAnalysisSetup::GetValuesOf(EKind kind)
{
    // These lists are static because callers get a reference and keep pointers into it. A kind
    // without values gets the empty list, so loops over the result need no special case.
    static const std::vector<Value> kNone;
    static const std::vector<Value> kDraft{{kStart, KYxUnitSimple::Angle, L"-5 deg"},
                                           {kEnd, KYxUnitSimple::Angle, L"5 deg"}};
    static const std::vector<Value> kGaussian{{kMinimum, KYxUnitSimple::Constant, L"-1"},
                                              {kMaximum, KYxUnitSimple::Constant, L"1"}};
    // A minimum or maximum of 0 means no limit on the walls: the section records test a limit only
    // when it is above 0.
    static const std::vector<Value> kSection{
        {kOffset, KYxUnitSimple::Length, L"0 mm", L"0 in"},
        {kDistance, KYxUnitSimple::Length, L"10 mm", L"0.5 in"},
        {kCount, KYxUnitSimple::Constant, L"3"},
        {kMinimum, KYxUnitSimple::Length, L"0 mm", L"0 in"},
        {kMaximum, KYxUnitSimple::Length, L"0 mm", L"0 in"},
    };
    switch (kind) {
    case VOxAnalysisStyle::Draft:
        return kDraft;
    case VOxAnalysisStyle::Gaussian:
        return kGaussian;
    case VOxAnalysisStyle::CrossSection:
        return kSection;
    default:
        return kNone;
    }
}

// Lengths and angles take the units of the given system, while other measures, such as the plain
// number of a count, stand for themselves.
KYxUnitComplex VOxAnalysisSetup::GetUnit(const Value& value, const KYxUnitSystem& system)
{
    switch (value.measure) {
    case KYxUnitSimple::Length:
        return system.Length();
    case KYxUnitSimple::Angle:
        return system.Angle();
    default:
        return value.measure;
    }
}

// They are parameters that the user doesn't see, so expressions follow those that they name.
JAxResult VOxAnalysisSetup::SetValues(const std::map<std::wstring, std::wstring>& texts)
{
    const KYxUnitSystem system = KYxComponent::Of(*this)->GetUnitManager()->System();
    std::vector<TQuRef<KYxNode>> dependencies;
    for (const Value& value : GetValuesOf(m_style->kind)) {
        const auto given = texts.find(value.name);
        // A value missing from texts goes back to its usual text, even if its parameter already
        // holds another equation. Callers that want to keep a value must pass it again, as
        // GetDefinition does.
        const std::wstring text = given == texts.end() ? value.usual : given->second;
        const TQuRef<KYxReal>* const known = m_values.Find(value.name);
        // A parameter that exists gets a new equation instead of being replaced, so it stays the
        // same object. Only a value met for the first time makes a new one.
        TQuRef<KYxReal> parameter = known ? *known : nullptr;
        const JAxResult error = parameter ? parameter->SetEquation(text)
                                          : GetFragment()->NewDimension(text, GetUnit(value, system), parameter);
        // This leaves before the dependencies are set. Values earlier in the list have their new
        // equations by then.
        if (error.IsError())
            return error;
        parameter->SetInternal(true);
        m_values.Set(value.name, parameter);
        dependencies.push_back(parameter);
    }
    // The list is replaced as a whole. It is complete because the loop goes through every value of
    // the kind, changed or not.
    SetDependencies(dependencies);
    return {};
}

double VOxAnalysisSetup::GetValue(const std::wstring& name) const
{
    const TQuRef<KYxReal>* const value = m_values.Find(name);
    // An entry can be there with an empty reference, so both are tested.
    return value && *value ? (*value)->GetValue() : 0;
}

// --- Definition ------------------------------------------------------------------------------------------------------

JAxResult VOxAnalysisSetup::Create(KYxComponent& component, const std::wstring& name, const Definition& definition,
                                   Ref* created)
{
    const Ref setup = component.NewFollower<VOxAnalysisSetup>(L"Analysis");
    // Handed out before anything can fail, so the caller can reach the new setup even when its
    // name or definition is refused.
    if (created)
        *created = setup;
    const JAxResult error = setup->Rename(name);
    return error.IsError() ? error : setup->Redefine(definition);
}

JAxResult VOxAnalysisSetup::Redefine(const Definition& definition)
{
    // The kind can be chosen once, while it is still None. After that a draft can be redefined as
    // a draft, but not as a zebra.
    if (m_style->kind != VOxAnalysisStyle::None && m_style->kind != definition.style.kind)
        return JAxResult(MSG_KY_OTHER_ANALYSIS, {GetName()});
    m_style = definition.style;
    const bool isSection = m_style->kind == VOxAnalysisStyle::CrossSection;
    // With nothing picked, an analysis covers all bodies even if that wasn't asked for. A section
    // never does, since it needs a plane to cut with.
    m_isWholeBody =
        !isSection && (definition.isWholeBody || (definition.geometry.empty() && definition.features.empty()));
    // GetDefinition gives the faces found now, not the picks behind them. If they come back
    // unchanged, the stored picks are kept, so that editing only a value doesn't swap a pick for
    // the faces it leads to today.
    std::vector<KYxWorkReference> geometry = definition.geometry == FindFaces() ? m_geometry : definition.geometry;
    if (m_isWholeBody)
        geometry.clear();
    // Has to come before m_geometry is overwritten, because it is given both the new picks and the
    // old ones.
    KYxPickTimes::Note(*this, geometry, m_geometry.Get());
    m_geometry = geometry;
    m_features = m_isWholeBody ? std::vector<TQuRef<KYxFeature>>() : definition.features;
    m_pull = definition.pull;
    m_pullVector = definition.pullVector;
    const JAxResult error = SetValues(definition.values);
    if (error.IsOk())
        Follow();
    return error;
}

VOxAnalysisSetup::Definition VOxAnalysisSetup::GetDefinition() const
{
    Definition definition{.style = m_style,
                          .isWholeBody = m_isWholeBody,
                          .geometry = FindFaces(),
                          .pull = m_pull,
                          .pullVector = m_pullVector};
    // Falling back to the lost picks matters: with no geometry and no features, Redefine would
    // take the analysis to be one of all bodies.
    if (definition.geometry.empty()) // all of it is gone
        definition.geometry = m_geometry;
    std::ranges::copy_if(m_features.Get(), std::back_inserter(definition.features),
                         [](const TQuRef<KYxFeature>& each) { return bool(each); });
    // The equations are given as text, not as numbers, so "width / 2" is still an expression after
    // a round trip through SetValues.
    for (const auto& [name, value] : m_values)
        if (value)
            definition.values[name] = value->GetEquation();
    return definition;
}

void VOxAnalysisSetup::Delete()
{
    // The parameters are copied first, since the next line empties the list. They can count as
    // unused only once this setup has let go of them and is gone, and after the deletion only the
    // local copy is touched.
    const std::vector<TQuRef<KYxNode>> parameters = GetDependencies();
    SetDependencies({});
    TQuRefDeleteTarget(Ref(this));
    KYxParamUtil::DeleteUnused(parameters);
}

JAxResult VOxAnalysisSetup::Rename(const std::wstring& name)
{
    // A name of nothing but spaces and tabs counts as blank, and so does an empty one, as npos is
    // the answer for both. Giving a setup the name it already has is allowed.
    const bool isBlank = name.find_first_not_of(L" \t") == std::wstring::npos;
    const Ref other = Find(*KYxComponent::Of(*this), name);
    if (isBlank || (other && other.get() != this))
        return JAxResult(MSG_KY_ANALYSIS_NAME, {name});
    return KYxFollower::Rename(name);
}

// --- All of them -----------------------------------------------------------------------------------------------------

std::vector<VOxAnalysisSetup::Ref> VOxAnalysisSetup::GetAll(const KYxComponent& component)
{
    return component.GetFollowers<VOxAnalysisSetup>();
}

VOxAnalysisSetup::Ref VOxAnalysisSetup::Find(const KYxComponent& component, const std::wstring& name)
{
    const std::vector<Ref> all = GetAll(component);
    const auto found = std::ranges::find_if(all, [&](const Ref& each) { return each->GetName() == name; });
    return found == all.end() ? nullptr : *found;
}

VOxAnalysisSetup::Ref VOxAnalysisSetup::GetActive(const KYxComponent& component)
{
    const std::vector<Ref> all = GetAll(component);
    const auto found = std::ranges::find_if(all, [](const Ref& each) { return each->IsActive(); });
    return found == all.end() ? nullptr : *found;
}

void VOxAnalysisSetup::Activate(const KYxComponent& component, const Ref& setup)
{
    // Visits all of them, so the old active one is switched off in the same pass. An empty setup
    // leaves none active.
    for (const Ref& each : GetAll(component))
        each->m_isActive = each == setup;
}

bool VOxAnalysisSetup::AreShown(const KYxComponent& component)
{
    return std::ranges::any_of(GetAll(component), [](const Ref& each) { return each->IsVisible(); });
}

void VOxAnalysisSetup::Show(const KYxComponent& component, bool areShown)
{
    for (const Ref& each : GetAll(component))
        each->SetVisible(areShown);
}

// --- The model -------------------------------------------------------------------------------------------------------

bool VOxAnalysisSetup::IsWhole() const
{
    // A setup is of kind None until its first Redefine, and isn't whole before that.
    return KYxFollower::IsWhole() && m_style->kind != VOxAnalysisStyle::None;
}

VYxENTITY VOxAnalysisSetup::FindOnBody(const KYxWorkReference& reference)
{
    const auto body = TQuRefCast<KYxBody>(reference.node);
    return body ? body->FindEntity(reference.entity) : VYxENTITY();
}

std::vector<KYxWorkReference> VOxAnalysisSetup::FindFaces() const
{
    std::vector<KYxWorkReference> faces;
    for (size_t i = 0; i < m_geometry->size(); ++i) {
        const KYxWorkReference& picked = m_geometry.Get()[i];
        const KYxPickTime time{.place = KYxPickTimes::Get(*this, i).place}; // faces as they are now
        // One pick can lead to several faces, or to none when its face is gone, so the result
        // needn't have the length or the places of m_geometry.
        for (const VYxENTITY& face : kyx::FindPickedOnBody(picked, time, nullptr))
            faces.push_back({.node = picked.node, .entity = face.GetId()});
        // Such a reference is passed on without a look at whether it still has geometry. Follow
        // does that check itself.
        if (!TQuRefCast<KYxBody>(picked.node)) // a plane that was made
            faces.push_back(picked);
    }
    return faces;
}

bool VOxAnalysisSetup::GetPull(const VYxFACE& face, PkGePoint3d& point, PkGeVector3d& direction)
{
    if (!vyx::is_PlanarFace(face))
        return vyx::get_face_axis(face, point, direction);
    point = vyx::plane_point(face);
    direction = vyx::plane_normal(face);
    return true;
}

bool VOxAnalysisSetup::GetPull(const KYxWorkReference& reference, PkGePoint3d& point, PkGeVector3d& direction)
{
    // Once a face is found on a body, its answer is final, even when it has no axis to give.
    if (const VYxFACE face(FindOnBody(reference)); face)
        return GetPull(face, point, direction);
    std::vector<std::unique_ptr<PkGeEntity3d>> geometry;
    if (!kyx::GetPresentGeometry(reference, geometry) || geometry.empty())
        return false;
    // Only the first piece of geometry counts. For anything but a plane or a line, point and
    // direction stay as the caller had them.
    if (const auto* plane = dynamic_cast<const PkGePlanarEnt*>(geometry.front().get())) {
        point = plane->pointOnPlane();
        direction = plane->normal();
    } else if (const auto* line = dynamic_cast<const PkGeLinearEnt3d*>(geometry.front().get())) {
        point = line->pointOnLine();
        direction = line->direction();
    } else
        return false;
    return true;
}

void VOxAnalysisSetup::Follow()
{
    // Comes first because FindFaces below reads the updated picks.
    m_geometry = KYxPickTimes::Follow(*this, m_geometry);
    const auto isThere = [](const KYxWorkReference& each) {
        std::vector<std::unique_ptr<PkGeEntity3d>> geometry;
        return FindOnBody(each) || kyx::GetPresentGeometry(each, geometry);
    };
    // One face, plane or feature that is left is enough. The features are looked at only when no
    // picked geometry was found.
    m_hasGeometry = m_isWholeBody || std::ranges::any_of(FindFaces(), isThere) ||
                    std::ranges::any_of(m_features.Get(), [](const TQuRef<KYxFeature>& each) { return bool(each); });
    SetWaiting(!m_hasGeometry && std::ranges::any_of(m_geometry.Get(), &KYxWorkReference::IsWaiting));
    PkGePoint3d point;
    // The vector changes only while its reference can be read. With no reference, or one that is
    // gone, the last direction stays in use.
    if (PkGeVector3d direction; m_pull->node && GetPull(m_pull, point, direction))
        m_pullVector = direction;
}

// --- Texts -----------------------------------------------------------------------------------------------------------

std::wstring VOxAnalysisSetup::Describe() const
{
    // The kind is the index here, so the words must stay in the order of EKind, and a new kind
    // needs a word of its own.
    static constexpr const wchar_t* kKinds[]{L"no", L"zebra", L"draft", L"gaussian", L"curvature", L"cross-section"};
    KYxDescription description(std::wstring(kKinds[m_style->kind]) + L" analysis", GetName());
    std::wstring text = description.GetText();
    if (m_isActive)
        text += L" active";
    if (!IsVisible())
        text += L" hidden";
    if (m_isWholeBody)
        text += L" of all bodies";
    else if (!m_hasGeometry)
        text += L" without geometry";
    else
        text += L" geometry " + std::to_wstring(m_geometry->size() + m_features.size());
    for (const Value& value : GetValuesOf(m_style->kind))
        if (const TQuRef<KYxReal>* parameter = m_values.Find(value.name); parameter && *parameter)
            text += std::wstring(L" ") + value.name + L" \"" + (*parameter)->GetEquation() + L"\"";
    KUxStyleValues chosen;
    VOxAnalysisStyle style = m_style;
    // The visit works on a copy, so the stored style isn't touched.
    style.VisitValues([&](auto& values) {
        KUxStyleFieldWriter writer(chosen);
        KUxStyleFields(writer, values);
    });
    for (const auto& [name, value] : chosen)
        text += L" " + name + L" " + value;
    return text;
}
