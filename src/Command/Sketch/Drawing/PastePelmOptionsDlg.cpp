/*
 * Loads the paste settings into a dialog and writes them back on OK, so cancelling changes
 * nothing. The options are held as ints because MFC's data exchange fills them. DoDataExchange
 * moves the values and then enables or disables the controls to match, and a click on one of the
 * mapped options runs it again. Joining ends and keeping constraints exclude each other.
 */
#include "Command/Sketch/Drawing/PastePelmOptionsDlg.h"

#include "Command/Sketch/Drawing/PastePelmSettings.h"
#include "Command/Sketch/Drawing/Resources.h"
#include "JAx/Message.h"
#include "KU/Document.h"
#include "Util/Resources.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

BEGIN_MESSAGE_MAP(QVxPastePelmOptionsDlg, QVxDialog)
ON_CONTROL_RANGE(BN_CLICKED, IDC_PELM_JOIN_ENDS, IDC_PELM_KEEP_CONSTRAINTS, OnOptionClicked)
ON_CONTROL_RANGE(BN_CLICKED, IDC_PELM_USE_DRAWING_UNITS, IDC_PELM_USE_CHOSEN_UNITS, OnOptionClicked)
END_MESSAGE_MAP()

namespace {
// In the order of the units.
constexpr UINT kUnitNames[] = {MSG_PELM_METRE,      MSG_PELM_INCH,       MSG_PELM_CENTIMETRE,
                               MSG_PELM_MILLIMETRE, MSG_PELM_MICROMETRE, MSG_PELM_FOOT};
// This checks the number, not the order. The order matters too, as the index in the list is used
// as the unit.
static_assert(std::size(kUnitNames) == size_t(QVxDrawingUnits::Count));
} // namespace

QVxPastePelmOptionsDlg::QVxPastePelmOptionsDlg(CWnd* parent) : QVxDialog(IDD_PASTE_PELM_OPTIONS, nullptr, parent)
{
    QVxPastePelmSettings& settings = QVxPastePelmSettings::Get();
    m_usesChosenUnits = settings.usesChosenUnits;
    m_chosenUnits = int(settings.chosenUnits);
    m_joinsEnds = settings.GetEnds().join;
    m_constrains = settings.GetEnds().constrain;
    // Were both this and joining set, DoDataExchange would disable both boxes and the user could
    // switch off neither. Joining wins.
    m_keepsConstraints = settings.keepsConstraints && settings.hasConstraints && !m_joinsEnds;
    m_isBlock = settings.isBlock;
}

BOOL QVxPastePelmOptionsDlg::OnInitDialog()
{
    SetDlgItemText(IDC_PELM_DRAWING_UNITS,
                   JAx::LoadJAxMessage(kUnitNames[int(QVxPastePelmSettings::Get().drawingUnits)]));
    // The base class runs the first data exchange, which attaches m_units. Strings can be added
    // only after it, and the selection has to be set again since the list was still empty.
    const BOOL result = QVxDialog::OnInitDialog();
    for (const UINT name : kUnitNames)
        m_units.AddString(JAx::LoadJAxMessage(name));
    m_units.SetCurSel(m_chosenUnits);
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
    GetDlgItem(IDC_PELM_AS_BLOCK)->EnableWindow(document && document->GetDocumentType() == QOxDocument::PartDocument);
    ModifyStyleEx(WS_EX_CONTEXTHELP, 0);
    m_help.SetIcon(IDI_SHOW_HELP);
    return result;
}

void QVxPastePelmOptionsDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_PELM_HELP, m_help);
    DDX_Control(exchange, IDC_PELM_CHOSEN_UNITS, m_units);
    DDX_CBIndex(exchange, IDC_PELM_CHOSEN_UNITS, m_chosenUnits);
    // The radio index serves as the flag: 0 for the drawing's units, 1 for the chosen ones.
    DDX_Radio(exchange, IDC_PELM_USE_DRAWING_UNITS, m_usesChosenUnits);
    DDX_Check(exchange, IDC_PELM_JOIN_ENDS, m_joinsEnds);
    DDX_Check(exchange, IDC_PELM_CONSTRAIN, m_constrains);
    DDX_Check(exchange, IDC_PELM_KEEP_CONSTRAINTS, m_keepsConstraints);
    DDX_Check(exchange, IDC_PELM_AS_BLOCK, m_isBlock);

    GetDlgItem(IDC_PELM_CHOSEN_UNITS)->EnableWindow(m_usesChosenUnits);
    GetDlgItem(IDC_PELM_CONSTRAIN)->EnableWindow(m_joinsEnds);
    GetDlgItem(IDC_PELM_JOIN_ENDS)->EnableWindow(!m_keepsConstraints);
    GetDlgItem(IDC_PELM_KEEP_CONSTRAINTS)->EnableWindow(!m_joinsEnds && QVxPastePelmSettings::Get().hasConstraints);
}

void QVxPastePelmOptionsDlg::OnOptionClicked()
{
    // Going through DoDataExchange is what updates the enabled controls.
    UpdateData(TRUE);
}

void QVxPastePelmOptionsDlg::OnOK()
{
    if (!UpdateData(TRUE))
        return;
    QVxPastePelmSettings& settings = QVxPastePelmSettings::Get();
    settings.usesChosenUnits = m_usesChosenUnits;
    settings.chosenUnits = ToDrawingUnits(m_chosenUnits);
    // Goes to the pair for the current kind of document; the other pair keeps its values.
    settings.GetEnds() = {bool(m_joinsEnds), bool(m_constrains)};
    settings.keepsConstraints = m_keepsConstraints;
    settings.isBlock = m_isBlock;
    QVxDialog::OnOK();
}
