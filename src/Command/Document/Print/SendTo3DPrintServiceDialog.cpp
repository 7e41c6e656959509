/*
 * Lets the user choose bodies, file type and size for the print service. All sizes derive from
 * m_scale and the model's extents: typing a scale rewrites the three sizes, and typing a size
 * recomputes the scale and rewrites the other two. Write raises m_isWriting so that these updates
 * don't start the handlers again. LoadSizes measures the model at the start and after each change
 * of what is printed. OK and the preview both validate, commit to QVx3DPrintContext and close, but
 * with different results, by which the calling command tells them apart.
 */
#include "Command/Document/Print/SendTo3DPrintServiceDialog.h"

#include "Command/Document/Print/3DPrintPreview.h"
#include "Command/Document/Print/Resources.h"
#include "JAx/Message.h"
#include "QvSrv/Print/3DPrintContext.h"
#include "QvSrv/Print/3DPrintPerformanceChecker.h"
#include "QvSrv/Print/DataManager.h"
#include "QvSrv/Print/StrUtils.h"
#include "Vy-Qoj/Geometry.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/UIUtil.h"

IMPLEMENT_DYNAMIC(QVxSendTo3DPrintServiceDialog, QVxDialog)

BEGIN_MESSAGE_MAP(QVxSendTo3DPrintServiceDialog, QVxDialog)
ON_BN_CLICKED(IDC_PRINT_PREVIEW, OnPreview)
ON_BN_CLICKED(IDC_PRINT_OPTIONS, OnOptions)
ON_BN_CLICKED(IDC_PRINT_ALL, OnPrintChoice)
ON_BN_CLICKED(IDC_PRINT_SELECTED, OnPrintChoice)
ON_EN_CHANGE(IDC_PRINT_SCALE, OnScaleChanged)
ON_EN_CHANGE(IDC_PRINT_LENGTH, OnLengthChanged)
ON_EN_CHANGE(IDC_PRINT_WIDTH, OnWidthChanged)
ON_EN_CHANGE(IDC_PRINT_HEIGHT, OnHeightChanged)
END_MESSAGE_MAP()

namespace {
// Applies to the displayed text only; the value handed over beside it stays unrounded.
constexpr int kDecimals = 4;

CString GetNameOfUnit(const KYxUnitSimple& unit)
{
    const auto isMetreBy = [&](double factor) {
        // Compares the ratio with a tolerance, because the factor is a floating-point number that
        // need not equal 0.01 or 0.001 exactly.
        return unit.Code() == KYxUnitSimple::Metre && std::abs(unit.Factor() / factor - 1) < 1e-9;
    };
    // An inch matches none of the branches below and keeps this default. Length units without a
    // name of their own here end up as millimetres.
    UINT message = MSG_PRINT_INCHES;
    if (unit.Code() == KYxUnitSimple::Foot)
        message = MSG_PRINT_FEET;
    else if (isMetreBy(0.01))
        message = MSG_PRINT_CENTIMETRES;
    else if (isMetreBy(1))
        message = MSG_PRINT_METRES;
    else if (unit.Code() == KYxUnitSimple::Micron)
        message = MSG_PRINT_MICRONS;
    else if (isMetreBy(0.001) || (unit.Type() == KYxUnitSimple::Length && unit.Code() != KYxUnitSimple::Metre &&
                                  unit.Code() != KYxUnitSimple::Inch))
        message = MSG_PRINT_MILLIMETRES;
    return JAxUtil::LoadJAxMessage(message);
}

// The range alone would let 0 pass, which lies within its tolerance.
bool HasLength(QVxRealEditCtrl& edit)
{
    double value = 0;
    return edit.AreUnitsValid(nullptr) && edit.IsContentParseable() && edit.IsRangeValid() &&
           edit.GetValueAsReal(value) && value >= vyx::get_resabs();
}

TQuRef<KYxUnitManager> UnitsOf(const ZOxSceneDoc* document)
{
    return document ? KYxUnitManager::Of(document->GetTQuDb()) : nullptr;
}
} // namespace

