// The side of the main window where the panels of commands stand: the newest of the document in front, in a frame with
// its name. The others wait for their documents.
#pragma once

#include "MFC/Wnd.h"
#include "Pravik/Dialog.h"

#include <memory>
#include <vector>

class ZOxSceneDoc;

// The frame. Its close button cancels the panel.
class ZOxPanelHost : public CWnd
{
    DECLARE_DYNAMIC(ZOxPanelHost)
    DECLARE_MESSAGE_MAP()

public:
    static constexpr int kCaptionHeight = 24;

    ZOxPanelHost(JEVxDialog& panel, CSize size, const ZOxSceneDoc* document)
        : m_panel(panel), m_size(size), m_document(document)
    {
    }

    JEVxDialog& GetPanel() const { return m_panel; }
    const ZOxSceneDoc* GetDocument() const { return m_document; } // only to be compared: it may be gone
    int GetWantedWidth() const;

    void OnPaint();
    void OnSize(UINT type, int width, int height);
    void OnLButtonUp(UINT keys, CPoint point);

private:
    CRect GetCloseButton() const;

    JEVxDialog& m_panel;
    CSize m_size; // of the panel, in dialog units
    const ZOxSceneDoc* m_document;
};

class ZOxPanelManager : public JEVxPanelSite
{
public:
    static ZOxPanelManager& Get();

    CWnd* AddPanel(JEVxDialog& panel, CSize size) override;
    void ShowPanel(JEVxDialog& panel) override;
    void RemovePanel(JEVxDialog& panel) override;

    ZOxPanelHost* GetHost(const JEVxDialog* panel) const; // null when it stands nowhere
    ZOxPanelHost* GetFrontHost() const;                   // null when the document in front has none

    void ShowPanelOfFrontDocument(); // another one may have been there

    // Places the panels at the right of the area, and takes what they need from it.
    void Arrange(CRect& area);

private:
    std::vector<std::unique_ptr<ZOxPanelHost>> m_hosts; // the front one last
};
