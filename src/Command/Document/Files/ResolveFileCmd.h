// Finds again what a document needs and can't find: the user selects the document's entry in the browser, and is asked
// for each lost file.
#pragma once

#include "KU/SelectionFilter.h"
#include "QvSrv/Document/ResolveFileRequest.h"
#include "Scene/Selector/SelectorState.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/TargetStateResolver.h"

class QVxResolveFileCmd;

// Keeps exactly one entry. What lies in a folder of the user's counts in its place.
class QVxResolveFileSelState : public QVxSelectorState
{
public:
    explicit QVxResolveFileSelState(const SmartPtr<ZOxSelectionSet>& selectionSet);

    UINT GetStatusText() const override;
    SmartPtr<ZOxSelectionSet> GetPreSelectionSet() const override;
    YUxTargetStatus OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override;
    bool IsFinished() const override;

private:
    ZOxSelectionFilter m_filter;
};

class QVxResolveFileCmdState : public ZOxComplexState
{
public:
    explicit QVxResolveFileCmdState(QVxResolveFileCmd* command) : m_command(command) {}

    const SmartPtr<ZOxSelectionSet>& GetSelectionSet() const { return m_selectionSet; }
    QVxResolveFileSelState* GetDlgState() const { return m_selector.get(); } // null while it doesn't run

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    ZOxState* OnNextState(ZOxState* finished) override { return finished ? nullptr : m_selector.get(); }
    ZOxState* OnPreviousState(ZOxState*) override { return nullptr; }
    void OnChildFinished(ZOxState* child, int64_t reason) override;

private:
    std::unique_ptr<QVxResolveFileSelState> m_selector;
    SmartPtr<ZOxSelectionSet> m_selectionSet;
    QVxResolveFileCmd* m_command;
};

class QVxResolveFileCmd : public ZOxDocStateCmd
{
    DECLARE_DYNAMIC(QVxResolveFileCmd)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxResolveFileCmd(ZOxSceneDoc* document) : ZOxDocStateCmd(document, true) {}

    void SetRequest(const SmartPtr<QVxResolveFileRequest>& request) { m_request = request; } // for the end

    SmartPtr<ZOxSelectionSet> GetSelectionSet() override { return m_state.GetSelectionSet(); }
    ZOxSelectionFilter* GetSelectionFilter() override;
    YUxTargetResolver* GetResolver() override { return &m_resolver; }
    void OnActivate() override { m_request = nullptr; }
    void OnTerminate(int64_t reason) override;
    virtual int OnExtendContextMenu(void* extender);

private:
    void OnUpdate(CCmdUI* ui);

    QVxResolveFileCmdState m_state{this};
    ZOxTargetStateResolver m_resolver{&m_state};
    SmartPtr<QVxResolveFileRequest> m_request;
};
