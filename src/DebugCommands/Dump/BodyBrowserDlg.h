// Shows what bodies consist of as a tree, beside a view of one of them: what is selected here is selected there.
#pragma once

#include "Control/Common/ResizableDlg.h"
#include "DebugCommands/Dump/BodyBrowserTree.h"
#include "KU/Selection.h"
#include "MFC/FrameWnd.h"
#include "VOData/ScenePath.h"
#include "ZOUI/Command/DocCmd.h"

class QVxDebugBodyNode;
class QVxDebugSceneView;
class VOxGroupNode;

// What the browser shows of a list of bodies, until the user closes it.
void ShowDebugBodyBrowserForBodies(const std::wstring& text, const std::wstring& details,
                                   const std::vector<VYxBODY>& bodies);
void ShowDebugBodyBrowser(const IDumpObj* object); // of the node of a body; others have none
void RunDebugBodyBrowser(const QVxDebugBodyData& root);

class QVxDebugBodyBrowserCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDebugBodyBrowserCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

    void OnActivate() override;
    YUxTargetResolver* GetResolver() override { return nullptr; }
};

class QVxDebugBodyBrowserDlg : public QVxResizableDlg
{
    DECLARE_MESSAGE_MAP()

public:
    QVxDebugBodyBrowserDlg(VOxGroupNode& scene, QVxDebugBodyNode& body, const QVxDebugBodyData& root);

    BOOL OnInitDialog() override;
    BOOL PreTranslateMessage(MSG* message) override;
    void OnContextMenu(CWnd* window, CPoint screen);
    void OnDestroy();

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void CreateView();
    void OnChoosePicks();
    void OnSearchText();
    void OnNext() { Search(true); }
    void OnPrevious() { Search(false); }
    void Search(bool isForward);
    void ShowRow(const QVxDebugBodyData& row);
    void ShowPick(const SmartPtr<ZOxSelection>& selection);
    void SaveBody(const VYxBODY& body);

    VOxGroupNode& m_scene;
    QVxDebugBodyNode& m_body;
    const QVxDebugBodyData& m_root;
    QVxDebugBodyTreeCtrl m_tree;
    QVxDebugSceneView* m_view = nullptr; // deletes itself with its window
    CFrameWnd* m_frame = nullptr;        // whose view was in front
    CView* m_viewBefore = nullptr;
};
