#include "Ze/UnitUtil.h"

#include "JAx/Message.h"
#include "Ze/Resources.h"

std::wstring ZExUnitUtil::GetUnitString(ELengthUnit unit)
{
    return JAxUtil::LoadJAxMessage(IDS_ZE_CENTIMETER + uint32_t(unit));
}
