#include "Control/MTextEditor/PelmRichEdit.h"

#include "Windows/Clipboard.h"

BEGIN_MESSAGE_MAP(CPelmRichEdit, CRichEditCtrl)
END_MESSAGE_MAP()

const CString CPelmRichEdit::ksRichEditNonBreakingSpace = L"\u00A0";
const CString CPelmRichEdit::ksRichEditTab = L"\t";

struct CPelmRichEdit::Proxy
{
};

class CPelmRichEdit::XRichEditOleCallback
{
};

CPelmRichEdit::CPelmRichEdit()
    : m_markerFormat(RegisterClipboardFormat(L"Zedadaro MTEXT Editor Clipboard Data")),
      m_richTextFormat(RegisterClipboardFormat(L"Rich Text Format")),
      m_multiLineTextFormat(RegisterClipboardFormat(L"Pelmora MText Clipboard Data")),
      m_richTextWithoutObjectsFormat(RegisterClipboardFormat(L"Rich Text Format Without Objects"))
{
}

CPelmRichEdit::~CPelmRichEdit() = default;

void CPelmRichEdit::PreSubclassWindow()
{
    CRichEditCtrl::PreSubclassWindow();
}

BOOL CPelmRichEdit::PreTranslateMessage(MSG* message)
{
    return CRichEditCtrl::PreTranslateMessage(message);
}
