#include "Command/DimensionFormat/HoleNoteFormatDlg.h"

#include "Command/DimensionFormat/HoleNote/Resources.h"
#include "Command/DimensionFormat/HolePrecisionAndTolerancesDlg.h"
#include "Command/DimensionFormat/QuantityNoteDlgs.h"
#include "Command/DimensionFormat/Resources.h"
#include "Command/Text/TextFormaterUtil.h"
#include "JAx/Message.h"
#include "KU/Document.h"
#include "Util/DialogUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Text/String.h"

#include <algorithm>

using NoteStyle = ZExDimensionStyle;

BEGIN_MESSAGE_MAP(QVxHoleNoteFormatDlg, QVxNoteTextDlg)
ON_NOTIFY(kNotifyStackProperties, IDC_HOLE_NOTE_TEXT, OnEditStackProperties)
ON_BN_CLICKED(IDC_HOLE_NOTE_USE_DEFAULT, OnUseDefault)
ON_BN_CLICKED(IDC_HOLE_NOTE_TAP_DRILL, OnShowTapDrill)
ON_BN_CLICKED(IDC_HOLE_NOTE_RIGHT_HANDED, OnShowRightHanded)
ON_BN_CLICKED(IDC_HOLE_NOTE_PART_UNITS, OnUsePartUnits)
ON_BN_CLICKED(IDC_HOLE_NOTE_PRECISION, OnPrecisionAndTolerances)
ON_BN_CLICKED(IDC_HOLE_NOTE_QUANTITY, OnEditQuantityNote)
END_MESSAGE_MAP()

