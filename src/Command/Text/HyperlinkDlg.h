// Asks for a link in a text: what is to be read, and where it leads. The addresses used last are offered again.
#pragma once

#include "Control/Common/ResizableDlg.h"
#include "MFC/Edit.h"
#include "MFC/ListBox.h"

class QVxHyperlinkDlg : public QVxResizableDlg
{
    DECLARE_MESSAGE_MAP()

public:
    static constexpr int kRecentCount = 10;

    // An empty address: the link is new.
    QVxHyperlinkDlg(CWnd* parent, std::wstring text, std::wstring address);

    const std::wstring& GetText() const { return m_displayText; }
    const std::wstring& GetAddress() const { return m_address; } // empty: the link is to be removed

    BOOL OnInitDialog() override;
    void OnOK() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void OnTextChange();
    void OnAddressChange();
    void OnChooseRecent();
    void Fill(CEdit& edit, const CString& text);
    void EnableOk();
    void LoadRecent();
    void SaveRecent();

    std::wstring m_displayText, m_address;
    const bool m_isNew;
    std::vector<std::wstring> m_recent; // the newest first
    bool m_isTextEdited = false;        // by the user, so that it doesn't follow the address
    bool m_isFilling = false;
    CEdit m_textEdit, m_addressEdit;
    CListBox m_recentList;
};
