// Property sheets whose pages change a document: what the pages ask for becomes one undo step.
#pragma once

#include "KU/SelectionSet.h"
#include "ZOSrv/CompositeRequest.h"
#include "ZOUI/Dialogs/PropertySheet.h"

class ZOxSceneDoc;

// All that the pages ask for, or what else belongs together as that does.
class ZOxExtendPropSheetRequest : public ZOxCompositChangeRequest
{
public:
    // Without a name it is called like the first one.
    explicit ZOxExtendPropSheetRequest(const std::vector<SmartPtr<ZOxChangeRequest>>& requests,
                                       JAxStringResource name = {});

    JAxStringResource GetRequestIdentity() const override;

private:
    JAxStringResource m_name;
};

class ZOxExtendPropPage : public ZOxPropertyPage
{
    DECLARE_DYNAMIC(ZOxExtendPropPage)

public:
    using ZOxPropertyPage::ZOxPropertyPage;

    void Modified(BOOL modified = TRUE) { SetModified(modified); } // Apply is available
    virtual void OnApplied() {} // what the pages asked for is done: the user's edits can be forgotten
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

    void NameChanges(JAxStringResource name) { m_nameOfChanges = name; } // for the user

    // Executed with all others at the next OK or Apply. When they fail the sheet stays open and the document is as it
    // was.
    void AddRequest(SmartPtr<ZOxChangeRequest> request);

    // --- For other modules
    const SmartPtr<ZOxSelectionSet>& GetSelectionSet() const { return m_selections; }

protected:
    bool ApplyPages() override;

private:
    bool Execute();

    ZOxSceneDoc* m_document;
    SmartPtr<ZOxSelectionSet> m_selections;
    JAxStringResource m_nameOfChanges;
    std::vector<SmartPtr<ZOxChangeRequest>> m_requests;
};