namespace {

constexpr COLORREF kTransparent = RGB(192, 192, 192);

enum ENoteKind
{
    Hole = 1,
    Slot = 2,
    Both = Hole | Slot,
};
struct NoteToken
{
    UINT button, bitmap;
    uint32_t tip; // message
    std::wstring (*get)();
    ENoteKind shown, enabled; // for which notes
};
constexpr NoteToken kNoteTokens[] = {
    {IDC_TOKEN_HOLE_DIA, IDB_NOTE_HOLE_DIA, MSG_TOKEN_HOLE_DIA, &NoteStyle::GetHoleDiaToken, Hole, Hole},
    {IDC_TOKEN_CBORE_DIA, IDB_NOTE_CBORE, MSG_TOKEN_CBORE_DIA, &NoteStyle::GetHoleCBDiaToken, Hole, Hole},
    {IDC_TOKEN_CSINK_DIA, IDB_NOTE_CSINK, MSG_TOKEN_CSINK_DIA, &NoteStyle::GetHoleCSDiaToken, Hole, Hole},
    {IDC_TOKEN_THREAD, IDB_TOKEN_THREAD, MSG_TOKEN_THREAD, &NoteStyle::GetHoleThreadDesignationToken, Hole, Hole},
    {IDC_TOKEN_THREAD_PITCH, IDB_TOKEN_THREAD_PITCH, MSG_TOKEN_THREAD_PITCH, &NoteStyle::GetHoleThreadPitchToken, Hole,
     Hole},
    {IDC_TOKEN_CUSTOM_THREAD, IDB_TOKEN_CUSTOM_THREAD, MSG_TOKEN_CUSTOM_THREAD,
     &NoteStyle::GetHoleThreadCustomDesignationToken, Hole, Hole},
    {IDC_TOKEN_THREAD_CLASS, IDB_TOKEN_THREAD_CLASS, MSG_TOKEN_THREAD_CLASS, &NoteStyle::GetHoleThreadClassToken, Hole,
     Hole},
    {IDC_TOKEN_THREAD_DEPTH, IDB_NOTE_THREAD_DEPTH, MSG_TOKEN_THREAD_DEPTH, &NoteStyle::GetHoleThreadDepthToken, Hole,
     Hole},
    {IDC_TOKEN_DRILL_DIA, IDB_NOTE_TAP_DRILL, MSG_TOKEN_DRILL_DIA, &NoteStyle::GetHoleTapDrillDiaToken, Hole, Hole},
    {IDC_TOKEN_DRILL_POINT, IDB_TOKEN_DRILL_POINT, MSG_TOKEN_DRILL_POINT, &NoteStyle::GetHoleDrillPointToken, Hole,
     Hole},
    {IDC_TOKEN_THREAD_DIRECTION, IDB_TOKEN_THREAD_DIRECTION, MSG_TOKEN_THREAD_DIRECTION,
     &NoteStyle::GetHoleThreadDirectionToken, Hole, Hole},
    {IDC_TOKEN_SLOT_WIDTH, IDB_NOTE_SLOT_WIDTH, MSG_NOTE_SLOT_WIDTH, &NoteStyle::GetSlotWidthToken, Slot, Slot},
    {IDC_TOKEN_SLOT_LENGTH, IDB_NOTE_SLOT_LENGTH, MSG_NOTE_SLOT_LENGTH, &NoteStyle::GetSlotLengthToken, Slot, Slot},
    {IDC_TOKEN_CBORE_WIDTH, IDB_TOKEN_CBORE_WIDTH, MSG_TOKEN_CBORE_WIDTH, &NoteStyle::GetSlotCBWidthToken, Slot, Slot},
    {IDC_TOKEN_CBORE_LENGTH, IDB_TOKEN_CBORE_LENGTH, MSG_TOKEN_CBORE_LENGTH, &NoteStyle::GetSlotCBLengthToken, Slot,
     Slot},
    {IDC_TOKEN_CSINK_WIDTH, IDB_TOKEN_CSINK_WIDTH, MSG_TOKEN_CSINK_WIDTH, &NoteStyle::GetSlotCSWidthToken, Slot, Slot},
    {IDC_TOKEN_CSINK_LENGTH, IDB_TOKEN_CSINK_LENGTH, MSG_TOKEN_CSINK_LENGTH, &NoteStyle::GetSlotCSLengthToken, Slot,
     Slot},
    {IDC_TOKEN_DEPTH, IDB_NOTE_HOLE_DEPTH, MSG_TOKEN_DEPTH, &NoteStyle::GetHoleDepthToken, Both, Hole},
    {IDC_TOKEN_SLOT_DEPTH, IDB_NOTE_HOLE_DEPTH, MSG_TOKEN_SLOT_DEPTH, &NoteStyle::GetHoleDepthToken, Both, Slot},
    {IDC_TOKEN_CBORE_DEPTH, IDB_NOTE_CBORE_DEPTH, MSG_TOKEN_CBORE_DEPTH, &NoteStyle::GetHoleCBDepthToken, Both, Both},
    {IDC_TOKEN_CSINK_ANGLE, IDB_NOTE_CSINK_ANGLE, MSG_TOKEN_CSINK_ANGLE, &NoteStyle::GetHoleCSAngleToken, Both, Both},
    {IDC_TOKEN_CSINK_DEPTH, IDB_NOTE_CSINK_DEPTH, MSG_TOKEN_CSINK_DEPTH, &NoteStyle::GetHoleCSDepthToken, Both, Both},
    {IDC_TOKEN_QUANTITY_NOTE, IDB_TOKEN_QUANTITY_NOTE, MSG_TOKEN_QUANTITY_NOTE, &NoteStyle::GetHoleQuantityNoteToken,
     Both, Both},
    {IDC_TOKEN_FASTENER, IDB_TOKEN_FASTENER, MSG_TOKEN_FASTENER, &NoteStyle::GetHoleFastenerTypeToken, Both, Both},
    {IDC_TOKEN_FASTENER_SIZE, IDB_TOKEN_FASTENER_SIZE, MSG_TOKEN_FASTENER_SIZE, &NoteStyle::GetHoleFastenerSizeToken,
     Both, Both},
    {IDC_TOKEN_FASTENER_FIT, IDB_TOKEN_FASTENER_FIT, MSG_TOKEN_FASTENER_FIT, &NoteStyle::GetHoleFastenerFitToken, Both,
     Both},
};

struct NoteType
{
    int type;
    uint32_t name; // message
};
constexpr NoteType kHoleTypes[] = {{0, MSG_HOLE_THROUGH},
                                   {5, MSG_HOLE_THROUGH_CBORE},
                                   {10, MSG_HOLE_THROUGH_CSINK},
                                   {42, MSG_HOLE_THROUGH_SPOTFACE},
                                   {15, MSG_HOLE_BLIND},
                                   {20, MSG_HOLE_BLIND_CBORE},
                                   {25, MSG_HOLE_BLIND_CSINK},
                                   {43, MSG_HOLE_BLIND_SPOTFACE},
                                   {1, MSG_HOLE_THROUGH_FULL_THREAD},
                                   {6, MSG_HOLE_THROUGH_CBORE_FULL_THREAD},
                                   {11, MSG_HOLE_THROUGH_CSINK_FULL_THREAD},
                                   {44, MSG_HOLE_THROUGH_SPOTFACE_FULL_THREAD},
                                   {16, MSG_HOLE_BLIND_FULL_THREAD},
                                   {21, MSG_HOLE_BLIND_CBORE_FULL_THREAD},
                                   {26, MSG_HOLE_BLIND_CSINK_FULL_THREAD},
                                   {48, MSG_HOLE_BLIND_SPOTFACE_FULL_THREAD},
                                   {3, MSG_HOLE_THROUGH_FULL_THREAD_DRILL},
                                   {8, MSG_HOLE_THROUGH_CBORE_FULL_THREAD_DRILL},
                                   {13, MSG_HOLE_THROUGH_CSINK_FULL_THREAD_DRILL},
                                   {45, MSG_HOLE_THROUGH_SPOTFACE_FULL_THREAD_DRILL},
                                   {18, MSG_HOLE_BLIND_FULL_THREAD_DRILL},
                                   {23, MSG_HOLE_BLIND_CBORE_FULL_THREAD_DRILL},
                                   {28, MSG_HOLE_BLIND_CSINK_FULL_THREAD_DRILL},
                                   {49, MSG_HOLE_BLIND_SPOTFACE_FULL_THREAD_DRILL},
                                   {2, MSG_HOLE_THROUGH_THREAD},
                                   {7, MSG_HOLE_THROUGH_CBORE_THREAD},
                                   {12, MSG_HOLE_THROUGH_CSINK_THREAD},
                                   {46, MSG_HOLE_THROUGH_SPOTFACE_THREAD},
                                   {17, MSG_HOLE_BLIND_THREAD},
                                   {22, MSG_HOLE_BLIND_CBORE_THREAD},
                                   {27, MSG_HOLE_BLIND_CSINK_THREAD},
                                   {50, MSG_HOLE_BLIND_SPOTFACE_THREAD},
                                   {4, MSG_HOLE_THROUGH_THREAD_DRILL},
                                   {9, MSG_HOLE_THROUGH_CBORE_THREAD_DRILL},
                                   {14, MSG_HOLE_THROUGH_CSINK_THREAD_DRILL},
                                   {47, MSG_HOLE_THROUGH_SPOTFACE_THREAD_DRILL},
                                   {19, MSG_HOLE_BLIND_THREAD_DRILL},
                                   {24, MSG_HOLE_BLIND_CBORE_THREAD_DRILL},
                                   {29, MSG_HOLE_BLIND_CSINK_THREAD_DRILL},
                                   {51, MSG_HOLE_BLIND_SPOTFACE_THREAD_DRILL},
                                   {30, MSG_HOLE_THROUGH_TAPER},
                                   {31, MSG_HOLE_THROUGH_CSINK_TAPER},
                                   {32, MSG_HOLE_THROUGH_CBORE_TAPER},
                                   {33, MSG_HOLE_BLIND_TAPER},
                                   {34, MSG_HOLE_BLIND_CSINK_TAPER},
                                   {35, MSG_HOLE_BLIND_CBORE_TAPER},
                                   {36, MSG_HOLE_THROUGH_TAPER_DRILL},
                                   {37, MSG_HOLE_THROUGH_CSINK_TAPER_DRILL},
                                   {38, MSG_HOLE_THROUGH_CBORE_TAPER_DRILL},
                                   {39, MSG_HOLE_BLIND_TAPER_DRILL},
                                   {40, MSG_HOLE_BLIND_CSINK_TAPER_DRILL},
                                   {41, MSG_HOLE_BLIND_CBORE_TAPER_DRILL}};
constexpr NoteType kSlotTypes[] = {
    {ZExDimStyle::eThroughSlot, MSG_HOLE_THROUGH},
    {ZExDimStyle::eSlotWithCounterbore, MSG_HOLE_THROUGH_CBORE},
    {ZExDimStyle::eSlotWithCountersink, MSG_HOLE_THROUGH_CSINK},
    {ZExDimStyle::eSlotWithSpotface, MSG_HOLE_THROUGH_SPOTFACE},
    {ZExDimStyle::eBlindSlot, MSG_HOLE_BLIND},
    {ZExDimStyle::eBlindSlotWithCounterbore, MSG_HOLE_BLIND_CBORE},
    {ZExDimStyle::eBlindSlotWithCountersink, MSG_HOLE_BLIND_CSINK},
    {ZExDimStyle::eBlindSlotWithSpotface, MSG_HOLE_BLIND_SPOTFACE},
};

bool IsAssembly(const ZOxSceneDoc& document)
{
    const auto* const interface = TQu::InterfaceSet(document.GetTQuDb()).Find<QOxDocument>(JAxGuidForQOxDocument);
    return interface && interface->GetDocumentType() == QOxDocument::AssemblyDocument;
}

} // namespace

