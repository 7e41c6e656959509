// The object browser: shows developers what the document consists of, or a component of it that they pick in the view.
#pragma once

#include "Control/Common/DialogState.h"
#include "KU/SelectionFilter.h"
#include "Scene/Selector/SelectorState.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/TargetStateResolver.h"
#include "tqu/Notifier.h"

class QVxDumpDocDlg;
class QVxObjectBrowserDlgState;

// Goes on after each pick.
class QVxObjectBrowserCompSelState : public QVxSelectorState
{
public:
    explicit QVxObjectBrowserCompSelState(QVxObjectBrowserDlgState& owner);

    void SetUp(ZOxSceneDoc& document); // what can be picked there

    YUxTargetStatus OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override;
    bool IsFinished() const override { return false; }

private:
    ZOxSceneDoc* FindDocument(const SmartPtr<ZOxSelection>& selection);

    QVxObjectBrowserDlgState& m_owner;
    ZOxSelectionFilter m_filter;
};

class QVxObjectBrowserDlgState : public QVxDialogState
{
public:
    QVxObjectBrowserDlgState();

    void SetPicking(bool isPicking);
    void ShowDocument(ZOxSceneDoc& document);

    // Null unless the user picks.
    const QVxObjectBrowserCompSelState* GetPicker() const { return m_isPicking ? &m_picker : nullptr; }

    void OnTerminate(int64_t reason) override;

protected:
    bool OnOpen() override;
    void OnModelChanged() override;
    ZOxState* GetStepInView(ZOxState* finished) override;

private:
    QVxDumpDocDlg* GetDumpDialog() const;
    bool OnAppEvent(TQuEvent& event);

    QVxObjectBrowserCompSelState m_picker{*this};
    bool m_isPicking = false;
    std::shared_ptr<const void> m_keepsOpen; // a document that was opened only to be shown
    TQuFunctionalObjectObserver m_appObserver;
};

class QVxObjectBrowserCmd : public ZOxDocStateCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxObjectBrowserCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true) {}

    SmartPtr<ZOxSelectionSet> GetSelectionSet() override;
    ZOxSelectionFilter* GetSelectionFilter() override;
    YUxTargetResolver* GetResolver() override { return &m_resolver; }

private:
    QVxObjectBrowserDlgState m_state;
    ZOxTargetStateResolver m_resolver{&m_state};
};
