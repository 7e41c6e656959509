// Who uses a parameter, as its row tells.
#include "Command/Parameters/EquationParamDlg.h"
#include "WyKernel/Fragment.h"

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
    std::vector<TQuRef<KYxNode>> consumers;
    const auto add = [&](const TQuRef<KYxNode>& consumer) {
        if (consumer && std::ranges::find(consumers, consumer) == consumers.end())
            consumers.push_back(consumer);
    };
    for (const TQuRef<KYxNode>& dependent : KYxFragment::GetImmediateDependents(*parameter)) {
        const auto equation = TQuRefCast<KYxEquation>(dependent);
        const TQuRef<KYxScalar> defined = equation ? equation->GetParameter() : nullptr;
        if (!equation)
            add(dependent);
        else if (defined && !defined->IsInternalParameter())
            add(defined);
    }
    text.clear();
    for (const TQuRef<KYxNode>& consumer : consumers)
        text += (text.empty() ? L"" : L", ") + consumer->GetName();
}