QVxHoleNoteFormatDlg::QVxHoleNoteFormatDlg(const TQuRef<ZExHoleNoteState>& note,
                                           const SmartPtr<ZExDimensionStyleWrapper>& style, ZOxSceneDoc* document,
                                           CWnd* parent, CCmdTarget* notifyTarget)
    : QVxNoteTextDlg(IDD_HOLE_NOTE, m_styleData, document, parent, notifyTarget), m_noteState(note),
      m_holeType(note->GetDimStyleHoleType()), m_slotType(note->GetDimStyleSlotType()), m_isSlot(note->IsSlot()),
      m_isRightHanded(note->HasFlag(ZExHoleNoteState::RightHanded)),
      m_workString(TQuNew<KYxString>(document->GetTQuDb().TransientSegment())), m_edited(*this, document),
      m_tokenButtons(std::size(kNoteTokens))
{
    m_edited.GetControl().SetAllowedBehaviors(kAllowStacks | kAllowAutoStack | kCopyPlainTextOnly);
    m_styleData.SetValuesFromStyle(*style, document);
    m_styleData.Initialize(*note);
    // It comes back when the user tries the usual one.
    if (!note->GetFormat().empty())
        m_isSlot ? m_styleData.SetSlotFormat(m_slotType, note->GetFormat())
                 : m_styleData.SetHoleFormat(m_holeType, note->GetFormat());
}

