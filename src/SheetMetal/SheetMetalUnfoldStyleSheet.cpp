/*
 * Passes the sheet's work on to its only page and keeps the sheet's own style in step with it.
 * InitPages fills the page from that style and then marks the sheet as unchanged; only a request
 * that succeeds replaces the style. Escape and Return are caught before the dialog can act on
 * them.
 */
#include "SheetMetal/SheetMetalUnfoldStyleSheet.h"

#include "Windows/DialogWindow.h"

IMPLEMENT_DYNAMIC(QVxSheetMetalUnfoldStyleSheet, QVxStylesPropertySheet)

BOOL QVxSheetMetalUnfoldStyleSheet::OnInitDialog()
{
    return InitWithoutTabs();
}

void QVxSheetMetalUnfoldStyleSheet::InitPages()
{
    m_page.InitPage(TQuRefCast<ZUxSheetMetalUnfoldStyle>(m_style));
    SetIsDirty(false);
}

JAxResult QVxSheetMetalUnfoldStyleSheet::DoRequest(ZOxSceneDoc* document, QVxStylesRequestData& data)
{
    const JAxResult result = m_page.DoRequest(document, data);
    if (result.IsOk())
        SetStyle(data.m_style);
    return result;
}

void QVxSheetMetalUnfoldStyleSheet::SuppressChecks(bool suppress)
{
    m_page.SetSuppressBendTableCheck(suppress);
    m_page.SetSaveRequested(false); // nothing is left of a save that was refused
}

BOOL QVxSheetMetalUnfoldStyleSheet::PreTranslateMessage(MSG* message)
{
    const bool isKey = message->message == WM_KEYDOWN || message->message == WM_KEYUP || message->message == WM_CHAR;
    // Escape is left to the window around the sheet, if MFC has a permanent object for it;
    // otherwise it takes the usual way below.
    if (message->message == WM_KEYDOWN && message->wParam == VK_ESCAPE)
        if (CWnd* const editor = CWnd::FromHandlePermanent(::GetParent(m_hWnd)))
            return editor->PreTranslateMessage(message);
    if (isKey && message->wParam == VK_RETURN && !IsForControl(*message))
        return TRUE; // nothing here waits for it
    return QVxStylesPropertySheet::PreTranslateMessage(message);
}
