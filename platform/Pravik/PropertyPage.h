// The property page of the common dialogs.
#pragma once

#include "MFC/PropertySheet.h"

class QojPropertyPage : public CPropertyPage
{
    DECLARE_DYNAMIC(QojPropertyPage)

public:
    using CPropertyPage::CPropertyPage;
};