QVxHoleNoteFormatDlg::~QVxHoleNoteFormatDlg() = default;

UINT QVxHoleNoteFormatDlg::GetHelpID() const
{
    return m_isSlot ? IDH_SLOT_NOTE : IDH_HOLE_NOTE;
}

// --- Opening ---------------------------------------------------------------------------------------------------------

void QVxHoleNoteFormatDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxNoteTextDlg::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_HOLE_NOTE_TEXT, m_edited.GetControl());
    for (size_t i = 0; i < std::size(kNoteTokens); ++i)
        DDX_Control(exchange, int(kNoteTokens[i].button), m_tokenButtons[i]);
    DDX_Control(exchange, IDC_HOLE_NOTE_PRECISION, m_precisionButton);
    DDX_Control(exchange, IDC_HOLE_NOTE_QUANTITY, m_quantityNoteButton);
}

BOOL QVxHoleNoteFormatDlg::OnInitDialog()
{
    const IgnoredEditorChanges ignored(m_edited.GetEditor());
    QVxNoteTextDlg::OnInitDialog();
    SetWindowText(CString(JAxUtil::LoadJAxMessage(m_isSlot ? MSG_EDIT_SLOT_NOTE : MSG_EDIT_HOLE_NOTE)));
    FillTypes();
    InitButtons();
    const KYxTextLook& look = m_noteState->GetLook();
    m_edited.Init(m_styleData.GetTextStyle());
    m_edited.SetColors({.background = QVxTextFormaterUtil::GetBackgroundColorRef(),
                        .text = QVxTextFormaterUtil::EvaluateColorRef(look.color, {}, look.isColorByLayer)});
    InitControls();
    return TRUE;
}

void QVxHoleNoteFormatDlg::FillTypes()
{
    auto& combo = static_cast<CComboBox&>(*GetDlgItem(m_isSlot ? IDC_HOLE_NOTE_SLOT_TYPE : IDC_HOLE_NOTE_TYPE));
    for (const NoteType& type :
         m_isSlot ? std::span<const NoteType>(kSlotTypes) : std::span<const NoteType>(kHoleTypes))
        QVxDialogUtil::AddStringWithData(combo, JAxUtil::LoadJAxMessage(type.name), uintptr_t(type.type));
    GetDlgItem(IDC_HOLE_NOTE_SLOT_TYPE)->ShowWindow(m_isSlot ? SW_SHOW : SW_HIDE);
    GetDlgItem(IDC_HOLE_NOTE_TYPE)->ShowWindow(m_isSlot ? SW_HIDE : SW_SHOW);
}

