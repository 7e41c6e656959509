// Lets the user point at one object and click it while a command runs; a handler decides what that means.
#pragma once

#include "KU/SelectionFilter.h"
#include "KU/SelectionSet.h"
#include "Scene/Selector/ViewObserverTarget.h"

#include <memory>
#include <string>

class QVxClickWorker;

class QVxRefHandler
{
public:
    enum EHighlight : unsigned
    {
        NoHighlight = 0,
        Highlight = 1,
        HandlerDraws = 2 // anything above 1: the view is drawn again, the object isn't highlighted
    };

    virtual ~QVxRefHandler() = default;

    virtual bool IsPreselectEnabled() = 0;
    virtual bool AcceptSelection(const SmartPtr<ZOxSelection>& candidate) = 0;
    virtual unsigned GetHighlightMode(const SmartPtr<ZOxSelection>& candidate) = 0;
    virtual void FireButtonClick(const SmartPtr<ZOxSelection>& selection) = 0;
    virtual void FireButtonDoubleClick(const SmartPtr<ZOxSelectionSet>& selections) = 0;
    virtual void OnActivate() = 0;
    virtual void OnTerminate(int64_t reason) = 0;
    virtual UINT GetCursorId() = 0;
    virtual std::wstring GetStatusText() = 0;
    virtual bool UseDoubleClick() = 0; // a single click then waits whether a second one follows
};

class QVxRefListener : public QVxViewObserverTarget
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxRefListener(std::unique_ptr<QVxRefHandler> handler);
    ~QVxRefListener() override;

    YUxTargetStatus OnActivate() override;
    void OnTerminate(int64_t reason) override;
    YUxTargetStatus OnGetCursor(YUxEvent* event) override;
    YUxTargetStatus OnGetStatusText(YUxEvent* event) override;
    VOxSceneViewObserver* GetViewObserver() override { return nullptr; }
    virtual bool CommandWantSelection(VOxSceneView* view, const PkGePoint3d& point) const { return false; }

    YUxTargetStatus OnMouseMove(YUxEvent* event);
    YUxTargetStatus OnLButtonDown(YUxEvent* event);
    YUxTargetStatus OnLButtonUp(YUxEvent* event);
    YUxTargetStatus OnLButtonDblClk(YUxEvent* event);
    YUxTargetStatus OnTimer(YUxEvent* event);
    YUxTargetStatus OnKeyOrMouseWheel(YUxEvent* event) { return yux::kDone; }

protected:
    ZOxSelectionFilter& GetFilter() { return m_filter; }

private:
    SmartPtr<ZOxSelectionSet> TakeClick() const; // empty when no click is pending
    bool TryFireButtonClick() const;
    bool TryFireButtonDoubleClick() const;

    ZOxSelectionFilter m_filter;
    SmartPtr<ZOxSelectionSet> m_highlighted; // the object under the cursor first, or null
    std::unique_ptr<QVxRefHandler> m_handler;
    std::unique_ptr<QVxClickWorker> m_worker;
};
