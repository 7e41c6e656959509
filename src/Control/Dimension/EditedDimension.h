// A parameter that the Edit Dimension dialog edits: its field, and what the user enters there.
#pragma once

#include "Control/ValueEntry/RealEditCtrl.h"
#include "QvSrv/Dimension/EditDimensionReqs.h"

struct EditedDimension
{
    explicit EditedDimension(const TQuRef<KYxReal>& parameter);
    EditedDimension(const EditedDimension&) = delete; // the field writes into the texts

    void AllowTolerance(bool isDrawingEdit);                      // its own, which goes with the value
    SmartPtr<RVECModifyToleranceReq> GetChangedTolerance() const; // null: it is as it was
    QVxEditedValue GetValue() const { return {parameter, text, GetChangedTolerance()}; }

    void DoDataExchange(CDataExchange* exchange, int id, const wchar_t* recentValues);
    void Select(); // gives it the focus, so that typing replaces the text
    void Refresh();

    TQuRef<KYxReal> parameter;
    CString name;
    CString text;
    SmartPtr<RVECModifyToleranceReq> tolerance;
    QVxRealEditCtrl edit;
};
