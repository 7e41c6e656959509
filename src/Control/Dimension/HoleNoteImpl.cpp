/*
 * Edits the diameter and depth of a hole and of its counterbore in one dialog, and turns them into
 * a single change request. The constructor ties an EditedDimension to each value, the data
 * exchange connects these with the controls, and InitDialog() prepares them for display. A saving
 * exchange marks the values as confirmed; BuildRequest() returns a request only then, and uses up
 * the mark.
 */
#include "Control/Dimension/HoleNoteImpl.h"

#include "Control/Dimension/Resources.h"
#include "WJ/Dialog.h"

HoleNoteImpl::HoleNoteImpl(const KYxFeatureHoleDimInfo& hole, bool isDrawingEdit)
    : m_diameter(hole.diameter), m_depth(hole.depth), m_counterboreDiameter(hole.counterboreDiameter),
      m_counterboreDepth(hole.counterboreDepth)
{
    for (EditedDimension* each : {&m_diameter, &m_depth, &m_counterboreDiameter, &m_counterboreDepth})
        each->AllowTolerance(isDrawingEdit);
}

void HoleNoteImpl::DoDataExchange(CDataExchange* exchange)
{
    m_diameter.DoDataExchange(exchange, IDC_HOLE_DIAMETER, L"Hole Diameter");
    m_depth.DoDataExchange(exchange, IDC_HOLE_DEPTH, L"Hole Depth");
    m_counterboreDiameter.DoDataExchange(exchange, IDC_HOLE_COUNTERBORE_DIAMETER, L"Hole Counterbore Diameter");
    m_counterboreDepth.DoDataExchange(exchange, IDC_HOLE_COUNTERBORE_DEPTH, L"Hole Counterbore Depth");
    // Later exchanges that only load the controls leave the mark set. When an exchange above
    // throws, as CDataExchange::Fail() does, this line isn't reached.
    m_isConfirmed = m_isConfirmed || exchange->m_bSaveAndValidate;
}

void HoleNoteImpl::InitDialog(QVxDialog& dialog)
{
    const std::pair<EditedDimension*, int> labels[] = {{&m_diameter, IDC_HOLE_DIAMETER_LABEL},
                                                       {&m_depth, IDC_HOLE_DEPTH_LABEL},
                                                       {&m_counterboreDiameter, IDC_HOLE_COUNTERBORE_DIAMETER_LABEL},
                                                       {&m_counterboreDepth, IDC_HOLE_COUNTERBORE_DEPTH_LABEL}};
    for (const auto& [value, label] : labels)
        if (value->parameter->IsInternalParameter()) {
            // An internal parameter isn't offered for editing: its edit disappears, while its
            // label stays in place, greyed.
            value->edit.ShowWindow(SW_HIDE);
            dialog.GetDlgItem(label)->EnableWindow(FALSE);
        }
    m_diameter.Select();
    // A confirmation that never became a request doesn't carry over into a newly opened dialog.
    m_isConfirmed = false;
}

// The width of place is the growth since the last call, not a new size; nothing else of it is
// used.
bool HoleNoteImpl::MoveEdit(QVxDialog& dialog, const CRect& place)
{
    // Of the whole growth, so that many small steps leave the columns as one large step does.
    const int before = std::exchange(m_growth, m_growth + place.Width());
    // Two steps of 1 give the left column 0 and then 1, the right one 1 and then 0. One step of 2
    // gives each 1 as well, whereas halving every step by itself would never widen the left
    // column.
    const int left = m_growth / 2 - before / 2;
    const int right = place.Width() - left;
    const auto change = [&](int id, int shift, int growth) {
        CWnd* control = dialog.GetDlgItem(id);
        CRect rect;
        control->GetWindowRect(&rect);
        dialog.ScreenToClient(&rect);
        rect.OffsetRect(shift, 0);
        rect.right += growth;
        control->MoveWindow(rect);
    };
    for (const int id : {IDC_HOLE_DIAMETER, IDC_HOLE_DEPTH, IDC_HOLE_DIAMETER_LABEL, IDC_HOLE_DEPTH_LABEL})
        change(id, 0, left);
    // The right column gives way by what the left one gained and grows by the rest, so its right
    // edge moves by the whole growth, as the Cancel button does.
    for (const int id : {IDC_HOLE_COUNTERBORE_DIAMETER, IDC_HOLE_COUNTERBORE_DEPTH, IDC_HOLE_COUNTERBORE_DIAMETER_LABEL,
                         IDC_HOLE_COUNTERBORE_DEPTH_LABEL})
        change(id, left, right);
    change(IDCANCEL, place.Width(), 0);
    return true;
}

void HoleNoteImpl::RefreshValueText()
{
    m_depth.Refresh();
    m_diameter.Refresh();
}

SmartPtr<ZOxChangeRequest> HoleNoteImpl::BuildRequest()
{
    if (!std::exchange(m_isConfirmed, false))
        return nullptr;
    // Values with a hidden edit are sent too, in the same order as GetEditedParameters() lists
    // them.
    return MakeCounted<QVxEditHoleFeatureDimensionReq>(std::array{
        m_diameter.GetValue(), m_depth.GetValue(), m_counterboreDiameter.GetValue(), m_counterboreDepth.GetValue()});
}

std::vector<TQuRef<KYxReal>> HoleNoteImpl::GetEditedParameters() const
{
    return {m_diameter.parameter, m_depth.parameter, m_counterboreDiameter.parameter, m_counterboreDepth.parameter};
}
