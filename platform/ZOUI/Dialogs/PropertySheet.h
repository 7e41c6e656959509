// The framework's property sheets and their pages.
#pragma once

#include "Pravik/PropertyPage.h"

class ZOxPropertyPage : public QojPropertyPage
{
    DECLARE_DYNAMIC(ZOxPropertyPage)

public:
    using QojPropertyPage::QojPropertyPage;
};

class ZOxPropertySheet : public CPropertySheet
{
    DECLARE_DYNAMIC(ZOxPropertySheet)
    DECLARE_MESSAGE_MAP()

public:
    using CPropertySheet::CPropertySheet;

    BOOL OnInitDialog() override;
    void OnSysCommand(UINT command, LPARAM place);
    BOOL OnHelpInfo(HELPINFO* info); // opens the topic of the page

private:
    BOOL m_isContextHelp = FALSE; // the next question for help is about a control
};
