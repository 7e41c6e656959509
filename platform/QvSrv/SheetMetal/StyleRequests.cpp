/*
 * Fills the request for a new unfold rule with the page's values, or with a copy changed by the
 * bend-table file if one is named.
 */
#include "QvSrv/SheetMetal/StyleRequests.h"

QVxNewSheetMetalUnfoldStyleRequest::QVxNewSheetMetalUnfoldStyleRequest(const std::wstring& bendTableFile,
                                                                       const std::wstring& name,
                                                                       const QVxSheetMetalUnfoldStylePageData& data)
    : QVxNewStandardSubStyleRequest(name, data.GetData())
{
    if (bendTableFile.empty())
        return;
    ZUxSheetMetalUnfoldData withTables = data.GetData();
    // The outcome waits in m_file until ValidateInputs returns it.
    m_file = ZUxSheetMetalUnfoldStyle::ReadBendTableFile(bendTableFile, withTables);
    SetValues(ValuesOf(withTables));
}
