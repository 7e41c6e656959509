#include "Command/DimensionFormat/NotePrecisionDlg.h"

#include "Command/DimensionFormat/Resources.h"
#include "Control/Dimension/Resources.h"
#include "JAx/Message.h"
#include "MFC/App.h"
#include "Util/DialogUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/SizeText.h"

#include <cfloat>

using Attribute = ZExNoteAttribute;
using namespace QVxEnhancedCtrls;

BEGIN_MESSAGE_MAP(QVxNotePrecisionDlg, QVxDialog)
ON_MESSAGE(GetValue, OnGetValueHandler)
ON_MESSAGE(ValueChanged, OnSetValueHandler)
ON_MESSAGE(SetFocusBack, OnSetFocusHandler)
ON_MESSAGE(SkipValidate, OnSkipValidateHandler)
END_MESSAGE_MAP()

namespace {

constexpr std::pair<ZExDimStyle::eTolMethod, uint32_t> kMethods[] = {{ZExDimStyle::eSymmetric, MSG_NOTE_SYMMETRIC},
                                                                     {ZExDimStyle::eDeviation, MSG_NOTE_DEVIATION},
                                                                     {ZExDimStyle::eLimitsStacked, MSG_NOTE_LIMITS},
                                                                     {ZExDimStyle::eMaximum, MSG_NOTE_MAXIMUM},
                                                                     {ZExDimStyle::eMinimum, MSG_NOTE_MINIMUM}};
constexpr UINT kLabels[] = {IDC_NOTE_LABEL_UPPER, IDC_NOTE_LABEL_LOWER, IDC_NOTE_LABEL_PRECISION,
                            IDC_NOTE_LABEL_ALTERNATE};

TQuRef<KYxUnitManager> GetUnits(const ZOxSceneDoc* document)
{
    return document ? KYxUnitManager::Of(document->GetTQuDb()) : nullptr;
}

EnhCtrlMsgData& RecordOf(LPARAM data)
{
    return *reinterpret_cast<EnhCtrlMsgData*>(data);
}

} // namespace

void FillToleranceMethodCombo(CComboBox& combo)
{
    for (const auto& [method, message] : kMethods)
        QVxDialogUtil::AddStringWithData(combo, JAxUtil::LoadJAxMessage(message), method);
}

// The edits read numbers as the document writes them, so the decimal sign is the document's.
KYxUnitDisplaySettings CreateToleranceDisplaySettings(const ZOxSceneDoc* document, int linearPrecision,
                                                      int angularPrecision)
{
    const TQuRef<KYxUnitManager> units = GetUnits(document);
    KYxUnitDisplaySettings settings = units ? units->DisplaySettings() : KYxUnitDisplaySettings();
    settings.linearPrecision = uint16_t(linearPrecision);
    settings.angularPrecision = uint16_t(angularPrecision);
    settings.leadingZeros = settings.trailingZeros = true;
    return settings;
}

QVxNotePrecisionDlg::QVxNotePrecisionDlg(const Layout& layout, QVxDimStylesData& data, ZOxSceneDoc* document,
                                         CCmdTarget* notifyTarget, CWnd* parent, bool& isExpanded)
    : QVxDialog(layout.templateId, notifyTarget, parent), m_layout(layout), m_data(data), m_document(document),
      m_isExpanded(isExpanded), m_controls(layout.rows.size())
{
}

QVxNotePrecisionDlg::~QVxNotePrecisionDlg() = default;

double QVxNotePrecisionDlg::Get(const Row& row, Attribute attribute) const
{
    return m_data.Get(row.value, attribute, GetNoteType());
}

int QVxNotePrecisionDlg::GetPrecision(const Row& row, Attribute attribute) const
{
    const bool isAlternate = attribute == Attribute::AltPrecision;
    const int setting = ZExNoteSettings::GetNumber(row.value, attribute);
    const ZExPrecision precision{int(Get(row, attribute)), m_data.GetNotes().IsFraction(setting, GetNoteType())};
    if (!isAlternate && !ZExNoteSettings::IsAngle(row.value) && !IsInUnitOfStyle())
        return precision.InOtherUnit().number;
    if (precision.isFraction || ZExNoteSettings::IsAngle(row.value) ||
        (isAlternate ? !m_data.isAlternateFractional : IsDecimal(row)))
        return precision.number;
    const KYxUnitPtr unit =
        isAlternate ? ZExUnitUtil::GetTransientDefaultLengthUnit(m_data.alternateUnit) : GetLinearUnits();
    const double size = GetSize(row.value);
    return size ? precision.GetFraction(size, unit->InternalFactor()) : -1;
}

