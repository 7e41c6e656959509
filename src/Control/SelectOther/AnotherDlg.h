// Select Other as a small dialog at the cursor. It goes when the mouse leaves it.
#pragma once

#include "Control/SelectOther/AnotherCandidates.h"
#include "MFC/ComboBox.h"
#include "MFC/Dialog.h"

class QVxAnotherDlg : public CDialog
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxAnotherDlg(CWnd* parent = nullptr);
    ~QVxAnotherDlg() override;

    // `previewsSecond`: the user asks for another one than the first, and sees the second at once.
    void Initialize(SmartPtr<ZOxSelectionSet> candidates, QVxSelectionChangeNotifier* notifier, bool previewsSecond,
                    bool rightClickAccepts);

    static bool IsAnyOpen() { return s_open > 0; }

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    BOOL PreTranslateMessage(MSG* message) override;
    BOOL OnInitDialog() override;
    void OnOK() override;

private:
    void OnLButtonDown(UINT keys, CPoint point);
    void OnLButtonUp(UINT keys, CPoint point);
    void OnRButtonDown(UINT keys, CPoint point);
    void OnMouseMove(UINT keys, CPoint point);
    HBRUSH OnCtlColor(CDC* dc, CWnd* control, UINT type);
    void OnChosen();
    void OnDropDown();
    void OnCloseUp();

    bool IsOverList(CPoint point) const;
    void Follow(CPoint point);
    void ShowEntries();
    bool Preview(int entry);
    void Leave();

    static int s_open;

    CComboBox m_list;
    std::optional<QVxAnotherCandidates> m_candidates;
    QVxSelectionChangeNotifier* m_notifier = nullptr;
    bool m_previewsSecond = false;
    bool m_rightClickAccepts = false;
    std::optional<CPoint> m_grip; // where the user holds the dialog to move it
    int m_current = -1;           // the entry that was previewed last
    bool m_isOpen = false;
};
