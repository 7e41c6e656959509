#include "JAx/Edition.h"

namespace JAxUtil {

static bool s_hasAssemblies = true;

bool AssemblyFunctionalityIsAvailable()
{
    return s_hasAssemblies;
}

void SetAssemblyFunctionalityIsAvailable(bool isAvailable)
{
    s_hasAssemblies = isAvailable;
}

} // namespace JAxUtil
