/*
 * Lets the user choose a constraint type, its solution, its value and its limits, and hands the
 * choices to m_state. Static tables tie types, solutions, icons and tabs to control ids, and many
 * loops here run over them. SetControlValues brings the state into the controls at the start.
 * After that a change of type runs through UpdateTypeButtons and UpdateControls to
 * ChooseCheckedSolution, which sends the solution back to the state. TakeValues checks and passes
 * on value, limits, name and match list before OK or Apply goes ahead.
 */
#include "Command/CompInterface/GeomSelectionDlg.h"

#include "Command/CompInterface/Dialog/Resources.h"
#include "Command/CompInterface/GeomSelectionDlgState.h"
#include "Command/CompInterface/GeomSelectionState.h"
#include "JAx/Message.h"
#include "MFC/Dialog.h"
#include "Util/DialogUtil.h"
#include "WJ/OptionsRequest.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/UIUtil.h"

BEGIN_MESSAGE_MAP(QVxGeomSelectionButton, QVxSelectButton)
ON_CONTROL_REFLECT(BN_CLICKED, OnClicked)
ON_CONTROL_REFLECT(BN_DOUBLECLICKED, OnClicked)
END_MESSAGE_MAP()

BOOL QVxGeomSelectionButton::OnClicked()
{
    // The button's present state is handed over as the one to keep, so that a click on a button
    // that is already down does not release it. A fast second click arrives as BN_DOUBLECLICKED
    // and takes the same path.
    DontChangeDownStateOnClick(GetDownState());
    return QVxSelectButton::OnClicked();
}

// The type buttons answer to focus as well as to clicks, so that moving with the keyboard chooses
// a type too. One click can therefore report a type twice; ChooseType returns at once when it is
// already set. Buttons send BN_SETFOCUS only with the BS_NOTIFY style.
BEGIN_MESSAGE_MAP(QVxGeomSelectionDlg, QVxDialog)
ON_CONTROL(BN_SETFOCUS, IDC_GEOM_MATE, OnMateRadio)
ON_CONTROL(BN_SETFOCUS, IDC_GEOM_ANGLE, OnAngleRadio)
ON_CONTROL(BN_SETFOCUS, IDC_GEOM_TANGENT, OnTangentRadio)
ON_CONTROL(BN_SETFOCUS, IDC_GEOM_INSERT, OnInsertRadio)
ON_CONTROL(BN_SETFOCUS, IDC_GEOM_SYMMETRY, OnSymmetryRadio)
ON_CONTROL(BN_SETFOCUS, IDC_GEOM_ROTATION, OnRelateRotationToRotationRadio)
ON_CONTROL(BN_SETFOCUS, IDC_GEOM_ROTATION_TRANSLATION, OnRelateRotationToTranslationRadio)
ON_CONTROL(BN_SETFOCUS, IDC_GEOM_TRANSLATION, OnRelateTranslationToTranslationRadio)
ON_CONTROL(BN_SETFOCUS, IDC_GEOM_TRANSITIONAL, OnTransitionalRadio)
ON_CONTROL(BN_SETFOCUS, IDC_GEOM_UCS, OnUCSToUCSRadio)
ON_BN_CLICKED(IDC_GEOM_MATE, OnMateRadio)
ON_BN_CLICKED(IDC_GEOM_ANGLE, OnAngleRadio)
ON_BN_CLICKED(IDC_GEOM_TANGENT, OnTangentRadio)
ON_BN_CLICKED(IDC_GEOM_INSERT, OnInsertRadio)
ON_BN_CLICKED(IDC_GEOM_SYMMETRY, OnSymmetryRadio)
ON_BN_CLICKED(IDC_GEOM_ROTATION, OnRelateRotationToRotationRadio)
ON_BN_CLICKED(IDC_GEOM_ROTATION_TRANSLATION, OnRelateRotationToTranslationRadio)
ON_BN_CLICKED(IDC_GEOM_TRANSLATION, OnRelateTranslationToTranslationRadio)
ON_BN_CLICKED(IDC_GEOM_TRANSITIONAL, OnTransitionalRadio)
ON_BN_CLICKED(IDC_GEOM_UCS, OnUCSToUCSRadio)
ON_NOTIFY(TCN_SELCHANGE, IDC_GEOM_CLASS_TABS, OnConstraintClassChange)
ON_NOTIFY(TCN_SELCHANGE, IDC_GEOM_MORE_TABS, OnMoreTabChange)

