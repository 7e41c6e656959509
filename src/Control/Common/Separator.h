// A caption with an etched line beside it, which divides a dialog.
#pragma once

#include "MFC/Static.h"

class QVxSeparator : public CStatic
{
    DECLARE_DYNAMIC(QVxSeparator)
    DECLARE_MESSAGE_MAP()

public:
    void SetOffset(int offset); // pixels between caption and line; a negative one is ignored

private:
    void OnPaint();

    int m_offset = 10;
};