// Members are initialised in the order of their declaration, not of this list. The edits read
// m_unitManager and m_unit, so these two must stay declared before them.
QVxSendTo3DPrintServiceDialog::QVxSendTo3DPrintServiceDialog()
    : QVxDialog(IDD_PRINT_SERVICE), m_document(KAxDocUtil::GetActiveServerDocument()),
      m_unitManager(UnitsOf(m_document)), m_unit(*KYxUnitContext(m_unitManager).System().InstanceLength()),
      m_documentUnit(GetNameOfUnit(m_unit.GetSimpleUnit())), m_scaleEdit(m_unitManager, m_unit), m_length(*this),
      m_width(*this), m_height(*this)
{
    for (QVxRealEditCtrl* edit : GetEdits())
        edit->SetFlyOutPresent(false);
}

void QVxSendTo3DPrintServiceDialog::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_PRINT_ALL, m_all);
    DDX_Control(exchange, IDC_PRINT_SELECTED, m_selected);
    DDX_Control(exchange, IDC_PRINT_FILE_TYPE, m_fileType);
    constexpr wchar_t kRecent[] = L"3D Print Service";
    DDX_RealEditCtrl(exchange, IDC_PRINT_SCALE, m_scaleEdit, kRecent, L"Scale");
    DDX_RealEditCtrl(exchange, IDC_PRINT_LENGTH, m_length.edit, kRecent, L"Length");
    DDX_RealEditCtrl(exchange, IDC_PRINT_WIDTH, m_width.edit, kRecent, L"Width");
    DDX_RealEditCtrl(exchange, IDC_PRINT_HEIGHT, m_height.edit, kRecent, L"Height");
}

// --- What it shows ---------------------------------------------------------------------------------------------------

BOOL QVxSendTo3DPrintServiceDialog::OnInitDialog()
{
    const QVx3DPrintPerformanceChecker checker(L"Initial Send to 3D Print Service Dialog");
    QVxDialog::OnInitDialog();
    QVx3DPrintContext& context = *QVx3DPrintContext::Get();
    const QVxDataManager& manager = *QVxDataManager::Instance();
    // The names come from the context's map, which also yields the extension for a chosen name
    // later.
    for (const auto& [type, extension] : context.GetFileTypeInfoMap())
        m_fileType.AddString(type);
    for (QVxRealEditCtrl* edit : GetEdits()) {
        edit->SetLowerRange(vyx::get_resabs(), true);
        edit->SetUpperRange(std::numeric_limits<double>::max(), true);
        edit->SetToolTipState(false);
    }

    // A choice of selected bodies left from earlier can't hold when nothing is selected now.
    if (!manager.GetSelectionFlag())
        context.SetPrintSelected(false);
    m_selected.EnableWindow(manager.GetSelectionFlag());
    CheckRadioButton(IDC_PRINT_ALL, IDC_PRINT_SELECTED,
                     context.UseMe() && context.PrintSelected() ? IDC_PRINT_SELECTED : IDC_PRINT_ALL);
    const CString& type = context.GetSelectedFileType();
    // An empty type means the first entry. A type that isn't in the list gives -1, which leaves
    // the box without a selection.
    m_fileType.SetCurSel(type.IsEmpty() ? 0 : m_fileType.FindStringExact(-1, type));
    // Has to come before ShowStored, which multiplies the freshly measured extents by the stored
    // scale.
    LoadSizes();
    if (context.UseMe() && context.GetScalingData().isSet && m_hasGeometry)
        ShowStored();
    return TRUE;
}

// Measures what is printed now and shows it at the current m_scale, which survives a change of
// bodies. Without geometry all four edits show 0 and are disabled; ShowScale and ShowSize enable
// them again once there is something to measure.
void QVxSendTo3DPrintServiceDialog::LoadSizes()
{
    BBox box;
    m_hasGeometry = QVxDataManager::Instance()->CalculateMaxBBox(m_document, box);
    const PkGeVector3d extents = m_hasGeometry ? box.Max() - box.Min() : PkGeVector3d();
    m_length.ofModel = extents.x;
    // The model's Y is its height and Z its width, so the two are not taken in the order of the
    // axes.
    m_width.ofModel = extents.z;
    m_height.ofModel = extents.y;
    if (m_hasGeometry) {
        ShowScale();
        ShowSizes();
        return;
    }
    for (QVxRealEditCtrl* edit : GetEdits()) {
        Write(*edit, 0, {});
        edit->Enable(false);
    }
}

