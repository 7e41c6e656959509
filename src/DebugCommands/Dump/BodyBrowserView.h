// A view in a dialog that shows a scene of its own, which no document has. It can be turned, panned and zoomed like
// others, and tells what the user clicks.
#pragma once

#include "KU/SelectionFilter.h"
#include "KU/SelectionSetMgr.h"
#include "VO/SceneView.h"
#include "ZrkYU/EventTarget.h"

#include <functional>

class QVxDebugSceneView : public VOxSceneView
{
    DECLARE_MESSAGE_MAP()

public:
    using OnAccept = std::function<void(const SmartPtr<ZOxSelection>& selection)>;

    QVxDebugSceneView(const TQuRef<VOxSceneNode>& root, OnAccept onAccept);
    ~QVxDebugSceneView() override;

    TQuRef<VOxSceneNode> GetSceneRoot() const override { return m_root; }
    const SmartPtr<ZOxSelectionSet>& GetPreSelectionSet() const { return m_selections.GetPreSelectionSet(); }
    ZOxSelectionFilter& GetFilter() { return m_filter; }
    void ShowAll(); // from the same side
    // The keys that move the camera work while the commands of that view are enabled.
    void SetViewBefore(CView* view) { m_viewBefore = view; }

    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override;
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
    void OnContextMenu(CWnd*, CPoint) {} // there is none

private:
    class SelectionPainter;

    void Offer(YUxEvent& event);
    void Hover(CPoint point);
    void Accept();

    TQuRef<VOxSceneNode> m_root;
    CView* m_viewBefore = nullptr;
    const OnAccept m_onAccept;
    ZOxSelectionSetMgr m_selections;
    ZOxSelectionFilter m_filter;
    std::unique_ptr<SelectionPainter> m_painter;
    std::vector<std::unique_ptr<YUxEventTarget>> m_listeners;
    YUxEventTarget* m_activeListener = nullptr; // moves the camera; nothing is picked meanwhile
};
