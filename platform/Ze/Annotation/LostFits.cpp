// The standard has fits up to a size of 500 mm, and not each class for every smaller one. Who changes a size so that
// its fit ends hears of it: from then on it has no deviations.
#include "WyKernel/UnitUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/StepFollower.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"
#include "Ze/Annotation/3DAnnotation.h"
#include "Ze/Annotation/FormattedDimBoxState.h"
#include "Ze/Annotation/Resources.h"
#include "Ze/ToleranceText.h"
#include "ky/Component/Component.h"

namespace {
// False for a fit without deviations too. This is the state that the follower looks for after the
// step.
bool HasFit(const KYxReal& parameter)
{
    return parameter.GetTolerance().IsFit() && parameter.GetDeviations();
}

// Writes the size with the length unit of the component before it posts the message.
void Tell(const KYxComponent& component, const std::wstring& name, const std::wstring& fit, double size)
{
    const KYxUnitContext units(component.GetUnitManager());
    const std::wstring text =
        KYxUnitUtil::ConvertAndDisplayDouble(units, nullptr, KYxUnitComplex(units.System().Length()), size);
    JAxResult(MSG_ZE_FIT_IS_LOST, {fit, text, name}).PostResult();
}

// Collects the parameters and annotations whose fits have deviations now, and returns a function
// that looks at the same ones again later. Null when there is nothing to watch, no component, or a
// transcript is replayed.
ZOxStepFollower::Follow FindFits(const ZOxSceneDoc& document)
{
    const TQuRef<KYxComponent> component = KYxComponent::Of(document.GetTQuDb());
    if (!component || KAxUtil::GetTranscriptMgr()->IsReplaying())
        return nullptr;
    std::vector<TQuRef<KYxReal>> parameters;
    for (const auto& [id, variable] : component->GetFragment()->GetVariables())
        if (const auto parameter = TQuRefCast<KYxReal>(variable); parameter && HasFit(*parameter))
            parameters.push_back(parameter);
    std::vector<TQuRef<ZEx3DAnnotation>> annotations;
    for (const TQuRef<ZEx3DAnnotation>& each : component->GetFollowers<ZEx3DAnnotation>())
        if (const auto box = each->GetState<ZExFormattedDimBoxState>(); box && box->HasFit())
            annotations.push_back(each);
    if (parameters.empty() && annotations.empty())
        return nullptr;
    // Copies what it captures, since the lists of this call are gone when it runs.
    return [=](const ZOxSceneDoc&, const TQuTxn&) {
        // Tells of those that still have a fit but no deviations any more. One that has changed to
        // another kind of tolerance has lost nothing and is passed over, as is a reference that
        // has become null.
        for (const TQuRef<KYxReal>& each : parameters)
            if (each && each->GetTolerance().IsFit() && !HasFit(*each))
                Tell(*component, each->GetName(), ZExTolerance::Of(*each).fit, each->GetNominalValue());
        for (const TQuRef<ZEx3DAnnotation>& each : annotations)
            if (const auto box = each ? each->GetState<ZExFormattedDimBoxState>() : nullptr;
                box && box->IsFit() && !box->HasFit())
                Tell(*component, each->GetName(), box->Get1stTolSymbol() + box->Get2ndTolSymbol(), box->GetValue());
        return JAxResult();
    };
}

const ZOxStepFollower s_fitFollower(ZOxStepFollower::ComputesModel, ZOxStepFollower::WithoutPreviews,
                                    ZOxStepFollower::Begin(&FindFits));
} // namespace