// The texts that the user typed before the preview, in their units.
void QVxSendTo3DPrintServiceDialog::ShowStored()
{
    const ScalingData& stored = QVx3DPrintContext::Get()->GetScalingData();
    m_scale = stored.scale;
    ShowScale();
    const bool isSameModel =
        stored.sizeX == m_length.ofModel && stored.sizeY == m_height.ofModel && stored.sizeZ == m_width.ofModel;
    Write(m_length.edit, m_length.ofModel * m_scale, stored.lengthText);
    Write(m_width.edit, m_width.ofModel * m_scale, stored.widthText);
    Write(m_height.edit, m_height.ofModel * m_scale, stored.heightText);
    if (!isSameModel) // other options or another choice, made in the preview
        ShowSizes();
}

void QVxSendTo3DPrintServiceDialog::Write(QVxRealEditCtrl& edit, double value, const CString& text)
{
    // Changing an edit's text from code sends the same notification as typing. The former value is
    // put back rather than false, so that a nested call doesn't end the protection of the outer
    // one.
    const bool wasWriting = std::exchange(m_isWriting, true);
    edit.ShowValue(value, text);
    m_isWriting = wasWriting;
}

void QVxSendTo3DPrintServiceDialog::ShowScale()
{
    m_scaleEdit.Enable(true);
    // The edit treats its number as a length in m_unit, so the scale is multiplied by the unit's
    // factor here and divided by it in OnScaleChanged. With a factor of 0.1, a scale of 2 is
    // written as 0.2 and read back as 2.
    Write(m_scaleEdit, m_scale * m_unit.InternalFactor(), QVxStrUtils::FormatDouble2String(m_scale, kDecimals));
}

// Takes the unit from the text of the first valid edit, beginning with the given one. A number
// without a unit counts as being in the document's unit.
CString QVxSendTo3DPrintServiceDialog::GetUnitOf(Size& size)
{
    // One that the user has spoilt follows the others.
    for (Size* each : {&size, &m_length, &m_width, &m_height})
        if (HasLength(each->edit)) {
            const CString unit = QVxStrUtils::ExtractUnitString(each->edit.GetValueText());
            return unit.IsEmpty() ? m_documentUnit : unit;
        }
    return m_documentUnit;
}

void QVxSendTo3DPrintServiceDialog::ShowSize(Size& size, const CString& unit)
{
    size.edit.Enable(size.ofModel > vyx::get_resabs()); // a flat model stays flat
    const double length = size.ofModel * m_scale;
    Write(size.edit, length, QVxStrUtils::ConvertDoubleCM2DocUnitStr(length, unit, kDecimals));
}

// What the user types decides in which unit the others are shown; otherwise each keeps its own.
void QVxSendTo3DPrintServiceDialog::ShowSizes(Size* typed)
{
    // The typed edit is left out so that its text stays exactly as the user entered it.
    for (Size* size : {&m_length, &m_width, &m_height})
        if (size != typed)
            ShowSize(*size, GetUnitOf(typed ? *typed : *size));
}

// --- What the user does ----------------------------------------------------------------------------------------------

bool QVxSendTo3DPrintServiceDialog::IsScaleValid()
{
    // An empty text is refused without being marked as invalid. The character check comes first
    // because the edit itself would accept a unit: "2*1.5" passes, "2 mm" doesn't.
    const CString text = m_scaleEdit.GetValueText();
    if (text.IsEmpty())
        return false;
    const bool isValid = CScaleEdit::IsValidScaleText(text) && HasLength(m_scaleEdit);
    if (!isValid)
        m_scaleEdit.SetSate(CScaleEdit::Invalid);
    return isValid;
}

bool QVxSendTo3DPrintServiceDialog::IsSizeValid(Size& size)
{
    // A flat extent has a disabled edit that the user can't correct, so it counts as valid.
    return size.ofModel <= vyx::get_resabs() || HasLength(size.edit);
}

void QVxSendTo3DPrintServiceDialog::OnScaleChanged()
{
    double value = 0;
    // m_isWriting is tested first, so the dialog's own updates neither change the scale nor mark
    // the edit. A half-typed or invalid entry keeps the last good scale.
    if (m_isWriting || !IsScaleValid() || !m_scaleEdit.GetValueAsReal(value))
        return;
    m_scale = value / m_unit.InternalFactor(); // the edit takes the number for a length
    ShowSizes();
}

