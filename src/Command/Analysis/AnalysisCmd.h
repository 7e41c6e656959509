// The base of the commands that lay an analysis over the faces of a part, and of the one that edits a stored analysis.
// Each has the analysis as data; its state opens the dialog of the kind, and stores what the user has made.
#pragma once

#include "Command/Analysis/AnalysisCmdState.h"
#include "QvSrv/Analysis/AnalysisData.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/TargetStateResolver.h"

class QVxATBaseCmd : public ZOxDocStateCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxATBaseCmd(ZOxSceneDoc* document);
    ~QVxATBaseCmd() override;

    // Of the step in which the user picks; null in between.
    ZOxSelectionFilter* GetSelectionFilter() override;
    SmartPtr<ZOxSelectionSet> GetSelectionSet() override;

    void OnActivate() override;
    void OnTerminate(int64_t reason) override;
    YUxTargetResolver* GetResolver() override { return &m_resolver; }

    void OnUpdateAnalysisCmd(CCmdUI* ui);

protected:
    void SetData(std::unique_ptr<QVxATData> data); // before OnActivate; null: there is nothing to edit
    void StartNew(std::unique_ptr<QVxATData> data, bool init = true); // named, with the usual values, and runs

private:
    std::unique_ptr<QVxATData> m_data; // while the command runs
    QVxATCmdState m_state;
    ZOxTargetStateResolver m_resolver{&m_state};
};
