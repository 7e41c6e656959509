// Shows from which releases the edited document is.
#pragma once

#include "ZOUI/Dialogs/Dialog.h"

class ZOxVersionsDlg : public ZOxDialog
{
public:
    explicit ZOxVersionsDlg(CWnd* parent = nullptr);

    BOOL OnInitDialog() override;
};
