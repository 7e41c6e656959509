// What the installed edition of the application can do. Here it is everything, unless somebody says otherwise.
#pragma once

namespace JAxUtil {

bool AssemblyFunctionalityIsAvailable();
void SetAssemblyFunctionalityIsAvailable(bool isAvailable);

// Whether workbooks are read without the spreadsheet program.
bool UseLibXL();
void SetUseLibXL(bool isUsed);

} // namespace JAxUtil
