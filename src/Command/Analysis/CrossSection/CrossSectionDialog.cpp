/*
 * Runs the dialog of a cross-section analysis, which has one page for the simple kind, and another
 * plus a page of results for the advanced one. The kind in m_data decides which pages are visible
 * and how large the window is. Input goes into m_data and then through UpdateApplyButtons, which
 * sets the buttons and refreshes the preview. Storing is left to the owner, and the preview node
 * is taken away for that time. OnInitDialog has to create the pages and measure the window before
 * ShowKind can switch between the two sizes.
 */
#include "Command/Analysis/CrossSection/CrossSectionDialog.h"

#include "Command/Analysis/AnalysisCmdState.h"
#include "Command/Analysis/CrossSection/Dialog/Resources.h"
#include "Command/Analysis/CrossSection/SectionSelState.h"
#include "Control/Common/DialogKeys.h"
#include "Control/Dimension/RVECController.h"
#include "JAx/Message.h"
#include "QvSrv/WorkFeature/ReferenceUtil.h"
#include "Util/DialogUtil.h"
#include "Windows/Controls/Control.h"
#include "ZrkYU/Event.h"

BEGIN_MESSAGE_MAP(QVxATCrossSectionDialog, QVxATDialog)
ON_BN_CLICKED(IDC_SECTION_SIMPLE, OnAnalysisKind)
ON_BN_CLICKED(IDC_SECTION_ADVANCED, OnAnalysisKind)
ON_EN_CHANGE(IDC_SECTION_NAME, OnNameChange)
ON_BN_CLICKED(IDC_SECTION_APPLY, OnApply)
ON_MESSAGE(kSelectionChanged, OnSelectionChanged)
ON_FRAMEWORK_EVENT(RVEC_KEY_IN_VIEW, OnKeyInView)
ON_FRAMEWORK_EVENT(RVEC_CONTROLLER_WANTED, OnControllerWanted)
ON_WM_SIZE()
ON_WM_DESTROY()
END_MESSAGE_MAP()

static const QVxATKind crossSectionKind(
    QVxATData::CrossSection,
    [](QVxATCmdState& state, QVxATData& data) {
        // The downcasts here and below rely on this entry being registered for CrossSection data.
        return std::make_unique<QVxATCrossSectionDialog>(&state, static_cast<QVxATCrossSectionData&>(data));
    },
    [](QVxATCmdState& state, QVxATData& data, const SmartPtr<ZOxSelectionSet>& selections) {
        return std::make_unique<QVxATCSSelState>(state, static_cast<QVxATCrossSectionData&>(data), selections);
    });

// --- Life ------------------------------------------------------------------------------------------------------------

QVxATCrossSectionDialog::QVxATCrossSectionDialog(CCmdTarget* owner, QVxATCrossSectionData& data)
    : QVxATDialog(IDD_CROSS_SECTION, owner), m_data(data), m_simplePage(*this, data), m_advancedPage(*this, data),
      m_resultPage(*this, data), m_preview(data)
{
    m_preview.CreatePreviewNode();
}

QVxATCrossSectionDialog::~QVxATCrossSectionDialog() = default;

void QVxATCrossSectionDialog::DoDataExchange(CDataExchange* exchange)
{
    QVxATDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_SECTION_SIMPLE, m_simple);
    DDX_Control(exchange, IDC_SECTION_ADVANCED, m_advanced);
    DDX_Control(exchange, IDC_SECTION_NAME, m_name);
    DDX_Control(exchange, IDC_SECTION_PICTURE, m_picture);
}

std::span<const QVxDialogContextualCommandPair> QVxATCrossSectionDialog::GetContextualCommands() const
{
    // The array is static because the returned span merely points to it.
    static constexpr QVxDialogContextualCommandPair commands[] = {
        {IDOK, ZOX_CONTEXTUAL_OK, false, IDOK},
        {IDCANCEL, ZOX_CONTEXTUAL_CANCEL, false, IDCANCEL},
        {IDC_SECTION_APPLY, ZOX_CONTEXTUAL_APPLY, false, IDC_SECTION_APPLY}};
    return commands;
}

UINT QVxATCrossSectionDialog::GetApplyButton() const
{
    return IDC_SECTION_APPLY;
}

