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

public:
    using CPropertySheet::CPropertySheet;

    BOOL OnInitDialog() override;
};
