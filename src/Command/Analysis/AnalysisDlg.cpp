/*
 * Keeps the controls common to the analysis dialogs in step with the analysis data and the command
 * state. User input goes into the data at once or switches picking in QVxATCmdState, which reports
 * back with a posted kSelectionChanged. UpdateButtons then decides whether the analysis can be
 * stored. Messages that arrive before OnInitDialog has finished are kept from changing the data by
 * m_isReady. Apply and OK read the remaining values first and go on only if that succeeds.
 */
#include "Command/Analysis/AnalysisDlg.h"

#include "Command/Analysis/AnalysisCmdState.h"
#include "Command/Analysis/AnalysisSelState.h"
#include "Command/Analysis/Resources.h"
#include "Control/Common/Resources.h"
#include "Control/Common/SelectButtonSyncronizer.h"
#include "JAx/Message.h"
#include "MFC/SliderCtrl.h"
#include "QvSrv/Analysis/AnalysisCommon.h"
#include "Scene/Part/Collector/GeometryFilter.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Part/FeatureFilter.h"
#include "Windows/Controls/Edit.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Resources.h"
#include "ZOUI/Util.h"

BEGIN_MESSAGE_MAP(QVxATDialog, QVxDialog)
END_MESSAGE_MAP()

QVxATDialog::QVxATDialog(UINT templateId, CCmdTarget* owner)
    : QVxDialog(templateId, owner), m_owner(dynamic_cast<QVxATCmdState*>(owner)), m_templateId(templateId)
{
}

BOOL QVxATDialog::CreateDlg()
{
    return Create(m_templateId, ZOxUtil::GetMainFrameWindow());
}

BOOL QVxATDialog::OnInitDialog()
{
    QVxDialog::OnInitDialog();
    return TRUE;
}

// Hands the notification to an asynchronous worker instead of sending it from within the button's
// handler. It reaches QVxATCmdState::ApplyAnalysis through the message map there.
void QVxATDialog::PostApply()
{
    JAxAsyncProvider::StartAsyncWorker([this] { NotifyTarget(ID_APPLY); }, {this});
}

// --- What is analysed ------------------------------------------------------------------------------------------------

namespace {
// The slider has positions 0 to 10, each worth 10 units of facet length, so 100 is the maximum. A
// length of 37 is shown at position 3, and the data keeps 37 until the slider is moved.
constexpr int kFacetSteps = 10, kFacetStep = 10;
}

BEGIN_MESSAGE_MAP(QVxATScopeDialog, QVxATDialog)
ON_WM_HSCROLL()
ON_MESSAGE(kSelectionChanged, OnSelectionChanged)
END_MESSAGE_MAP()

QVxATScopeDialog::QVxATScopeDialog(UINT templateId, CCmdTarget* owner, QVxATData& data, const Controls& controls)
    : QVxATDialog(templateId, owner), m_data(data), m_controls(controls),
      m_commands{{IDOK, ZOX_CONTEXTUAL_OK, false, IDOK},
                 {IDCANCEL, ZOX_CONTEXTUAL_CANCEL, false, IDCANCEL},
                 {controls.apply, ZOX_CONTEXTUAL_APPLY, false, controls.apply}},
      m_select(std::make_unique<QVxSelectButton>(IDB_SELECT_BUTTON))
{
}

QVxATScopeDialog::~QVxATScopeDialog() = default;

BOOL QVxATScopeDialog::OnInitDialog()
{
    QVxATDialog::OnInitDialog();
    m_select->SubclassDlgItem(m_controls.select, this);
    const std::wstring& stored = m_data.GetStoredName();
    SetDlgItemText(int(m_controls.name), stored.empty() ? m_data.GetName() : stored);
    if (auto* slider = GetDlgItem(int(m_controls.facetLength))) {
        slider->SendMessage(TBM_SETRANGEMIN, FALSE, 0);
        slider->SendMessage(TBM_SETRANGEMAX, FALSE, kFacetSteps);
        slider->SendMessage(TBM_SETTICFREQ, 1);
        slider->SendMessage(TBM_SETPOS, TRUE, m_data.GetFacetLength() / kFacetStep);
    }
    InitScope();
    // Until here, filling the controls sends messages of its own: setting the name, for example,
    // raises EN_CHANGE, which would otherwise be taken for typing by the user.
    m_isReady = true;
    // A freshly opened dialog counts as modified, so that OK and Apply need only a scope and
    // complete values, even if the user changes nothing.
    SetModified(true);
    PostMessage(kSelectionChanged); // when the derived dialog has its values too
    return TRUE;
}

