/*
 * Shows a tree of choices directly under the field that opened it and keeps what was chosen when
 * OK closes it. The base class places the window, lays out its controls and enables OK, while the
 * derived classes fill the tree and decide which items count as a choice. One offers units from
 * the catalog and finds them again by the index in the item data; the other maps tree items to
 * names and values. The type of unit has to be set before the dialog opens, because the tree is
 * filled during initialization.
 */
#include "Control/DocumentSettings/UnitPickers.h"

#include "Control/DocumentSettings/Resources.h"
#include "Control/DocumentSettings/UnitCatalog.h"
#include "JAx/Message.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/DesignUnit.h"
#include "ky/Parameters/ParamUtil.h"

// --- Both ------------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(DropDownTreeDlg, QVxDialog)
ON_NOTIFY(TVN_SELCHANGED, IDC_UNIT_TREE, OnSelectionChanged)
ON_WM_SIZE()
ON_WM_GETMINMAXINFO()
END_MESSAGE_MAP()

void DropDownTreeDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_UNIT_TREE, m_tree);
}

BOOL DropDownTreeDlg::OnInitDialog()
{
    QVxDialog::OnInitDialog();
    CRect tree, button;
    m_tree.GetWindowRect(&tree);
    GetDlgItem(IDOK)->GetWindowRect(&button);
    // Measured before anything moves, while the controls still stand as in the template; the
    // layout in OnSize depends on it.
    m_gap = m_hasGaps ? button.top - tree.bottom : 0;
    PlaceUnderAnchor();
    FillTree();
    EnableOK();
    m_tree.SetFocus();
    return FALSE;
}

void DropDownTreeDlg::PlaceUnderAnchor()
{
    // The owner of a page's popup is the page's sheet, which doesn't have the field itself.
    const CWnd* anchor = m_pParentWnd ? m_pParentWnd->GetDlgItem(m_anchorId) : nullptr;
    CRect field, window;
    GetWindowRect(&window);
    if (anchor) {
        anchor->GetWindowRect(&field);
        SetWindowPos(nullptr, field.left, field.bottom, field.Width(), window.Height(), SWP_NOZORDER | SWP_NOACTIVATE);
    }
    CRect client;
    GetClientRect(&client);
    // Called directly because SetWindowPos sends no WM_SIZE when the size stays the same, and
    // without an anchor the window isn't resized at all.
    OnSize(0, client.Width(), client.Height());
}

void DropDownTreeDlg::EnableOK()
{
    const HTREEITEM item = m_tree.GetSelectedItem();
    GetDlgItem(IDOK)->EnableWindow(item && CanChoose(item));
}

void DropDownTreeDlg::OnSelectionChanged(NMHDR*, LRESULT*)
{
    EnableOK();
}

void DropDownTreeDlg::OnSize(UINT type, int width, int height)
{
    QVxDialog::OnSize(type, width, height);
    // Windows sends size messages while the dialog is being created, before DDX_Control has
    // attached the tree.
    if (!m_tree.m_hWnd)
        return;
    constexpr int kBetweenButtons = 4;
    CWnd &ok = *GetDlgItem(IDOK), &cancel = *GetDlgItem(IDCANCEL);
    CRect button;
    ok.GetWindowRect(&button);
    // Laid out from the bottom right. With a client area of 200 by 200, a gap of 6 and buttons of
    // 50 by 24, the buttons stand at 170, Cancel at 150 and OK at 96, and the tree is 164 high.
    const int top = height - m_gap - button.Height(), left = width - button.Width();
    m_tree.MoveWindow(0, 0, width, top - m_gap);
    cancel.MoveWindow(left, top, button.Width(), button.Height());
    ok.MoveWindow(left - kBetweenButtons - button.Width(), top, button.Width(), button.Height());
}

void DropDownTreeDlg::OnGetMinMaxInfo(MINMAXINFO* info)
{
    QVxDialog::OnGetMinMaxInfo(info);
    if (!m_tree.m_hWnd)
        return;
    CRect button;
    GetDlgItem(IDOK)->GetWindowRect(&button);
    // Three button widths leave room for both buttons and the space between them.
    info->ptMinTrackSize = {3 * button.Width(), 3 * button.Height()};
}

// --- The unit --------------------------------------------------------------------------------------------------------

CUnitSelector::CUnitSelector(CWnd* parent, UINT anchorId) : DropDownTreeDlg(IDD_UNIT_SELECTOR, anchorId, false, parent)
{
}

