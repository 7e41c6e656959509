// The text command that lists the dimensions of the active document, or gives one of them another equation.
#include "Command/Parameters/EqnElementCtx.h"
#include "Command/Parameters/ParamCellTraits.h"
#include "JAxShared/TextCommand.h"
#include "QvSrv/Dimension/EditFeatureDimensionReq.h"
#include "QvSrv/Parameters/ParameterRequests.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Parameters/ParamUtil.h"

#include <algorithm>

namespace QVxTextCommand {
namespace {

// Also the answer to a call with the wrong number of parameters.
constexpr wchar_t kHelp[] = L"Change a parameter on the active document\r\nQVxEditParameter <label> <new equation>";

// Has no fields: every call looks up the document and its dimensions afresh. The single static
// instance below hands its name and help to the base class when it is constructed.
class EditParameter : public JAxTextCommand
{
public:
    EditParameter() : JAxTextCommand(L"QVxEditParameter", kHelp) {}

    std::wstring Execute(const JAxTextCommandParameters& parameters) override
    {
        ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
        if (!document)
            return L"There is no active document";
        // The flag wins over parameters: with it their number isn't looked at. Without it there
        // must be exactly two, so "QVxEditParameter Width" gets the help text.
        const bool isList = parameters.HasFlag(L"list");
        if (!isList && parameters.Parameters() != 2)
            return kHelp;
        const TQuRef<KYxComponent> component = KYxComponent::Of(document->GetTQuDb());
        // Without a component the list is empty. Listing then gives an empty text, and Change
        // stops at its search, so it never builds a request with a null component.
        const auto dimensions =
            component ? KYxParamUtil::GetModelParameters(component->GetFragment()) : std::vector<TQuRef<KYxScalar>>();
        return isList ? List(dimensions)
                      : Change(*document, component, dimensions, parameters.Parameter(0), parameters.Parameter(1));
    }

private:
    static std::wstring List(const std::vector<TQuRef<KYxScalar>>& dimensions)
    {
        std::wstring list;
        for (const TQuRef<KYxScalar>& each : dimensions) {
            const EqnElementCtx shown = BuildEqnElementCtx(each);
            // Only a number gets its equation in brackets, as in "Width (Height / 2)". A text or
            // true/false value is listed by its name alone.
            list += shown.name + (shown.real ? L" (" + shown.equation + L")" : std::wstring()) + L"\r\n";
        }
        return list;
    }

    // Returns an empty text on success and the reason otherwise. The document is touched only
    // after all checks have passed.
    static std::wstring Change(ZOxSceneDoc& document, const TQuRef<KYxComponent>& component,
                               const std::vector<TQuRef<KYxScalar>>& dimensions, const std::wstring& label,
                               const std::wstring& equation)
    {
        // The name has to match exactly, upper and lower case included; the first match is taken.
        const auto found = std::ranges::find(dimensions, label, [](const auto& each) { return each->GetName(); });
        if (found == dimensions.end())
            return L"The parameter doesn't exist";
        const auto parameter = TQuRefCast<KYxReal>(*found);
        if (!parameter)
            return L"Couldn't change the value";
        // Texts are compared, not values: "5 mm" against "5mm" goes on as a change. This comes
        // before the checks for permission, so repeating the present equation succeeds even where
        // a change would be refused.
        if (BuildEqnElementCtx(parameter).equation == equation)
            return {};
        if (const JAxResult refusal = KYxParamUtil::CheckChange(*parameter); refusal.IsError())
            return refusal.GetString();
        if (ParamCellTraits(*parameter).IsReadOnly(PARAM_EQUATION)) // it is measured, say
            return L"Couldn't change the value";
        if (!IsValidEquationFor(parameter, equation))
            return L"The equation is invalid";
        // The new equation and the update of the component go to the document as one composite
        // request, with the edit added before the update that depends on it.
        const auto request = MakeCounted<QVxEditDimensionCompositeReq>();
        request->AddRequest(MakeCounted<QVxEditParamEqnReq>(parameter, ParamData(label, {}, equation)));
        request->AddRequest(MakeCounted<QVxPartialUpdateRequest>(component));
        const JAxResult result = document.ProcessChangeRequest(*request);
        return result.IsOk() ? std::wstring() : result.GetString();
    }
} s_editParameter;

} // namespace
} // namespace QVxTextCommand
