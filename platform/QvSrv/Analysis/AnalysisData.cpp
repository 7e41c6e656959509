/*
 * Holds the working copy of an analysis definition. The constructor and InitFromDocument fill it
 * with the usual values of its kind, Read replaces it by the definition of a stored setup, and
 * GetShown turns it into settings for display. Values are kept as texts; Evaluate makes numbers of
 * them with the units and the fragment of the component. The kind has to be set before the usual
 * values, because it decides which values there are.
 */
#include "QvSrv/Analysis/AnalysisData.h"

#include "QvSrv/Dimension/UnitUtil.h"
#include "QvSrv/Selection/ModelPath.h"
#include "VOData/DataUtil.h"
#include "Vy-Qoj/Geometry.h"
#include "WyKernel/UnitManager.h"
#include "WyKernel/UnitUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/Part.h"
#include "ky/Sketch3d/Line3.h"
#include "ky/WorkFeature/Plane.h"

#include <algorithm>
#include <cmath>

QVxATData::QVxATData(ZOxSceneDoc* document, VOxAnalysisStyle::EKind kind)
    : m_document(document), m_component(document ? KYxComponent::Of(document->GetTQuDb()) : nullptr)
{
    m_definition.style.kind = kind;
    SetUsualValues();
}

void QVxATData::SetUsualValues()
{
    for (const VOxAnalysisSetup::Value& value : VOxAnalysisSetup::GetValuesOf(m_definition.style.kind))
        SetUsualText(value);
}

void QVxATData::SetUsualText(const VOxAnalysisSetup::Value& value)
{
    // Decided by the unit of this one value, so two values of the same analysis may be treated
    // differently.
    SetText(value.name, QVxUnitUtil::IsImperialUnit(GetUnitOf(value.name)) ? value.usualInInches : value.usual);
}

bool QVxATData::InitFromDocument(ZOxSceneDoc* document)
{
    // Only the kind outlives the reset; picked geometry, features and changed values are dropped.
    const VOxAnalysisStyle::EKind kind = m_definition.style.kind;
    m_definition = {};
    m_definition.style.kind = kind;
    SetUsualValues();
    const auto part = document ? TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb())) : nullptr;
    // True for a part with at least one body, since without one there is nothing to analyse.
    return part && !part->GetSolidModelerBodies().empty();
}

void QVxATData::AddFace(const KYxWorkReference& face)
{
    // A face that is picked again is kept once.
    if (!std::ranges::count(m_definition.geometry, face))
        m_definition.geometry.push_back(face);
}

void QVxATData::AddFeature(const TQuRef<KYxFeature>& feature)
{
    if (feature && !std::ranges::count(m_definition.features, feature))
        m_definition.features.push_back(feature);
}

TQuRef<QIxPartNode> QVxATData::GetPartNode() const
{
    return m_component ? VOxDataUtil::GetSceneTagMap().GetScene<QIxPartNode>(m_component) : nullptr;
}

VOxScenePath QVxATData::GetScenePath() const
{
    return m_document ? QVxGetPathToModel(*m_document) : VOxScenePath();
}

TQuRef<KYxFragment> QVxATData::GetFragment() const
{
    return m_component ? m_component->GetFragment() : nullptr;
}

TQuRef<KYxUnitManager> QVxATData::GetUnitManager() const
{
    return m_component ? m_component->GetUnitManager() : nullptr;
}

bool QVxATData::IsTSpline() const
{
    return m_document && m_document->FindActiveContext(ZOxSceneDoc::ECommandContext::TSpline);
}

void QVxATData::Read(const VOxAnalysisSetup& setup)
{
    m_definition = setup.GetDefinition();
    m_name = m_storedName = setup.GetName();
    // A definition that names no features, even an empty one, is taken as one for picked faces.
    m_picksFaces = m_definition.features.empty();
}

