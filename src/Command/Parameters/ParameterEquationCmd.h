// The parameters command of a document: lets the user choose a parameter for a value edit that asks for one.
#pragma once

#include "ZOUI/DocCmd.h"

struct QVxSendRVECData;

class QVxParameterEquationCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxParameterEquationCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true) {}

private:
    void OnListParamEvent(const QVxSendRVECData* request);
};