void QVxNotePrecisionDlg::Set(const Row& row, Attribute attribute, double value)
{
    m_data.Set(row.value, attribute, GetNoteType(), value, IsInUnitOfStyle());
}

KYxUnitPtr QVxNotePrecisionDlg::GetLinearUnits() const
{
    return ZExUnitUtil::GetTransientDefaultLengthUnit(m_data.GetLengthUnit());
}

KYxUnitPtr QVxNotePrecisionDlg::GetAngularUnits() const
{
    const TQuRef<KYxUnitManager> units = GetUnits(m_document);
    return (units ? units->System() : KYxUnitSystem()).InstanceAngle();
}

// --- The dialog opens, and ends --------------------------------------------------------------------------------------

void QVxNotePrecisionDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    for (size_t i = 0; i < m_controls.size(); ++i) {
        const Row& row = GetRows()[i];
        Controls& controls = m_controls[i];
        const std::pair<UINT, CWnd*> items[] = {{row.picture, &controls.picture},
                                                {row.precision, &controls.precision},
                                                {row.altPrecision, &controls.altPrecision},
                                                {row.hasTolerance, &controls.hasTolerance},
                                                {row.method, &controls.method},
                                                {row.tolPrecision, &controls.tolPrecision},
                                                {row.altTolPrecision, &controls.altTolPrecision}};
        for (const auto& [id, control] : items)
            if (id)
                DDX_Control(exchange, int(id), *control);
    }
}

BOOL QVxNotePrecisionDlg::OnInitDialog()
{
    QVxDialog::OnInitDialog();
    m_before = m_data;
    for (size_t i = 0; i < m_controls.size(); ++i)
        InitRow(GetRows()[i], m_controls[i]);

    m_places.clear();
    for (const CWnd* each = GetWindow(GW_CHILD); each; each = each->GetWindow(GW_HWNDNEXT)) {
        CRect& place = m_places[each->GetDlgCtrlID()];
        each->GetWindowRect(&place);
        ScreenToClient(&place);
    }
    CRect window;
    GetWindowRect(&window);
    m_size = window.Size();
    Arrange();
    UpdateValues();
    EnableControls();
    return TRUE;
}

bool QVxNotePrecisionDlg::IsInUnitOfStyle() const
{
    const KYxUnitPtr ofStyle = ZExUnitUtil::GetTransientDefaultLengthUnit(m_data.GetLengthUnit());
    return GetLinearUnits()->InternalFactor() == ofStyle->InternalFactor();
}

bool QVxNotePrecisionDlg::IsDecimal(const Row& row) const
{
    const bool isFactor = !row.method;
    return ZExNoteSettings::IsAngle(row.value) ? m_data.isAngularDecimal
                                               : isFactor || !m_data.isLinearFractional || !IsInUnitOfStyle();
}

void QVxNotePrecisionDlg::InitRow(const Row& row, Controls& controls)
{
    controls.picture.SetBitmap(row.bitmap);
    const bool isAngle = ZExNoteSettings::IsAngle(row.value), isDecimal = IsDecimal(row);
    controls.precision.Initialize(int(Get(row, Attribute::Precision)), isDecimal, !isAngle);
    if (row.altPrecision)
        controls.altPrecision.Initialize(int(Get(row, Attribute::AltPrecision)), !m_data.isAlternateFractional, true);
    if (!row.method)
        return;
    FillToleranceMethodCombo(controls.method);
    controls.tolPrecision.Initialize(int(Get(row, Attribute::TolPrecision)), isDecimal, !isAngle);
    if (row.altTolPrecision)
        controls.altTolPrecision.Initialize(int(Get(row, Attribute::AltTolPrecision)), !m_data.isAlternateFractional,
                                            true);
    for (const auto& [edit, id] : {std::pair(&controls.upper, row.upper), {&controls.lower, row.lower}}) {
        edit->SetUnitManager(GetUnits(m_document));
        edit->SetEType(isAngle ? QVxRealEditCtrlBase::Angle : QVxRealEditCtrlBase::Length);
        edit->SetExpectedUnit(isAngle ? *GetAngularUnits() : *GetLinearUnits());
        edit->SetLowerRange(-DBL_MAX, true);
        edit->SetUpperRange(DBL_MAX, false);
        edit->Attach(id, this);
        edit->Refresh(true);
    }
}

