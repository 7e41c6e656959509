#include "DebugCommands/Materials/DebugTavrineDlg.h"

#include "DebugCommands/Group/DebugCmdGroup.h"
#include "DebugCommands/Group/RowMenu.h"
#include "DebugCommands/Materials/Resources.h"
#include "DebugCommands/Model/BodyReport.h"
#include "KU/LocalStylesManager.h"
#include "KU/StylesCollection.h"
#include "KU/TavrineLib.h"
#include "MFC/App.h"
#include "MFC/Menu.h"
#include "Windows/System/Path.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Files/FileDialog.h"
#include "ZOUI/UIUtil.h"

#include <set>

static const QVxDebugTool<QVxDebugTavrineCommand> s_materialsTool(23);

BEGIN_MESSAGE_MAP(QVxDebugTavrineCommand, ZOxDocCmd)
ON_COMMAND(ID_DEBUG_MATERIALS, OnCommand)
ON_UPDATE_COMMAND_UI(ID_DEBUG_MATERIALS, OnUpdateCommand)
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(DebugTavrineDlg, QVxDialog)
ON_CBN_SELENDOK(IDC_DEBUG_MATERIALS_BASE, OnBaseChosen)
ON_CBN_SELENDOK(IDC_DEBUG_MATERIALS_COMPARED, OnComparedChosen)
ON_CBN_SELENDOK(IDC_DEBUG_MATERIALS_TYPE, OnTypeChosen)
ON_BN_CLICKED(IDC_DEBUG_MATERIALS_COMPARES, OnCompareClicked)
ON_BN_CLICKED(IDC_DEBUG_MATERIALS_EXPORT_ALL, OnExportAll)
ON_BN_CLICKED(IDC_DEBUG_MATERIALS_LOAD, OnLoad)
ON_NOTIFY(TVN_SELCHANGED, IDC_DEBUG_MATERIALS_LIBRARY, OnItemSelected)
ON_WM_CONTEXTMENU()
END_MESSAGE_MAP()

void QVxDebugTavrineCommand::OnActivate()
{
    ZOxDocCmd::OnActivate();
    DebugTavrineDlg(*GetDocument()).DoModal();
}

DebugTavrineDlg::DebugTavrineDlg(ZOxSceneDoc& document) : QVxDialog(IDD_DEBUG_MATERIALS), m_document(document) {}

void DebugTavrineDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_DEBUG_MATERIALS_LIBRARY, m_libraryTree);
    DDX_Control(exchange, IDC_DEBUG_MATERIALS_XML, m_xmlTree);
    DDX_Control(exchange, IDC_DEBUG_MATERIALS_BASE, m_base);
    DDX_Control(exchange, IDC_DEBUG_MATERIALS_COMPARED, m_compared);
    DDX_Control(exchange, IDC_DEBUG_MATERIALS_TYPE, m_type);
}

BOOL DebugTavrineDlg::OnInitDialog()
{
    if (!QVxDialog::OnInitDialog())
        return FALSE;
    AddEntry(L"Local", TQu::InterfaceSet(m_document.GetTQuDb()).Find<QOxStyles>(JAxGuidForQOxStyles));
    for (KUxTavrineLib* library : KUxTavrineLibManager::GetTavrineLibManager().GetAllTavrineLibs())
        AddEntry(library->GetLibName(), library);
    m_base.SetCurSel(0);
    m_compared.SetCurSel(0);
    m_baseIndex = m_compareIndex = 0;
    m_type.AddString(L"Appearances");
    m_type.AddString(L"Materials");
    m_type.SetCurSel(0);
    Refresh();
    m_compared.EnableWindow(FALSE);
    ZOxUIUtil::InitDialog(this);
    return TRUE;
}

void DebugTavrineDlg::AddEntry(std::wstring name, TavrineLibEntry::Source source)
{
    m_entries.push_back(std::make_unique<TavrineLibEntry>(std::move(name), std::move(source)));
    for (CComboBox* box : {&m_base, &m_compared})
        box->AddString(m_entries.back()->GetName());
}

