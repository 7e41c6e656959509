// What the installed edition of the application can do. Here it is everything, unless somebody says otherwise.
#pragma once

namespace JAxUtil {

bool AssemblyFunctionalityIsAvailable();
void SetAssemblyFunctionalityIsAvailable(bool isAvailable);

} // namespace JAxUtil
