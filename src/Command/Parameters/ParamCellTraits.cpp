#include "Command/Parameters/ParamCellTraits.h"

#include "ky/ParamUtil.h"
#include "ky/ParameterAttributes.h"

namespace {

bool IsReferenceParameter(const KYxScalar& parameter)
{
    const auto table = TQu::FindAttribute<KYxTableDrivenAttribute>(parameter);
    return KYxParamUtil::IsDriven(parameter) || (table && !table->IsEditable());
}

} // namespace

ParamCellTraits::ParamCellTraits(const KYxScalar& parameter)
    : type(parameter.GetScalarType()), isTableDriven(TQu::FindAttribute<KYxTableDrivenAttribute>(parameter)),
      isReference(IsReferenceParameter(parameter)), isDeletable(!TQu::FindAttribute<KYxNoDeleteAttribute>(parameter)),
      isUser(parameter.IsUserParameter()), isLinked(parameter.IsLinkedParameter()),
      isLocked(parameter.GetModelState() & KYxScalar::Locked)
{
}

bool ParamCellTraits::IsReadOnly(int column) const
{
    const bool isFixed = isLinked || isLocked || !isDeletable, isNumber = type == KYxScalar::RealScalar;
    switch (column) {
    case PARAM_NAME:
        return isFixed || isTableDriven;
    case PARAM_UNIT:
        return isFixed || isTableDriven || isReference || !isUser || !isNumber;
    case PARAM_EQUATION:
        return isFixed || isReference;
    case PARAM_TOLERANCE:
        return isFixed || isUser || !isNumber;
    case PARAM_KEY:
    case PARAM_EXPORT:
        return !isDeletable;
    case PARAM_COMMENT:
        return isFixed;
    default:
        return true;
    }
}