TavrineAssetType DebugTavrineDlg::GetAssetType() const
{
    return m_type.GetCurSel() == 0 ? TavrineAssetType::Colors : TavrineAssetType::Materials;
}

// --- What is shown ---------------------------------------------------------------------------------------------------

void DebugTavrineDlg::OnBaseChosen()
{
    const int former = std::exchange(m_baseIndex, m_base.GetCurSel());
    if (former != m_baseIndex)
        Refresh();
}

void DebugTavrineDlg::OnComparedChosen()
{
    const int former = std::exchange(m_compareIndex, m_compared.GetCurSel());
    if (former != m_compareIndex)
        Refresh();
}

void DebugTavrineDlg::OnCompareClicked()
{
    m_compares = IsDlgButtonChecked(IDC_DEBUG_MATERIALS_COMPARES);
    m_compared.EnableWindow(m_compares);
    Refresh();
}

void DebugTavrineDlg::Refresh()
{
    m_libraryTree.DeleteAllItems();
    m_xmlTree.DeleteAllItems();
    if (!m_compares)
        ShowLibrary();
    else if (m_baseIndex != m_compareIndex)
        ShowComparison();
    if (const HTREEITEM top = m_libraryTree.GetRootItem())
        m_libraryTree.Expand(top, TVE_EXPAND);
}

void DebugTavrineDlg::ShowLibrary()
{
    TavrineLibEntry& entry = *m_entries[m_baseIndex];
    const HTREEITEM top = m_libraryTree.InsertItem(L"");
    const std::vector<std::wstring> names = entry.GetAssetNames(GetAssetType());
    for (const std::wstring& name : names)
        m_libraryTree.InsertItem(name, top);
    m_libraryTree.SetItemText(top, FormatText(L"%s (%d)", {entry.GetName(), names.size()}));
}

void DebugTavrineDlg::ShowComparison()
{
    TavrineLibEntry &base = *m_entries[m_baseIndex], &compare = *m_entries[m_compareIndex];
    m_comparison.Compare(base, compare, GetAssetType());
    const HTREEITEM top = m_libraryTree.InsertItem(base.GetName() + L" vs. " + compare.GetName());
    const std::vector<TavrineCompareResult>& results = m_comparison.GetResults();
    for (const auto& [kind, name] : {std::pair(TavrineCompareResult::BaseOnly, L"Baseline_Only"),
                                     std::pair(TavrineCompareResult::CompareOnly, L"Compare_Only"),
                                     std::pair(TavrineCompareResult::Different, L"Difference")}) {
        const HTREEITEM group = m_libraryTree.InsertItem(
            FormatText(L"%s (%d)", {name, std::ranges::count(results, kind, &TavrineCompareResult::kind)}), top);
        m_libraryTree.SetItemData(group, kind);
        for (size_t i = 0; i < results.size(); ++i)
            if (results[i].kind == kind)
                m_libraryTree.SetItemData(m_libraryTree.InsertItem(results[i].name, group), i);
    }
}

std::optional<KUxXmlElement> DebugTavrineDlg::GetXml(HTREEITEM item)
{
    const HTREEITEM parent = m_libraryTree.GetParentItem(item);
    const uintptr_t data = m_libraryTree.GetItemData(item);
    if (m_compares) {
        const bool isResult = parent && m_libraryTree.GetParentItem(parent);
        return isResult ? m_comparison.GetXml(data)
                        : m_comparison.GetXmlOfKind(TavrineCompareResult::EKind(parent ? data : 0));
    }
    TavrineLibEntry& entry = *m_entries[m_baseIndex];
    if (!parent)
        return entry.GetXml({GetAssetType()});
    const TavrineAssetRecord* const record = entry.GetAsset(GetAssetType(), m_libraryTree.GetItemText(item));
    return record ? std::optional(record->xml) : std::nullopt;
}

