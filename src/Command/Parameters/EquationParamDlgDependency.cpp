// Who uses a parameter, as its row tells.
#include "Command/Parameters/EquationParamDlg.h"
#include "Command/Parameters/ParamConsumers.h"
#include "QvVoObjects/ObjectKind.h"

void EquationParamDlg::GetDependencyText(const TQuRef<KYxScalar>& parameter, CString& text,
                                         const ParamConsumerOverrides& overrides)
{
    if (!parameter)
        return;
    if (const auto given = overrides.find(parameter->GetNodeId());
        given != overrides.end() && !parameter->IsUserParameter() && !parameter->IsDocumentParameter()) {
        text = given->second;
        return;
    }
    text.clear();
    for (const TQuRef<KYxNode>& consumer : FindParameterConsumers(*parameter)) {
        const auto getLabel = QVxObjectKinds::Get(*consumer, &QVxObjectKind::getLabel);
        text += (text.empty() ? L"" : L", ") + (getLabel ? getLabel(*consumer) : consumer->GetName());
    }
}