QVxShownAnalysis::Settings QVxATData::GetShown() const
{
    QVxShownAnalysis::Settings settings{
        .style = Style(), .isWholeBody = IsWholeBody(), .faces = GetFaces(), .pull = m_definition.pullVector};
    // References to features that are gone are passed over.
    for (const TQuRef<KYxFeature>& feature : GetFeatures())
        if (feature)
            settings.features.push_back(feature->GetNodeId());
    // The two limits come from different values depending on the kind; for kinds other than these
    // two they keep their defaults.
    if (Style().kind == VOxAnalysisStyle::Draft) {
        settings.start = Evaluate(VOxAnalysisSetup::kStart);
        settings.end = Evaluate(VOxAnalysisSetup::kEnd);
        // Turned round in the settings only: a pull of (0, 0, 1) is shown as (0, 0, -1), while the
        // definition keeps its vector and the flag, so a second call gives the same result.
        if (Style().draft.isFlipped)
            settings.pull = -settings.pull;
    } else if (Style().kind == VOxAnalysisStyle::Gaussian) {
        settings.start = Evaluate(VOxAnalysisSetup::kMinimum);
        settings.end = Evaluate(VOxAnalysisSetup::kMaximum);
    }
    return settings;
}

KYxUnitComplex QVxATData::GetUnitOf(const wchar_t* name) const
{
    const std::vector<VOxAnalysisSetup::Value>& values = VOxAnalysisSetup::GetValuesOf(m_definition.style.kind);
    // Compared as string views, hence by their text; plain pointers would be compared by address.
    const auto found = std::ranges::find(values, std::wstring_view(name), [](const VOxAnalysisSetup::Value& each) {
        return std::wstring_view(each.name);
    });
    const TQuRef<KYxUnitManager> units = GetUnitManager();
    // A name that this kind doesn't have gets a default unit, and without a unit manager the
    // default system applies.
    return found == values.end() ? KYxUnitComplex()
                                 : VOxAnalysisSetup::GetUnit(*found, units ? units->System() : KYxUnitSystem());
}

double QVxATData::Evaluate(const wchar_t* name) const
{
    const KYxUnitComplex unit = GetUnitOf(name);
    double value = 0;
    // A text that can't be worked out counts as 0, whatever was written to the variable before the
    // failure.
    return KYxUnitUtil::EqnIsDouble(GetText(name), value, GetUnitManager(), GetFragment(), &unit) ? value : 0;
}

void QVxATCrossSectionData::SetSliceOffsetDist(double value)
{
    // Values are kept as texts, so the number is first written out in the expected unit and then
    // passed to the overload for text.
    SetSliceOffsetDist(
        QVxUnitUtil::WriteExactly(KYxUnitContext(GetUnitManager()), value, GetExpectedUnit(), vyx::get_resabs()));
}

uint32_t QVxATCrossSectionData::GetSectionNumValue() const
{
    // Rounded first, then limited: 2.6 gives 3, 0.3 becomes 0 and is raised to 1, and 250 is cut
    // to 100. The limits also keep negative numbers from the unsigned cast, and a text that can't
    // be evaluated gives one section.
    return static_cast<uint32_t>(std::clamp(std::round(Evaluate(VOxAnalysisSetup::kCount)), 1.0, 100.0));
}

KYxSectionSeries QVxATCrossSectionData::GetSections() const
{
    return {.style = Style().section,
            .offset = GetSliceOffsetDistVal(),
            .distance = GetSectionsSpaceDistVal(),
            .count = GetSectionNumValue()};
}

void QVxATCrossSectionData::ResetUnusedFaults()
{
    const auto isUsed = [this](std::wstring_view name) {
        // A simple analysis uses the offset and nothing else; any other uses all but the offset,
        // and in select mode does without distance and count too.
        if (IsSimpleAnalysis() || name == VOxAnalysisSetup::kOffset)
            return IsSimpleAnalysis() && name == VOxAnalysisSetup::kOffset;
        return !IsSelectMode() || (name != VOxAnalysisSetup::kDistance && name != VOxAnalysisSetup::kCount);
    };
    for (const VOxAnalysisSetup::Value& each : VOxAnalysisSetup::GetValuesOf(VOxAnalysisStyle::CrossSection)) {
        const KYxUnitComplex unit = GetUnitOf(each.name);
        double value = 0;
        // Only an unused value whose text can't be evaluated is set back. A fault in a used value
        // stays as it was entered, and a valid text is kept even while it is unused.
        if (!isUsed(each.name) &&
            !KYxUnitUtil::EqnIsDouble(GetText(each.name), value, GetUnitManager(), GetFragment(), &unit))
            SetUsualText(each);
    }
}
