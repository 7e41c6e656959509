/*
 * Asks which parameters of a source document are to be linked and gives the answer in
 * DerivedParamsData. GetDerivedParamsDataFromUser requests the parameters, ChooseParameters turns
 * down sources that can't be linked and finds what is linked already, and then the dialog runs. In
 * the dialog the marks in the tree are the current choice: FillTree brings the rows in line with
 * the data, and FindChosen reads the marks back. Another variant replaces the data and rebuilds
 * the tree. The data lists all parameters until OnOK cuts it down to the chosen ones.
 */
#include "Command/Parameters/LinkParametersDlg.h"

#include "Command/Parameters/Links/Resources.h"
#include "Command/Parameters/ParamCellTraits.h"
#include "Command/Parameters/Resources.h"
#include "JAx/Message.h"
#include "MFC/DC.h"
#include "QvSrv/ClientContext.h"
#include "QvSrv/Parameters/LinkRequests.h"
#include "Util/DerivedUIUtil.h"
#include "Util/Resources.h"
#include "Util/Util.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Path.h"
#include "ZOSrv/Representation.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/UIUtil.h"

namespace {
bool s_showsAllToLink = true; // until the application ends, like the order
int s_orderToLink = 0;
constexpr COLORREF kButtonBackground = RGB(255, 0, 255);
} // namespace

BEGIN_MESSAGE_MAP(LinkParametersDlg, QVxResizableDlg)
ON_BN_CLICKED(IDC_LINK_PARAM_ADD, OnAdd)
ON_BN_CLICKED(IDC_LINK_PARAM_REMOVE, OnRemove)
ON_BN_CLICKED(IDC_LINK_PARAM_SHOW_ALL, OnShowAll)
ON_CBN_SELCHANGE(IDC_LINK_PARAM_SORT, OnSort)
ON_CBN_SELCHANGE(IDC_LINK_PARAM_VARIANT, OnVariant)
END_MESSAGE_MAP()

LinkParametersDlg::LinkParametersDlg(ZOxSceneDoc& document, DerivedParamsData& data,
                                     const std::vector<TQuRef<KYxScalar>>& linked, LinkParametersMode mode,
                                     CWnd* parent)
    : QVxResizableDlg(IDD_LINK_PARAM_CHOICE, nullptr, parent), m_document(document), m_data(data), m_mode(mode),
      m_chosen(linked), m_listed(data.source->GetYAZxRep()), m_keepsListedOpen(data.keepsOpen),
      m_showsAll(s_showsAllToLink)
{
    m_registryName = L"LinkParametersDlg";
}

void LinkParametersDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxResizableDlg::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_LINK_PARAM_TREE, m_tree);
    DDX_Control(exchange, IDC_LINK_PARAM_ADD, m_addButton);
    DDX_Control(exchange, IDC_LINK_PARAM_REMOVE, m_removeButton);
    DDX_Control(exchange, IDC_LINK_PARAM_SORT, m_sort);
    DDX_Control(exchange, IDC_LINK_PARAM_VARIANT, m_variants);
}

BOOL LinkParametersDlg::OnInitDialog()
{
    static constexpr Control kControls[] = {{IDC_LINK_PARAM_TREE, 0, 0, 100, 100},
                                            {IDC_LINK_PARAM_SORT, 0, 0, 100, 0},
                                            {IDC_LINK_PARAM_VARIANT, 0, 0, 100, 0},
                                            {IDC_LINK_PARAM_SHOW_ALL, 0, 100, 0, 100},
                                            {IDOK, 100, 100, 100, 100},
                                            {IDCANCEL, 100, 100, 100, 100},
                                            {0, 0, 0, 0, 0}};
    EnableMinSizeCheck(kDivider, true);
    // The base class runs DoDataExchange, which attaches the control members to their windows.
    // What follows needs them.
    QVxResizableDlg::OnInitDialog();
    m_addButton.SetBitmap(IDB_LINK_PARAM_CHOSEN, kButtonBackground);
    m_removeButton.SetBitmap(IDB_LINK_PARAM_NOT_CHOSEN, kButtonBackground);
    GetToolTip().AddTool(&m_addButton, CString(JAx::LoadJAxMessage(MSG_LINK_PARAM_ADD)));
    GetToolTip().AddTool(&m_removeButton, CString(JAx::LoadJAxMessage(MSG_LINK_PARAM_REMOVE)));
    CheckDlgButton(IDC_LINK_PARAM_SHOW_ALL, m_showsAll);
    // The order must be that of QVxLPTreeCtrl::Order, because OnSort casts the index of the entry
    // to it.
    for (const UINT order : {MSG_LINK_PARAM_UNSORTED, MSG_LINK_PARAM_ASCENDING, MSG_LINK_PARAM_DESCENDING})
        m_sort.AddString(JAx::LoadJAxMessage(order));
    m_sort.SetCurSel(s_orderToLink);

    m_tree.ShowImages();
    // FillTree puts rows into these folders, and PlaceVariants goes by the number of entries that
    // FillVariants has added, so the order of these calls matters.
    AddFolders();
    FillTree();
    FillVariants();
    PlaceVariants();
    RegisterControlMap(kControls);
    return TRUE;
}

