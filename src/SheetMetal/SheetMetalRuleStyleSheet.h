// The sheet in which the styles editor shows a sheet-metal rule. Its pages edit the page data; saving makes one request
// of that.
#pragma once

#include "Control/Styles/StylesPropertySheet.h"
#include "SheetMetal/SheetMetalRulesBendPage.h"
#include "SheetMetal/SheetMetalRulesCornerPage.h"
#include "SheetMetal/SheetMetalRulesFlatPatternPage.h"

class QVxSheetMetalRuleStyleSheet : public QVxStylesPropertySheet
{
    DECLARE_DYNAMIC(QVxSheetMetalRuleStyleSheet)

public:
    // Behind the document come the caption or its id, the parent and the first page, or nothing.
    template <class... Frame>
    explicit QVxSheetMetalRuleStyleSheet(ZOxSceneDoc* document, const Frame&... frame)
        : QVxStylesPropertySheet(frame...), m_pageData({}, document), m_flatPatternPage(m_pageData, document),
          m_bendPage(m_pageData, document), m_cornerPage(m_pageData, document)
    {
        for (CPropertyPage* page :
             std::initializer_list<CPropertyPage*>{&m_flatPatternPage, &m_bendPage, &m_cornerPage})
            AddPage(page);
    }

    using QVxStylesPropertySheet::InitPages;
    void InitPages() override;
    void DiscardChanges() override { InitPages(); }
    JAxResult DoRequest(ZOxSceneDoc* document, QVxStylesRequestData& data) override;

    BOOL OnInitDialog() override;

private:
    bool AreValuesAllowed(); // otherwise the user is told, and sees the first that isn't

    QVxSheetMetalRuleStylePageData m_pageData;
    QVxSheetMetalRulesFlatPatternPage m_flatPatternPage;
    QVxSheetMetalRulesBendPage m_bendPage;
    QVxSheetMetalRulesCornerPage m_cornerPage;
};
