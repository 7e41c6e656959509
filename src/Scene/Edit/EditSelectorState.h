// A step in which the object under the cursor is highlighted and can be dragged at once, without being picked first.
#pragma once

#include "KU/SelectionSet.h"
#include "Scene/Selector/ViewObserverTarget.h"
#include "ZOUI/Command/State.h"

#include <memory>

class JOxTransientUserObject;
class QVxDisplayObserver;
class QVxEditListener;
class QVxEditSelectorState;
class VOxSelection;
class ZOxSelectionFilter;

class QVxEditSelectorTarget : public QVxViewObserverTarget
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxEditSelectorTarget(QVxEditSelectorState* owner);
    ~QVxEditSelectorTarget() override;

    YUxTargetStatus OnActivate() override;
    void OnTerminate(int64_t reason) override;
    void OnSuspend() override;
    VOxSceneViewObserver* GetViewObserver() override;

    YUxTargetStatus OnMouseMove(YUxEvent* event);
    YUxTargetStatus OnMouseHover(YUxEvent* event);
    YUxTargetStatus OnKeyDown(YUxEvent* event);

private:
    void Redraw();

    QVxEditSelectorState* m_owner;
    SmartPtr<VOxSelection> m_selection; // highlighted by the last move
    std::unique_ptr<QVxDisplayObserver> m_displayObserver;
};

class QVxEditSelectorState : public ZOxTargetState
{
public:
    explicit QVxEditSelectorState(SmartPtr<ZOxSelectionSet> selectionSet = nullptr,
                                  ZOxSelectionFilter* filter = nullptr);
    ~QVxEditSelectorState() override;

    const SmartPtr<ZOxSelectionSet>& GetSelectionSet() const { return m_selectionSet; }
    ZOxSelectionFilter* GetFilter() const { return m_filter; }
    // Who hears of Enter and Esc, as DIALOG_CONFIRMED and DIALOG_CANCELLED after the current message.
    void SetCmdTarget(CCmdTarget* target) { m_cmdTarget = target; }

    void SetCursorShape(UINT cursorId) override;
    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;

    virtual JOxTransientUserObject* GetUserObj() { return nullptr; } // drawn over the scene
    virtual int OnSelect(const SmartPtr<VOxSelection>& selection, const SmartPtr<ZOxSelectionSet>& highlight);
    virtual void OnChangeSelect(const SmartPtr<ZOxSelectionSet>& highlight, YUxEvent* event);
    virtual bool OnSameSelect(const SmartPtr<ZOxSelectionSet>& candidates, YUxEvent* event) { return false; }
    virtual bool OnNoSelect(YUxEvent* event);
    virtual int OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) { return yux::kContinue; }
    virtual void OnMouseHover(YUxEvent* event) {}
    virtual int OnKeyDown(YUxEvent* event);

    // --- For other modules
    void SetSelectionSet(SmartPtr<ZOxSelectionSet> selectionSet) { m_selectionSet = std::move(selectionSet); }
    void SetFilter(ZOxSelectionFilter* filter) { m_filter = filter; } // not owned

private:
    void ShowNoPrompt();

    QVxEditSelectorTarget m_target;
    std::unique_ptr<QVxEditListener> m_editListener; // while the state runs
    SmartPtr<ZOxSelectionSet> m_selectionSet;
    ZOxSelectionFilter* m_filter;
    CCmdTarget* m_cmdTarget = nullptr;
};
