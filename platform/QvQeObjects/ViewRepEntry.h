// The browser entry of a design view.
#pragma once

#include "QE/Entry.h"
#include "ZOSrv/Representation.h"

class QIxViewRepEntry : public QExEntry
{
    TQU_META(QIxViewRepEntry)

public:
    explicit QIxViewRepEntry(const TQuRef<ZOxDesignView>& view) : QExEntry(view->GetName(), view) {}
};
