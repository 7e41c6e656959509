// Asks for another file of the same kind that a link is to lead to.
#pragma once

#include "ZOUI/Files/ChangeSourceDialog.h"

class COleUILinkInfoEx : public COleUILinkInfo
{
public:
    using COleUILinkInfo::COleUILinkInfo;

    // One kind of spreadsheet is as good as another.
    HRESULT SetLinkSource(uint32_t link, const std::wstring& displayName) override;
};

class COleChangeSourceDialogEx : public COleChangeSourceDialog
{
public:
    COleChangeSourceDialogEx(const ZOxOleClientItem* item, ZOxSceneDoc* document)
        : COleChangeSourceDialog(item), m_ownLinks(document)
    {
        m_links = &m_ownLinks;
    }

private:
    COleUILinkInfoEx m_ownLinks;
};
