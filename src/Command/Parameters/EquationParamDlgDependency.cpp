// Who uses a parameter, as its row tells.
#include "Command/Parameters/EquationParamDlg.h"
#include "Command/Parameters/ParamConsumers.h"
#include "QvVoObjects/ObjectKind.h"

void EquationParamDlg::GetDependencyText(const TQuRef<KYxScalar>& parameter, CString& text,
                                         const ParamConsumerOverrides& overrides)
{
    if (!parameter)
        return;
    // A given text replaces the search for consumers, except for user and document parameters,
    // which are searched even if there is one.
    if (const auto given = overrides.find(parameter->GetNodeId());
        given != overrides.end() && !parameter->IsUserParameter() && !parameter->IsDocumentParameter()) {
        text = given->second;
        return;
    }
    text.clear();
    // Consumers A with style X and B without a style give "A(X), B". An object whose kind has no
    // label function goes by its name.
    for (const auto& [object, style] : FindParameterConsumers(*parameter)) {
        const auto getLabel = QVxObjectKinds::Get(*object, &QVxObjectKind::getLabel);
        text += (text.empty() ? L"" : L", ") + (getLabel ? getLabel(*object) : object->GetName());
        if (!style.empty())
            text += L"(" + style + L")";
    }
}
