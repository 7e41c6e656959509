// The sheet in which the styles editor shows how bent sheet metal becomes flat. Its only page edits that.
#pragma once

#include "SheetMetal/SheetMetalUnfoldStylePage.h"

class QVxSheetMetalUnfoldStyleSheet : public QVxStylesPropertySheet
{
    DECLARE_DYNAMIC(QVxSheetMetalUnfoldStyleSheet)

public:
    // Behind the document come the caption or its id, the parent and the first page, or nothing.
    template <class... Frame>
    explicit QVxSheetMetalUnfoldStyleSheet(ZOxSceneDoc* document, const Frame&... frame)
        : QVxStylesPropertySheet(frame...), m_page(document)
    {
        AddPage(&m_page);
    }

    using QVxStylesPropertySheet::InitPages;
    void InitPages() override;
    JAxResult DoRequest(ZOxSceneDoc* document, QVxStylesRequestData& data) override;
    bool IsDirty() const override { return QVxStylesPropertySheet::IsDirty() || m_page.IsDirty(); }
    void DiscardChanges() override { InitPages(); }

    void SetSaveRequested() override { m_page.SetSaveRequested(true); }
    void GetSaveQuestion(CString& question) override { m_page.HasNonAscendingBendTable(question); }
    void SuppressChecks(bool suppress) override;

    BOOL OnInitDialog() override;
    BOOL PreTranslateMessage(MSG* message) override;

private:
    QVxSheetMetalUnfoldStylePage m_page;
};