void DebugTavrineDlg::OnItemSelected(NMHDR* header, LRESULT* result)
{
    *result = 0;
    m_xmlTree.DeleteAllItems();
    const HTREEITEM item = reinterpret_cast<const NMTREEVIEW*>(header)->itemNew.hItem;
    const HTREEITEM parent = item ? m_libraryTree.GetParentItem(item) : nullptr;
    const bool isGroup = m_compares && parent && !m_libraryTree.GetParentItem(parent);
    const std::optional<KUxXmlElement> xml = parent && !isGroup ? GetXml(item) : std::nullopt;
    if (!xml)
        return;
    const HTREEITEM top = m_xmlTree.InsertItem(m_libraryTree.GetItemText(item));
    FillItem(top, *xml);
    m_xmlTree.Expand(top, TVE_EXPAND);
}

void DebugTavrineDlg::FillItem(HTREEITEM item, const KUxXmlElement& element)
{
    for (const auto& [name, value] : element.GetAttributes())
        m_xmlTree.InsertItem(L"[" + name + L"]  =  " + value, item);
    for (const KUxXmlElement& child : element.GetChildren()) {
        const std::wstring& name = child.GetName();
        if (child.attribute_exists(L"Value")) {
            const std::wstring inner =
                child.attribute_exists(L"Name") ? L" (" + child.attribute_value(L"Name") + L")" : L"";
            m_xmlTree.InsertItem(L"[" + name + inner + L"] = " + child.attribute_value(L"Value"), item);
            continue;
        }
        const KUxXmlElement* const type = child.find(L"assettype");
        FillItem(m_xmlTree.InsertItem(type ? L"<" + name + L" type = " + type->attribute_value(L"Value") + L">"
                                      : child.find(L"Value") ? L"[" + name + L"]"
                                                             : L"<" + name + L">",
                                      item),
                 child);
    }
}

// --- Files -----------------------------------------------------------------------------------------------------------

namespace {

constexpr wchar_t kXmlFiles[] = L"Xml Files (*.xml)|*.xml||";

void TellDone()
{
    AfxMessageBox(L"Done!", MB_OK | MB_ICONEXCLAMATION);
}

std::wstring MakeFileName(std::wstring name)
{
    for (wchar_t& letter : name)
        if (letter < L' ' || std::wstring_view(L"\\/:*?\"<>|").find(letter) != std::wstring_view::npos)
            letter = L'_';
    return name + L".xml";
}

// What is open would lose its contents.
bool IsOpenLibrary(const std::filesystem::path& file)
{
    return std::ranges::any_of(KUxTavrineLibManager::GetTavrineLibManager().GetAllTavrineLibs(),
                               [&](const KUxTavrineLib* library) {
                                   const std::filesystem::path path = ToPath(library->GetLibPath());
                                   std::error_code error;
                                   return path == file || std::filesystem::equivalent(path, file, error);
                               });
}

} // namespace

void DebugTavrineDlg::OnContextMenu(CWnd* window, CPoint screen)
{
    HTREEITEM item = window == &m_libraryTree ? m_libraryTree.GetSelectedItem() : nullptr;
    if (window == &m_libraryTree && screen != CPoint(-1, -1)) { // not by the keyboard
        CPoint clicked = screen;
        m_libraryTree.ScreenToClient(&clicked);
        item = m_libraryTree.HitTest(clicked);
        if (item)
            m_libraryTree.SelectItem(item);
    }
    if (!item) {
        QVxDialog::OnContextMenu(window, screen);
        return;
    }
    KUxTavrineLib* const library = m_entries[m_baseIndex]->GetLibrary();
    CMenu menu;
    menu.LoadMenu(IDM_DEBUG_MATERIALS);
    if (m_compares || item != m_libraryTree.GetRootItem() || !library)
        menu.EnableMenuItem(ID_DEBUG_MATERIALS_SAVE_COPY, MF_BYCOMMAND | MF_GRAYED);
    const int chosen = TrackRowMenu(*menu.GetSubMenu(0), m_libraryTree, item, screen, this);
    if (chosen == ID_DEBUG_MATERIALS_EXPORT)
        ExportItem(item);
    else if (chosen == ID_DEBUG_MATERIALS_SAVE_COPY)
        SaveCopy(*library);
}