void CUnitSelector::FillTree()
{
    using namespace QVxUnitCatalog;
    // Lengths are offered for volumes too, since OnOK turns them into cubes. A type that isn't
    // listed leaves the tree empty, and OK then stays disabled.
    static const std::map<QVxUnitUtil::EUnitType, std::vector<int>> offered{
        {QVxUnitUtil::VolumeUnit, {Lengths, Volumes}},
        {QVxUnitUtil::LengthUnit, {Lengths}},
        {QVxUnitUtil::MassUnit, {Masses}},
        {QVxUnitUtil::AnyUnit, {Lengths, Volumes, Masses}},
    };
    const auto groups = offered.find(m_type);
    if (groups == offered.end())
        return;
    for (const int group : groups->second) {
        const HTREEITEM title = m_tree.InsertItem(GetName(group).c_str());
        // Stops at the next heading, for which GetGroup gives kNone. The item data is what OnOK
        // reads back as catalog index.
        for (int i = group + 1; GetGroup(i) == group; ++i)
            m_tree.SetItemData(m_tree.InsertItem(GetLabel(i).c_str(), title), i);
        m_tree.Expand(title, TVE_EXPAND);
    }
}

void CUnitSelector::OnOK()
{
    const HTREEITEM item = m_tree.GetSelectedItem();
    if (!item || !CanChoose(item))
        return;
    const int unit = static_cast<int>(m_tree.GetItemData(item));
    m_unit = QVxUnitCatalog::GetAbbreviation(unit);
    // A length chosen as a volume is cubed: "mm" becomes "mm^3". With AnyUnit it stays a length.
    if (m_type == QVxUnitUtil::VolumeUnit && QVxUnitCatalog::GetGroup(unit) == QVxUnitCatalog::Lengths)
        m_unit += L"^3";
    DropDownTreeDlg::OnOK();
}

// --- A count or a parameter ------------------------------------------------------------------------------------------

IMPLEMENT_DYNCREATE(CUnitQtyPopup, QVxDialog)

CUnitQtyPopup::CUnitQtyPopup(ZOxSceneDoc* document, CWnd* parent)
    : DropDownTreeDlg(IDD_UNIT_QUANTITY, IDC_BASE_QUANTITY, true, parent), m_document(document)
{
}

HTREEITEM CUnitQtyPopup::AddGroup(uint32_t title)
{
    return m_tree.InsertItem(JAx::LoadJAxMessage(title).c_str());
}

void CUnitQtyPopup::FillTree()
{
    const HTREEITEM counts = AddGroup(MSG_QUANTITY_COUNTS);
    const std::wstring each = JAx::LoadJAxMessage(MSG_QUANTITY_EACH);
    // Only items entered in m_choices can be chosen, so the headings, which never get there, keep
    // OK disabled.
    m_choices[m_tree.InsertItem(each.c_str(), counts)] = {each, {}};
    m_tree.Expand(counts, TVE_EXPAND);

    const TQuRef<KYxDesignUnit> unit = m_document ? KYxDesignUnit::Of(m_document->GetTQuDb()) : nullptr;
    std::vector<TQuRef<KYxReal>> model, user, exported, reference;
    KYxParamUtil::GetRegisteredParameters(unit ? unit->GetFragment() : nullptr, model, user, exported, reference);
    AddParameters(MSG_QUANTITY_MODEL_PARAMETERS, model);
    AddParameters(MSG_QUANTITY_USER_PARAMETERS, user);
    AddParameters(MSG_QUANTITY_EXPORTED_PARAMETERS, exported);
    AddParameters(MSG_QUANTITY_REFERENCE_PARAMETERS, reference);
}

void CUnitQtyPopup::AddParameters(uint32_t title, const std::vector<TQuRef<KYxReal>>& parameters)
{
    const HTREEITEM group = AddGroup(title);
    for (const TQuRef<KYxReal>& parameter : parameters) {
        if (!QVxBOMValidUnits().ValidateParameter(parameter))
            continue;
        const std::wstring name = parameter->GetName(), value = QVxUnitUtil::GetParameterValue(*m_document, parameter);
        const HTREEITEM item = m_tree.InsertItem((value.empty() ? name : name + L" (" + value + L")").c_str(), group);
        m_choices[item] = {name, value};
        // Keyed by name alone: when two groups have a parameter of the same name, both items are
        // shown, but the later parameter takes the entry here.
        m_parameters[name] = parameter;
    }
    // Expanding has an effect only once the item has children, so it comes after the loop.
    m_tree.Expand(group, TVE_EXPAND);
}

void CUnitQtyPopup::OnOK()
{
    const auto chosen = m_choices.find(m_tree.GetSelectedItem());
    if (chosen == m_choices.end())
        return;
    // Name and value are copied before the dialog closes, so the caller can read them without the
    // tree.
    m_name = chosen->second.name.c_str();
    m_value = chosen->second.value.c_str();
    DropDownTreeDlg::OnOK();
}