ON_CONTROL(BN_SETFOCUS, IDC_GEOM_SOLUTION_MATE, OnSolutionMateFocus)
ON_CONTROL(BN_SETFOCUS, IDC_GEOM_SOLUTION_FLUSH, OnSolutionFlushFocus)
ON_BN_CLICKED(IDC_GEOM_SOLUTION_MATE, OnSolutionMate)
ON_BN_CLICKED(IDC_GEOM_SOLUTION_FLUSH, OnSolutionFlush)
ON_BN_CLICKED(IDC_GEOM_MATE_OPPOSED, OnSolutionMateOpposed)
ON_BN_CLICKED(IDC_GEOM_MATE_ALIGNED, OnSolutionMateAligned)
ON_BN_CLICKED(IDC_GEOM_MATE_UNDIRECTED, OnSolutionMateUndirected)
ON_BN_CLICKED(IDC_GEOM_ANGLE_DIRECTED, OnSolutionDirected)
ON_BN_CLICKED(IDC_GEOM_ANGLE_UNDIRECTED, OnSolutionUndirected)
ON_BN_CLICKED(IDC_GEOM_ANGLE_REFERENCE, OnSolutionRefVector)
ON_BN_CLICKED(IDC_GEOM_TANGENT_OUTSIDE, OnSolutionOutside)
ON_BN_CLICKED(IDC_GEOM_TANGENT_INSIDE, OnSolutionInside)
ON_BN_CLICKED(IDC_GEOM_INSERT_OPPOSED, OnSolutionOpposed)
ON_BN_CLICKED(IDC_GEOM_INSERT_ALIGNED, OnSolutionAligned)
ON_BN_CLICKED(IDC_GEOM_SYMMETRY_OPPOSED, OnSolutionSymOpposed)
ON_BN_CLICKED(IDC_GEOM_SYMMETRY_ALIGNED, OnSolutionSymAligned)
ON_BN_CLICKED(IDC_GEOM_MOTION_FORWARD, OnSolutionForward)
ON_BN_CLICKED(IDC_GEOM_MOTION_REVERSE, OnSolutionReverse)

ON_BN_CLICKED(IDC_GEOM_PICK_COMPONENT_FIRST, OnPickComponentFirst)
ON_BN_CLICKED(IDC_GEOM_APPLY, OnApplyButton)
ON_BN_CLICKED(IDC_GEOM_MORE_LESS, OnMoreLess)

ON_NOTIFY(RVECN_VALUE_CHANGED, IDC_GEOM_VALUE, OnModifierChange)
ON_NOTIFY(RVECN_VALUE_CHANGED, IDC_GEOM_MAXIMUM, OnMaxLimitChange)
ON_NOTIFY(RVECN_VALUE_CHANGED, IDC_GEOM_MINIMUM, OnMinLimitChange)
ON_BN_CLICKED(IDC_GEOM_USE_NOMINAL, OnNominalCheck)
ON_BN_CLICKED(IDC_GEOM_USE_MAXIMUM, OnMaximumCheck)
ON_BN_CLICKED(IDC_GEOM_USE_MINIMUM, OnMinimumCheck)
ON_WM_TIMER()

ON_BN_CLICKED(IDC_MATCH_ADD, OnAddButton)
ON_BN_CLICKED(IDC_MATCH_DELETE, OnDeleteButton)
ON_BN_CLICKED(IDC_MATCH_UP, OnUpButton)
ON_BN_CLICKED(IDC_MATCH_DOWN, OnDownButton)
ON_NOTIFY(LVN_ENDLABELEDIT, IDC_MATCH_LIST, OnEndLabelEdit)
ON_WM_DESTROY()
END_MESSAGE_MAP()