void QVxNotePrecisionDlg::OnOK()
{
    if (!QVxCommittingCtrl::CommitAll(*this))
        return;
    for (size_t i = 0; i < m_controls.size(); ++i) {
        const Row& row = GetRows()[i];
        if (!m_controls[i].lower.m_hWnd || !m_controls[i].lower.IsWindowEnabled() ||
            Get(row, Attribute::Upper) >= Get(row, Attribute::Lower))
            continue;
        AfxMessageBox(JAxUtil::LoadJAxMessage(MSG_TOLERANCE_CROSSED));
        m_controls[i].upper.SetFocus();
        return;
    }
    QVxDialog::OnOK();
}

void QVxNotePrecisionDlg::OnCancel()
{
    m_data = m_before;
    QVxDialog::OnCancel();
}

// --- What the controls show ------------------------------------------------------------------------------------------

void QVxNotePrecisionDlg::UpdateValues()
{
    CheckDlgButton(int(m_layout.globalPrecision), m_data.Get(m_layout.useGlobalPrecision, GetNoteType()));
    for (size_t i = 0; i < m_controls.size(); ++i) {
        const Row& row = GetRows()[i];
        Controls& controls = m_controls[i];
        controls.precision.Show(GetPrecision(row, Attribute::Precision));
        if (row.altPrecision)
            controls.altPrecision.Show(GetPrecision(row, Attribute::AltPrecision));
        if (!row.method)
            continue;
        QVxDialogUtil::SetCheck(controls.hasTolerance, Get(row, Attribute::HasTolerance) != 0);
        if (!QVxDialogUtil::SetCurSelData(controls.method, uintptr_t(Get(row, Attribute::TolMethod)))) {
            controls.method.SetCurSel(0);
            Set(row, Attribute::TolMethod, ZExDimStyle::eSymmetric);
        }
        controls.tolPrecision.Show(int(Get(row, Attribute::TolPrecision)));
        if (row.altTolPrecision)
            controls.altTolPrecision.Show(int(Get(row, Attribute::AltTolPrecision)));
    }
    UpdateToleranceDisplayPrecision();
}

void QVxNotePrecisionDlg::UpdateToleranceDisplayPrecision()
{
    for (size_t i = 0; i < m_controls.size(); ++i) {
        const Row& row = GetRows()[i];
        if (!row.method)
            continue;
        const int precision = int(
            std::max(Get(row, Attribute::TolPrecision), Get(row, Attribute::AltTolPrecision))); // angles: 0 for this
        const KYxUnitDisplaySettings settings = CreateToleranceDisplaySettings(m_document, precision, precision);
        for (QVxRealEditCtrlEx* const edit : {&m_controls[i].upper, &m_controls[i].lower})
            edit->SetFormatSettings(true, &settings, KYxUnitSimple::ValueOnly);
    }
    RefreshEdits();
}

void QVxNotePrecisionDlg::EnableControls()
{
    const bool isPrecisionFree = !m_data.Get(m_layout.useGlobalPrecision, GetNoteType());
    for (size_t i = 0; i < m_controls.size(); ++i) {
        const Row& row = GetRows()[i];
        Controls& controls = m_controls[i];
        controls.precision.EnableWindow(isPrecisionFree);
        if (row.altPrecision)
            controls.altPrecision.EnableWindow(isPrecisionFree);
        if (!row.method)
            continue;
        const bool isFixed = IsToleranceFixed(row), isOn = !isFixed && Get(row, Attribute::HasTolerance) != 0;
        const int method = int(Get(row, Attribute::TolMethod));
        const bool hasBoth = method == ZExDimStyle::eDeviation || method == ZExDimStyle::eLimitsStacked;
        const bool hasPrecision = isOn && method != ZExDimStyle::eMaximum && method != ZExDimStyle::eMinimum;
        controls.hasTolerance.EnableWindow(!isFixed);
        controls.method.EnableWindow(isOn);
        controls.upper.EnableWindow(isOn && (hasBoth || method == ZExDimStyle::eSymmetric));
        controls.lower.EnableWindow(isOn && hasBoth);
        controls.tolPrecision.EnableWindow(hasPrecision);
        if (row.altTolPrecision)
            controls.altTolPrecision.EnableWindow(hasPrecision);
    }
    RefreshEdits();
}

