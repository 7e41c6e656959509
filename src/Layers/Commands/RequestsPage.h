// The base of pages that collect the user's edits as change requests, and the dialog in which such a page stands alone.
#pragma once

#include "Control/Styles/StylesPropertyPage.h"
#include "Control/Styles/StylesPropertySheet.h"
#include "JAx/Result.h"
#include "WJ/Dialog.h"

#include <memory>

class QVxStylesEditorDialog;
class ZOxSceneDoc;

class QVxRequestsPage : public QVxStylesPropertyPage
{
public:
    QVxRequestsPage(UINT templateId, ZOxSceneDoc* document) : QVxStylesPropertyPage(templateId), m_document(document) {}

    virtual JAxResult ApplyRequests() = 0; // changes the document
    virtual void ClearRequests() = 0;      // drops the edits

protected:
    ZOxSceneDoc* GetDocument() const { return m_document; }
    QVxStylesEditorDialog* GetStylesEditor() const; // in which the page stands; null: in none

private:
    ZOxSceneDoc* const m_document;
};

// In the styles editor. Its only page has no tab.
class QVxRequestsSheet : public QVxStylesPropertySheet
{
public:
    using QVxStylesPropertySheet::InitPages;
    void InitPages() override;
    bool IsDirty() const override { return QVxStylesPropertySheet::IsDirty() || m_page.IsDirty(); }
    void DiscardChanges() override;

    BOOL OnInitDialog() override;

protected:
    explicit QVxRequestsSheet(QVxRequestsPage& page) : m_page(page) {}

    virtual void ShowStyle() = 0; // that of the sheet, on the page

private:
    QVxRequestsPage& m_page;
};

// The sheet inside the dialog. Its only page has no tab.
class QVxRequestsPropertySheet : public CPropertySheet
{
public:
    static constexpr int kBorder = 7; // around the page

    void ApplyPageRequests();
    void ClearPageRequests();

    BOOL OnInitDialog() override;

protected:
    CRect PageRect() const override;
};

class QVxRequestsDlg : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    BOOL OnInitDialog() override;
    BOOL PreTranslateMessage(MSG* message) override;
    void OnOK() override;
    void OnCancel() override;

protected:
    // The page comes to the place of a control.
    QVxRequestsDlg(UINT templateId, UINT placeholderId, std::unique_ptr<QVxRequestsPage> page);

    virtual void OnApply();

private:
    const UINT m_placeholderId;
    const std::unique_ptr<QVxRequestsPage> m_page;
    QVxRequestsPropertySheet m_sheet;
};