// Ctrl and Shift change what a click can add to the selection, and so what is highlighted.
BOOL LinkParametersDlg::PreTranslateMessage(MSG* message)
{
    // Here the keys are seen whichever control of the dialog has the focus.
    if (message->message == WM_KEYDOWN || message->message == WM_KEYUP)
        m_tree.OnKeyChanged(message->message == WM_KEYDOWN);
    return QVxResizableDlg::PreTranslateMessage(message);
}

// --- Parameters ------------------------------------------------------------------------------------------------------

static bool IsInDocumentFolder(const KYxScalar& parameter)
{
    return parameter.IsDocumentParameter() && (!parameter.IsUserParameter() || ParamCellTraits(parameter).isReference);
}

void LinkParametersDlg::AddFolders()
{
    m_folders = {};
    // The root is read when the lambda is called, so it must be set before the first call.
    const auto add = [&](UINT name) { return m_tree.AddFolder(JAx::LoadJAxMessage(name), m_folders.root); };
    m_folders.root = m_tree.AddFolder(JAx::LoadJAxMessage(MSG_LINK_PARAM_ROOT));
    // This looks at all parameters, not only at those that get a row now, so the folder is there
    // when OnShowAll lists more of them.
    if (std::ranges::any_of(m_data.parameters, [](const auto& each) { return IsInDocumentFolder(*each); }))
        m_folders.document = add(MSG_PARAM_FOLDER_DOCUMENT);
    m_folders.model = add(MSG_PARAM_FOLDER_MODEL);
    m_folders.user = add(MSG_PARAM_FOLDER_USER);
    m_folders.reference = add(MSG_PARAM_FOLDER_REFERENCE);
    m_folders.other = add(MSG_LINK_PARAM_FOLDER_OTHER);
}

HTREEITEM LinkParametersDlg::GetFolder(const KYxScalar& parameter) const
{
    const ParamCellTraits traits(parameter);
    // The first match decides: a locked reference parameter goes to the other folder, not to the
    // one for references. GetFolder and AddFolders share IsInDocumentFolder, so the document
    // folder isn't null when it is picked here.
    return traits.isLocked                 ? m_folders.other
           : IsInDocumentFolder(parameter) ? m_folders.document
           : traits.isReference            ? m_folders.reference
           : traits.isUser                 ? m_folders.user
                                           : m_folders.model;
}

// What is there already stays as it is, and what is chosen is always there.
void LinkParametersDlg::FillTree()
{
    for (size_t i = 0; i < m_data.parameters.size(); ++i) {
        const TQuRef<KYxScalar>& parameter = m_data.parameters[i];
        const HTREEITEM row = m_tree.FindParameter(parameter);
        // A row's own mark goes before m_chosen, which counts only for parameters that have no row
        // yet.
        const bool isChosen = row ? m_tree.IsChosen(row) : std::ranges::count(m_chosen, parameter) != 0;
        const bool isListed = isChosen || m_showsAll || parameter->IsExportedParameter();
        // Only rows that aren't chosen are removed, so no choice is lost. With "show all" off, an
        // unchosen parameter that isn't exported loses its row, while a chosen one keeps it.
        if (row && !isListed)
            m_tree.RemoveParameter(row);
        else if (!row && isListed)
            m_tree.AddParameter(parameter, i, isChosen, GetFolder(*parameter));
    }
    m_tree.UpdateFolders(m_folders.root);
    m_tree.Expand(m_folders.root, TVE_EXPAND);
    // New rows are added at the end of their folder, so the order has to be made again.
    OnSort();
}

std::vector<TQuRef<KYxScalar>> LinkParametersDlg::FindChosen() const
{
    std::vector<TQuRef<KYxScalar>> chosen;
    // Going through the data instead of the tree makes the result independent of the sorting. A
    // parameter without a row isn't chosen.
    for (const TQuRef<KYxScalar>& parameter : m_data.parameters)
        if (const HTREEITEM row = m_tree.FindParameter(parameter); row && m_tree.IsChosen(row))
            chosen.push_back(parameter);
    return chosen;
}

void LinkParametersDlg::OnAdd()
{
    m_tree.SetStateOfSelection(QVxLPTreeCtrl::Chosen);
    m_tree.SetFocus();
}