void QVxHoleNoteFormatDlg::SelectType()
{
    auto& combo = static_cast<CComboBox&>(*GetDlgItem(m_isSlot ? IDC_HOLE_NOTE_SLOT_TYPE : IDC_HOLE_NOTE_TYPE));
    combo.SetCurSel(
        std::max(0, QVxDialogUtil::FindFirstData(combo, uintptr_t(m_isSlot ? int(m_slotType) : int(m_holeType)))));
}

void QVxHoleNoteFormatDlg::InitButtons()
{
    CToolTipCtrl& tips = GetToolTip();
    for (size_t i = 0; i < std::size(kNoteTokens); ++i) {
        const NoteToken& token = kNoteTokens[i];
        m_tokenButtons[i].SetBitmap(token.bitmap, kTransparent);
        m_tokenButtons[i].ShowWindow(token.shown & (m_isSlot ? Slot : Hole) ? SW_SHOW : SW_HIDE);
        tips.AddTool(&m_tokenButtons[i], CString(JAxUtil::LoadJAxMessage(token.tip)));
    }
    m_precisionButton.SetIcon(IDI_HOLE_NOTE_PRECISION);
    m_quantityNoteButton.SetIcon(IDI_HOLE_NOTE_QUANTITY);
    tips.AddTool(&m_precisionButton, CString(JAxUtil::LoadJAxMessage(MSG_TIP_NOTE_PRECISION)));
    tips.AddTool(&m_quantityNoteButton, CString(JAxUtil::LoadJAxMessage(MSG_TIP_NOTE_QUANTITY)));
    tips.AddTool(GetDlgItem(IDC_HOLE_NOTE_RIGHT_HANDED), CString(JAxUtil::LoadJAxMessage(MSG_TIP_NOTE_RIGHT_HANDED)));
}

void QVxHoleNoteFormatDlg::InitControls()
{
    SelectType();
    LoadFormatText(true);
    CheckDlgButton(IDC_HOLE_NOTE_USE_DEFAULT, m_noteState->UsesDefault());
    CheckDlgButton(IDC_HOLE_NOTE_TAP_DRILL, m_noteState->ShowsTapDrill());
    CheckDlgButton(IDC_HOLE_NOTE_RIGHT_HANDED, m_noteState->HasFlag(ZExHoleNoteState::RightHanded));
    CheckDlgButton(IDC_HOLE_NOTE_PART_UNITS, m_noteState->UsesPartUnits());
    UpdateControls();
}

void QVxHoleNoteFormatDlg::UpdateControls()
{
    const bool isOwn = !IsDlgButtonChecked(IDC_HOLE_NOTE_USE_DEFAULT);
    for (const UINT control : {IDC_HOLE_NOTE_TEXT, IDC_NOTE_CHARACTERS})
        GetDlgItem(int(control))->EnableWindow(isOwn);
    for (size_t i = 0; i < std::size(kNoteTokens); ++i)
        m_tokenButtons[i].EnableWindow(isOwn && kNoteTokens[i].enabled & (m_isSlot ? Slot : Hole));

    const bool allowsAll = m_noteState->IsOverridden();
    GetDlgItem(IDC_HOLE_NOTE_TAP_DRILL)
        ->EnableWindow(allowsAll || m_noteState->HasFlag(ZExHoleNoteState::AllowsTapDrillSwitch));
    GetDlgItem(IDC_HOLE_NOTE_RIGHT_HANDED)->EnableWindow(allowsAll || m_isRightHanded);
    for (const UINT control : {IDC_HOLE_NOTE_QUANTITY, IDC_HOLE_NOTE_QUANTITY_LABEL})
        GetDlgItem(int(control))->ShowWindow(IsAssembly(*GetDocument()) ? SW_HIDE : SW_SHOW);
}

// --- The format ------------------------------------------------------------------------------------------------------

