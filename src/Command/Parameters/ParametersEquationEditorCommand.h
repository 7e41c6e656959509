// Runs while an equation is open in the Parameters dialog: what is clicked in the view then goes into that equation.
//
// Either side ends the other: the dialog when it closes the cell, and the command when another one takes its place.
#pragma once

#include "Control/Dimension/RVECController.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/TargetStateResolver.h"
#include "ZOUI/Command/UnsavedWork.h"

class QVxParametersEquationEditorCommand : public ZOxDocStateCmd, private ZOxUnsavedWork
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxParametersEquationEditorCommand(ZOxSceneDoc* document);
    ~QVxParametersEquationEditorCommand() override;

    void StartFromDialog(QVxRealEditCtrlBase* editor);
    void TerminateFromDialog();

    void OnTerminate(int64_t reason) override;
    YUxTargetResolver* GetResolver() override { return &m_resolver; }

private:
    void OnKeyInView(const YUxEvent* event);
    bool MayEnd() override; // takes what was typed, as when another cell is clicked

    QVxRVECController m_controller;
    ZOxTargetStateResolver m_resolver{&m_controller};
    bool m_isEndedByDialog = false;
    bool m_isClosingCell = false;
};