void LinkParametersDlg::OnRemove()
{
    m_tree.SetStateOfSelection(QVxLPTreeCtrl::NotChosen);
    m_tree.SetFocus();
}

void LinkParametersDlg::OnShowAll()
{
    m_showsAll = IsDlgButtonChecked(IDC_LINK_PARAM_SHOW_ALL) == BST_CHECKED;
    // If it were kept, a parameter that was linked at first, then unmarked and hidden, would come
    // back as chosen when all are shown again.
    m_chosen.clear(); // the rows know it
    FillTree();
}

void LinkParametersDlg::OnSort()
{
    m_tree.Sort(m_folders.root, QVxLPTreeCtrl::Order(m_sort.GetCurSel()));
}

// --- Model states and members ----------------------------------------------------------------------------------------

void LinkParametersDlg::FillVariants()
{
    // A family lists its members, and another document its model states. If it has neither, the
    // list stays empty and m_variant becomes -1.
    YAZxDocument& file = *m_listed->Document();
    if (file.GetFactory()) {
        SetDlgItemText(IDC_LINK_PARAM_VARIANT_LABEL, JAx::LoadJAxMessage(MSG_LINK_PARAM_MEMBER));
        QVxDerivedUIUtil::AppendKitCompMembers(*m_listed, m_variants);
        m_variants.SetCurSel(0);
    } else if (const auto states = ZOxModelState::GetAll(*m_data.source); !states.empty()) {
        // If no state has the wanted name, the one that was opened is used.
        const YAZxRep* chosen = m_listed;
        for (const TQuRef<ZOxModelState>& state : states)
            if (const YAZxRep* rep = file.NeedModelState(state->GetRepID(), state->GetName());
                rep->Name() == m_data.modelState)
                chosen = rep;
        QVxDerivedUIUtil::AppendModelStates(*chosen, m_variants);
        // Counting down keeps a deletion from shifting entries that are still to be checked. With
        // 4 entries it visits 3, 2 and 1; entry 0 stays unchecked and is kept.
        for (int i = m_variants.GetCount(); --i > 0;) // some may be deleted
            if (!ZOxModelState::Find(*m_data.source, uint32_t(m_variants.GetItemData(i))))
                m_variants.DeleteString(i);
    }
    m_variant = m_variants.GetCurSel();
    // For an existing link or a replaced source the variant is shown but can't be changed.
    m_variants.EnableWindow(m_mode == LinkParametersMode::NewLink);
}

void LinkParametersDlg::PlaceVariants()
{
    CWnd& label = *GetDlgItem(IDC_LINK_PARAM_VARIANT_LABEL);
    const auto find = [&](const CWnd& control) {
        CRect place;
        control.GetWindowRect(&place);
        // GetWindowRect gives screen coordinates, while MoveWindow takes those of the dialog.
        ScreenToClient(&place);
        return place;
    };
    CRect list = find(m_variants), name = find(label);
    if (m_variants.GetCount() == 0) {
        label.ShowWindow(SW_HIDE);
        m_variants.ShowWindow(SW_HIDE);
        CRect tree = find(m_tree);
        // Without variants the tree grows upwards into the place of the hidden list.
        tree.top = list.top;
        m_tree.MoveWindow(tree);
        return;
    }
    constexpr int kGap = 4;
    CString text;
    label.GetWindowText(text);
    CClientDC dc(&label);
    dc.SelectObject(label.GetFont());
    // The label shrinks to its text and the list gets the rest. With a left edge of 10 and a text
    // 60 wide, the label ends at 74 and the list starts at 78; its right edge stays.
    name.right = name.left + dc.GetTextExtent(text).cx + kGap;
    list.left = name.right + kGap;
    label.MoveWindow(name);
    m_variants.MoveWindow(list);
}

