// Tells the user why something couldn't be done at all.
#pragma once

#include "JAx/Result.h"
#include "MFC/Dialog.h"

class ZOxErrorReportCancelDlg : public CDialog
{
public:
    ZOxErrorReportCancelDlg(const JAxResult& error, CWnd* parent);

    BOOL OnInitDialog() override;

private:
    std::wstring m_text;
};