namespace {

struct TypeButton
{
    KYxAssyTypes::KYxAssyConstrType type;
    UINT id;
    int tab;
};
// Rows are found by type, and the first match wins, so a type should stand here once. The tab
// numbers must follow the order of kClassTabs and of the types array in UpdateTypeButtons.
constexpr TypeButton kTypeButtons[]{
    {KYxAssyTypes::Mate, IDC_GEOM_MATE, 0},
    {KYxAssyTypes::Angle, IDC_GEOM_ANGLE, 0},
    {KYxAssyTypes::Tangent, IDC_GEOM_TANGENT, 0},
    {KYxAssyTypes::Insert, IDC_GEOM_INSERT, 0},
    {KYxAssyTypes::Symmetry, IDC_GEOM_SYMMETRY, 0},
    {KYxAssyTypes::RotationRotation, IDC_GEOM_ROTATION, 1},
    {KYxAssyTypes::RotationTranslation, IDC_GEOM_ROTATION_TRANSLATION, 1},
    {KYxAssyTypes::TranslationTranslation, IDC_GEOM_TRANSLATION, 1},
    {KYxAssyTypes::Transitional, IDC_GEOM_TRANSITIONAL, 2},
    {KYxAssyTypes::CoordinateSystem, IDC_GEOM_UCS, 3},
};

struct SolutionButton
{
    KYxAssyTypes::KYxAssyConstrType type; // both rotations have the same
    UINT id;
};
// A type without a row, such as Transitional, has no solution to choose, and ShowSolutionButtons
// then hides the whole group.
constexpr SolutionButton kSolutionButtons[]{
    {KYxAssyTypes::Mate, IDC_GEOM_SOLUTION_MATE},
    {KYxAssyTypes::Mate, IDC_GEOM_SOLUTION_FLUSH},
    {KYxAssyTypes::Angle, IDC_GEOM_ANGLE_DIRECTED},
    {KYxAssyTypes::Angle, IDC_GEOM_ANGLE_UNDIRECTED},
    {KYxAssyTypes::Angle, IDC_GEOM_ANGLE_REFERENCE},
    {KYxAssyTypes::Tangent, IDC_GEOM_TANGENT_INSIDE},
    {KYxAssyTypes::Tangent, IDC_GEOM_TANGENT_OUTSIDE},
    {KYxAssyTypes::Insert, IDC_GEOM_INSERT_OPPOSED},
    {KYxAssyTypes::Insert, IDC_GEOM_INSERT_ALIGNED},
    {KYxAssyTypes::Symmetry, IDC_GEOM_SYMMETRY_OPPOSED},
    {KYxAssyTypes::Symmetry, IDC_GEOM_SYMMETRY_ALIGNED},
    {KYxAssyTypes::RotationRotation, IDC_GEOM_MOTION_FORWARD},
    {KYxAssyTypes::RotationRotation, IDC_GEOM_MOTION_REVERSE},
};
// Indexed by int(MateDirection), so the order must be that of the enum. The value 1 checks the
// second entry, IDC_GEOM_MATE_OPPOSED, and unchecks the other two.
constexpr UINT kMateDirections[]{IDC_GEOM_MATE_UNDIRECTED, IDC_GEOM_MATE_OPPOSED, IDC_GEOM_MATE_ALIGNED};
// Indexed by int(EAngleSolution) in CheckAngle; the order must follow that enum as well.
constexpr UINT kAngleSolutions[]{IDC_GEOM_ANGLE_DIRECTED, IDC_GEOM_ANGLE_UNDIRECTED, IDC_GEOM_ANGLE_REFERENCE};

// An icon of 0 stands for the shared preview icon, which InitButtons fetches separately.
struct ButtonLook
{
    UINT id, icon;
    uint32_t tip;
};
constexpr ButtonLook kButtonLooks[]{
    {IDC_GEOM_MATE, IDI_TYPE_MATE, MSG_TIP_MATE},
    {IDC_GEOM_ANGLE, IDI_TYPE_ANGLE, MSG_TIP_ANGLE},
    {IDC_GEOM_TANGENT, IDI_TYPE_TANGENT, MSG_TIP_TANGENT},
    {IDC_GEOM_INSERT, IDI_TYPE_INSERT, MSG_TIP_INSERT},
    {IDC_GEOM_SYMMETRY, IDI_TYPE_SYMMETRY, MSG_TIP_SYMMETRY},
    {IDC_GEOM_ROTATION, IDI_TYPE_ROTATION, MSG_TIP_ROTATION},
    {IDC_GEOM_ROTATION_TRANSLATION, IDI_TYPE_ROTATION_TRANSLATION, MSG_TIP_ROTATION_TRANSLATION},
    {IDC_GEOM_TRANSLATION, IDI_TYPE_TRANSLATION, MSG_TIP_TRANSLATION},
    {IDC_GEOM_TRANSITIONAL, IDI_TYPE_TRANSITIONAL, MSG_TIP_TRANSITIONAL},
    {IDC_GEOM_UCS, IDI_TYPE_UCS, MSG_TIP_UCS},
    {IDC_GEOM_SOLUTION_MATE, IDI_MATE, MSG_TIP_SOLUTION_MATE},
    {IDC_GEOM_SOLUTION_FLUSH, IDI_FLUSH, MSG_TIP_SOLUTION_FLUSH},
    {IDC_GEOM_MATE_OPPOSED, IDI_MATE_OPPOSED, MSG_TIP_OPPOSED},
    {IDC_GEOM_MATE_ALIGNED, IDI_MATE_ALIGNED, MSG_TIP_ALIGNED},
    {IDC_GEOM_MATE_UNDIRECTED, IDI_MATE_UNDIRECTED, MSG_TIP_MATE_UNDIRECTED},
    {IDC_GEOM_ANGLE_DIRECTED, IDI_ANGLE_DIRECTED, MSG_TIP_ANGLE_DIRECTED},
    {IDC_GEOM_ANGLE_UNDIRECTED, IDI_ANGLE_UNDIRECTED, MSG_TIP_ANGLE_UNDIRECTED},
    {IDC_GEOM_ANGLE_REFERENCE, IDI_ANGLE_REFERENCE, MSG_TIP_ANGLE_REFERENCE},
    {IDC_GEOM_TANGENT_INSIDE, IDI_TANGENT_INSIDE, MSG_TIP_TANGENT_INSIDE},
    {IDC_GEOM_TANGENT_OUTSIDE, IDI_TANGENT_OUTSIDE, MSG_TIP_TANGENT_OUTSIDE},
    {IDC_GEOM_INSERT_OPPOSED, IDI_INSERT_OPPOSED, MSG_TIP_OPPOSED},
    {IDC_GEOM_INSERT_ALIGNED, IDI_INSERT_ALIGNED, MSG_TIP_ALIGNED},
    {IDC_GEOM_SYMMETRY_OPPOSED, IDI_SYMMETRY_OPPOSED, MSG_TIP_OPPOSED},
    {IDC_GEOM_SYMMETRY_ALIGNED, IDI_SYMMETRY_ALIGNED, MSG_TIP_ALIGNED},
    {IDC_GEOM_MOTION_FORWARD, IDI_ROTATION_FORWARD, MSG_TIP_FORWARD},
    {IDC_GEOM_MOTION_REVERSE, IDI_ROTATION_REVERSE, MSG_TIP_REVERSE},
    {IDC_GEOM_PICK_COMPONENT_FIRST, IDI_PICK_COMPONENT_FIRST, MSG_TIP_PICK_COMPONENT_FIRST},
    {IDC_GEOM_LOCK_ROTATION, IDI_LOCK_ROTATION, MSG_TIP_LOCK_ROTATION},
    {IDC_GEOM_PREVIEW, 0, MSG_TIP_GEOM_PREVIEW},
};

// The position is the tab index: GetClassTab gives it, and OnHelpInfo uses it to find the help for
// the tab.
constexpr uint32_t kClassTabs[]{MSG_TAB_ASSEMBLY, MSG_TAB_MOTION, MSG_TAB_TRANSITIONAL, MSG_TAB_UCS};

} // namespace

