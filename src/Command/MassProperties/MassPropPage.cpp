#include "Command/MassProperties/MassPropPage.h"

#include "Command/MassProperties/Resources.h"

IMPLEMENT_DYNAMIC(QVxMassPropPage, ZOxExtendPropPage)

BEGIN_MESSAGE_MAP(QVxMassPropPage, ZOxExtendPropPage)
END_MESSAGE_MAP()

void QVxMassPropPage::DoDataExchange(CDataExchange* exchange)
{
    ZOxExtendPropPage::DoDataExchange(exchange);
}

BOOL QVxMassPropPage::OnInitDialog()
{
    return ZOxExtendPropPage::OnInitDialog();
}

BOOL QVxMassPropPage::OnSetActive()
{
    return ZOxExtendPropPage::OnSetActive();
}
