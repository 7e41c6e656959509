// The parameters command of a document: opens the Parameters dialog, and lets the user choose a parameter for a value
// edit that asks for one.
#pragma once

#include "ZOUI/Command/DocCmd.h"

class QVxParametersEquationEditorCommand;
struct QVxSendRVECData;

class QVxParameterEquationCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxParameterEquationCmd(ZOxSceneDoc* document);

    QVxParametersEquationEditorCommand* GetEditorCmd() const { return m_editorCmd; }

private:
    void OnCommand(); // opens the Parameters dialog
    void OnUpdateCommand(CCmdUI* ui);
    void OnNewParameterEvent(void*) { m_isForValue = true; }
    void OnListParamEvent(const QVxSendRVECData* request);
    int OnDocumentUnitsChange(void*);

    QVxParametersEquationEditorCommand* m_editorCmd; // the document's
    bool m_isForValue = false;                       // that the running command asks for
};
