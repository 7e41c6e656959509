/*
 * Takes a document's standard tolerances and dimension text settings into an editable copy and
 * writes them back as one change request. The page data unpacks each tolerance into a heap object
 * of its own, which the page edits through pointers. The request packs them into plain values
 * again when it is constructed, so later edits of the page don't reach it. Executing it writes the
 * tolerances always, but the precisions and the display only when the page had the texts.
 */
#include "QvSrv/Dimension/TolerancePageReq.h"

#include "QvSrv/Dimension/Resources.h"
#include "WyKernel/UnitManager.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"

IMPLEMENT_CHANGE_REQUEST(QVxTolerancePageReq, ZOxChangeRequest, L"DimensionSettings")

namespace {
constexpr int32_t kMaxPrecision = QVxTolerancePageData::kMaxPrecision;

QVxTolerancePageData::Tolerances Unpack(const std::vector<KYxStandardTolerance>& values)
{
    QVxTolerancePageData::Tolerances tolerances;
    for (const KYxStandardTolerance& value : values)
        tolerances.push_back(std::make_unique<QVxStandardTolerance>(value));
    return tolerances;
}

std::vector<KYxStandardTolerance> Pack(const QVxTolerancePageData::Tolerances& tolerances)
{
    std::vector<KYxStandardTolerance> values;
    for (const auto& tolerance : tolerances)
        values.push_back(tolerance->GetValue());
    return values;
}
} // namespace

QVxTolerancePageData::QVxTolerancePageData(const ZOxSceneDoc* document)
{
    // Without a unit manager both precisions stay 0. The two sources are read independently, so
    // missing dimension settings don't lose the precisions. hasTexts is not set here: it stays
    // false until the page sets it, and the request then leaves the texts alone.
    if (const TQuRef<KYxUnitManager> units = KYxUnitManager::Of(document->GetTQuDb())) {
        linearPrecision = units->DisplaySettings().linearPrecision;
        angularPrecision = units->DisplaySettings().angularPrecision;
    }
    const TQuRef<KYxDimensionSettings> settings = KYxDimensionSettings::Of(document->GetTQuDb());
    if (!settings)
        return;
    display = settings->GetDisplay();
    const KYxStandardTolerances& tolerances = settings->GetStandardTolerances();
    m_areUsed = tolerances.areUsed;
    m_areExported = tolerances.areExported;
    m_linear = Unpack(tolerances.linear);
    m_angular = Unpack(tolerances.angular);
}

bool QVxTolerancePageData::Exists(const Tolerances& tolerances, uint16_t precision)
{
    return std::ranges::any_of(tolerances, [&](const auto& each) { return each->GetPrecision() == precision; });
}

QVxStandardTolerance* QVxTolerancePageData::New(Tolerances& tolerances, int precision, const wchar_t* tolerance)
{
    // Looks for the smallest free precision: with 0, 1 and 3 taken it stops at 2. With 0 to 8 all
    // taken it stops at 9, which the next check turns into null.
    if (precision < 0)
        for (precision = 0; Exists(tolerances, uint16_t(precision));)
            ++precision;
    // The range is tested before the cast, as 65536 would otherwise wrap to 0 and be compared with
    // the wrong tolerance.
    if (precision > kMaxPrecision || Exists(tolerances, uint16_t(precision)))
        return nullptr;
    const KYxStandardTolerance value{uint16_t(precision), tolerance};
    // The pointer is to the object and not to its place in the vector, so it outlasts later growth
    // of the list. It ends when the tolerance is removed or the page data goes.
    return tolerances.emplace_back(std::make_unique<QVxStandardTolerance>(value)).get();
}

bool QVxTolerancePageData::RemoveTolerance(const QVxStandardTolerance* tolerance)
{
    const auto isMeant = [&](const auto& each) { return each.get() == tolerance; };
    // Compares addresses and not precisions, because a linear and an angular tolerance may have
    // the same one. The sum makes sure that both lists are searched. After true the caller's
    // pointer is dangling.
    return std::erase_if(m_linear, isMeant) + std::erase_if(m_angular, isMeant) > 0;
}

QVxTolerancePageReq::QVxTolerancePageReq() : ZOxChangeRequest(MSG_QV_DIMENSION_SETTINGS, TQU_CHANGES_MODEL) {}

QVxTolerancePageReq::QVxTolerancePageReq(const QVxTolerancePageData& data)
    : ZOxChangeRequest(MSG_QV_DIMENSION_SETTINGS, TQU_CHANGES_MODEL),
      m_tolerances{data.AreStandardTolerancesUsed(), data.AreStandardTolerancesExported(),
                   Pack(data.GetLinearTolerances()), Pack(data.GetAngularTolerances())},
      m_hasTexts(data.hasTexts), m_linearPrecision(data.linearPrecision), m_angularPrecision(data.angularPrecision),
      m_display(data.display)
{
}

JAxResult QVxTolerancePageReq::_Execute(ZOxSceneDoc* document)
{
    const TQuRef<KYxDimensionSettings> settings = KYxDimensionSettings::Of(document->GetTQuDb());
    const TQuRef<KYxUnitManager> units = KYxUnitManager::Of(document->GetTQuDb());
    // Both are required even if only tolerances are to be written, and both are tested before the
    // first write, so this failure changes nothing.
    if (!settings || !units)
        return JAxResult(MSG_QV_NO_DIMENSION_SETTINGS);
    settings->SetStandardTolerances(m_tolerances);
    if (!m_hasTexts)
        return {};
    // Works on a copy, so that the manager is set only when a precision really differs. The clamp
    // comes before the narrowing cast: −1 becomes 0 and 12 becomes 8.
    KYxUnitDisplaySettings display = units->DisplaySettings();
    display.linearPrecision = uint16_t(std::clamp(m_linearPrecision, 0, kMaxPrecision));
    display.angularPrecision = uint16_t(std::clamp(m_angularPrecision, 0, kMaxPrecision));
    settings->SetDisplay(m_display);
    if (display != units->DisplaySettings())
        units->SetDisplaySettings(display);
    return {};
}

void QVxTolerancePageReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments.Optional(L"UseTolerances", m_tolerances.areUsed);
    arguments.Optional(L"ExportTolerances", m_tolerances.areExported);
    const auto exchange = [&](const std::wstring& kind, std::vector<KYxStandardTolerance>& tolerances) {
        arguments.List(kind + L"Digits", tolerances, [&](KYxStandardTolerance& tolerance, const std::wstring& number) {
            // Goes through 32 bits so that a number out of range is clamped and doesn't wrap:
            // 65537 becomes 8, where a direct cast would make it 1.
            int32_t precision = tolerance.precision;
            arguments(kind + L"Digits" + number, precision);
            tolerance.precision = uint16_t(std::clamp(precision, 0, kMaxPrecision));
            arguments(kind + L"Tolerance" + number, tolerance.tolerance);
        });
    };
    exchange(L"Linear", m_tolerances.linear);
    exchange(L"Angular", m_tolerances.angular);
    // Has to be exchanged before the three arguments below, since it decides whether they are
    // there at all.
    arguments(L"Texts", m_hasTexts);
    if (!m_hasTexts)
        return;
    arguments(L"LinearPrecision", m_linearPrecision);
    arguments(L"AngularPrecision", m_angularPrecision);
    arguments(L"Display", m_display);
}

QVxCompositeDimensionDisplayRequest::QVxCompositeDimensionDisplayRequest()
    : ZOxGenericCompositeRequest(MSG_QV_DIMENSION_SETTINGS, TQU_CHANGES_MODEL)
{
}
