/*
 * Ties a parameter to the field that edits it and to the texts behind that field. The constructor
 * fills the texts and binds the field to them, AllowTolerance optionally adds a tolerance request,
 * and GetValue later collects what was entered.
 */
#include "Control/Dimension/EditedDimension.h"

#include "ky/Parameters/ParamUtil.h"

namespace {

// What a measured value comes to; others are edited as they were typed.
std::wstring GetEditedText(const KYxReal& parameter)
{
    if (!KYxParamUtil::IsDriven(parameter))
        return parameter.GetEquation();
    const KYxUnitContext units(parameter.GetFragment()->GetUnitManager());
    return parameter.GetUnit().ReconstructString(units, parameter.GetNominalValue(), KYxUnitSimple::ValueWithUnit);
}

} // namespace

// The field is bound to name and text, so edit must stay declared after them.
EditedDimension::EditedDimension(const TQuRef<KYxReal>& parameter)
    : parameter(parameter), name(parameter->GetName()), text(GetEditedText(*parameter)),
      edit(parameter->GetFragment(), name, text, parameter->GetFragment()->GetUnitManager(), parameter->GetUnit())
{
    edit.SetParameter(parameter);
    edit.SetAllowParamRename(true);
}

void EditedDimension::AllowTolerance(bool isDrawingEdit)
{
    // The struct holds on to the request, because the field receives a bare pointer.
    tolerance = MakeCounted<RVECModifyToleranceReq>(parameter);
    edit.SetToleranceRequest(tolerance.get());
    edit.SetDrawingDimEdit(isDrawingEdit);
    edit.SetAllowAutoComplete(true);
}

SmartPtr<RVECModifyToleranceReq> EditedDimension::GetChangedTolerance() const
{
    // Null as well when AllowTolerance was never called.
    return tolerance && tolerance->GetTolerance() != parameter->GetTolerance() ? tolerance : nullptr;
}

void EditedDimension::DoDataExchange(CDataExchange* exchange, int id, const wchar_t* recentValues)
{
    DDX_RealEditCtrl(exchange, id, edit, L"Edit Dimension", recentValues);
}

void EditedDimension::Select()
{
    edit.SetFocus();
    edit.SetSel(0, -1);
    edit.ScrollCaret();
}

void EditedDimension::Refresh()
{
    edit.SetValueText(CString(text));
    // New text loses the selection, so a focused field is selected again and typing still replaces
    // its content.
    if (GetFocus() == edit.m_hWnd)
        Select();
}
