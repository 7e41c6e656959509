/*
 * Edits dimensions and has their part computed afterwards. For a sketch dimension the update is
 * made inside _Execute, once the base class has changed equation, tolerance and format without an
 * error. The values of holes and loft sections are queued as four separate edits, with an update
 * request behind them.
 */
#include "QvSrv/Dimension/EditDimensionReqs.h"

#include "QvSrv/Dimension/Resources.h"
#include "ZOSrv/RequestArguments.h"

IMPLEMENT_CHANGE_REQUEST(QVxEditDimensionReq, QVxEditFeatureDimensionReq, L"EditDimension")

namespace {

void AddAll(QVxEditDimensionCompositeReq& request, const std::array<QVxEditedValue, 4>& values)
{
    // These requests ask for no update themselves, so the one behind the loop computes the part
    // once, with the new values in place.
    for (const QVxEditedValue& each : values)
        request.AddRequest(MakeCounted<QVxEditFeatureDimensionReq>(each.parameter, each.equation, each.tolerance));
    request.AddRequest(MakeCounted<QVxPartialUpdateRequest>());
}

} // namespace

QVxEditDimensionReq::QVxEditDimensionReq(Place place, const TQuRef<KYxReal>& real, const std::wstring& equation,
                                         SmartPtr<RVECModifyToleranceReq> tolerance)
    : QVxEditFeatureDimensionReq(real, equation, std::move(tolerance)), m_place(std::move(place))
{
}

JAxResult QVxEditDimensionReq::_Execute(ZOxSceneDoc* document)
{
    // Tested before the base class runs, so that a missing sketch or dimension leaves the
    // parameter unchanged.
    if (!m_place.sketch || !m_place.dimension)
        return JAxResult(MSG_QV_NO_DIMENSION);
    const JAxResult result = QVxEditFeatureDimensionReq::_Execute(document);
    return result.IsOk() ? KYxComponent::Of(*m_place.sketch)->Update() : result;
}

JAxResult QVxEditDimensionReq::Script(ZOxSceneDoc* document)
{
    if (!HasTolerance())
        return QVxEditFeatureDimensionReq::Script(document);
    // The tolerance has a line of its own, behind that of the request, which computes the part.
    return KAxUtil::GetTranscriptMgr()->WriteGroup(document, GetRequestIdentityString(), [&] {
        // With a tolerance this writes a group of its own, and the update goes behind that.
        const JAxResult written = QVxEditFeatureDimensionReq::Script(document);
        return written.IsOk() ? QVxPartialUpdateRequest().Script(document) : written;
    });
}

void QVxEditDimensionReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Sketch", m_place.sketch);
    arguments(L"Dimension", m_place.dimension);
    arguments.Optional(L"FirstEdit", m_place.isFirstEdit);
    QVxEditFeatureDimensionReq::ExchangeArguments(arguments);
}

QVxEditHoleFeatureDimensionReq::QVxEditHoleFeatureDimensionReq(const std::array<QVxEditedValue, 4>& values)
{
    AddAll(*this, values);
}

QVxEditLoftFeatureDimensionReq::QVxEditLoftFeatureDimensionReq(const std::array<QVxEditedValue, 4>& values)
{
    AddAll(*this, values);
}
