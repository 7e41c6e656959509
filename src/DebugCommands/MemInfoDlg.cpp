#include "DebugCommands/MemInfoDlg.h"

#include "DebugCommands/Group/DebugCmdGroup.h"
#include "DebugCommands/Model/BodyReport.h"
#include "DebugCommands/Resources.h"
#include "JAx/Message.h"
#include "MFC/App.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Files/FileDialog.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Util.h"

class QVxDebugProcessMemInfoCmd : public ZOxDocCmd
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDebugProcessMemInfoCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, false) {}

    void OnActivate() override
    {
        ZOxDocCmd::OnActivate();
        new MemInfoDlg(ZOxUtil::GetMainFrameWindow());
    }
};

BEGIN_MESSAGE_MAP(QVxDebugProcessMemInfoCmd, ZOxDocCmd)
ON_COMMAND(ID_PROCESS_MEMORY, OnCommand)
ON_UPDATE_COMMAND_UI(ID_PROCESS_MEMORY, OnUpdateCommand)
END_MESSAGE_MAP()

static const QVxDebugTool<QVxDebugProcessMemInfoCmd> s_processMemory(10);

BEGIN_MESSAGE_MAP(MemInfoDlg, QVxDebugWindow)
ON_BN_CLICKED(IDC_MEMORY_REFRESH, OnRefresh)
ON_BN_CLICKED(IDC_MEMORY_WRITE_XML, OnWriteXml)
ON_NOTIFY(TVN_SELCHANGED, IDC_MEMORY_BLOCKS, OnBlockSelected)
ON_WM_SIZE()
END_MESSAGE_MAP()

MemInfoDlg::MemInfoDlg(CWnd* parent, Source source) : m_source(std::move(source))
{
    Create(IDD_PROCESS_MEMORY, parent);
}

void MemInfoDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDebugWindow::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_MEMORY_WRITE_XML, m_writeXml);
    DDX_Control(exchange, IDC_MEMORY_BLOCKS, m_blocks);
    DDX_Control(exchange, IDC_MEMORY_DETAILS, m_details);
    DDX_Control(exchange, IDC_MEMORY_ATTRIBUTES, m_attributes);
    DDX_Check(exchange, IDC_MEMORY_RESERVED, m_withReserved);
    DDX_Check(exchange, IDC_MEMORY_SHARED, m_withShared);
}

BOOL MemInfoDlg::OnInitDialog()
{
    QVxDebugWindow::OnInitDialog();
    m_writeXml.SetIcon(IDI_WRITE_XML);
    m_toolTip.Create(this);
    m_toolTip.AddTool(&m_writeXml, CString(JAxUtil::LoadJAxMessage(MSG_WRITE_XML_TIP)));
    m_toolTip.Activate(TRUE);
    m_isReady = true;
    CRect client;
    GetClientRect(&client);
    OnSize(0, client.Width(), client.Height());
    OnRefresh();
    return TRUE;
}

void MemInfoDlg::OnRefresh()
{
    const CWaitCursor wait;
    UpdateData(TRUE);
    m_blocks.DeleteAllItems(); // as long as there are the nodes to which they lead
    Collect();
    Show();
}

void MemInfoDlg::Collect()
{
    const std::optional<ProcessMemory> memory = m_source();
    if (!memory) {
        AfxMessageBox(L"PSAPI.DLL is not available. You need a copy of it to run this tool");
        return;
    }
    bool areValid = true;
    for (size_t i = 0; i < memory->heaps.size(); ++i)
        if (!memory->heaps[i].isValid) {
            AfxMessageBox((L"HeapValidate failed on heap " + std::to_wstring(i) + L"\n").c_str());
            areValid = false;
        }
    if (areValid ||
        AfxMessageBox(L"At least 1 HeapValidate failed: do you wish to continue?", MB_YESNO | MB_ICONQUESTION) == IDYES)
        m_model.Collect(*memory, m_withReserved, m_withShared);
}

// --- What it shows ---------------------------------------------------------------------------------------------------

void MemInfoDlg::Show()
{
    AddBlock(m_model.GetRoot(), TVI_ROOT);
    m_blocks.Expand(m_blocks.GetRootItem(), TVE_EXPAND);
    ShowDetails(m_model.GetRoot());
}

