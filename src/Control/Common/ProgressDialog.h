// Shows how far a long operation is that doesn't return to the message loop, and lets the user cancel it.
#pragma once

#include "WJ/Dialog.h"

// Made by the owner with Create, and deleted at the end. The user is heard at most once a second, whenever the
// operation reports or asks. Once cancelled, nothing changes any more.
class QVxProgressDialog : public QVxDialog
{
public:
    QVxProgressDialog(CWnd* parent, bool idlesFully);
    ~QVxProgressDialog() override;

    void SetRange(int minimum, int maximum);
    void SetPos(int position);
    bool IsCanceled();

    BOOL OnInitDialog() override;
    void OnCancel() override;

    // --- For other modules
    void SetActivityText(const CString& text);

private:
    void AllowMessages();
    void Update();
    bool Contains(const CWnd* window, POINT screen) const;

    int m_minimum = 0, m_maximum = 0, m_position = 0;
    bool m_isCanceled = false;
    const bool m_idlesFully;
};
