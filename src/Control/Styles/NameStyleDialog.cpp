/*
 * Lets the user enter a style name, and closes with OK only if the collection has no style of that
 * name in the document. The caller sets the public members first; OnInitDialog shows the controls
 * they ask for, each change of the name decides whether OK can be pressed, and OnOK repairs and
 * checks the name. Afterwards the same members hold what was entered.
 */
#include "Control/Styles/NameStyleDialog.h"

#include "Control/Styles/Actions/Resources.h"
#include "JAx/Message.h"
#include "KU/StylesManager.h"
#include "Util/StyleListSource.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/UIUtil.h"

#include <algorithm>

BEGIN_MESSAGE_MAP(QVxNameStyleDialog, QVxDialog)
ON_EN_UPDATE(IDC_NAME_STYLE_NAME, OnNameChanged)
ON_CBN_SELCHANGE(IDC_NAME_STYLE_STANDARD, OnStandardChosen)
END_MESSAGE_MAP()

QVxNameStyleDialog::QVxNameStyleDialog(CWnd* parent) : QVxDialog(IDD_NAME_STYLE, nullptr, parent) {}

void QVxNameStyleDialog::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDOK, m_ok);
    DDX_Control(exchange, IDC_NAME_STYLE_OPTION, m_optionBox);
    DDX_Control(exchange, IDC_NAME_STYLE_STANDARD, m_standards);
    DDX_Check(exchange, IDC_NAME_STYLE_OPTION, m_option);
    DDX_Text(exchange, IDC_NAME_STYLE_NAME, m_name); // last: a change of the name reads all of them
}

BOOL QVxNameStyleDialog::OnInitDialog()
{
    const BOOL result = QVxDialog::OnInitDialog();
    if (!m_caption.empty())
        SetWindowText(m_caption);
    // The standards take the option's place in the dialog, so the option wins if both are asked
    // for.
    m_asksStandard = m_asksStandard && !m_showsOption;
    m_optionBox.ShowWindow(m_showsOption ? SW_SHOW : SW_HIDE);
    m_standards.ShowWindow(m_asksStandard ? SW_SHOW : SW_HIDE);
    if (m_asksStandard)
        OfferStandards();
    EnableOK();
    return result;
}

void QVxNameStyleDialog::OfferStandards()
{
    CRect place;
    // The label moves to where the hidden option is. GetWindowRect gives screen coordinates, but a
    // child window is placed in those of the dialog.
    m_optionBox.GetWindowRect(place);
    ScreenToClient(place);
    CWnd* const label = GetDlgItem(IDC_NAME_STYLE_STANDARD_LABEL);
    label->SetWindowPos(nullptr, place.left, place.top, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_SHOWWINDOW);

    for (const uint32_t text : {MSG_STANDARD_ANSI, MSG_STANDARD_ISO, MSG_STANDARD_DIN, MSG_STANDARD_JIS,
                                MSG_STANDARD_BSI, MSG_STANDARD_GB, MSG_STANDARD_GOST}) { // in the order of the numbers
        const int entry = m_standards.AddString(JAxUtil::LoadJAxMessage(text));
        // AddString returns the entry's position, which serves as the number: ISO, the second
        // text, gets 1. The box must not sort, or the numbers would go to other texts.
        m_standards.SetItemData(entry, entry);
    }
    m_standards.SetCurSel(m_standard >= 0 && m_standard < m_standards.GetCount() ? m_standard : 0);
}

void QVxNameStyleDialog::EnableOK()
{
    m_ok.EnableWindow(std::ranges::any_of(m_name, [](wchar_t character) { return !iswspace(character); }));
}

void QVxNameStyleDialog::OnNameChanged()
{
    UpdateData(TRUE);
    EnableOK();
}

void QVxNameStyleDialog::OnStandardChosen()
{
    // Taken over at once, as DoDataExchange doesn't carry the standard.
    m_standard = int(m_standards.GetItemData(m_standards.GetCurSel()));
}

void QVxNameStyleDialog::OnOK()
{
    UpdateData(TRUE);
    m_name = ZOxStyle::RepairStyleName(m_name);
    // The box has to hold the repaired name too: a further UpdateData reads m_name from it, and
    // the user sees which name was refused.
    SetDlgItemText(IDC_NAME_STYLE_NAME, m_name);
    if (IsNameTaken())
        ZOxUIUtil::MessageBoxDummy(JAxUtil::LoadJAxMessage(MSG_STYLE_NAME_TAKEN));
    else
        QVxDialog::OnOK();
}

bool QVxNameStyleDialog::IsNameTaken() const
{
    const QVxStyleListSource* const editor = QVxStyleListSource::Around(this);
    ZOxSceneDoc* const document = editor ? editor->GetDocument() : KAxDocUtil::GetActiveServerDocument();
    // Without a document or the collection there is nothing to compare with, and the name counts
    // as new.
    const TQuRef<ZOxStylesCollection> collection =
        document ? KUxStylesManager::Of(document->GetTQuDb()).GetStylesCollection(m_collection) : nullptr;
    return collection && collection->GetStyleByName(m_name, StylesOfDocument);
}
