/*
 * Answers what the modeling settings of a document come to: snap steps given as expressions, pixel
 * widths of sketch lines, and whether a part keeps its full history. The settings are a helper of
 * the main segment and may be absent, in which case GetUCSSettings and KeepsFullHistory answer
 * with defaults. A changed member leads to events for the sketches only if the line weights differ
 * from those told last.
 */
#include "ky/Component/ModelingSettings.h"
#include "WyKernel/UnitUtil.h"
#include "ky/Component/Component.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch3d/Sketch3d.h"
#include "tqu/ValueImpl.h"

TQU_HELPER_META_IMPL(KYxModelingSettings, TQuIDed)

TQU_META_IMPL(KYxLegacyTappedHoleAttribute, KYxAttribute)

std::optional<float> KYxLineWeightDisplay::GetWidth(double weight) const
{
    constexpr double kPixels = 96 / 2.54; // of a centimetre
    constexpr double kTolerance = 1e-9;
    if (!isShown)
        return std::nullopt;
    if (isAsDrawn || ranges.empty())
        return float(weight * kPixels);
    size_t range = 0;
    // Widths stand at even indexes, their bounds after them. With the default ranges 0.05 passes
    // 0.04 but not 0.08 and gets 2 pixels; 0.2 passes every bound and stops at the last width, 4.
    // The tolerance keeps a weight that equals a bound in the lower range.
    while (range + 2 < ranges.size() && weight > ranges[range + 1] + kTolerance)
        range += 2;
    return float(ranges[range]);
}

KYxModelingSettings::KYxModelingSettings() = default;
KYxLegacyTappedHoleAttribute::KYxLegacyTappedHoleAttribute() = default;

TQuRef<KYxModelingSettings> KYxModelingSettings::Of(const TQuDatabase& database)
{
    return database.MainSegment().FindHelper<KYxModelingSettings>();
}

double KYxModelingSettings::Evaluate(const std::wstring& expression, bool isAngle) const
{
    const TQuRef<KYxComponent> component = KYxComponent::Of(*GetSegment()->GetDatabase());
    const TQuRef<KYxUnitManager> units = component ? component->GetUnitManager() : nullptr;
    if (!units || expression.empty())
        return 0;
    const KYxUnitPtr unit = isAngle ? units->System().InstanceAngle() : units->System().InstanceLength();
    double value = 0;
    return KYxUnitUtil::EqnIsDouble(expression, value, units, component->GetFragment(), unit.get()) ? value : 0;
}

// With the usual grid thick lines are 20 mm or an inch apart.
std::wstring KYxModelingSettings::GetUsualSnap(const TQuDatabase& database)
{
    const TQuRef<KYxUnitManager> units = KYxUnitManager::Of(database);
    return units && units->System().Length().IsImperialLength() ? L"0.1 in" : L"2 mm";
}

UCSSettings KYxModelingSettings::GetUCSSettings(const TQuDatabase& database)
{
    const TQuRef<KYxModelingSettings> settings = Of(database);
    return settings ? settings->GetOptions().newSystems : UCSSettings();
}

void KYxModelingSettings::OnMemberChanged()
{
    const TQuRef<KYxComponent> component = KYxComponent::Of(*GetSegment()->GetDatabase());
    if (!component || m_lineWeights.Get() == m_toldLineWeights)
        return;
    // Noted before the events go out, so that a change made by a listener doesn't tell the same
    // weights again.
    m_toldLineWeights = m_lineWeights;
    for (const TQuRef<KYxFeature>& feature : component->GetAllFeatures())
        if (TQuRefCast<KYxPlanarSketch>(feature) || TQuRefCast<KYxSketch3d>(feature)) {
            KYxNodeEvent event(component, KYxNodeEvent::Changed, *feature);
            TQuNotifier::NotifyOf(event, kAfterChange);
        }
}

bool KYxPartInterface::KeepsFullHistory() const
{
    const TQuRef<KYxModelingSettings> settings = KYxModelingSettings::Of(m_database);
    return !settings || !settings->GetOptions().isHistoryCompact;
}
