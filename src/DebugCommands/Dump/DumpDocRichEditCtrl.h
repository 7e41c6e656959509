// Shows what an object tells of itself.
#pragma once

#include "Command/Text/RichEditCtrl.h"

class IDumpObj;

class QVxDumpDocRichEditCtrl : public QVxRichEditCtrl
{
public:
    bool ShowObject(const IDumpObj* object); // a line for each attribute; false, and nothing changes, without an object
};