// --- Start -----------------------------------------------------------------------------------------------------------

void QVxGeomSelectionDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    // A dialog template may lack some of these controls. Only those that exist get an entry in
    // m_buttons here, and InitButtons relies on that. DDX_Control ties the object to its window,
    // so an entry must not move or be erased while the window lives.
    for (const ButtonLook& each : kButtonLooks)
        if (GetDlgItem(int(each.id)))
            DDX_Control(exchange, int(each.id), m_buttons[each.id]);
    DDX_Control(exchange, IDC_GEOM_CLASS_TABS, m_classTabs);
    DDX_Control(exchange, IDC_GEOM_MORE_TABS, m_moreTabs);
    DDX_RealEditCtrl(exchange, IDC_GEOM_VALUE, m_modifier, L"Constraint Modifier", L"Constraint Modifier Value");
    DDX_RealEditCtrl(exchange, IDC_GEOM_MAXIMUM, m_maxLimit, L"Constraint Maximum Limit", L"Constraint Maximum Limit");
    DDX_RealEditCtrl(exchange, IDC_GEOM_MINIMUM, m_minLimit, L"Constraint Minimum Limit", L"Constraint Minimum Limit");
    m_matchList.DoDataExchange(exchange);
}

BOOL QVxGeomSelectionDlg::OnInitDialog()
{
    // The base class comes first, since the controls must be bound before the tabs and buttons are
    // filled.
    QVxDialog::OnInitDialog();
    InitTabs();
    InitButtons();
    std::vector<std::wstring> matchNames;
    if (m_isInEditMode) {
        SetWindowText(JAx::LoadJAxMessage(MSG_EDIT_GEOM_SELECTION));
        SetDefID(IDOK);
        SetDlgItemText(IDC_GEOM_NAME, m_state->GetName());
        m_state->GetMatchList(matchNames);
    }
    m_matchList.SetNames(matchNames);
    ShowControlIf(IDC_GEOM_APPLY, !m_isInEditMode);

    // Defaults go in before SetControlValues, which then shows what the state holds.
    InitDefaults();
    InitDefaultMateConstraintSolution();
    for (QVxGeomSelectionRealEditCtrl* edit : {&m_modifier, &m_maxLimit, &m_minLimit}) {
        edit->SetNotifyTarget(m_state);
        edit->SetAllowShowDimsCommand(true);
        edit->SetAllowParamRename(true);
        edit->NotifyForFlyout(true);
    }
    SetControlValues();
    // True only when the dialog opens in edit mode with both limits filled in; with just a maximum
    // it stays false.
    m_hasTouchedLimits = m_isInEditMode && !m_maxLimit.IsEmptyValue() && !m_minLimit.IsEmptyValue();
    InitDialogState();
    // Virtual and last, so that a derived dialog can hide or retitle what the steps above have set
    // up.
    InitControls();
    return TRUE;
}

void QVxGeomSelectionDlg::InitTabs()
{
    const auto fill = [](CTabCtrl& tabs, std::span<const uint32_t> titles) {
        for (const uint32_t title : titles)
            tabs.InsertItem(tabs.GetItemCount(), JAx::LoadJAxMessage(title));
    };
    fill(m_classTabs, kClassTabs);
    // Limits must stay at index 0, as ShowLowerPart takes that index for them.
    fill(m_moreTabs, std::array<uint32_t, 2>{MSG_TAB_LIMITS, MSG_TAB_MATCH_LIST});
}

void QVxGeomSelectionDlg::InitButtons()
{
    // The lookup uses find and not the index operator, which would create an entry for a control
    // that the dialog does not have.
    for (const ButtonLook& each : kButtonLooks)
        if (const auto button = m_buttons.find(each.id); button != m_buttons.end()) {
            // The cast reaches CButton::SetIcon, which takes an icon handle, and not the one of
            // the button class, which takes a resource id.
            if (each.icon)
                button->second.SetIcon(each.icon);
            else
                static_cast<CButton&>(button->second).SetIcon(QVxDialogUtil::GetShowPreviewIcon());
            GetToolTip().AddTool(&button->second, CString(JAx::LoadJAxMessage(each.tip)));
        }
    // The selection buttons start with an empty tip because SetSelectionTip only changes the text
    // of a tool that has been added before.
    for (const UINT id : {IDC_GEOM_SELECT_1, IDC_GEOM_SELECT_2, IDC_GEOM_SELECT_3})
        if (CWnd* const button = GetDlgItem(int(id)))
            GetToolTip().AddTool(button, CString());
    m_matchList.Init(GetToolTip());
}