void QVxNotePrecisionDlg::CommitEdits()
{
    for (Controls& controls : m_controls)
        for (QVxRealEditCtrlEx* const edit : {&controls.upper, &controls.lower})
            if (edit->m_hWnd && edit->IsValid(false))
                edit->CommitOrGoBack();
}

void QVxNotePrecisionDlg::RefreshEdits()
{
    for (Controls& controls : m_controls)
        for (QVxRealEditCtrlEx* const edit : {&controls.upper, &controls.lower})
            if (edit->m_hWnd && (edit->IsValid(false) || !edit->IsWindowEnabled() || !(edit->GetStyle() & WS_VISIBLE)))
                edit->Refresh(true);
}

// --- What is seen ----------------------------------------------------------------------------------------------------

void QVxNotePrecisionDlg::Place(UINT id, bool isVisible, int right, int down, int wider, int higher)
{
    CWnd* const control = id ? GetDlgItem(int(id)) : nullptr;
    if (!control)
        return;
    const CRect& place = m_places[id];
    control->SetWindowPos(nullptr, place.left + right, place.top + down, place.Width() + wider, place.Height() + higher,
                          SWP_NOZORDER | SWP_NOACTIVATE | (isVisible ? SWP_SHOWWINDOW : SWP_HIDEWINDOW));
}

