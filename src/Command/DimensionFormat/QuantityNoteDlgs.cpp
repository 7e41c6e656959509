#include "Command/DimensionFormat/QuantityNoteDlgs.h"

#include "Command/DimensionFormat/FontCodes.h"
#include "Command/DimensionFormat/HoleNote/Resources.h"
#include "JAx/Message.h"

#include <algorithm>

using NoteStyle = ZExDimensionStyle;

BEGIN_MESSAGE_MAP(QVxQuantityNoteDlg, QVxNoteTextDlg)
ON_BN_CLICKED(IDC_QUANTITY_TOKEN, OnInsertQuantityToken)
END_MESSAGE_MAP()

QVxQuantityNoteDlg::QVxQuantityNoteDlg(UINT templateId, const Kind& kind, QVxDimStylesData& data, ZOxSceneDoc* document,
                                       CWnd* parent, CCmdTarget* notifyTarget)
    : QVxNoteTextDlg(templateId, data, document, parent, notifyTarget), m_kind(&kind)
{
}

QVxQuantityNoteDlg::~QVxQuantityNoteDlg() = default;

void QVxQuantityNoteDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxNoteTextDlg::DoDataExchange(exchange);
    DDX_Control(exchange, int(m_kind->text), m_richEdit);
    DDX_Control(exchange, IDC_QUANTITY_TOKEN, m_quantityTokenButton);
}

BOOL QVxQuantityNoteDlg::OnInitDialog()
{
    QVxNoteTextDlg::OnInitDialog();
    m_quantityTokenButton.SetBitmap(m_kind->tokenBitmap, RGB(192, 192, 192));
    GetToolTip().AddTool(&m_quantityTokenButton, CString(JAxUtil::LoadJAxMessage(MSG_TIP_QUANTITY_TOKEN)));

    m_richEdit.SetEventMask(ENM_CHANGE | ENM_UPDATE | ENM_SCROLL | ENM_KEYEVENTS | ENM_REQUESTRESIZE | ENM_SELCHANGE |
                            ENM_PROTECTED);
    m_fonts = std::make_unique<QVxFontCodes>(*GetData().GetTextStyle(), *GetDocument());
    m_fonts->Load(m_richEdit, GetData().GetNotes().GetText(m_kind->note, 0), GetSysColor(COLOR_WINDOWTEXT));

    const int definition = GetData().Get(m_kind->definition);
    for (const UINT button : {m_kind->ofFeature, m_kind->ofFace}) {
        GetDlgItem(int(button))->ShowWindow(SW_SHOW);
        CheckDlgButton(int(button), (button == m_kind->ofFeature) == (definition == m_kind->featureValue));
    }
    m_richEdit.SetFocus();
    return FALSE;
}

void QVxQuantityNoteDlg::OnInsertQuantityToken()
{
    InsertToken(m_kind->getToken());
}

void QVxQuantityNoteDlg::OnOK()
{
    std::wstring text = m_fonts->Read(m_richEdit);
    std::ranges::replace(text, L'\r', L'\n');
    ZExNoteSettings notes = GetData().GetNotes();
    notes.SetText(m_kind->note, 0, text);
    const bool isOfFeature = IsDlgButtonChecked(int(m_kind->ofFeature)) != 0;
    notes.Set(int(m_kind->definition), 0, isOfFeature ? m_kind->featureValue : 1 - m_kind->featureValue);
    GetData().SetNotes(std::move(notes));
    QVxNoteTextDlg::OnOK();
}

// --- Holes and slots, punches ----------------------------------------------------------------------------------------

namespace {
constexpr QVxQuantityNoteDlg::Kind kHoles{IDC_QUANTITY_TEXT,
                                          ZExNoteSetting::HoleQuantityNoteStr,
                                          ZExNoteSetting::HoleQtyVariableDefinition,
                                          &NoteStyle::GetHoleQuantityToken,
                                          IDB_TOKEN_QUANTITY,
                                          IDC_HOLES_OF_FEATURE,
                                          IDC_HOLES_OF_FACE,
                                          ZExDimStyle::eHolesOfFeature};
constexpr QVxQuantityNoteDlg::Kind kSlots{IDC_QUANTITY_TEXT,
                                          ZExNoteSetting::SlotQuantityNoteStr,
                                          ZExNoteSetting::SlotQtyVariableDefinition,
                                          &NoteStyle::GetHoleQuantityToken,
                                          IDB_TOKEN_QUANTITY,
                                          IDC_SLOTS_OF_FEATURE,
                                          IDC_SLOTS_OF_FACE,
                                          ZExDimStyle::eHolesOfFeature};
constexpr QVxQuantityNoteDlg::Kind kPunches{IDC_PUNCH_QUANTITY_TEXT,
                                            ZExNoteSetting::PunchNoteQuantityNoteStr,
                                            ZExNoteSetting::PunchNoteQtyVariableDefinition,
                                            &NoteStyle::GetPunchNoteQuantityToken,
                                            IDB_TOKEN_QUANTITY_NOTE,
                                            IDC_PUNCHES_OF_FEATURE,
                                            IDC_PUNCHES_OF_FACE,
                                            ZExDimStyle::ePunchesOfFeature};
} // namespace

QVxEditQtyNoteDlg::QVxEditQtyNoteDlg(QVxDimStylesData& data, ZOxSceneDoc* document, CWnd* parent,
                                     CCmdTarget* notifyTarget)
    : QVxQuantityNoteDlg(IDD_QUANTITY_NOTE, kHoles, data, document, parent, notifyTarget)
{
}

void QVxEditQtyNoteDlg::SetIsSlot(bool isSlot)
{
    SetKind(isSlot ? kSlots : kHoles);
}

QVxEditPunchQtyNoteDlg::QVxEditPunchQtyNoteDlg(QVxDimStylesData& data, ZOxSceneDoc* document, CWnd* parent,
                                               CCmdTarget* notifyTarget)
    : QVxQuantityNoteDlg(IDD_PUNCH_QUANTITY_NOTE, kPunches, data, document, parent, notifyTarget)
{
}