void QVxGeomSelectionDlg::SetControlValues()
{
    CheckFirst(IDC_GEOM_SOLUTION_MATE, IDC_GEOM_SOLUTION_FLUSH, m_state->IsOpposedSolution());
    CheckFirst(IDC_GEOM_TANGENT_OUTSIDE, IDC_GEOM_TANGENT_INSIDE, m_state->IsOutsideSolution());
    CheckFirst(IDC_GEOM_INSERT_OPPOSED, IDC_GEOM_INSERT_ALIGNED, m_state->IsOpposedInsertSolution());
    CheckFirst(IDC_GEOM_SYMMETRY_ALIGNED, IDC_GEOM_SYMMETRY_OPPOSED, m_state->IsAlignedSymmetrySolution());
    CheckFirst(IDC_GEOM_MOTION_FORWARD, IDC_GEOM_MOTION_REVERSE, m_state->IsForwardMotionSolution());
    CheckAngle(m_state->GetAngleSolution());
    UpdateMateLineToLineDirectionButtons(m_state->GetMateDirection());
    Check(IDC_GEOM_LOCK_ROTATION, m_state->GetLockRotation());

    m_type = m_state->GetConstraintType();
    SetUseNominal(m_state->GetUseNominal());
    SetUseMinLimit(m_state->GetUseMinLimit());
    SetUseMaxLimit(m_state->GetUseMaxLimit());
    LoadTexts();

    // UpdateTypeButtons works out the type from the tab and the type last used on it, so both are
    // set first. For RotationTranslation the tab becomes 1 and m_lastMotionType holds that type,
    // so types[1] gives it back. For a type without a button the tab stays as it is.
    const auto button = std::ranges::find(kTypeButtons, m_type, &TypeButton::type);
    if (button != std::end(kTypeButtons))
        m_classTabs.SetCurSel(button->tab);
    RememberType(m_type);
    UpdateTypeButtons();
}

// --- Small helpers ---------------------------------------------------------------------------------------------------

void QVxGeomSelectionDlg::ShowControl(CWnd* control)
{
    if (control && !control->IsWindowVisible())
        control->ShowWindow(SW_SHOW);
}

void QVxGeomSelectionDlg::HideControl(CWnd* control)
{
    if (control)
        control->ShowWindow(SW_HIDE);
}

void QVxGeomSelectionDlg::ShowControlIf(UINT id, bool shows)
{
    if (shows)
        ShowControl(id);
    else
        HideControl(id);
}

void QVxGeomSelectionDlg::EnableControl(UINT id, bool enable)
{
    if (CWnd* const control = GetDlgItem(int(id)))
        control->EnableWindow(enable);
}

void QVxGeomSelectionDlg::CheckFirst(UINT id, UINT otherId, bool isFirst)
{
    Check(id, isFirst);
    Check(otherId, !isFirst);
}

void QVxGeomSelectionDlg::SetSelectionTip(UINT id, uint32_t message)
{
    if (CWnd* const button = GetDlgItem(int(id)))
        GetToolTip().UpdateTipText(CString(JAx::LoadJAxMessage(message)), button);
}

void QVxGeomSelectionDlg::SetGeomButtonDownStates(bool first, bool second, bool third)
{
    // The cast gives null both for a control that is missing and for one that is no
    // QVxSelectButton, and such an id is passed over.
    const auto set = [this](UINT id, bool isDown) {
        if (auto* const button = dynamic_cast<QVxSelectButton*>(GetDlgItem(int(id))))
            button->SetDownState(isDown);
    };
    set(IDC_GEOM_SELECT_1, first);
    set(IDC_GEOM_SELECT_2, second);
    set(IDC_GEOM_SELECT_3, third);
}

std::span<const QVxDialogContextualCommandPair> QVxGeomSelectionDlg::GetContextualCommands() const
{
    // Static, because the span that is returned only points to the array.
    static constexpr QVxDialogContextualCommandPair commands[] = {
        {IDOK, ZOX_CONTEXTUAL_OK, false, IDOK},
        {IDCANCEL, ZOX_CONTEXTUAL_CANCEL, false, IDCANCEL},
        {IDC_GEOM_APPLY, ZOX_CONTEXTUAL_APPLY, false, IDC_GEOM_APPLY}};
    return commands;
}

BOOL QVxGeomSelectionDlg::OnHelpInfo(HELPINFO*)
{
    ZOxUIUtil::CDialogWinHelp(kClassTabs[GetClassTab()]);
    return TRUE;
}

// --- Type ------------------------------------------------------------------------------------------------------------

int QVxGeomSelectionDlg::GetClassTab() const
{
    // GetCurSel gives -1 when no tab is selected; that counts as tab 0, so the result can index
    // the tables.
    return std::max(0, m_classTabs.GetCurSel());
}

void QVxGeomSelectionDlg::RememberType(EType type)
{
    const auto button = std::ranges::find(kTypeButtons, type, &TypeButton::type);
    if (button == std::end(kTypeButtons))
        return;
    // Tabs 2 and 3 have a single type each, so there is nothing to remember for them.
    if (button->tab == 0)
        m_lastFirstTabType = type;
    else if (button->tab == 1)
        m_lastMotionType = type;
}

void QVxGeomSelectionDlg::ChooseType(EType type)
{
    if (type == m_type)
        return;
    // Must come before the update, which does not get the type as an argument but reads it back
    // from what is remembered for the current tab. Choosing Angle on tab 0 sets m_lastFirstTabType
    // to Angle, and types[0] then yields it.
    RememberType(type);
    UpdateTypeButtons();
}