void QVxHoleNoteFormatDlg::LoadFormatText(bool fromNote)
{
    const auto get = [&] {
        return m_isSlot ? m_styleData.GetSlotFormat(m_slotType) : m_styleData.GetHoleFormat(m_holeType);
    };
    m_formatText = fromNote && !m_noteState->UsesDefault() ? m_noteState->GetFormat() : get();
    if (m_formatText.empty()) { // nobody has worded the type yet: the usual format is where he begins
        const bool usesDefault = GetUseDefault();
        SetUseDefault(true);
        m_formatText = get();
        SetUseDefault(usesDefault);
        m_isSlot ? m_styleData.SetSlotFormat(m_slotType, m_formatText)
                 : m_styleData.SetHoleFormat(m_holeType, m_formatText);
    }
    const int font = m_noteState->GetTextFontId();
    m_workString->SetFormattedText({.value = m_formatText, .defaultFont = font >= 0 ? font : m_styleData.GetFontId()});
    m_edited.Load(*m_workString);
    m_edited.Store(*m_workString, {.widthFactor = m_styleData.GetTextStyle()->GetAspectRatio()});
    m_loadedAsWritten = m_workString->GetOriginalValue();
}

std::wstring QVxHoleNoteFormatDlg::GetFormattedText()
{
    m_edited.Store(*m_workString, {.widthFactor = m_styleData.GetTextStyle()->GetAspectRatio()});
    const std::wstring& text = m_workString->GetOriginalValue();
    return text == m_loadedAsWritten ? m_formatText : text; // the editor names fonts that nobody has chosen
}

void QVxHoleNoteFormatDlg::ApplyTo(ZExHoleNoteState& note)
{
    const bool usesDefault = GetUseDefault();
    if (!usesDefault)
        note.SetFormat(m_hWnd ? GetFormattedText() : m_formatText);
    note.SetUseDefault(usesDefault);
    note.SetUsePartUnits(GetUsePartUnits());
    ZExNoteSettings settings = m_styleData.GetNotes();
    const int type = m_isSlot ? int(m_slotType) : int(m_holeType);
    if (!m_isSlot) {
        note.SetDimStyleHoleType(m_holeType);
        note.SetShowTapDrill(m_styleData.GetHoleShowTapDrill(m_holeType));
        note.SetFlag(ZExHoleNoteState::RightHanded, m_styleData.GetHoleShowRightHanded(m_holeType));
    }
    // What the note says itself isn't said again.
    for (const auto setting :
         {ZExNoteSetting::HoleUseDefault, ZExNoteSetting::HoleUsePartUnits, ZExNoteSetting::HoleShowTapDrill,
          ZExNoteSetting::HoleShowRightHanded, ZExNoteSetting::SlotUseDefault, ZExNoteSetting::SlotUsePartUnits})
        settings.Set(int(setting), type, note.GetSettings().Get(int(setting), type));
    for (const auto setting : {ZExNoteSetting::HoleFormat, ZExNoteSetting::SlotFormat})
        settings.SetText(setting, type, note.GetSettings().GetText(setting, type));
    note.SetSettings(settings);
}

void QVxHoleNoteFormatDlg::OnTextChange()
{
    if (!m_edited.IsIgnoringChange())
        OnNoteChanged();
}

void QVxHoleNoteFormatDlg::OnEditStackProperties(NMHDR* header, LRESULT* result)
{
    m_edited.GetEditor()->OnStackProperties(header, result);
    OnNoteChanged();
}

void QVxHoleNoteFormatDlg::OnOK()
{
    m_formatText = GetFormattedText();
    QVxNoteTextDlg::OnOK();
}

// --- Buttons ---------------------------------------------------------------------------------------------------------

BOOL QVxHoleNoteFormatDlg::OnCommand(WPARAM wParam, LPARAM lParam)
{
    const auto* const token = std::ranges::find(kNoteTokens, UINT(LOWORD(wParam)), &NoteToken::button);
    if (HIWORD(wParam) != BN_CLICKED || token == std::end(kNoteTokens))
        return QVxNoteTextDlg::OnCommand(wParam, lParam);
    InsertToken(token->get());
    return TRUE;
}

bool QVxHoleNoteFormatDlg::GetUseDefault() const
{
    return m_isSlot ? m_styleData.GetSlotUseDefault(m_slotType) : m_styleData.GetHoleUseDefault(m_holeType);
}

void QVxHoleNoteFormatDlg::SetUseDefault(bool uses)
{
    m_isSlot ? m_styleData.SetSlotUseDefault(m_slotType, uses) : m_styleData.SetHoleUseDefault(m_holeType, uses);
}

