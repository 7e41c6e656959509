// The window of developer tools that have several pages. It opens with the upper part of its pages; a button on each
// page shows the rest, and hides it again.
//
//     QVxDebugToolSheet sheet(GetActiveDocument(), L"Debug Checksum");
//     QVxChecksumCalculatePage page(&sheet);
//     sheet.AddPage(&page);
//     sheet.DoModal();
//
// The template of a page has the button IDC_DEBUG_TOOL_MORE, and the text IDC_DEBUG_TOOL_DIVIDER at the lower end of
// the part that is always seen.
#pragma once

#include "MFC/ListCtrl.h"
#include "ZOUI/Dialogs/ExtendPropSheet.h"

#include <set>

class QVxDebugToolSheet : public ZOxExtendPropSheet
{
public:
    QVxDebugToolSheet(ZOxSceneDoc* document, const CString& title);

    void ToggleMoreLess();
    bool IsExpanded() const { return m_isExpanded; }

    BOOL OnInitDialog() override; // makes all pages

private:
    void MeasureFullSize();
    void ShowLowerPart(CWnd& page);

    CRect m_fullPage, m_fullSheet, m_fullTabs; // on the screen, when the sheet opened
    int m_collapseHeight = 0;                  // of what can be hidden; 0: not measured yet
    bool m_isExpanded = true;
    std::set<HWND> m_hidden; // controls that come back with the lower part
};

class QVxDebugToolPg : public ZOxExtendPropPage
{
    DECLARE_MESSAGE_MAP()

public:
    using DataRows = std::vector<std::pair<std::wstring, std::wstring>>; // names and values

    QVxDebugToolPg(UINT templateId, QVxDebugToolSheet* sheet) : ZOxExtendPropPage(templateId), m_sheet(sheet) {}

protected:
    // Whether the page fills its lower part, too. It begins with that, and then goes by its own button.
    bool IsExpanded() const { return m_isExpanded; }
    virtual void FillLowerPart() {} // it has come into sight by the page's button

    static void AddDataColumns(CListCtrl& list, int dataWidth);      // "Data" and "Value", which gets the rest
    static void FillDataList(const DataRows& rows, CListCtrl& list); // below those that the list has

private:
    void OnMoreLess();

    QVxDebugToolSheet* m_sheet;
    bool m_isExpanded = true;
};