void QVxSendTo3DPrintServiceDialog::OnSizeChanged(Size& size)
{
    double value = 0;
    // The flat extent is ruled out separately, since IsSizeValid accepts it and the division below
    // needs a real length.
    if (m_isWriting || !IsSizeValid(size) || !size.edit.GetValueAsReal(value) || size.ofModel <= vyx::get_resabs())
        return;
    // For a length of 5 cm in the model, typing "4 in" gives 10.16 / 5 = 2.032. A width of 3 cm
    // then becomes 6.096 cm and is shown as 2.4 in, in the unit just typed.
    m_scale = value / size.ofModel;
    ShowScale();
    ShowSizes(&size);
}

void QVxSendTo3DPrintServiceDialog::OnPrintChoice()
{
    const bool isSelectedOnly = m_selected.GetCheck() == BST_CHECKED;
    const QVx3DPrintPerformanceChecker checker(isSelectedOnly ? L"Selected" : L"All Visible");
    QVx3DPrintContext::Get()->SetUseMe();
    QVx3DPrintContext::Get()->SetPrintSelected(isSelectedOnly);
    // The manager has to know the choice before LoadSizes asks it for the box.
    QVxDataManager::Instance()->SetSelectedBodiesOnly(isSelectedOnly);
    LoadSizes();
}

void QVxSendTo3DPrintServiceDialog::OnOptions()
{
    if (MustStay())
        return;
    QVx3DPrintContext& context = *QVx3DPrintContext::Get();
    context.SetUseMe();
    CString type;
    m_fileType.GetWindowText(type);
    // The list holds the displayed name, while the options are looked up by extension, hence the
    // conversion.
    Apply3DPrintFileOptions(context.GetInterString(type));
    // Options that change the file's structure can change what is measured, so the sizes are taken
    // anew.
    if (context.GetFileStrctrChgFlag())
        LoadSizes();
}

// Guards every way out that uses the values, and the options too. Missing geometry is reported
// first; otherwise the first wrong edit, beginning with the scale, gets the focus after a single
// message.
bool QVxSendTo3DPrintServiceDialog::MustStay()
{
    if (!m_hasGeometry) {
        ShowNo3DPrintBodiesMessage();
        return true;
    }
    QVxRealEditCtrl* wrong = nullptr;
    if (!IsScaleValid())
        wrong = &m_scaleEdit;
    for (Size* size : {&m_length, &m_width, &m_height})
        if (!wrong && !IsSizeValid(*size))
            wrong = &size->edit;
    if (!wrong)
        return false;
    ZOxUIUtil::OkBox(MSG_PRINT_WRONG_VALUE);
    wrong->SetFocus();
    return true;
}

// Expects values that MustStay has accepted. It stores the typed texts besides the numbers, so
// that ShowStored can bring them back with their units.
void QVxSendTo3DPrintServiceDialog::Commit()
{
    QVx3DPrintContext& context = *QVx3DPrintContext::Get();
    context.SetUseMe();
    CString type;
    m_fileType.GetWindowText(type);
    context.SetSelectedFileType(type);
    context.SetPrintSelected(m_selected.GetCheck() == BST_CHECKED);
    context.SetScalingData({m_scale, m_length.ofModel, m_width.ofModel, m_height.ofModel, m_length.edit.GetValueText(),
                            m_width.edit.GetValueText(), m_height.edit.GetValueText(), true});
}

void QVxSendTo3DPrintServiceDialog::OnOK()
{
    if (MustStay())
        return;
    Commit();
    QVxDialog::OnOK();
}

void QVxSendTo3DPrintServiceDialog::OnPreview()
{
    if (MustStay())
        return;
    Commit();
    // This result tells the service command that the job goes on, so it keeps the bodies and the
    // context instead of clearing them. The preview itself is posted, as it must not start inside
    // this handler.
    EndDialog(ID_3D_PRINT_PREVIEW);
    PostCommandToActiveView(ID_3D_PRINT_PREVIEW);
}

BOOL QVxSendTo3DPrintServiceDialog::PreTranslateMessage(MSG* message)
{
    // The keys that turn the view have nothing to turn here.
    const bool isKey = message->message == WM_KEYDOWN || message->message == WM_KEYUP;
    // These are F2 to F5. TRUE reports them as handled, so they go no further; F1 still passes on.
    if (isKey && message->wParam >= VK_F1 + 1 && message->wParam <= VK_F1 + 4)
        return TRUE;
    return QVxDialog::PreTranslateMessage(message);
}
