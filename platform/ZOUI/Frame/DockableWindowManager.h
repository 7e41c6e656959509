// The panes at the sides of the main window, beside the views. Panes at one side share its place: the caption shows the
// titles of all, and a click on a title brings that pane to the front.
#pragma once

#include "MFC/Wnd.h"

#include <string>
#include <vector>

// Its child windows fill it below the caption.
class QojDockablePane : public CWnd
{
    DECLARE_DYNAMIC(QojDockablePane)
    DECLARE_MESSAGE_MAP()

public:
    enum ESide : UINT // as files and settings hold them
    {
        Left = 0x1000,
        Top = 0x2000,
        Right = 0x4000,
        Bottom = 0x8000,
    };

    static constexpr int kCaptionHeight = 24;

    const std::wstring& GetInternalName() const { return m_internalName; }

    void SetDockingState(ESide side);
    bool IsDockedVertically() const { return m_side == Left || m_side == Right; }
    void SetWidth(int width); // pixels, while it is docked vertically
    void SetHeight(int height);
    void SetMinSize(CSize size);

    bool IsShown() const { return m_isShown; } // also behind others at its side
    void Show(bool show);                      // in front
    bool IsActiveTab() const;
    void SetActiveTab();

    void EnableClose(bool enable) { m_canClose = enable; } // a button with which the user hides it

    bool AddChildWindow(CWnd* child);

    void OnPaint();
    void OnSize(UINT type, int width, int height);
    void OnLButtonDown(UINT keys, CPoint point);

protected:
    void PostNcDestroy() override { delete this; }

private:
    friend class ZOxDockableWindowManager;

    enum EButton
    {
        Close,
        Menu,
        Filter,
    };
    struct Tab
    {
        QojDockablePane* pane;
        CRect place;
    };

    QojDockablePane(std::wstring internalName, std::wstring title);
    ~QojDockablePane() override;

    std::vector<std::pair<EButton, CRect>> GetButtons() const; // from the right
    std::vector<Tab> GetTabs(const CDC& dc) const;
    void Press(EButton button, const CRect& place);
    void RecalcFrame();

    std::wstring m_internalName, m_title;
    ESide m_side = Left;
    CSize m_size{220, 200}, m_minSize; // pixels
    bool m_isShown = true;
    uint64_t m_activation = 0; // the latest one at a side is in front
    bool m_canClose = true;
};

class ZOxDockableWindowManager
{
public:
    // Others find it by the internal name. It stands at the left, in front, and goes with the main window.
    static QojDockablePane* AddDockableWindow(const std::wstring& internalName, const std::wstring& title);
    static QojDockablePane* GetDockableWindowByInternalName(const std::wstring& name); // null when there is none
    static void RemoveDockableWindow(const std::wstring& internalName);

    // Places the panes at the sides of the area, and takes what they need from it.
    static void Arrange(CRect& area);

private:
    static void PlacePanes(CRect& area);
};
