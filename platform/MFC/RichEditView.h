// A view that is a text control itself.
#pragma once

#include "MFC/RichEditCtrl.h"

class CRichEditView : public CRichEditCtrl
{
public:
    enum WordWrapType // where lines end
    {
        WrapNone = 0,
        WrapToWindow = 1,
        WrapToTargetDevice = 2, // at the paper's edge
    };

    int m_nWordWrap = WrapToWindow;

    CRichEditCtrl& GetRichEditCtrl() { return *this; }
    void SetPaperSize(CSize size) { m_paperSize = size; } // twips
    CSize GetPaperSize() const { return m_paperSize; }
    virtual void WrapChanged(); // takes the word wrap and the paper size as they are now

private:
    CSize m_paperSize{12240, 15840};
};