// A dialog comes back in the size that it had with the results. Only then it can lose them.
BOOL QVxATCrossSectionDialog::CreateDlg()
{
    if (!QVxATDialog::CreateDlg())
        return FALSE;
    if (m_data.IsSimpleAnalysis()) {
        // The window may have another size now than InitLayout measured, so the full size is taken
        // again before ShowKind shrinks it.
        CRect window;
        GetWindowRect(&window);
        m_fullSize = window.Size();
        ShowKind();
    }
    return TRUE;
}

BOOL QVxATCrossSectionDialog::OnInitDialog()
{
    QVxATDialog::OnInitDialog();
    const bool isEdit = m_data.IsEdit();
    m_name.SetWindowText(isEdit ? m_data.GetStoredName() : m_data.GetName());
    m_simplePage.Create(IDD_SIMPLE_SECTION, this);
    m_advancedPage.Create(IDD_ADVANCED_SECTION, this);
    m_resultPage.Create(IDD_SECTION_RESULTS, this);
    const std::pair<CWnd*, int> places[]{{&m_simplePage, IDC_SECTION_PAGE_PLACE},
                                         {&m_advancedPage, IDC_SECTION_PAGE_PLACE},
                                         {&m_resultPage, IDC_SECTION_RESULT_PLACE}};
    for (const auto& [page, place] : places) // Tab comes to them there
        page->SetWindowPos(GetDlgItem(place), 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
    m_simple.SetIcon(IDI_SECTION_SIMPLE);
    m_advanced.SetIcon(IDI_SECTION_ADVANCED);
    m_picture.SetBitmap(IDB_SECTION_PICTURE);
    GetToolTip().AddTool(&m_simple, CString(JAx::LoadJAxMessage(MSG_TIP_SECTION_SIMPLE)));
    GetToolTip().AddTool(&m_advanced, CString(JAx::LoadJAxMessage(MSG_TIP_SECTION_ADVANCED)));

    // Only solids have walls and moments.
    const bool canBeAdvanced = KYxATCSConstraint::IsValidComponent(m_data.GetComponent());
    // A new analysis of a solid starts as advanced, one of anything else as simple. An edited one
    // keeps its kind. The check marks and InitLayout below read the kind, so it has to be settled
    // here.
    if (!isEdit)
        m_data.SetCSAnalysisType(!canBeAdvanced);
    // An analysis that is advanced already keeps this button even if its component does not
    // qualify, so the user can go to simple and back.
    m_advanced.EnableWindow(canBeAdvanced || !m_data.IsSimpleAnalysis());
    m_simple.SetCheck(m_data.IsSimpleAnalysis());
    m_advanced.SetCheck(!m_data.IsSimpleAnalysis());
    InitLayout();

    const TQuRef<KYxATCSConstraint> stored =
        isEdit ? KYxATCSConstraint::GetATCSConstraint(m_data.GetFragment(), m_data.GetStoredName())
               : TQuRef<KYxATCSConstraint>();
    // Picking starts at once for a new analysis, and for an edited one that is not found or has
    // lost its geometry. Otherwise the stored picks stand and the dialog just opens.
    if (!stored || stored->HasLostGeometry())
        StartPicking();
    // Nothing has been changed yet, so OK, Apply and the direction controls start disabled. The
    // call also draws the first preview.
    UpdateApplyButtons(false, true);

    const std::pair<UINT, QVxRealEditCtrl*> edits[]{{IDC_SECTION_OFFSET, &m_simplePage.GetOffset()},
                                                    {IDC_SECTION_DISTANCE, &m_advancedPage.GetDistance()},
                                                    {IDC_SECTION_MAXIMUM, &m_advancedPage.GetMaximum()},
                                                    {IDC_SECTION_MINIMUM, &m_advancedPage.GetMinimum()}};
    // The controllers are kept by control ID, since ActivateController looks them up by the
    // control that gets the focus.
    for (const auto& [id, edit] : edits) {
        auto& controller = m_controllers[id] = std::make_unique<QVxRVECController>();
        controller->SetRVEC(edit);
        controller->SetNonRVECTarget(this);
    }
    return TRUE;
}

void QVxATCrossSectionDialog::OnDestroy()
{
    if (m_data.IsSimpleAnalysis()) // what is remembered is the size with the results
        SetWindowPos(nullptr, 0, 0, m_fullSize.cx, m_fullSize.cy, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
    QVxATDialog::OnDestroy();
}

// --- Places ----------------------------------------------------------------------------------------------------------

void QVxATCrossSectionDialog::InitLayout()
{
    CRect window, page, results;
    GetWindowRect(&window);
    GetDlgItem(IDC_SECTION_PAGE_PLACE)->GetWindowRect(&page);
    GetDlgItem(IDC_SECTION_RESULT_PLACE)->GetWindowRect(&results);
    m_fullSize = window.Size();
    // The collapsed window loses the height from the bottom of the page to the bottom of the
    // results. If the window is 500 high and these bottoms lie at 300 and 460, 340 remain.
    m_collapsedSize = CSize(window.Width(), window.Height() - (results.bottom - page.bottom));
    m_layout.SetMinDlgSize(window.Width(), window.Height());

    m_layout.SetLayoutDefinition(IDC_SECTION_HELP, 0x1414);
    for (const int button : {int(IDOK), int(IDCANCEL), int(IDC_SECTION_APPLY)})
        m_layout.SetLayoutDefinition(button, 0x2424);
    m_layout.SetLayoutDefinition(IDC_SECTION_PAGE_PLACE, 0x2313);
    m_layout.SetLayoutDefinition(IDC_SECTION_RESULT_PLACE, 0x2413);
    m_grip.Create(this);
    LayoutPages();
    m_simplePage.ShowWindow(m_data.IsSimpleAnalysis() ? SW_SHOWNA : SW_HIDE);
    m_advancedPage.ShowWindow(m_data.IsSimpleAnalysis() ? SW_HIDE : SW_SHOWNA);
    m_resultPage.ShowWindow(m_data.IsSimpleAnalysis() ? SW_HIDE : SW_SHOWNA);
}

void QVxATCrossSectionDialog::LayoutPages()
{
    const auto place = [this](CWnd& page, UINT placeId) {
        // WM_SIZE can arrive before OnInitDialog has created the pages.
        if (!page.m_hWnd)
            return;
        CRect rect;
        GetDlgItem(int(placeId))->GetWindowRect(&rect);
        // GetWindowRect gives screen coordinates, but a child window is moved in those of its
        // parent's client area.
        ScreenToClient(rect);
        page.MoveWindow(rect);
    };
    place(m_simplePage, IDC_SECTION_PAGE_PLACE);
    place(m_advancedPage, IDC_SECTION_PAGE_PLACE);
    place(m_resultPage, IDC_SECTION_RESULT_PLACE);
}

LRESULT QVxATCrossSectionDialog::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    // The smallest size known to the layout is the full one. If it answered this message for the
    // simple kind, the window could not shrink to its collapsed size.
    if (message != WM_GETMINMAXINFO || !m_data.IsSimpleAnalysis())
        m_layout.RelayMessage(message, wParam, lParam);
    return QVxATDialog::WindowProc(message, wParam, lParam);
}

void QVxATCrossSectionDialog::OnSize(UINT type, int width, int height)
{
    QVxATDialog::OnSize(type, width, height);
    // The grip is created late in OnInitDialog, after sizes may already have been reported.
    if (m_grip.m_hWnd)
        m_grip.OnParentSize(type, width, height);
    LayoutPages();
}

void QVxATCrossSectionDialog::ShowKind()
{
    const bool isSimple = m_data.IsSimpleAnalysis();
    // The simple kind loses its sizing border, so the user cannot drag it to another size.
    // SWP_FRAMECHANGED makes Windows work out the frame again.
    ModifyStyle(FlagIf(isSimple, WS_THICKFRAME), FlagIf(!isSimple, WS_THICKFRAME), SWP_FRAMECHANGED);
    const CSize size = isSimple ? m_collapsedSize : m_fullSize;
    // The place of the results keeps its size while nobody sees it.
    if (isSimple)
        m_layout.SetLayoutDefinition(IDC_SECTION_RESULT_PLACE, 0x1313);
    // The order matters: the fixed layout is set before shrinking and lifted only after growing
    // back. So neither step resizes the place of the results.
    SetWindowPos(nullptr, 0, 0, size.cx, size.cy, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
    if (!isSimple)
        m_layout.SetLayoutDefinition(IDC_SECTION_RESULT_PLACE, 0x2413);
    m_simplePage.ShowWindow(isSimple ? SW_SHOWNA : SW_HIDE);
    m_advancedPage.ShowWindow(isSimple ? SW_HIDE : SW_SHOWNA);
    m_resultPage.ShowWindow(isSimple ? SW_HIDE : SW_SHOWNA);
    m_grip.ShowWindow(isSimple ? SW_HIDE : SW_SHOWNA);
}

// --- What the user chooses -------------------------------------------------------------------------------------------

void QVxATCrossSectionDialog::OnAnalysisKind()
{
    // Both buttons come here. A click on the kind that is already chosen must not reset anything.
    const bool isSimple = m_simple.GetCheck() == BST_CHECKED;
    if (isSimple == m_data.IsSimpleAnalysis())
        return;
    if (isSimple) {
        // The user may have resized the window, so its size is remembered while it still shows the
        // results.
        CRect window;
        GetWindowRect(&window);
        m_fullSize = window.Size();
    }
    // ShowKind and the direction proposal read the kind from the data, so it is stored first.
    m_data.SetCSAnalysisType(isSimple);
    ShowKind();
    if (m_data.IsSelectMode())
        m_advancedPage.SetPlaneSelectMode(false);
    m_data.ResetUnusedFaults();
    // The proposed direction depends on the kind. Without this, ProposeDirection would skip a pick
    // that it has already seen.
    m_proposedFor = {};
    ProposeDirection();
    m_simplePage.UpdateFromData();
    m_advancedPage.UpdateFromData();
    if (GetOwner())
        UpdateApplyButtons(true, false);
}

void QVxATCrossSectionDialog::OnNameChange()
{
    CString name;
    m_name.GetWindowText(name);
    // Filling the edit with the name from the data also causes a change notice, which must not
    // enable Apply.
    if (name == m_data.GetName())
        return;
    m_data.SetName(name);
    // A new analysis takes the name along when it is applied; for an edited one, the name alone is
    // worth applying.
    if (m_data.IsEdit())
        UpdateApplyButtons(true, false);
}

void QVxATCrossSectionDialog::SetSliceOffset(double offset)
{
    if (!m_data.IsSimpleAnalysis())
        return;
    // If the data holds an expression that gives 5 and the plane is dropped at 5, the expression
    // stays. Dropped at 6, it is replaced by the number.
    if (std::abs(m_data.GetSliceOffsetDistVal() - offset) >
        PkGeContext::gTol.equalPoint()) // else it may be an expression
        m_data.SetSliceOffsetDist(offset);
    m_simplePage.UpdateFromData();
    UpdateApplyButtons(true, false);
}

void QVxATCrossSectionDialog::SyncDirectionButtons()
{
    m_simplePage.UpdateDirection();
    m_advancedPage.UpdateDirection();
}

// --- Picking ---------------------------------------------------------------------------------------------------------

bool QVxATCrossSectionDialog::HasPicks() const
{
    // No owner counts as no picks, so code that has passed this check can use the owner without
    // testing it.
    const SmartPtr<ZOxSelectionSet> picks = GetOwner() ? GetOwner()->GetATSelectionSet() : nullptr;
    return picks && !picks->IsEmpty();
}

void QVxATCrossSectionDialog::SetSelectButtonsDown(bool isDown)
{
    m_simplePage.SetSelectButtonDown(isDown);
    m_advancedPage.SetSelectButtonDown(isDown);
}

void QVxATCrossSectionDialog::StartPicking()
{
    SetSelectButtonsDown(true);
    if (GetOwner())
        GetOwner()->StartFacePicking();
}

LRESULT QVxATCrossSectionDialog::OnSelectionChanged(WPARAM, LPARAM)
{
    ProposeDirection();
    // Without picks there is nothing to store. With picks, the buttons come on only if something
    // was modified, so a notice that arrives after a successful Apply does not enable them again.
    if (!HasPicks())
        UpdateApplyButtons(false, true);
    else if (IsModified())
        UpdateApplyButtons(true, true);
    return 0;
}

// The sections of a new series go into the part. The offset of a single one knows no direction but the normal.
void QVxATCrossSectionDialog::ProposeDirection()
{
    // The direction of an edited analysis is left as it was stored.
    if (m_data.IsEdit() || m_data.IsSelectMode() || !HasPicks())
        return;
    const KYxWorkReference picked = QVxReferenceUtil::MakeReference(GetOwner()->GetATSelectionSet()->GetFirst());
    const std::optional<PkGePlane> plane = KYxSectionSeries::GetPlane(picked);
    // The pick is remembered only if it has a plane. A second notice for the same pick stops here,
    // so a direction that the user has since reversed is not overwritten.
    if (!plane || std::exchange(m_proposedFor, picked) == picked)
        return;
    const bool isFace(VOxAnalysisSetup::FindOnBody(picked));
    // The simple kind always follows the normal. For the advanced kind, a face gets the opposite,
    // as its normal points out of the body. Another plane follows its normal if the centre of the
    // component lies on that side or on the plane: a distance of 10 gives true, -10 gives false.
    m_data.SetSectionDirection(
        m_data.IsSimpleAnalysis() ||
        (!isFace && plane->signedDistanceTo(m_data.GetComponent()->GetBoundingBox().Center()) >= 0));
    SyncDirectionButtons();
}

// A click on a dimension in the view gives the edit its value.
void QVxATCrossSectionDialog::OnActiveControlChange(UINT oldId, UINT newId)
{
    if (QVxDialogFocusChangeData(oldId, newId).GetNewFocus() != oldId)
        ActivateController(newId);
}

void QVxATCrossSectionDialog::ActivateController(UINT editId)
{
    const auto found = m_controllers.find(editId);
    // Other controls, such as the name, have no controller. One that is active is not started
    // again.
    if (found == m_controllers.end() || found->second->IsActive() || !GetOwner())
        return;
    // Face picking ends before the controller takes its place in the command. The command gets a
    // plain pointer, as m_controllers still owns the controller.
    SetSelectButtonsDown(false);
    GetOwner()->StopFacePicking();
    GetOwner()->SetNextState(found->second.get(), yux::kReplaced);
}

void QVxATCrossSectionDialog::OnKeyInView(YUxEvent* event)
{
    QVxPressDialogButton(*this, event->wParam);
}

// The focus may not have come to the edit yet.
void QVxATCrossSectionDialog::OnControllerWanted(const QVxRealEditCtrlBase* edit)
{
    for (const auto& [id, controller] : m_controllers)
        if (controller->GetRVEC() == edit)
            return ActivateController(id);
}

// --- Storing ---------------------------------------------------------------------------------------------------------

void QVxATCrossSectionDialog::RefreshPreview()
{
    if (GetOwner())
        m_preview.RefreshPreview(GetOwner()->GetATSelectionSet());
}

void QVxATCrossSectionDialog::UpdateApplyButtons(bool enable, bool updatesPages)
{
    // A request to enable without picks does nothing at all: neither the modified mark nor the
    // preview changes.
    if (enable && !HasPicks())
        return;
    // Disabling does not clear the mark; OnApply does that itself after storing.
    if (enable)
        SetModified(true);
    GetDlgItem(IDC_SECTION_APPLY)->EnableWindow(enable);
    GetDlgItem(IDOK)->EnableWindow(enable);
    if (updatesPages) {
        m_simplePage.EnableDirection(enable);
        m_advancedPage.EnableDirection(enable);
    }
    RefreshPreview();
}

bool QVxATCrossSectionDialog::ReadValues()
{
    // Only the page of the current kind is checked, so a wrong value on the hidden one does not
    // block OK or Apply.
    return m_data.IsSimpleAnalysis() ? m_simplePage.UpdateData(TRUE) : m_advancedPage.UpdateData(TRUE);
}

void QVxATCrossSectionDialog::OnApply()
{
    if (!GetOwner() || !ReadValues())
        return;
    m_preview.RemovePreviewNode();
    // Applying may destroy this dialog. The handle is copied to the stack, so the test below needs
    // no member.
    const HWND self = m_hWnd;
    const bool isStored = GetOwner()->ApplyAnalysis();
    if (!IsWindow(self)) // the part is gone, and the command with it
        return;
    m_preview.CreatePreviewNode();
    // If storing fails, the buttons and the modified mark stay, and the user can correct the input
    // and apply again.
    if (isStored) {
        m_resultPage.RefreshResults();
        StartPicking();
        SetModified(false);
        UpdateApplyButtons(false, false);
    }
    RefreshPreview();
}

void QVxATCrossSectionDialog::OnOK()
{
    if (!ReadValues())
        return;
    // No member may be used after the base call below, so the preview node goes first. If the
    // dialog survives, StayOpen brings it back.
    m_preview.RemovePreviewNode();
    QVxATDialog::OnOK(); // may be the end of this
}

void QVxATCrossSectionDialog::StayOpen()
{
    QVxATDialog::StayOpen();
    m_preview.CreatePreviewNode();
    RefreshPreview();
}