bool QVxHoleNoteFormatDlg::GetUsePartUnits() const
{
    return m_isSlot ? m_styleData.GetSlotUsePartUnits(m_slotType) : m_styleData.GetHoleUsePartUnits(m_holeType);
}

void QVxHoleNoteFormatDlg::SetUsePartUnits(bool uses)
{
    m_isSlot ? m_styleData.SetSlotUsePartUnits(m_slotType, uses) : m_styleData.SetHoleUsePartUnits(m_holeType, uses);
}

void QVxHoleNoteFormatDlg::OnUseDefault()
{
    SetUseDefault(IsDlgButtonChecked(IDC_HOLE_NOTE_USE_DEFAULT) != 0);
    LoadFormatText(false);
    UpdateControls();
    OnNoteChanged();
}

void QVxHoleNoteFormatDlg::OnUsePartUnits()
{
    SetUsePartUnits(IsDlgButtonChecked(IDC_HOLE_NOTE_PART_UNITS) != 0);
    OnNoteChanged();
}

void QVxHoleNoteFormatDlg::OnShowRightHanded()
{
    m_styleData.SetHoleShowRightHanded(m_holeType, IsDlgButtonChecked(IDC_HOLE_NOTE_RIGHT_HANDED) != 0);
    OnNoteChanged();
}

void QVxHoleNoteFormatDlg::OnShowTapDrill()
{
    const bool showsTapDrill = IsDlgButtonChecked(IDC_HOLE_NOTE_TAP_DRILL) != 0;
    m_styleData.SetHoleShowTapDrill(m_holeType, showsTapDrill);
    if (SwitchTapDrillHoleType(showsTapDrill)) {
        SelectType();
        m_styleData.SetHoleUseDefault(m_holeType, IsDlgButtonChecked(IDC_HOLE_NOTE_USE_DEFAULT) != 0);
        m_styleData.SetHoleShowTapDrill(m_holeType, showsTapDrill);
        m_styleData.SetHoleShowRightHanded(m_holeType, IsDlgButtonChecked(IDC_HOLE_NOTE_RIGHT_HANDED) != 0);
        m_styleData.SetHoleUsePartUnits(m_holeType, IsDlgButtonChecked(IDC_HOLE_NOTE_PART_UNITS) != 0);
        LoadFormatText(false);
    }
    OnNoteChanged();
}

bool QVxHoleNoteFormatDlg::SwitchTapDrillHoleType(bool showsTapDrill)
{
    ZExDimStyle::HoleForm twin = ZExDimStyle::GetHoleForm(m_holeType);
    if (!twin.isThreaded || twin.showsTapDrill == showsTapDrill)
        return false;
    twin.showsTapDrill = showsTapDrill;
    for (int type = 0; type < ZExDimStyle::eHoleTypes; ++type)
        if (ZExDimStyle::GetHoleForm(ZExDimStyle::eHoleType(type)) == twin) {
            m_holeType = ZExDimStyle::eHoleType(type);
            return true;
        }
    return false;
}

void QVxHoleNoteFormatDlg::OnPrecisionAndTolerances()
{
    CDialog* dialog = nullptr;
    if (m_isSlot) {
        if (!m_slotPrecisionDlg)
            m_slotPrecisionDlg = std::make_unique<QVxSlotPrecisionAndTolerancesDlg>(
                m_noteState, m_styleData, GetDocument(), this, m_slotType, this);
        m_slotPrecisionDlg->SetSlotType(m_slotType);
        dialog = m_slotPrecisionDlg.get();
    } else {
        if (!m_holePrecisionDlg)
            m_holePrecisionDlg = std::make_unique<QVxHolePrecisionAndTolerancesDlg>(
                m_noteState, m_styleData, GetDocument(), this, m_holeType, this);
        m_holePrecisionDlg->SetHoleType(m_holeType);
        dialog = m_holePrecisionDlg.get();
    }
    if (dialog->DoModal() == IDOK)
        OnNoteChanged();
}

void QVxHoleNoteFormatDlg::OnEditQuantityNote()
{
    QVxEditQtyNoteDlg dialog(m_styleData, GetDocument(), this, this);
    dialog.SetIsSlot(m_isSlot);
    if (dialog.DoModal() == IDOK)
        OnNoteChanged();
}
