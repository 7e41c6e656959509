// Selections of the bodies that a command's preview shows.
#pragma once

#include "QvSrv/Selection/Part/BodySelection.h"

class QIxPreviewBodySelection : public QIxBodySelection
{
    DECLARE_SELECTION(QIxPartSelectionBase) // no body of the part

public:
    using QIxBodySelection::QIxBodySelection;
};
