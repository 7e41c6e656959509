// The base of dialogs whose controls follow the window when the user resizes it. Size and form come back the next time.
#pragma once

#include "Control/Common/SizeGripper.h"
#include "WJ/Dialog.h"
#include "Windows/System/Registry.h"

class CTabCtrl;

class QVxResizableDlg : public QVxDialog
{
    DECLARE_DYNAMIC(QVxResizableDlg)
    DECLARE_MESSAGE_MAP()

public:
    // How the edges of a control follow the dialog, as divisors in percent: 100 goes all the way with it, 200 half of
    // it, 125 four fifths; with 0 the edge stays. A map of these is a static array that ends with the control 0.
    struct Control
    {
        int id;
        int left, top, right, bottom;
    };

    static constexpr UINT kMoreLessButton = 4119;
    static constexpr UINT kDivider = 4043; // the collapsed form ends above it

    explicit QVxResizableDlg(UINT templateId, CCmdTarget* owner = nullptr, CWnd* parent = nullptr,
                             bool hasFixedCollapsedHeight = false);

    // Both in OnInitDialog, before and after that of this class: the dialog gets no smaller than it is then, and takes
    // the size and form that it had the last time.
    bool EnableMinSizeCheck(UINT dividerId, bool enable);
    bool EnableMinSizeCheck(const CRect& window, UINT dividerId, bool enable);
    bool RegisterControlMap(const Control* map); // false: there is nothing in it
    static size_t ControlMapSize(const Control* map);

    void ShowSizeGripper(bool show);
    bool GetManualResize2() const { return GetManualResize() && !m_isExpanding; }
    int GetMaxCtrlID(const CWnd* parent = nullptr) const;

    void ExpandDialog(UINT dividerId, BOOL expand) override;
    void ExpandDialogWindow(UINT dividerId, BOOL expand) override;

    BOOL PreTranslateMessage(MSG* message) override;
    BOOL OnInitDialog() override;
    void OnOK() override;
    void OnCancel() override;
    void OnMoreLess();
    void OnGetMinMaxInfo(MINMAXINFO* info);
    void OnShowWindow(BOOL show, UINT status);
    void OnSize(UINT type, int width, int height);
    void OnDestroy();

    // Below the user's preferences; the key is the caller's to close. Null: nothing is kept.
    static HKEY GetRegistryKey(const std::wstring& name);

protected:
    bool RegistryEvent(bool read);
    virtual HKEY OnGetRegistry() { return GetRegistryKey(m_registryName); }
    virtual bool OnRegistryEvent(HKEY key, bool read);

    void ResetCtrlSize(int id); // the control has been moved by other means

    std::wstring m_registryName;

private:
    struct Place
    {
        int left = 0, top = 0, right = 0, bottom = 0; // hundredths of pixels that are still to be moved
        CRect rect;
    };

    static int CalcMove(int rule, int delta, int& remainder);
    void MoveControls(int width, int height);
    CRect GetGripperRect() const;
    void ShowGripper();
    CRect GetControlRect(const CWnd& control) const;
    bool ReadPlacement(HKEY key);
    bool WritePlacement(HKEY key) const;

    const Control* m_map = nullptr;
    std::vector<Place> m_places; // one for each entry of the map
    CTabCtrl* m_tabs = nullptr;  // gets Ctrl+Tab
    QVxSizeGripper m_gripper;
    bool m_hasGripper = true;
    bool m_isInitialized = false;
    bool m_isExpanding = false;
    bool m_hasMinimum = false;
    bool m_areMinimaKnown = false;
    const bool m_hasFixedCollapsedHeight;
    CSize m_lastSize{-1, -1};
    CSize m_collapsedMinimum{-1, -1}, m_expandedMinimum{-1, -1};
    int m_moreHeight = -1; // of what the button shows and hides
};
