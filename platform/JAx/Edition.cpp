#include "JAx/Edition.h"

namespace JAxUtil {

static bool s_hasAssemblies = true;
static bool s_usesLibXL = true;

bool AssemblyFunctionalityIsAvailable()
{
    return s_hasAssemblies;
}

void SetAssemblyFunctionalityIsAvailable(bool isAvailable)
{
    s_hasAssemblies = isAvailable;
}

bool UseLibXL()
{
    return s_usesLibXL;
}

void SetUseLibXL(bool isUsed)
{
    s_usesLibXL = isUsed;
}

} // namespace JAxUtil
