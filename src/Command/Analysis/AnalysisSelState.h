// The steps in which the user picks what is analysed, and the pull direction of a draft.
#pragma once

#include "QvSrv/Analysis/AnalysisData.h"
#include "Scene/Selector/SelectorState.h"

class QVxATCmdState;
class QVxATDialog;

class QVxATSelState : public QVxSelectorState
{
    DECLARE_MESSAGE_MAP()

public:
    QVxATSelState(QVxATData& data, const SmartPtr<ZOxSelectionSet>& selections, ZOxSelectionFilter* filter,
                  uint32_t flags = AutoCtrl | AllowNone | NoEnter);

    YUxTargetStatus OnSelect(const SmartPtr<VOxSelection>& candidate,
                             const SmartPtr<ZOxSelectionSet>& highlight) override;
    YUxTargetStatus OnKeyDown(YUxEvent* event) override;
    bool IsFinished() const override { return false; } // the dialog ends it
    // What the edited analysis has is in the selection set now, and the command can be dragged in.
    virtual void OnStoredPicksLoaded() {}

protected:
    QVxATData& GetData() const { return m_data; }

private:
    YUxTargetStatus SelectInCE(const SmartPtr<VOxSelection>& candidate, const SmartPtr<ZOxSelectionSet>& highlight);

    QVxATData& m_data;
};

class QVxATDraftAxisSelState : public QVxSelectorState
{
    DECLARE_MESSAGE_MAP()

public:
    QVxATDraftAxisSelState(QVxATCmdState& owner, const SmartPtr<ZOxSelectionSet>& selections,
                           ZOxSelectionFilter* filter);

    YUxTargetStatus OnSelect(const SmartPtr<VOxSelection>& candidate,
                             const SmartPtr<ZOxSelectionSet>& highlight) override;
    YUxTargetStatus OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override;
    YUxTargetStatus OnKeyDown(YUxEvent* event) override;

private:
    QVxATCmdState& m_owner;
};

// Tells the dialog of an analysis, after the current message, that other geometry is picked.
class QVxATSelectionObserver : public ZOxSelectionSetObserver
{
public:
    explicit QVxATSelectionObserver(QVxATDialog& dialog) : m_dialog(dialog) {}

    void OnAdd(SmartPtr<ZOxSelectionSet>) override { Tell(); }
    void OnAdd(SmartPtr<ZOxSelection>) override { Tell(); }
    void OnRemove(SmartPtr<ZOxSelectionSet>) override { Tell(); }
    void OnRemove(SmartPtr<ZOxSelection>) override { Tell(); }

private:
    void Tell();

    QVxATDialog& m_dialog;
};