// Runs while the dialog is being created, when the command state already has its picking state and
// loaded picks; both are used here.
void QVxATScopeDialog::InitScope()
{
    const bool isInCE = QVxATCommon::IsInCE(m_data.GetDocument());
    const bool isTSpline = m_data.IsTSpline();
    if (isInCE || QVxATCommon::IsInCRE(m_data.GetDocument()))
        GetDlgItem(int(m_controls.name))->ShowWindow(SW_HIDE);
    if (CWnd* groups = GetDlgItem(int(m_controls.groups)))
        groups->ShowWindow(isInCE ? SW_SHOW : SW_HIDE);
    if (isInCE)
        SetDlgItemText(int(m_controls.bodies), JAxUtil::LoadJAxMessage(MSG_ANALYSIS_BODIES));

    QVxATCmdState& owner = *GetOwner();
    const SmartPtr<ZOxSelectionSet>& selections = owner.GetATSelectionSet();
    m_synchronizer = std::make_unique<QVxSelectButtonSyncronizer>(selections, m_select.get());
    selections->AddObserver(m_synchronizer.get());

    // A T-spline is always analysed whole, and its check box is disabled below. In CE the whole
    // body is the default if nothing is selected and the dialog has that check box.
    if (isTSpline || (isInCE && m_controls.allBodies && selections->IsEmpty()))
        m_data.SetWholeBody(true);
    const bool isWhole = m_data.IsWholeBody();
    if (CWnd* allBodies = GetDlgItem(int(m_controls.allBodies))) {
        CheckDlgButton(int(m_controls.allBodies), isWhole);
        allBodies->EnableWindow(!isTSpline);
    }
    const QVxATData::PickModes& modes = m_data.pickModes;
    // In CE the stored mode decides: faces before bodies, and groups if neither is set. Elsewhere
    // there are only faces and bodies.
    ChoosePicks(isInCE                ? modes.face   ? m_controls.faces
                                        : modes.body ? m_controls.bodies
                                                     : m_controls.groups
                : m_data.PicksFaces() ? m_controls.faces
                                      : m_controls.bodies);
    EnablePicking(!isWhole);
    // Picking starts by itself only if there are picks to go on with. The command isn't started
    // yet, so this merely sets the state that will run first.
    if (!isWhole && !selections->IsEmpty())
        owner.StartFacePicking();
}

void QVxATScopeDialog::EnablePicking(bool isEnabled)
{
    // Dialogs needn't have all of these controls; missing ones are skipped.
    for (const UINT id : {m_controls.select, m_controls.faces, m_controls.bodies, m_controls.groups})
        if (CWnd* control = GetDlgItem(int(id)))
            control->EnableWindow(isEnabled);
}

void QVxATScopeDialog::OnAllBodies()
{
    const bool isWhole = IsDlgButtonChecked(int(m_controls.allBodies)) != 0;
    QVxATCmdState& owner = *GetOwner();
    // The data is emptied along with the selection set. Otherwise HasGeometry could still find the
    // faces of the last commit after the box has been cleared.
    m_data.ClearFaces();
    m_data.ClearFeatures();
    m_data.SetWholeBody(isWhole);
    if (isWhole)
        owner.StopFacePicking();
    owner.GetATSelectionSet()->RemoveAll();
    EnablePicking(!isWhole);
    if (!isWhole)
        owner.StartFacePicking();
    SetModified(isWhole); // otherwise there is nothing yet
    OnScopeChanged();
    UpdateButtons();
}

// Checks one of the three radio buttons, records the choice in the data and gives the picking
// state a matching filter. It needs the state's picking object to exist.
void QVxATScopeDialog::ChoosePicks(UINT radio)
{
    const bool isInCE = QVxATCommon::IsInCE(m_data.GetDocument());
    const bool isFaces = radio == m_controls.faces, isGroups = radio == m_controls.groups;
    for (const UINT id : {m_controls.faces, m_controls.bodies, m_controls.groups})
        CheckDlgButton(int(id), id == radio);

    auto filter = std::make_unique<ZOxSelectionFilter>();
    if (isInCE) {
        // Exactly one mode is set, bodies being what is neither faces nor groups: choosing bodies
        // gives body true, group false and face false.
        m_data.pickModes = {.body = !isFaces && !isGroups, .group = isGroups, .face = isFaces};
        // Faces and bodies share the face filter in CE; only the mode in the data tells them
        // apart.
        if (isGroups)
            filter->Add(MakeCounted<YOxGroupFilter>());
        else
            filter->Add(MakeCounted<YOxFaceFilter>());
    } else {
        m_data.SetPicksFaces(isFaces);
        if (isFaces)
            filter->Add(MakeCounted<QIxFaceFilter>(GetFaceKinds()));
        else
            filter->Add(MakeCounted<QIxFeatureFilter>(QIxFeatureFilter::OfSurfaces));
    }
    QVxATCmdState& owner = *GetOwner();
    owner.SetFaceFilter(std::move(filter));
    if (!isGroups)
        owner.GetATSelState()->SetStatusText(isFaces ? MSG_ANALYSIS_PICK_FACES : MSG_ANALYSIS_PICK_FEATURES);
}

