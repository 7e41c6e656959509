#include "Command/Parameters/LinkParametersDlg.h"

#include "Command/Parameters/Links/Resources.h"
#include "Command/Parameters/ParamCellTraits.h"
#include "Command/Parameters/Resources.h"
#include "JAx/Message.h"
#include "QvSrv/ClientContext.h"
#include "QvSrv/Parameters/LinkRequests.h"
#include "Util/Resources.h"
#include "Util/Util.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/UIUtil.h"
#include "ky/DesignUnit.h"
#include "ky/ParamUtil.h"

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
END_MESSAGE_MAP()

LinkParametersDlg::LinkParametersDlg(const std::vector<TQuRef<KYxScalar>>& parameters,
                                     const std::vector<TQuRef<KYxScalar>>& linked, CWnd* parent)
    : QVxResizableDlg(IDD_LINK_PARAM_CHOICE, nullptr, parent), m_parameters(parameters), m_chosen(linked),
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
}

BOOL LinkParametersDlg::OnInitDialog()
{
    static constexpr Control kControls[] = {{IDC_LINK_PARAM_TREE, 0, 0, 100, 100},
                                            {IDC_LINK_PARAM_SORT, 0, 0, 100, 0},
                                            {IDC_LINK_PARAM_SHOW_ALL, 0, 100, 0, 100},
                                            {IDOK, 100, 100, 100, 100},
                                            {IDCANCEL, 100, 100, 100, 100},
                                            {0, 0, 0, 0, 0}};
    EnableMinSizeCheck(kDivider, true);
    QVxResizableDlg::OnInitDialog();
    m_addButton.SetBitmap(IDB_LINK_PARAM_CHOSEN, kButtonBackground);
    m_removeButton.SetBitmap(IDB_LINK_PARAM_NOT_CHOSEN, kButtonBackground);
    GetToolTip().AddTool(&m_addButton, CString(JAx::LoadJAxMessage(MSG_LINK_PARAM_ADD)));
    GetToolTip().AddTool(&m_removeButton, CString(JAx::LoadJAxMessage(MSG_LINK_PARAM_REMOVE)));
    CheckDlgButton(IDC_LINK_PARAM_SHOW_ALL, m_showsAll);
    for (const UINT order : {MSG_LINK_PARAM_UNSORTED, MSG_LINK_PARAM_ASCENDING, MSG_LINK_PARAM_DESCENDING})
        m_sort.AddString(JAx::LoadJAxMessage(order));
    m_sort.SetCurSel(s_orderToLink);

    m_tree.ShowImages();
    AddFolders();
    FillTree();
    m_tree.Expand(m_folders.root, TVE_EXPAND);
    RegisterControlMap(kControls);
    return TRUE;
}

void LinkParametersDlg::AddFolders()
{
    const auto add = [&](UINT name) { return m_tree.AddFolder(JAx::LoadJAxMessage(name), m_folders.root); };
    m_folders.root = m_tree.AddFolder(JAx::LoadJAxMessage(MSG_LINK_PARAM_ROOT));
    if (std::ranges::any_of(m_parameters, [](const auto& each) { return each->IsDocumentParameter(); }))
        m_folders.document = add(MSG_PARAM_FOLDER_DOCUMENT);
    m_folders.model = add(MSG_PARAM_FOLDER_MODEL);
    m_folders.user = add(MSG_PARAM_FOLDER_USER);
    m_folders.reference = add(MSG_PARAM_FOLDER_REFERENCE);
    m_folders.other = add(MSG_LINK_PARAM_FOLDER_OTHER);
}

HTREEITEM LinkParametersDlg::GetFolder(const KYxScalar& parameter) const
{
    const ParamCellTraits traits(parameter);
    return traits.isLocked                   ? m_folders.other
           : parameter.IsDocumentParameter() ? m_folders.document
           : traits.isReference              ? m_folders.reference
           : traits.isUser                   ? m_folders.user
                                             : m_folders.model;
}

