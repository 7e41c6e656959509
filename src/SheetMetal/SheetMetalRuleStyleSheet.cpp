/*
 * Carries a sheet-metal rule between the styles editor and three pages that edit one shared page
 * data. InitPages puts the style into that data and has the pages reload from it. DoRequest goes
 * the other way: it checks the values, has the document process a request that creates, updates or
 * renames the style from the data, and then shows the resulting style.
 */
#include "SheetMetal/SheetMetalRuleStyleSheet.h"

#include "QvSrv/SheetMetal/StyleRequests.h"
#include "ZOSrv/SceneDoc.h"

IMPLEMENT_DYNAMIC(QVxSheetMetalRuleStyleSheet, QVxStylesPropertySheet)

static constexpr uint32_t kRuleRefused = 1; // the user knows why

BOOL QVxSheetMetalRuleStyleSheet::OnInitDialog()
{
    const BOOL result = QVxStylesPropertySheet::OnInitDialog();
    // Lets the Tab key reach the controls inside the sheet, while the sheet itself is no stop.
    ModifyStyleEx(0, WS_EX_CONTROLPARENT);
    ModifyStyle(0, WS_TABSTOP);
    return result;
}

void QVxSheetMetalRuleStyleSheet::InitPages()
{
    const TQuRef<ZUxSheetMetalRuleStyle> rule = TQuRefCast<ZUxSheetMetalRuleStyle>(m_style);
    if (!rule)
        return;
    m_pageData.SetRuleStyle(rule);
    m_bendPage.ReloadFromPageData();
    m_cornerPage.ReloadFromPageData();
    m_flatPatternPage.ReloadFromPageData();
    // Comes last, so that nothing set while the pages reload leaves the sheet dirty.
    SetIsDirty(false);
}

bool QVxSheetMetalRuleStyleSheet::AreValuesAllowed()
{
    if (!UpdateData(TRUE))
        return false;
    // A page with a fault is brought to the front before validation runs again, so that the user
    // sees the value in question.
    for (QVxSheetMetalRulesPage* page :
         std::initializer_list<QVxSheetMetalRulesPage*>{&m_flatPatternPage, &m_bendPage, &m_cornerPage})
        if (page->HasFault() && (!SetActivePage(page) || !UpdateData(TRUE)))
            return false;
    return true;
}

JAxResult QVxSheetMetalRuleStyleSheet::DoRequest(ZOxSceneDoc* document, QVxStylesRequestData& data)
{
    if (!AreValuesAllowed())
        return JAxResult(kRuleRefused);
    const TQuRef<ZOxStylesCollection> rules =
        KUxStylesManager::Of(document->GetTQuDb())
            .GetStylesCollection(ZUxSheetMetalRuleStyle::GetInternalStylesCollectionNameStatic());
    SmartPtr<QVxStandardSubStyleRequestBase> request;
    if (data.m_kind == QVxStylesRequestData::NewStyle)
        request = MakeCounted<QVxNewSheetMetalRuleStyleRequest>(rules, m_pageData, data.m_name);
    else
        request = MakeCounted<QVxUpdateSheetMetalRuleStyleRequest>(
            rules, m_pageData, data.m_kind == QVxStylesRequestData::Rename, data.m_name);
    const JAxResult result = document->ProcessChangeRequest(*request);
    if (result.IsError())
        return result; // the user's edits are still there
    document->UpdateViews();
    data.m_style = request->GetStyle();
    SetStyle(data.m_style); // which has the units of its numbers now
    return result;
}
