/*
 * Gathers change requests in a property sheet and hands them to the document as one composite.
 * ApplyPages first lets the base class apply the pages, which add their requests through
 * AddRequest, and then has Execute process the whole batch. After success the list is emptied and
 * the pages hear of it through OnApplied.
 */
#include "ZOUI/Dialogs/ExtendPropSheet.h"

#include "ZOSrv/SceneDoc.h"

IMPLEMENT_DYNAMIC(ZOxExtendPropPage, ZOxPropertyPage)
IMPLEMENT_DYNAMIC(ZOxExtendPropSheet, ZOxPropertySheet)

static uint32_t Classify(const std::vector<SmartPtr<ZOxChangeRequest>>& requests)
{
    // The composite carries the flags of all its parts; without requests it stays at this value.
    uint32_t classification = TQU_CHANGES_NONE;
    for (const auto& request : requests)
        classification |= request->GetClassification();
    return classification;
}

ZOxExtendPropSheetRequest::ZOxExtendPropSheetRequest(const std::vector<SmartPtr<ZOxChangeRequest>>& requests,
                                                     JAxStringResource name)
    : ZOxCompositChangeRequest(Classify(requests)), m_name(name)
{
    for (const auto& request : requests)
        AddRequest(request);
}

JAxStringResource ZOxExtendPropSheetRequest::GetRequestIdentity() const
{
    return m_name.IsEmpty() ? ZOxCompositChangeRequest::GetRequestIdentity() : m_name;
}

ZOxExtendPropSheet::ZOxExtendPropSheet(UINT captionId, ZOxSceneDoc* document, SmartPtr<ZOxSelectionSet> selections,
                                       const CString& title, CWnd* parent, UINT firstPage)
    : ZOxPropertySheet(captionId, parent, firstPage), m_document(document), m_selections(std::move(selections))
{
    if (!title.empty())
        SetTitle(title);
}

ZOxExtendPropSheet::~ZOxExtendPropSheet() = default;

void ZOxExtendPropSheet::AddRequest(SmartPtr<ZOxChangeRequest> request)
{
    m_requests.push_back(std::move(request));
}

// When a page refuses, or the document does, the pages will add their requests again.
bool ZOxExtendPropSheet::ApplyPages()
{
    const size_t askedBefore = m_requests.size();
    const bool isDone = ZOxPropertySheet::ApplyPages() && Execute();
    // With two requests waiting before and three added by the pages, a failure goes back to the
    // two and a success leaves none.
    m_requests.resize(isDone ? 0 : askedBefore);
    for (int i = 0; isDone && i < GetPageCount(); ++i)
        if (auto* const page = dynamic_cast<ZOxExtendPropPage*>(GetPage(i)); page && page->m_hWnd)
            page->OnApplied();
    return isDone;
}

bool ZOxExtendPropSheet::Execute()
{
    // Nothing to do counts as success, and the document isn't given an empty composite.
    if (m_requests.empty())
        return true;
    const auto all = MakeCounted<ZOxExtendPropSheetRequest>(m_requests, m_nameOfChanges);
    return !m_document->ProcessChangeRequest(*all).IsError();
}
