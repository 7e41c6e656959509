#include "ZOUI/Dialogs/PropertySheet.h"

#include "ZOUI/UIUtil.h"

IMPLEMENT_DYNAMIC(ZOxPropertyPage, QojPropertyPage)
IMPLEMENT_DYNAMIC(ZOxPropertySheet, CPropertySheet)

BOOL ZOxPropertySheet::OnInitDialog()
{
    ZOxUIUtil::InitSheet(this);
    return CPropertySheet::OnInitDialog();
}
