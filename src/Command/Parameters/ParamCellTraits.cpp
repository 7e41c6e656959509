#include "Command/Parameters/ParamCellTraits.h"

#include "ky/ParamUtil.h"

ParamCellTraits::ParamCellTraits(const KYxScalar& parameter)
    : isReference(KYxParamUtil::IsDriven(parameter)), isUser(parameter.IsUserParameter()),
      isLinked(parameter.IsLinkedParameter()), isNumeric(dynamic_cast<const KYxReal*>(&parameter) != nullptr)
{
}

bool ParamCellTraits::IsReadOnly(int column) const
{
    switch (column) {
    case PARAM_NAME:
    case PARAM_COMMENT:
        return isLinked;
    case PARAM_UNIT:
        return !isUser || !isNumeric || isReference || isLinked;
    case PARAM_EQUATION:
        return isReference || isLinked;
    case PARAM_TOLERANCE:
        return isUser || !isNumeric || isLinked;
    case PARAM_KEY:
    case PARAM_EXPORT:
        return false;
    default:
        return true;
    }
}