void DebugTavrineDlg::ExportItem(HTREEITEM item)
{
    const std::optional<KUxXmlElement> xml = GetXml(item);
    if (!xml)
        return;
    ZOxFileDialog prompt(false, L"xml", MakeFileName(m_libraryTree.GetItemText(item)),
                         OFN_HIDEREADONLY | OFN_OVERWRITEPROMPT, kXmlFiles);
    if (prompt.DoModal() != IDOK)
        return;
    if (!IsOpenLibrary(ToPath(prompt.GetPathName())) && xml->save(prompt.GetPathName()))
        TellDone();
    else
        TellUnwritten(prompt.GetPathName());
}

void DebugTavrineDlg::SaveCopy(KUxTavrineLib& library)
{
    ZOxFileDialog prompt(false, L"mrvqlib", {}, OFN_HIDEREADONLY | OFN_OVERWRITEPROMPT,
                         L"MRVQLIB Files (*.mrvqlib)|*.mrvqlib||");
    if (prompt.DoModal() != IDOK)
        return;
    if (IsOpenLibrary(ToPath(prompt.GetPathName()))) {
        TellUnwritten(prompt.GetPathName());
        return;
    }
    JAxGUID id;
    id.Randomize();
    KUxTavrineLibManager& manager = KUxTavrineLibManager::GetTavrineLibManager();
    KUxTavrineLib* const copy = manager.CreateTavrineLib(prompt.GetPathName(), id.AsString());
    if (!copy)
        return; // the user was told
    for (const char* name : {KUxStylesManager::c_RenderingCollection, KUxStylesManager::c_MaterialCollection})
        if (const TQuRef<ZOxStylesCollection> collection = library.GetStylesCollection(name))
            for (const TQuRef<ZOxStyle>& style : collection->GetAllStyles(StylesOfDocument))
                copy->AddAssetToLibrary(*style);
    if (const JAxResult result = manager.CommitLibrary(*copy); result.IsError()) {
        manager.RemoveTavrineLib(*copy);
        result.PostResult();
        return;
    }
    AddEntry(copy->GetLibName(), copy);
    TellDone();
}

void DebugTavrineDlg::OnExportAll()
{
    ZOxFolderDialog prompt({}, L"Select a folder where all tavrine libraries will be exported as XML to:");
    if (prompt.DoModal() != IDOK)
        return;
    const std::filesystem::path folder = ToPath(prompt.GetFolder());
    std::set<std::filesystem::path> written;
    std::wstring unwritten;
    for (const auto& entry : m_entries) {
        if (!entry->GetLibrary())
            continue;
        // Libraries of different folders may have the same name.
        std::filesystem::path file = folder / ToPath(MakeFileName(entry->GetName()));
        for (int number = 2; written.contains(file) || IsOpenLibrary(file); ++number)
            file = folder / ToPath(MakeFileName(FormatText(L"%s (%d)", {entry->GetName(), number})));
        written.insert(file);
        if (!entry->GetXml({TavrineAssetType::Colors, TavrineAssetType::Materials}).save(FromPath(file)))
            unwritten += (unwritten.empty() ? L"" : L"\n") + FromPath(file);
    }
    if (unwritten.empty())
        TellDone();
    else
        JAxResult(MSG_DEBUG_MATERIALS_UNWRITTEN, {unwritten}).PostResult();
}

void DebugTavrineDlg::OnLoad()
{
    ZOxFileDialog prompt(true, L"xml", {}, OFN_HIDEREADONLY, kXmlFiles);
    if (prompt.DoModal() != IDOK)
        return;
    KUxXmlElement xml;
    xml.load(prompt.GetPathName());
    AddEntry(prompt.GetFileName(), std::move(xml));
}