void QVxNotePrecisionDlg::Arrange()
{
    const std::span<const Row> rows = GetRows();
    const int pitch = m_places[rows[1].precision].top - m_places[rows[0].precision].top;
    int hidden = 0;
    for (const Row& row : rows) {
        const bool isUsed = IsUsed(row);
        const int down = -hidden * pitch;
        for (const UINT id : {row.picture, row.precision, row.altPrecision})
            Place(id, isUsed, 0, down);
        for (const UINT id :
             {row.hasTolerance, row.method, row.upper, row.lower, row.tolPrecision, row.altTolPrecision})
            Place(id, isUsed && m_isExpanded, 0, down);
        AdjustTooltip(row, isUsed);
        hidden += !isUsed;
    }

    const int down = -hidden * pitch;
    const int right = m_isExpanded ? 0 : m_places[m_layout.precisions].right - m_places[m_layout.expand].right;
    Place(m_layout.precisions, true, 0, 0, 0, down);
    Place(m_layout.tolerances, m_isExpanded, 0, 0, 0, down);
    Place(m_layout.toleranceMethod, m_isExpanded, 0, 0);
    for (const UINT label : kLabels)
        Place(label, m_isExpanded, 0, 0);
    Place(IDC_NOTE_HELP, true, 0, down);
    for (const UINT button : {m_layout.expand, UINT(IDOK), UINT(IDCANCEL)})
        Place(button, true, right, down);
    SetDlgItemText(int(m_layout.expand), m_isExpanded ? L"<<" : L">>");
    SetWindowPos(nullptr, 0, 0, m_size.cx + right, m_size.cy + down, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}

void QVxNotePrecisionDlg::AdjustTooltip(const Row& row, bool isVisible)
{
    GetToolTip().DelTool(this, row.tip);
    if (!isVisible)
        return;
    CRect place;
    GetDlgItem(int(row.picture))->GetWindowRect(&place);
    ScreenToClient(&place);
    GetToolTip().AddTool(this, CString(JAxUtil::LoadJAxMessage(row.tip)), &place, row.tip);
}

// --- What the user does ----------------------------------------------------------------------------------------------

BOOL QVxNotePrecisionDlg::OnCommand(WPARAM wParam, LPARAM lParam)
{
    const UINT id = LOWORD(wParam), code = HIWORD(wParam);
    if (code == BN_CLICKED && id == m_layout.globalPrecision) {
        OnUseGlobalPrecision();
        return TRUE;
    }
    if (code == BN_CLICKED && id == m_layout.expand) {
        OnExpandCollapseButton();
        return TRUE;
    }
    for (size_t i = 0; i < m_controls.size(); ++i)
        if (OnRowCommand(i, id, code))
            return TRUE;
    return QVxDialog::OnCommand(wParam, lParam);
}

bool QVxNotePrecisionDlg::OnRowCommand(size_t index, UINT id, UINT code)
{
    const Row& row = GetRows()[index];
    Controls& controls = m_controls[index];
    if (!id || (id == row.hasTolerance ? code != BN_CLICKED : code != CBN_SELENDOK))
        return false;
    if (id == row.hasTolerance) {
        CommitEdits();
        Set(row, Attribute::HasTolerance, QVxDialogUtil::GetChecked(controls.hasTolerance));
        EnableControls();
        return true;
    }
    if (id == row.method) {
        CommitEdits();
        if (controls.method.GetCurSel() >= 0)
            Set(row, Attribute::TolMethod, double(QVxDialogUtil::GetCurSelData(controls.method)));
        EnableControls();
        return true;
    }
    const std::tuple<UINT, const QVxDimPrecisionCombo*, Attribute> precisions[] = {
        {row.precision, &controls.precision, Attribute::Precision},
        {row.altPrecision, &controls.altPrecision, Attribute::AltPrecision},
        {row.tolPrecision, &controls.tolPrecision, Attribute::TolPrecision},
        {row.altTolPrecision, &controls.altTolPrecision, Attribute::AltTolPrecision}};
    for (const auto& [control, combo, attribute] : precisions) {
        if (id != control)
            continue;
        if (const int precision = combo->GetPrecision(); precision >= 0) {
            Set(row, attribute, precision);
            if (attribute == Attribute::TolPrecision || attribute == Attribute::AltTolPrecision) {
                CommitEdits();
                UpdateToleranceDisplayPrecision();
            }
        }
        return true;
    }
    return false;
}

void QVxNotePrecisionDlg::OnUseGlobalPrecision()
{
    CommitEdits();
    m_data.Set(m_layout.useGlobalPrecision, GetNoteType(), IsDlgButtonChecked(int(m_layout.globalPrecision)) != 0);
    EnableControls();
}

void QVxNotePrecisionDlg::OnExpandCollapseButton()
{
    CommitEdits();
    m_isExpanded = !m_isExpanded;
    Arrange();
    RefreshEdits();
}

LRESULT QVxNotePrecisionDlg::OnGetValueHandler(WPARAM id, LPARAM data)
{
    RecordOf(data).handled = false;
    for (const Row& row : GetRows())
        if (id && (id == row.upper || id == row.lower)) {
            RecordOf(data).answer = Get(row, id == row.upper ? Attribute::Upper : Attribute::Lower);
            RecordOf(data).handled = true;
        }
    return TRUE;
}

LRESULT QVxNotePrecisionDlg::OnSetValueHandler(WPARAM id, LPARAM data)
{
    RecordOf(data).handled = false;
    for (size_t i = 0; i < GetRows().size(); ++i) {
        const Row& row = GetRows()[i];
        if (!id || (id != row.upper && id != row.lower))
            continue;
        Set(row, id == row.upper ? Attribute::Upper : Attribute::Lower, RecordOf(data).value);
        RecordOf(data).handled = true;
        OnValueTyped(i);
    }
    return TRUE;
}

LRESULT QVxNotePrecisionDlg::OnSetFocusHandler(WPARAM id, LPARAM data)
{
    return QVxEnhancedCtrls::OnSetFocusHandler(this, UINT(id), &RecordOf(data));
}

LRESULT QVxNotePrecisionDlg::OnSkipValidateHandler(WPARAM id, LPARAM data)
{
    return QVxEnhancedCtrls::OnSkipValidateHandler(this, UINT(id), &RecordOf(data));
}