// What is there already stays as it is, and what is chosen is always there.
void LinkParametersDlg::FillTree()
{
    for (size_t i = 0; i < m_parameters.size(); ++i) {
        const TQuRef<KYxScalar>& parameter = m_parameters[i];
        const HTREEITEM row = m_tree.FindParameter(parameter);
        const bool isChosen = row ? m_tree.IsChosen(row) : std::ranges::count(m_chosen, parameter) != 0;
        const bool isListed = isChosen || m_showsAll || parameter->IsExportedParameter();
        if (row && !isListed)
            m_tree.RemoveParameter(row);
        else if (!row && isListed)
            m_tree.AddParameter(parameter, i, isChosen, GetFolder(*parameter));
    }
    m_tree.UpdateFolders(m_folders.root);
    OnSort();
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
    m_chosen.clear(); // the rows know it
    FillTree();
}

void LinkParametersDlg::OnSort()
{
    m_tree.Sort(m_folders.root, QVxLPTreeCtrl::Order(m_sort.GetCurSel()));
}

void LinkParametersDlg::OnOK()
{
    m_chosen.clear();
    for (const TQuRef<KYxScalar>& parameter : m_parameters)
        if (const HTREEITEM row = m_tree.FindParameter(parameter); row && m_tree.IsChosen(row))
            m_chosen.push_back(parameter);
    s_showsAllToLink = m_showsAll;
    s_orderToLink = m_sort.GetCurSel();
    QVxResizableDlg::OnOK();
}

// --- The whole question ----------------------------------------------------------------------------------------------

static std::vector<TQuRef<KYxScalar>> FindLinked(const KYxDerivedParameterCopier& copier,
                                                 const std::vector<TQuRef<KYxScalar>>& parameters, bool byName)
{
    const std::vector<uint32_t> ids = copier.GetSourceParametersNodeIds();
    const std::vector<std::wstring> names = copier.GetSourceParameterNames();
    std::vector<TQuRef<KYxScalar>> linked;
    for (const TQuRef<KYxScalar>& each : parameters)
        if (byName ? std::ranges::count(names, each->GetName()) : std::ranges::count(ids, each->GetNodeId()))
            linked.push_back(each);
    return linked;
}

static bool ChooseParameters(const ZOxSceneDoc& document, DerivedParamsData& data, LinkParametersMode mode,
                             CWnd* parent, const TQuRef<KYxDerivedParameterCopier>& replaced)
{
    const TQuRef<KYxDesignUnit> unit = KYxDesignUnit::Of(data.source->GetTQuDb());
    if (!unit)
        return false;
    if (QVxUtil::HasCyclicDependency(document, *data.source)) {
        ZOxUIUtil::OfferHelpHowTo(ID_PARAMETERS, MSG_CYCLIC_LINK);
        return false;
    }
    const auto known = JYxDeriveParamsRequest::GetDerivedParameterCopier(document, *data.source);
    if (mode == LinkParametersMode::ReplaceSource && known) {
        if (QVxKAxClientContext* context = QVxKAxClientContext::Get())
            context->ShowWarningA();
        return false;
    }

    std::vector<TQuRef<KYxScalar>> parameters = KYxParamUtil::GetAllParameters(unit->GetFragment()), linked;
    std::erase_if(parameters, [](const auto& each) { return !each->IsVisible() || each->IsInternalParameter(); });
    const KYxDerivedParameterCopier* copier = replaced ? replaced.get() : known.get();
    if (copier)
        linked = FindLinked(*copier, parameters, bool(replaced));
    LinkParametersDlg dialog(parameters, linked, parent);
    if (dialog.DoModal() != IDOK)
        return false;
    data.parameters = dialog.GetChosen();
    return copier || !data.parameters.empty();
}

std::optional<DerivedParamsData> GetDerivedParamsDataFromUser(const ZOxSceneDoc& document, const std::wstring& path,
                                                              LinkParametersMode mode, CWnd* parent,
                                                              const TQuRef<KYxDerivedParameterCopier>& replaced)
{
    ZOxDocManager& documents = *KAxUtil::GetDocManager();
    ZOxSceneDoc* source = nullptr;
    if (const JAxResult error = documents.LoadDocument(path, source); error.IsError()) {
        error.PostResult();
        return {};
    }
    std::optional data = DerivedParamsData{source, documents.KeepOpen(*source), {}};
    if (!ChooseParameters(document, *data, mode, parent, replaced)) {
        data.reset();
        KAxDocUtil::CloseUnreferencedDocuments();
    }
    return data;
}