// What was chosen stays so, if the other one has it.
void LinkParametersDlg::OnVariant()
{
    const int variant = m_variants.GetCurSel();
    if (variant == m_variant)
        return;
    // The entries belong to the document that was listed at first, so it is asked here and not
    // m_data.source, which changes with each variant. m_keepsListedOpen is held for as long as the
    // dialog exists.
    const bool isFamily = m_listed->Document()->GetFactory();
    CString member;
    if (isFamily && variant > 0)
        m_variants.GetLBText(variant, member);
    JYxGetParametersRequest request(m_listed->Document()->GetPath(), member);
    if (request.Execute(&m_document).IsError()) {
        // Nothing has been changed yet, so it is enough to show the old entry again. SetCurSel
        // sends no CBN_SELCHANGE and doesn't lead back here.
        m_variants.SetCurSel(m_variant);
        return;
    }
    m_variant = variant;
    if (!isFamily)
        m_data.modelState = variant > 0 ? QVxDerivedUIUtil::GetSelectedModelStateName(m_listed->Document(), m_variants)
                                        : std::wstring();
    // This needs both the old parameters and the old rows, so it must come before either is
    // replaced.
    const std::vector<TQuRef<KYxScalar>> before = FindChosen();
    m_chosen.clear();
    for (const TQuRef<KYxScalar>& each : request.GetParameters())
        if (std::ranges::any_of(before, [&](const auto& other) {
                // The parameters of the new variant are other objects than the old ones or may be,
                // so they are compared by name between members and by node ID between model
                // states.
                return isFamily ? other->GetName() == each->GetName() : other->GetNodeId() == each->GetNodeId();
            }))
            m_chosen.push_back(each);
    m_data.source = request.GetSource();
    m_data.keepsOpen = request.KeepsOpen();
    m_data.parameters = request.GetParameters();
    // The old rows must be gone before FillTree runs. It then finds none and takes the marks from
    // m_chosen.
    m_tree.RemoveAllItems();
    AddFolders();
    FillTree();
}

void LinkParametersDlg::OnOK()
{
    // The marks are read while the tree still has its window. The settings below are kept only
    // after OK, so Cancel leaves them as they were.
    m_data.parameters = FindChosen();
    s_showsAllToLink = m_showsAll;
    s_orderToLink = m_sort.GetCurSel();
    QVxResizableDlg::OnOK();
}

// --- The whole question ----------------------------------------------------------------------------------------------

static std::vector<TQuRef<KYxScalar>> FindLinked(const KYxDerivedParameterCopier& copier,
                                                 const std::vector<TQuRef<KYxScalar>>& parameters, bool isReplaced)
{
    const std::vector<uint32_t> ids = copier.GetSourceParametersNodeIds();
    // A copier that is to be replaced is asked for matching sources in the fragment of the first
    // parameter, hence the check for an empty list. Otherwise the node IDs that the copier has
    // recorded decide.
    const auto sources = isReplaced && !parameters.empty() ? copier.FindSources(parameters.front()->GetFragment())
                                                           : std::vector<TQuRef<KYxScalar>>();
    std::vector<TQuRef<KYxScalar>> linked;
    for (const TQuRef<KYxScalar>& each : parameters)
        if (isReplaced ? std::ranges::count(sources, each) : std::ranges::count(ids, each->GetNodeId()))
            linked.push_back(each);
    return linked;
}

static bool ChooseParameters(ZOxSceneDoc& document, DerivedParamsData& data, LinkParametersMode mode, CWnd* parent,
                             const TQuRef<KYxDerivedParameterCopier>& replaced)
{
    if (QVxUtil::HasCyclicDependency(document, *data.source)) {
        ZOxUIUtil::OfferHelpHowTo(ID_PARAMETERS, MSG_CYCLIC_LINK);
        return false;
    }
    const auto known = JYxDeriveParamsRequest::GetDerivedParameterCopier(document, *data.source);
    // A source that this document already derives from can't take the place of another one.
    if (mode == LinkParametersMode::ReplaceSource && known) {
        if (QVxKAxClientContext* context = QVxKAxClientContext::Get())
            context->ShowWarningA();
        return false;
    }

    // The replaced copier goes before the one that is known for this source.
    const KYxDerivedParameterCopier* copier = replaced ? replaced.get() : known.get();
    const auto linked =
        copier ? FindLinked(*copier, data.parameters, bool(replaced)) : std::vector<TQuRef<KYxScalar>>();
    // With a copier, OK without any parameter is a valid answer. For a source without one it
    // counts as a cancellation.
    return LinkParametersDlg(document, data, linked, mode, parent).DoModal() == IDOK &&
           (copier || !data.parameters.empty());
}

std::optional<DerivedParamsData> GetDerivedParamsDataFromUser(ZOxSceneDoc& document, const std::wstring& path,
                                                              LinkParametersMode mode, CWnd* parent,
                                                              const TQuRef<KYxDerivedParameterCopier>& replaced)
{
    std::optional<DerivedParamsData> data;
    {
        // The request ends with this block, before the dialog opens. From then on keepsOpen in the
        // data holds the source.
        JYxGetParametersRequest request(path);
        const JAxResult error = request.Execute(&document);
        error.PostResult();
        if (error.IsOk())
            data = DerivedParamsData{request.GetSource(), request.KeepsOpen(), request.GetParameters(),
                                     JAxPath::RepName(path)};
    }
    if (!data || !ChooseParameters(document, *data, mode, parent, replaced)) {
        // The data must let go of the source first, or it would still be in use when unreferenced
        // documents are closed.
        data.reset();
        KAxDocUtil::CloseUnreferencedDocuments();
    }
    return data;
}
