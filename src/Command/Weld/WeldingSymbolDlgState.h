// The step of a command that shows the dialog of a symbol that describes welds, without a weld of its own.
#pragma once

#include "Command/Weld/WeldDialogState.h"

#include <optional>

class WOxWeldingSymbolDlgState : public QVxWeldDialogState
{
public:
    // Of the symbol that is edited: older ones don't know all signs. A new one has none.
    virtual std::optional<int> GetSymbolVersion() const = 0;
};
