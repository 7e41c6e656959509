// The bar over the views in which the user chooses materials, appearances, lights and presets. The commands of the
// active document fill its lists and hear what is chosen.
#include "Command/Document/Resources.h"
#include "Command/View/Display/Resources.h"
#include "MFC/App.h"
#include "MFC/CmdUI.h"
#include "MFC/DialogBar.h"
#include "View/IconTextBox.h"
#include "View/Resources.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/CommandSupport.h"
#include "ZOUI/Frame/RibbonComboUpdate.h"

namespace {
// The order ties the ids to m_lists: DoDataExchange binds the list at index i to the id at index
// i.
constexpr UINT kStyleLists[] = {ID_SELECTED_MATERIAL, ID_SELECTED_COLOR_STYLE, ID_LIGHTING_STYLES, ID_PRESET_STYLES};

class StylesBar : public CDialogBar
{
public:
    void OnUpdateCmdUI(CFrameWnd*, BOOL) override
    {
        ZOxSceneDoc* const document = KAxDocUtil::GetActiveDocument();
        if (document)
            for (const UINT id : kStyleLists) { // the commands notice what has changed
                CCmdUI state;
                state.m_nID = id;
                state.DoUpdate(document, FALSE);
            }
        // Compared with what the last Fill noted, so the lists aren't rebuilt at every update of
        // the frame.
        const bool isChanged = document != m_shownDocument || ZOxRibbonComboUpdate::GetUpdateCount() != m_updateCount;
        // Refilling would empty a list while the user chooses from it. Nothing is noted until Fill
        // runs, so a later update finds the change again.
        if (isChanged && std::ranges::none_of(m_lists, &CComboBox::GetDroppedState))
            Fill(document);
    }

private:
    void DoDataExchange(CDataExchange* exchange) override
    {
        for (size_t i = 0; i < std::size(kStyleLists); ++i)
            DDX_Control(exchange, int(kStyleLists[i]), m_lists[i]);
    }
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override
    {
        ZOxSceneDoc* const document = KAxDocUtil::GetActiveDocument();
        // The bar comes first; what it doesn't handle goes to the active document, whose commands
        // fill the lists and hear the choice.
        return CDialogBar::OnCmdMsg(id, code, extra, info) || (document && document->OnCmdMsg(id, code, extra, info));
    }
    void Fill(ZOxSceneDoc* document)
    {
        for (IconTextBox& list : m_lists) {
            list.ResetContent();
            list.EnableWindow(FALSE); // unless a command knows it
        }
        // Sends an update for the controls through OnCmdMsg. It must follow the loop above, which
        // would otherwise wipe out what the commands have filled in.
        UpdateDialogControls(this, FALSE);
        m_shownDocument = document;
        // Read after the update, so that what was counted during the filling doesn't cause another
        // one.
        m_updateCount = ZOxRibbonComboUpdate::GetUpdateCount();
    }

    IconTextBox m_lists[std::size(kStyleLists)];
    const ZOxSceneDoc* m_shownDocument = nullptr; // only to be compared
    // No count from zero up equals it, so the first update fills the lists even without a
    // document.
    int m_updateCount = -1;
};

class StylesBarCommand : public ZOxCommandSupport
{
public:
    StylesBarCommand() : ZOxCommandSupport(ID_STYLES_BAR) {}

    // The window exists from Create to DestroyWindow, so its handle serves as the state of the
    // check mark.
    bool ShouldSetCheck() const override { return m_bar.m_hWnd; }
    void OnCommand() override
    {
        auto* const frame = dynamic_cast<CFrameWnd*>(AfxGetMainWnd());
        if (m_bar.m_hWnd) {
            m_bar.DestroyWindow();
            // The frame must lay out its views again to use the strip that the bar has left.
            if (frame)
                frame->RecalcLayout();
        } else if (frame && m_bar.Create(frame, IDD_STYLES_BAR, CBRS_ALIGN_TOP | CBRS_BORDER_BOTTOM))
            frame->ShowControlBar(&m_bar, TRUE, FALSE);
    }

private:
    StylesBar m_bar;
} s_stylesBarCommand;
} // namespace
