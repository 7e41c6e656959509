// What the Copy button of the page of mass properties puts on the clipboard.
#include "Command/MassProperties/CompDefMassPropPage.h"
#include "Command/MassProperties/ComponentMassPropPage.h"
#include "ZOSrv/SceneDoc.h"

CString QVxMassPropPage::GetClipboardHeader() const
{
    return m_document->GetTitle();
}

CString QVxComponentMassPropPage::GetClipboardHeader() const
{
    return QVxMassPropPage::GetClipboardHeader();
}

CString QVxCompDefMassPropPage::GetClipboardHeader() const
{
    return m_name;
}

void QVxMassPropPage::WriteToClipboard() {}

std::wstring QVxMassPropUnitsFormatter::CreateClipboardString(std::wstring, const VYxMassPropState*, bool, bool) const
{
    return {};
}

std::wstring QVxMassPropUnitsFormatter::VolumeCalcPrecisionString() const
{
    return {};
}

std::wstring QVxMassPropUnitsFormatter::AreaCalcPrecisionString() const
{
    return {};
}