uint32_t QVxATScopeDialog::GetFaceKinds() const
{
    return QIxFaceFilter::AnyFace | QIxFaceFilter::SurfaceBodies | QIxFaceFilter::CompositeBodies;
}

bool QVxATScopeDialog::HasScope() const
{
    return m_data.IsWholeBody() || GetOwner()->HasGeometry();
}

// --- What the user does ----------------------------------------------------------------------------------------------

BOOL QVxATScopeDialog::OnCommand(WPARAM wParam, LPARAM lParam)
{
    const UINT id = LOWORD(wParam), code = HIWORD(wParam);
    // The id 0 is turned away because it stands in m_controls for a control the dialog doesn't
    // have, and would match it in the comparisons below.
    if (!m_isReady || !id)
        return QVxATDialog::OnCommand(wParam, lParam);
    if (id == m_controls.name && code == EN_CHANGE) {
        CString name;
        GetDlgItemText(int(id), name);
        m_data.SetName(name);
        OnValueChanged();
    } else if (code != BN_CLICKED)
        return QVxATDialog::OnCommand(wParam, lParam);
    else if (id == m_controls.allBodies)
        OnAllBodies();
    else if (id == m_controls.faces || id == m_controls.bodies || id == m_controls.groups) {
        ChoosePicks(id);
        OnScopeChanged();
    } else if (id == m_controls.apply)
        OnApply();
    else
        return QVxATDialog::OnCommand(wParam, lParam);
    return TRUE;
}

BOOL QVxATScopeDialog::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    const auto* header = reinterpret_cast<const NMHDR*>(lParam);
    // The code has to be checked before the cast below, since only this notification carries a
    // QVxSelectButtonDown.
    if (m_isReady && header->idFrom == m_controls.select && header->code == QVXN_SELECT_BUTTON_DOWN) {
        const auto* button = reinterpret_cast<const QVxSelectButtonDown*>(lParam);
        // UpdateButtons also moves the button, to follow the state. Only presses by the user may
        // start or stop picking, or the two would set each other off.
        if (button->isByUser && button->isDown)
            GetOwner()->StartFacePicking();
        else if (button->isByUser)
            GetOwner()->StopFacePicking();
        return TRUE;
    }
    return QVxATDialog::OnNotify(wParam, lParam, result);
}

void QVxATScopeDialog::OnHScroll(UINT, UINT, CWnd* bar)
{
    // The bar is null when the message comes from a scroll bar of the window itself. Position 4
    // sets a maximum facet length of 40.
    if (m_isReady && bar && bar->GetDlgCtrlID() == int(m_controls.facetLength)) {
        m_data.SetMaxFacetLength(int(bar->SendMessage(TBM_GETPOS)) * kFacetStep);
        OnValueChanged();
    }
    Default();
}

LRESULT QVxATScopeDialog::OnSelectionChanged(WPARAM, LPARAM)
{
    UpdateButtons();
    return 0;
}

void QVxATScopeDialog::OnValueChanged()
{
    SetModified(true);
    UpdateButtons();
}

void QVxATScopeDialog::UpdateButtons()
{
    if (!m_isReady)
        return;
    // Picking can also end without the button, for instance when a picking step finishes by
    // itself, so the button is set to match the state here.
    if (const bool isPicking = GetOwner()->IsFacePickingOn(); m_select->GetDownState() != isPicking)
        m_select->SetDownState(isPicking);
    // After a successful Apply the scope is still there, but the dialog is no longer modified, so
    // both buttons stay disabled until something changes.
    const bool canStore = IsModified() && HasScope() && IsComplete();
    for (const UINT id : {UINT(IDOK), m_controls.apply})
        GetDlgItem(int(id))->EnableWindow(canStore);
}

void QVxATScopeDialog::OnApply()
{
    if (ReadValues())
        PostApply();
}

void QVxATScopeDialog::OnOK()
{
    // No member may be used after the call of the base class.
    if (ReadValues())
        QVxATDialog::OnOK(); // which may delete this dialog
}
