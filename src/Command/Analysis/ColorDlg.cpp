/*
 * Lets the user set the two limits of a colour scale and switch between gradient and bands. Each
 * limit ties an edit control to its text in the data and to a function that stores a new text.
 * Edits arrive in OnCommand once the controls show the data; text that can be evaluated is stored
 * at once and makes Apply available. ReadValues validates the edits later, for OK and Apply.
 */
#include "Command/Analysis/ColorDlg.h"

#include "JAx/Message.h"
#include "MFC/Dialog.h"
#include "WyKernel/UnitUtil.h"

BEGIN_MESSAGE_MAP(QVxATColorDialog, QVxATScopeDialog)
END_MESSAGE_MAP()

struct QVxATColorDialog::Limit
{
    Limit(const QVxATData& data, const ColorControls& controls, const LimitControl& control)
        : control(control), name(JAxUtil::LoadJAxMessage(control.name)),
          edit(data.GetFragment(), name, text, data.GetUnitManager(), controls.unit, controls.valueType)
    {
        edit.SetAllowEmptyValue(true);
        edit.SetLowerRange(control.lowest, true);
        edit.SetUpperRange(control.highest, true);
    }

    const LimitControl& control;
    CString name, text;
    QVxRealEditCtrl edit;
};

// The limits get m_controls, not the parameter, because each keeps a reference into it. It is
// declared before m_limits and so outlives them.
QVxATColorDialog::QVxATColorDialog(UINT templateId, CCmdTarget* owner, QVxATData& data, const Controls& scope,
                                   bool& isGradient, const ColorControls& controls)
    : QVxATScopeDialog(templateId, owner, data, scope), m_controls(controls), m_isGradient(isGradient),
      m_limits{std::make_unique<Limit>(data, m_controls, m_controls.start),
               std::make_unique<Limit>(data, m_controls, m_controls.end)}
{
}

// Limit is complete only in this source file, and unique_ptr needs that to delete it.
QVxATColorDialog::~QVxATColorDialog() = default;

void QVxATColorDialog::DoDataExchange(CDataExchange* exchange)
{
    QVxATScopeDialog::DoDataExchange(exchange);
    for (const auto& limit : m_limits)
        DDX_RealEditCtrl(exchange, int(limit->control.control), limit->edit, L"Analysis", limit->control.recentValues);
    DDX_Control(exchange, int(m_controls.bar), m_bar);
    DDX_Control(exchange, int(m_controls.picture), m_picture);
}

BOOL QVxATColorDialog::OnInitDialog()
{
    const BOOL isFocusFree = QVxATScopeDialog::OnInitDialog();
    // m_showsData is still false, so a change notice caused by this filling is not taken for
    // input.
    for (const auto& limit : m_limits)
        limit->edit.SetValue(CString(limit->control.text));
    m_showsData = true;
    CheckDlgButton(int(m_controls.gradient), m_isGradient);
    m_bar.SetGradient(m_isGradient);
    m_picture.SetBitmap(m_controls.bitmap);
    return isFocusFree;
}

BOOL QVxATColorDialog::OnCommand(WPARAM wParam, LPARAM lParam)
{
    const UINT id = LOWORD(wParam), code = HIWORD(wParam);
    if (m_showsData && code == EN_CHANGE) {
        for (const auto& limit : m_limits)
            if (limit && id == limit->control.control)
                OnLimitChanged(*limit);
    } else if (code == BN_CLICKED && id == m_controls.gradient) {
        m_isGradient = IsDlgButtonChecked(int(id)) == BST_CHECKED;
        m_bar.SetGradient(m_isGradient);
        OnValueChanged();
    }
    return QVxATScopeDialog::OnCommand(wParam, lParam);
}

// While the text makes no sense, the last one that did is kept. OK and Apply say what is wrong.
void QVxATColorDialog::OnLimitChanged(Limit& limit)
{
    // An empty edit counts as 0: clearing a limit of "5" stores "0". Text equal to the stored one
    // changes nothing and leaves Apply alone.
    const std::wstring text = limit.edit.IsEmptyValue() ? L"0" : std::wstring(limit.edit.GetValueText());
    double value = 0;
    if (text == limit.control.text ||
        !KYxUnitUtil::EqnIsDouble(text, value, GetData().GetUnitManager(), GetData().GetFragment(), &m_controls.unit))
        return;
    limit.control.store(text);
    OnValueChanged();
}

bool QVxATColorDialog::ReadValues()
{
    return UpdateData(TRUE);
}

void QVxATColorDialog::SetLimits(const CString& start, const CString& end)
{
    // Index 0 is the start and 1 the end, in the order in which the constructor fills the array.
    m_limits[0]->edit.SetValue(start);
    m_limits[1]->edit.SetValue(end);
}
