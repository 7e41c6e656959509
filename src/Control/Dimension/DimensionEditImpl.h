// What the Edit Dimension dialog leaves to the kind of the dimension: which values are edited, and what becomes of
// them.
#pragma once

#include "MFC/Rect.h"
#include "WyKernel/Real.h"
#include "ZOSrv/ChangeRequest.h"

class CDataExchange;
class QVxDialog;

class IDimensionEditImpl
{
public:
    virtual ~IDimensionEditImpl() = default;

    // --- The dialog's controls
    virtual void DoDataExchange(CDataExchange* exchange) = 0;
    virtual void InitDialog(QVxDialog& dialog) = 0; // gives a field the focus
    virtual void OnPaint(QVxDialog& /*dialog*/) {}  // after the dialog has painted itself
    virtual void SetReadOnly(bool /*isReadOnly*/) {}
    virtual bool HasOkIcon() const = 0;

    // --- When the dialog gets wider
    virtual CRect GetEditRect() const = 0; // of the one field, on the screen; empty: several
    virtual bool MoveEdit(QVxDialog& dialog,
                          const CRect& place) = 0; // several fields: only the width counts, as growth
    virtual bool MovesOkButton() const = 0;
    virtual void RefreshValueText() = 0;

    // --- What the user has entered
    virtual SmartPtr<ZOxChangeRequest> BuildRequest() = 0; // null when he hasn't confirmed anything
    virtual std::vector<TQuRef<KYxReal>> GetEditedParameters() const = 0;
    virtual std::wstring GetDimensionValue() const { return {}; } // of the one field
};