void QVxGeomSelectionDlg::UpdateTypeButtons()
{
    const int tab = GetClassTab();
    const EType types[]{m_lastFirstTabType, m_lastMotionType, KYxAssyTypes::Transitional,
                        KYxAssyTypes::CoordinateSystem};
    const EType type = types[tab];
    const auto isShown = [&](const TypeButton& each) {
        // TranslationTranslation has a row, but its button is not shown on its tab. Symmetry is
        // left out with a single pick.
        return each.tab == tab && each.type != KYxAssyTypes::TranslationTranslation &&
               !(each.type == KYxAssyTypes::Symmetry && m_isInSingleSelectionMode);
    };
    // A button that is hidden passes the focus on, which must not choose another type.
    for (const TypeButton& each : kTypeButtons) {
        Check(each.id, each.type == type);
        if (isShown(each))
            ShowControl(each.id);
    }
    UpdateControls(type);
    // Hidden only now, when m_type already holds the new type; a focus message that reports this
    // type is then ignored by ChooseType.
    for (const TypeButton& each : kTypeButtons)
        if (!isShown(each))
            HideControl(each.id);

    // With a single pick neither preview nor rotation lock is offered. Motion, on tab 1, has no
    // preview either, and the lock is for Insert alone.
    ShowControlIf(IDC_GEOM_PREVIEW, !m_isInSingleSelectionMode && tab != 1);
    ShowControlIf(IDC_GEOM_LOCK_ROTATION, !m_isInSingleSelectionMode && type == KYxAssyTypes::Insert);
    EnableLimitControls(HasLimits());
}

void QVxGeomSelectionDlg::UpdateControls(EType type)
{
    OnBeginUpdateControls();
    // StoreDefaults runs while m_type still names the old type, and BindParameters when it names
    // the new one; moving either across the assignment would make it work for the wrong type.
    StoreDefaults();
    m_type = type;
    BindParameters();
    // The state may drop picks that do not suit the type, so it hears of the type before
    // OnUpdateSelectionButtons runs.
    m_state->SetConstraintType(type);

    SetSelectionTip(IDC_GEOM_SELECT_1, type == KYxAssyTypes::Transitional       ? MSG_TIP_SELECT_MOVING_FACE
                                       : type == KYxAssyTypes::CoordinateSystem ? MSG_TIP_SELECT_UCS_1
                                                                                : MSG_TIP_SELECT_1);
    SetSelectionTip(IDC_GEOM_SELECT_2, type == KYxAssyTypes::Transitional       ? MSG_TIP_SELECT_TRANSITIONAL_FACE
                                       : type == KYxAssyTypes::CoordinateSystem ? MSG_TIP_SELECT_UCS_2
                                                                                : MSG_TIP_SELECT_2);
    SetSelectionTip(IDC_GEOM_SELECT_3,
                    type == KYxAssyTypes::Symmetry ? MSG_TIP_SELECT_SYMMETRY_PLANE : MSG_TIP_SELECT_3);
    ConfigureEdits();
    UpdateModifierControl();
    OnUpdateSelectionButtons();

    // The directions are for Mate only, so they are hidden for each type first; only the Mate case
    // of ChooseCheckedSolution goes on to UpdateMateSolutionButtons.
    for (const UINT id : kMateDirections)
        HideControl(id);
    ShowSolutionButtons();
    // The check marks outlive a change of type, so coming back to a type applies the solution it
    // had before.
    ChooseCheckedSolution();
    RememberType(type);
    OnEndUpdateControls();
}

// --- Solution --------------------------------------------------------------------------------------------------------

void QVxGeomSelectionDlg::ShowSolutionButtons()
{
    // RotationTranslation has no rows of its own and borrows those of RotationRotation; with
    // m_type unchanged, ChooseForward still gives them the icons for the mixed type.
    const EType type = m_type == KYxAssyTypes::RotationTranslation ? KYxAssyTypes::RotationRotation : m_type;
    // Angle has rows but no choice of solution with a single pick, so the group goes away there
    // too.
    const bool hasAny =
        std::ranges::find(kSolutionButtons, type, &SolutionButton::type) != std::end(kSolutionButtons) &&
        !(type == KYxAssyTypes::Angle && m_isInSingleSelectionMode);
    ShowControlIf(IDC_GEOM_SOLUTION_GROUP, hasAny);
    for (const SolutionButton& each : kSolutionButtons)
        ShowControlIf(each.id, hasAny && each.type == type);
}

void QVxGeomSelectionDlg::ChooseCheckedSolution()
{
    switch (m_type) {
    case KYxAssyTypes::Mate:
        ChooseMate(IsChecked(IDC_GEOM_SOLUTION_MATE));
        UpdateMateSolutionButtons();
        break;
    case KYxAssyTypes::Angle:
        // With neither of the first two checked, the explicit reference is taken without a look at
        // its own button.
        ChooseAngle(IsChecked(IDC_GEOM_ANGLE_DIRECTED)     ? QVxGeomUtil::EAngleSolution::Directed
                    : IsChecked(IDC_GEOM_ANGLE_UNDIRECTED) ? QVxGeomUtil::EAngleSolution::Undirected
                                                           : QVxGeomUtil::EAngleSolution::ExplicitReference);
        break;
    case KYxAssyTypes::Tangent:
        ChooseOutside(IsChecked(IDC_GEOM_TANGENT_OUTSIDE));
        break;
    case KYxAssyTypes::Insert:
        ChooseInsertOpposed(IsChecked(IDC_GEOM_INSERT_OPPOSED));
        break;
    case KYxAssyTypes::Symmetry:
        ChooseSymmetryAligned(IsChecked(IDC_GEOM_SYMMETRY_ALIGNED));
        break;
    case KYxAssyTypes::RotationRotation:
    case KYxAssyTypes::RotationTranslation:
        ChooseForward(IsChecked(IDC_GEOM_MOTION_FORWARD));
        break;
    default:
        UpdateOKApply();
    }
}

