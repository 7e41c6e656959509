// The user's options of spelling: whether texts are checked, in which language, and which words are passed over.
#pragma once

#include "MFC/Dialog.h"

class ZOxSpellCheckOptionsDlg : public CDialog
{
public:
    explicit ZOxSpellCheckOptionsDlg(CWnd* parent = nullptr);

    BOOL OnInitDialog() override;
    void OnOK() override;

private:
    std::vector<int> m_languages; // as they are listed
    std::vector<std::wstring> m_dictionaries;
};
