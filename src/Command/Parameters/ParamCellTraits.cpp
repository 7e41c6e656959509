/*
 * Reads from a parameter what decides which cells of its row can be edited, and answers that for
 * each column. The facts are taken once, in the constructor, so a later change of the parameter
 * needs a new object.
 */
#include "Command/Parameters/ParamCellTraits.h"

#include "QvSrv/SheetMetal/Util.h"
#include "ky/Parameters/ParamUtil.h"

// isLocked uses isReference, which must therefore be declared before it: members are initialised
// in the order of their declaration.
ParamCellTraits::ParamCellTraits(const KYxScalar& parameter)
    : type(parameter.GetScalarType()), isTableDriven(TQu::FindAttribute<KYxTableDrivenAttribute>(parameter)),
      isReference(KYxParamUtil::IsDriven(parameter) || KYxParamUtil::CheckChange(parameter).IsError()),
      isDeletable(!TQu::FindAttribute<KYxNoDeleteAttribute>(parameter)), isUser(parameter.IsUserParameter()),
      isLinked(parameter.IsLinkedParameter()), isOfBoundingVolume(KYxDerivedUtil::IsBoundingVolumeParameter(parameter)),
      finish(JUxFinishUtil::GetParameterType(parameter)), isOfStyle(ZUxUtil::GetPrivateParameterStyle(parameter)),
      isLocked((parameter.GetModelState() & KYxScalar::Locked) || (isReference && parameter.IsDocumentParameter()))
{
}

bool ParamCellTraits::IsReadOnly(int column) const
{
    using Finish = JUxFinishParameterAttribute;
    const bool isFixed = isLinked || isLocked || !isDeletable, isNumber = type == KYxScalar::RealScalar;
    switch (column) {
    case PARAM_NAME:
        return isFixed || isOfStyle || isTableDriven || isOfBoundingVolume || finish;
    case PARAM_UNIT:
        // Only a user's own real number can get another unit.
        return isFixed || isTableDriven || isReference || isOfBoundingVolume || finish || !isUser || !isNumber;
    case PARAM_EQUATION:
        return isFixed || isOfStyle || isReference || isOfBoundingVolume || finish == Finish::Appearance;
    case PARAM_TOLERANCE:
        return isFixed || isOfStyle || isUser || !isNumber || isOfBoundingVolume ||
               (finish && finish != Finish::Thickness);
    case PARAM_KEY:
        // Unlike the cells above, this one and the export ignore isFixed, so a linked or locked
        // parameter that is deletable isn't ruled out.
        return !isDeletable || isOfStyle || finish;
    case PARAM_EXPORT:
        return !isDeletable || isOfStyle;
    case PARAM_COMMENT:
        return isFixed || isOfStyle;
    default:
        return true;
    }
}
