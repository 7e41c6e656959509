// What the styles editor shows while a whole collection is selected: the list of its styles.
#pragma once

#include "Control/Styles/StylesCollectorPage.h"
#include "Control/Styles/StylesPropertySheet.h"

class QVxStylesCollectorSheet : public QVxStylesPropertySheet
{
    DECLARE_DYNAMIC(QVxStylesCollectorSheet)

public:
    // With activation the user can make one of the styles the active one.
    QVxStylesCollectorSheet(const TQuRef<ZOxStylesCollection>& collection, const CString& caption,
                            ZOxSceneDoc* document, bool allowActivation, CWnd* parent = nullptr, UINT firstPage = 0);
    QVxStylesCollectorSheet(const TQuRef<ZOxStylesCollection>& collection, UINT captionId, ZOxSceneDoc* document,
                            bool allowActivation, CWnd* parent = nullptr, UINT firstPage = 0);

    // Gives the standard of the data the styles that it offers now.
    JAxResult DoRequest(ZOxSceneDoc* document, QVxStylesRequestData& data) override;
    using QVxStylesPropertySheet::InitPages;
    void InitPages() override;

    BOOL OnInitDialog() override;
    BOOL PreTranslateMessage(MSG* message) override;

private:
    QVxStylesCollectorPage m_page;
};
