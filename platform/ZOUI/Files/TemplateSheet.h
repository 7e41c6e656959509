// Lets the user choose from which file a new document starts.
#pragma once

#include "ZOUI/Files/FileDialog.h"

class ZOxTemplateSheet
{
public:
    // The filter holds patterns, each followed by a ";" when there are several: "*.qpk;".
    ZOxTemplateSheet(const CString& filter, const CString& title) : m_filter(filter), m_title(title) {}

    intptr_t DoModal(); // IDOK or IDCANCEL. It begins in the user's folder of templates
    const CString& GetFilePathname() const { return m_file; }

private:
    CString m_filter, m_title, m_file;
};
