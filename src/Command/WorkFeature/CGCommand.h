// The base of the commands for work planes, axes and points. Each runs one tool; what the tool leaves is executed as
// one change, and then the command ends or, where the user wants that, lets the tool start again.
#pragma once

#include "Command/WorkFeature/CGTool.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/TargetStateResolver.h"

class CCmdUI;
class KYxGeometry3;
class QVxCGCommandState;

class QVxCGCommand : public ZOxDocStateCmd
{
    DECLARE_DYNAMIC(QVxCGCommand)
    DECLARE_MESSAGE_MAP()

public:
    QVxCGCommand(ZOxSceneDoc* document, std::unique_ptr<QVxCGTool> tool);
    ~QVxCGCommand() override;

    QVxCGTool* GetTool() const;

    // The method's prompt, and which inputs the user may make on the way.
    void InitTool(uint32_t prompt, bool okToAddPoint, bool okToAddAxis, bool okToAddPlane);
    void AddOverrideRequestBuilder(const CRuntimeClass* builder)
    {
        GetTool()->GetOptions().overrideRequestBuilders.push_back(builder);
    }

    SmartPtr<ZOxSelectionSet> GetSelectionSet() override;
    ZOxSelectionFilter* GetSelectionFilter() override;
    void OnRefused(const SmartPtr<ZOxSelection>& clicked) override;
    YUxTargetResolver* GetResolver() override { return &m_resolver; }
    ZOxState* GetCurrentCommandState() override; // the selector of the innermost tool
    void OnActivate() override;

    void OnUpdateCGCommand(CCmdUI* ui);
    void OnUpdatePointCloud(CCmdUI* ui); // there must be one that can be seen

    // --- For other modules
    QVxCGCommand(ZOxSceneDoc* document, std::unique_ptr<QVxCGCommandState> state); // one of their own
    QVxCGCommandState* GetCommandState() const { return m_commandState.get(); }

protected:
    bool IsModelingChangeAllowed() const;
    bool IsGeometry3Redefinable(const KYxGeometry3* geometry) const;

private:
    std::unique_ptr<QVxCGCommandState> m_commandState;
    ZOxTargetStateResolver m_resolver;
};

// The command's one state, whose only child is the tool.
class QVxCGCommandState : public ZOxComplexState
{
    DECLARE_DYNAMIC(QVxCGCommandState)
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxCGCommandState(std::unique_ptr<QVxCGTool> tool) : m_tool(std::move(tool)) {}

    QVxCGTool* GetTool() const { return m_tool.get(); }

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    ZOxState* OnNextState(ZOxState*) override { return m_nextState; }
    ZOxState* OnPreviousState(ZOxState*) override { return nullptr; }
    void OnChildFinished(ZOxState* child, int64_t reason) override;

    // --- For other modules
    void SetTool(std::unique_ptr<QVxCGTool> tool); // null changes nothing
    void SetNextState(ZOxState* state) { m_nextState = state; }

private:
    void ProcessToolRequest();
    void ProcessEditDimensionRequest();
    void ReleaseToolRequest();

    std::unique_ptr<QVxCGTool> m_tool;
    ZOxState* m_nextState = nullptr;
};
