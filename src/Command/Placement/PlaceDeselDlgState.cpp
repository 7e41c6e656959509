/*
 * Takes a placing command from the family's component to an answer of the user: it checks that the
 * family has a usable table, puts that into the data shared with the dialog, and opens the dialog
 * on it. Calls meant for the dialog do nothing while there is none. The data belongs to the step
 * and outlives the dialog; its chosen and last previewed rows tell a command whether the preview
 * is up to date. OnTerminate takes back what OnOpen set up.
 */
#include "Command/Placement/PlaceDeselDlgState.h"

#include "Command/Placement/PlaceDeselDlg.h"
#include "Command/Placement/Resources.h"
#include "JAx/Message.h"
#include "QvSrv/Family/PartDeselUtil.h"
#include "QvSrv/Family/TableOffer.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/UIUtil.h"
#include "ky/Component/Component.h"
#include "tqu/Desel.h"

QVxPlaceDeselDlgState::QVxPlaceDeselDlgState() = default;
QVxPlaceDeselDlgState::~QVxPlaceDeselDlgState() = default;

QVxPlaceDeselDlg* QVxPlaceDeselDlgState::GetMemberDialog() const
{
    return static_cast<QVxPlaceDeselDlg*>(GetDialog());
}

bool QVxPlaceDeselDlgState::OnOpen()
{
    // Set first, so that each early return below leaves the step finished; success puts the former
    // value back.
    const bool wasFinished = std::exchange(m_isFinished, true);
    const TQuRef<KYxComponent>& component = m_data->GetComponent();
    ZOxSceneDoc* const family = component ? KAxDocUtil::DocumentOf(component) : nullptr;
    if (!family)
        return false;
    const TQuRef<KYxDeselTable> table = QVxPartDeselUtil::GetTableAndDefaultRow(family);
    const auto* desel = TQu::InterfaceSet(component).Find<QOxDesel>(JAxGuidForQOxDesel);
    // Row 0 is no member, so a table needs two rows to offer one.
    if (!table || !desel || table->NumRows() < 2) {
        ZOxUIUtil::MessageBoxDummy(JAxUtil::LoadJAxMessageN(MSG_MEMBER_NO_TABLE, family->GetTitle()));
        return false;
    }
    m_data->SetTable(table);
    if (!desel->SkipsVerification() && !QVxPartDeselUtil::VerifyTable(table))
        return false;
    const bool isShown = family->GetFirstViewPosition() != nullptr;
    if (isShown && family->IsModified() && !family->UI()->IsLockedDown())
        if (const QVxTableOffer offer(*family); offer.IsNeeded() && offer.Ask(MB_YESNO) == IDYES)
            offer.Accept();

    // Of new members in its table the user is asked once the assembly closes.
    m_keeper = KAxUtil::GetDocManager()->KeepOpen(*family, GetDocument());
    auto dialog = std::make_unique<QVxPlaceDeselDlg>(*this, *m_data, m_isModal, !desel->HasFullLayout());
    dialog->AllowDynamicPreview(true);
    SetDialog(std::move(dialog));
    m_isFinished = wasFinished; // unless the dialog finds out that the member may not have a file
    return true;
}

// What was typed stays for the next time.
void QVxPlaceDeselDlgState::OnTerminate(int64_t reason)
{
    // The dialog was given m_data, so it goes before the data is reset; the hold on the family's
    // document ends last.
    QVxDialogState::OnTerminate(reason);
    SetDialog(nullptr);
    m_data->Reset();
    m_keeper.reset();
}

void QVxPlaceDeselDlgState::OnAnswered(bool isConfirmed)
{
    // With re-activation the context is left alone. Otherwise it ends as cancelled in just one
    // case, a modal dialog that was not confirmed; a modeless one ends as done.
    if (!m_usesReActivate)
        GetActiveDocument()->UI()->TerminateActiveContext(m_isModal && !isConfirmed ? yux::kCancel : yux::kDone);
}

void QVxPlaceDeselDlgState::OnModelChanged()
{
    if (QVxPlaceDeselDlg* dialog = GetMemberDialog())
        dialog->FollowTable();
}

void QVxPlaceDeselDlgState::InitiateNewRowSelect(bool isChosen)
{
    // A row of -1 is not recorded, and PreviewMatchesRow counts it as a match.
    if (isChosen && m_data->CurRowSelected() != -1)
        m_data->SetLastRowPreviewed(m_data->CurRowSelected());
}

bool QVxPlaceDeselDlgState::PreviewMatchesRow()
{
    return m_data->CurRowSelected() == -1 || m_data->CurRowSelected() == m_data->LastRowPreviewed();
}

bool QVxPlaceDeselDlgState::PrepareToPlace(bool showWarnings)
{
    QVxPlaceDeselDlg* const dialog = GetMemberDialog();
    return dialog && dialog->PrepareToPlace(showWarnings);
}

void QVxPlaceDeselDlgState::UpdateUI()
{
    if (QVxPlaceDeselDlg* dialog = GetMemberDialog())
        dialog->UpdateUI();
}

void QVxPlaceDeselDlgState::SelectRowInTable(int row)
{
    if (QVxPlaceDeselDlg* dialog = GetMemberDialog())
        dialog->SelectRowInTable(row, false);
}

void QVxPlaceDeselDlgState::SetFocusToDialog()
{
    if (QVxPlaceDeselDlg* dialog = GetMemberDialog())
        dialog->SetFocus();
}
