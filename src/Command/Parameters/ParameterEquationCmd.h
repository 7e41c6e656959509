// The parameters command of a document: opens the Parameters dialog, and lets the user choose a parameter for a value
// edit that asks for one.
#pragma once

#include "ZOUI/DocCmd.h"

struct QVxSendRVECData;

class QVxParameterEquationCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxParameterEquationCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

private:
    void OnCommand(); // opens the Parameters dialog
    void OnListParamEvent(const QVxSendRVECData* request);
};