void QVxGeomSelectionDlg::OnSolutionMateFocus()
{
    // Focus returning to the button that is already checked must not apply the solution again.
    if (!IsChecked(IDC_GEOM_SOLUTION_MATE))
        OnSolutionMate();
}

void QVxGeomSelectionDlg::OnSolutionFlushFocus()
{
    if (!IsChecked(IDC_GEOM_SOLUTION_FLUSH))
        OnSolutionFlush();
}

void QVxGeomSelectionDlg::ChooseMate(bool isMate)
{
    CheckFirst(IDC_GEOM_SOLUTION_MATE, IDC_GEOM_SOLUTION_FLUSH, isMate);
    OnSolutionMateOrFlush(isMate);
}

void QVxGeomSelectionDlg::OnSolutionMateOrFlush(bool isMate)
{
    m_state->SetMateOpposedSolution(isMate, true);
    UpdateOKApply();
}

void QVxGeomSelectionDlg::ChooseMateDirection(QVxGeomUtil::MateDirection direction)
{
    UpdateMateLineToLineDirectionButtons(direction);
    OnSolutionMateDirection(direction);
}

void QVxGeomSelectionDlg::OnSolutionMateDirection(QVxGeomUtil::MateDirection direction)
{
    m_state->SetMateDirection(direction);
}

void QVxGeomSelectionDlg::UpdateMateLineToLineDirectionButtons(QVxGeomUtil::MateDirection direction)
{
    for (const UINT id : kMateDirections)
        Check(id, id == kMateDirections[int(direction)]);
}

// Directions and the pair of mate and flush take each other's place. Hiding the directions sets
// the state to Undirected but leaves the check marks, so showing them again brings the earlier
// choice back: with IDC_GEOM_MATE_ALIGNED still checked, OnSolutionMateAligned runs.
void QVxGeomSelectionDlg::ShowMateDirectionButtons(bool shows)
{
    for (const UINT id : kMateDirections)
        ShowControlIf(id, shows);
    ShowControlIf(IDC_GEOM_SOLUTION_MATE, !shows);
    ShowControlIf(IDC_GEOM_SOLUTION_FLUSH, !shows);
    if (!shows)
        m_state->SetMateDirection(QVxGeomUtil::MateDirection::Undirected);
    else if (IsChecked(IDC_GEOM_MATE_OPPOSED))
        OnSolutionMateOpposed();
    else if (IsChecked(IDC_GEOM_MATE_ALIGNED))
        OnSolutionMateAligned();
    else
        OnSolutionMateUndirected();
}

void QVxGeomSelectionDlg::CheckAngle(QVxGeomUtil::EAngleSolution solution)
{
    for (const UINT id : kAngleSolutions)
        Check(id, id == kAngleSolutions[int(solution)]);
}

void QVxGeomSelectionDlg::ChooseAngle(QVxGeomUtil::EAngleSolution solution)
{
    // The state gets the solution before HasLimits and SetLimitRanges are called, so that both can
    // go by the new one.
    m_state->SetAngleSolution(solution);
    CheckAngle(solution);
    EnableLimitControls(HasLimits());
    SetLimitRanges();
    UpdateSelectionButtons(false, false);
    UpdateOKApply();
}

void QVxGeomSelectionDlg::ChooseOutside(bool isOutside)
{
    CheckFirst(IDC_GEOM_TANGENT_OUTSIDE, IDC_GEOM_TANGENT_INSIDE, isOutside);
    m_state->SetOutsideSolution(isOutside);
    UpdateOKApply();
}

void QVxGeomSelectionDlg::ChooseInsertOpposed(bool isOpposed)
{
    CheckFirst(IDC_GEOM_INSERT_OPPOSED, IDC_GEOM_INSERT_ALIGNED, isOpposed);
    m_state->SetOpposedInsertSolution(isOpposed);
    UpdateOKApply();
}

void QVxGeomSelectionDlg::ChooseSymmetryAligned(bool isAligned)
{
    CheckFirst(IDC_GEOM_SYMMETRY_ALIGNED, IDC_GEOM_SYMMETRY_OPPOSED, isAligned);
    m_state->SetAlignedSymmetrySolution(isAligned);
    UpdateOKApply();
}

void QVxGeomSelectionDlg::ChooseForward(bool isForward)
{
    const bool isRotation = m_type == KYxAssyTypes::RotationRotation;
    const bool isMixed = m_type == KYxAssyTypes::RotationTranslation;
    // Both rotation types share these two buttons, so the icons are set anew each time a type is
    // applied.
    m_buttons[IDC_GEOM_MOTION_FORWARD].SetIcon(isRotation ? IDI_ROTATION_FORWARD
                                               : isMixed  ? IDI_ROTATION_TRANSLATION_FORWARD
                                                          : IDI_TRANSLATION_FORWARD);
    m_buttons[IDC_GEOM_MOTION_REVERSE].SetIcon(isRotation ? IDI_ROTATION_REVERSE
                                               : isMixed  ? IDI_ROTATION_TRANSLATION_REVERSE
                                                          : IDI_TRANSLATION_REVERSE);
    CheckFirst(IDC_GEOM_MOTION_FORWARD, IDC_GEOM_MOTION_REVERSE, isForward);
    m_state->SetForwardMotionSolution(isForward);
    UpdateOKApply();
}

// --- The lower part --------------------------------------------------------------------------------------------------

