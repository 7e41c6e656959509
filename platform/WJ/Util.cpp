/*
 * Makes the developers' toolbar depend on one environment variable being defined.
 */
#include "WJ/Util.h"

#include "JAx/Util.h"

bool WJxUtil::AllowTestToolbar()
{
    return JAxUtil::IsEnvVarDefined("ZedadaroTestToolbar");
}
