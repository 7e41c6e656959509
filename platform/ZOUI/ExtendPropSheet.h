// Property sheets whose pages change a document: what the pages ask for becomes one undo step.
#pragma once

#include "JAxShared/SmartPtr.h"
#include "Pravik/PropertyPage.h"
#include "ZOSrv/ChangeRequest.h"

class ZOxSceneDoc;
class ZOxSelectionSet;

class ZOxPropertyPage : public QojPropertyPage
{
    DECLARE_DYNAMIC(ZOxPropertyPage)

public:
    using QojPropertyPage::QojPropertyPage;
};

class ZOxExtendPropPage : public ZOxPropertyPage
{
    DECLARE_DYNAMIC(ZOxExtendPropPage)

public:
    using ZOxPropertyPage::ZOxPropertyPage;

    void Modified(BOOL modified = TRUE) { SetModified(modified); } // Apply is available
    // The decimal mark of a stored text as the user writes it.
    static CString Localize(const CString& text);
};

class ZOxPropertySheet : public CPropertySheet
{
    DECLARE_DYNAMIC(ZOxPropertySheet)

public:
    using CPropertySheet::CPropertySheet;

    BOOL OnInitDialog() override;
};

class ZOxExtendPropSheet : public ZOxPropertySheet
{
    DECLARE_DYNAMIC(ZOxExtendPropSheet)

public:
    // Without a title the sheet shows that of the caption id. The selection set may be empty.
    ZOxExtendPropSheet(UINT captionId, ZOxSceneDoc* document, SmartPtr<ZOxSelectionSet> selections,
                       const CString& title = {}, CWnd* parent = nullptr, UINT firstPage = 0);
    ~ZOxExtendPropSheet() override;

    ZOxSceneDoc* GetDocument() const { return m_document; }
    const SmartPtr<ZOxSelectionSet>& GetSelectionSet() const { return m_selections; }

    // Executed with all others at the next OK or Apply. When they fail the sheet stays open and the document is as it
    // was.
    void AddRequest(SmartPtr<ZOxChangeRequest> request);

protected:
    bool ApplyChanges() override;

private:
    ZOxSceneDoc* m_document;
    SmartPtr<ZOxSelectionSet> m_selections;
    std::vector<SmartPtr<ZOxChangeRequest>> m_requests;
};