void QVxGeomSelectionDlg::ShowLowerPart()
{
    const bool isOpen = IsExpanded();
    // No selected tab, which is -1, counts as the limits tab.
    const bool isLimits = m_moreTabs.GetCurSel() <= 0;
    for (const UINT id : {IDC_GEOM_NAME_LABEL, IDC_GEOM_NAME, IDC_GEOM_SUPPRESSED, IDC_GEOM_MORE_TABS})
        ShowControlIf(id, isOpen);
    for (const UINT id :
         {IDC_GEOM_USE_NOMINAL, IDC_GEOM_USE_MAXIMUM, IDC_GEOM_MAXIMUM, IDC_GEOM_USE_MINIMUM, IDC_GEOM_MINIMUM})
        ShowControlIf(id, isOpen && isLimits);
    m_matchList.Show(isOpen && !isLimits);
    SetDlgItemText(IDC_GEOM_MORE_LESS, JAx::LoadJAxMessage(isOpen ? MSG_GEOM_LESS : MSG_GEOM_MORE));
}

void QVxGeomSelectionDlg::OnMoreLess()
{
    // Marks a change made by the user. A lower part that InitDialogState opens because limits are
    // in use is thus not saved as a preference.
    m_hasToggledMore = true;
    QVxDialog::OnMoreLess();
    ShowLowerPart();
}

void QVxGeomSelectionDlg::InitDialogState()
{
    const bool usesLimits = m_isInEditMode && (GetUseNominal() || GetUseMinLimit() || GetUseMaxLimit());
    ExpandDialogWindow(IDC_GEOM_DIVIDER, FALSE); // so that both sizes are known
    // Limits in use open the lower part whatever the preference says, so that they are not hidden
    // from someone who edits them.
    ExpandDialog(IDC_GEOM_DIVIDER, usesLimits || WOxDialogPreferences().GetExpandConstraintDialog());
    ShowLowerPart();
}

void QVxGeomSelectionDlg::SaveDialogState()
{
    if (!m_hasToggledMore)
        return;
    WOxOptionsRequest request;
    request.SetExpandConstraintDialog(IsExpanded());
    m_state->GetActiveDocument()->ProcessNoTxnRequest(request);
    m_hasToggledMore = false;
}

void QVxGeomSelectionDlg::OnPickComponentFirst()
{
    m_state->EnablePickComponentFirst(IsChecked(IDC_GEOM_PICK_COMPONENT_FIRST));
    // Null unless the user is picking; only then is there a prompt to refresh.
    if (QVxGeomSelectionState* const picking = m_state->GetGeomSelectionState())
        picking->UpdateStatusBarPrompt();
}

// --- OK, Apply and Cancel --------------------------------------------------------------------------------------------

bool QVxGeomSelectionDlg::TakeValues()
{
    // Apply serves as the flag for complete input. In edit mode it is hidden, but a hidden window
    // can still be enabled, so the test works for OK too; a dialog without the button passes it.
    // An open name in the match list or a bad value stops here as well.
    const CWnd* const apply = GetDlgItem(IDC_GEOM_APPLY);
    if ((apply && !apply->IsWindowEnabled()) || m_matchList.IsNameOpen() || !ValidateModifier())
        return false;
    m_state->SetModifier(GetModifier());
    if (!UpdateFromLimitControls())
        return false;
    CString name;
    GetDlgItemText(IDC_GEOM_NAME, name);
    m_state->SetName(name);
    m_state->SetMatchList(m_matchList.GetNames());
    return true;
}

void QVxGeomSelectionDlg::OnOK()
{
    m_result = Confirmed;
    SaveDialogState();
    if (TakeValues())
        QVxDialog::OnOK();
}

void QVxGeomSelectionDlg::OnCancel()
{
    m_result = Cancelled;
    SaveDialogState();
    QVxDialog::OnCancel();
}

void QVxGeomSelectionDlg::OnApplyButton()
{
    // The edit case has no next interface to define, so Apply means OK there.
    if (m_isInEditMode) {
        OnOK();
        return;
    }
    SaveDialogState();
    if (!TakeValues() || !UpdateData(TRUE))
        return;
    JAxResult result;
    m_state->ApplyInterface(result);
    // After a failure StartNext is skipped and the controls are not reset, so the user can correct
    // them and try again.
    if (result.IsOk())
        StartNext();
}

void QVxGeomSelectionDlg::StartNext()
{
    m_lastFirstTabType = KYxAssyTypes::Mate;
    m_lastMotionType = KYxAssyTypes::RotationRotation;
    InitDefaults();
    // The choice between mate and flush carries over: 1 is passed for mate and 2 for flush, read
    // from the button before ResetValues.
    SetDefaultMateConstraintSolution(IsChecked(IDC_GEOM_SOLUTION_MATE) ? 1 : 2);
    ResetValues();

    SetDlgItemText(IDC_GEOM_NAME, L"");
    m_matchList.SetNames({});
    UpdateOKApply();
    FocusSelectionButton();
    // FromHandlePermanent gives null for a window that has no lasting MFC object, and then nothing
    // is activated.
    if (CWnd* const window = CWnd::FromHandlePermanent(m_activeWindow))
        window->SetActiveWindow();
}

void QVxGeomSelectionDlg::OnDestroy()
{
    // The id is set to 0 as it is passed on, so the timer is not killed twice.
    if (m_modifierTimer)
        KillTimer(std::exchange(m_modifierTimer, 0));
    QVxDialog::OnDestroy();
}