void MemInfoDlg::AddBlock(const MemInfoNode& node, HTREEITEM parent)
{
    const HTREEITEM item =
        m_blocks.InsertItem(node.name + L" - " + MemInfoModel::WriteInGroups(node.GetTotal()), parent);
    m_blocks.SetItemData(item, reinterpret_cast<uintptr_t>(&node));
    for (const auto& [name, child] : node.children)
        AddBlock(*child, item);
}

void MemInfoDlg::OnBlockSelected(NMHDR*, LRESULT*)
{
    const HTREEITEM item = m_blocks.GetSelectedItem();
    if (const auto* node = item ? reinterpret_cast<const MemInfoNode*>(m_blocks.GetItemData(item)) : nullptr)
        ShowDetails(*node);
}

void MemInfoDlg::ShowDetails(const MemInfoNode& node)
{
    const auto add = [this](const wchar_t* label, uint64_t bytes, HTREEITEM parent) {
        return m_details.InsertItem(label + (L" = " + MemInfoModel::WriteInGroups(bytes)), parent);
    };
    m_details.DeleteAllItems();
    const HTREEITEM total = add(L"Total", node.GetTotal(), TVI_ROOT);
    const auto addPair = [&](const wchar_t* label, uint64_t privateBytes, uint64_t sharedBytes) {
        if (privateBytes + sharedBytes == 0)
            return;
        const HTREEITEM item = add(label, privateBytes + sharedBytes, total);
        add(L"Private", privateBytes, item);
        add(L"Shared", sharedBytes, item);
        m_details.Expand(item, TVE_EXPAND);
    };
    addPair(L"In Memory (Committed)", node.bytes[MemInfoNode::InMemoryPrivate],
            node.bytes[MemInfoNode::InMemoryShared]);
    addPair(L"Swapped Out (Committed)", node.bytes[MemInfoNode::SwappedOutPrivate],
            node.bytes[MemInfoNode::SwappedOutShared]);
    addPair(L"Reserved (not Committed)", node.bytes[MemInfoNode::ReservedPrivate],
            node.bytes[MemInfoNode::ReservedShared]);
    m_details.Expand(total, TVE_EXPAND);

    m_attributes.ResetContent();
    for (const std::wstring& line : node.attributes)
        m_attributes.AddString(line);
}

void MemInfoDlg::OnSize(UINT type, int width, int height)
{
    QVxDebugWindow::OnSize(type, width, height);
    if (!m_isReady)
        return;
    const auto place = [this](int id, int left, int top, int right, int bottom) {
        GetDlgItem(id)->MoveWindow(CRect(left, top, std::max(left, right), std::max(top, bottom)));
    };
    const auto getTop = [this](CWnd& control) {
        CRect rect;
        control.GetWindowRect(&rect);
        ScreenToClient(&rect);
        return int(rect.top);
    };
    const int border = int(float(width) * 0.35F - 4), right = width - 8;
    place(IDC_MEMORY_BLOCKS, 8, getTop(m_blocks), border, height - 50);
    place(IDC_MEMORY_ATTRIBUTES, border + 8, height - 250, right, height - 50);
    place(IDC_MEMORY_DETAILS, border + 8, getTop(m_details), right, height - 254);
    place(IDC_MEMORY_RESERVED, 8, height - 40, 178, height - 22);
    place(IDC_MEMORY_SHARED, 203, height - 40, 373, height - 22);
    place(IDC_MEMORY_WRITE_XML, width - 33, height - 40, width - 8, height - 15);
    place(IDC_MEMORY_REFRESH, width - 163, height - 40, width - 63, height - 15);
}

void MemInfoDlg::OnWriteXml()
{
    ZOxFileDialog prompt(false, L"xml", L"ProcessMeminfoDump", OFN_HIDEREADONLY | OFN_OVERWRITEPROMPT,
                         L"Xml files (*.xml)|*.xml||");
    if (prompt.DoModal() == IDOK && !m_model.SaveAsXml(prompt.GetPathName()))
        TellUnwritten(prompt.GetPathName());
}
