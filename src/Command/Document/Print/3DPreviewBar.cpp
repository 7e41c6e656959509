/*
 * Runs the bar of controls in the 3D print preview. Its state lies mostly in the QVx3DPrintContext
 * singleton: handlers write the component index and show style there, call Update3DPrintPreview
 * and then, where the mesh may differ, refresh the facet and size texts. UseMe marks a preview
 * that belongs to a job already begun: the file type is then fixed, sending and saving are
 * disabled, and closing leads back to that job. Leaving the preview destroys the bar's window, so
 * controls have to be read before that.
 */
#include "Command/Document/Print/3DPreviewBar.h"

#include "Command/Document/Print/3DPrintPreview.h"
#include "Command/Document/Print/Resources.h"
#include "JAx/Message.h"
#include "MFC/CmdUI.h"
#include "QvSrv/Print/3DPrintContext.h"
#include "QvSrv/Print/3DPrintPerformanceChecker.h"
#include "QvSrv/Print/DataManager.h"
#include "QvSrv/Print/StrUtils.h"
#include "ZOUI/3DPrintPreviewUtil.h"
#include "ZOUI/UIUtil.h"
#include "ZOUI/Util.h"

#include <clocale>

IMPLEMENT_DYNAMIC(QVx3DPreviewBar, CDialogBar)

BEGIN_MESSAGE_MAP(QVx3DPreviewBar, CDialogBar)
ON_BN_CLICKED(IDC_PREVIEW_SEND, OnSend)
ON_BN_CLICKED(IDC_PREVIEW_SAVE_COPY, OnSaveCopy)
ON_BN_CLICKED(IDC_PREVIEW_OPTIONS, OnOptions)
ON_BN_CLICKED(IDC_PREVIEW_CLOSE, OnClosePreview)
ON_BN_CLICKED(IDC_PREVIEW_PREVIOUS, OnPrevious)
ON_BN_CLICKED(IDC_PREVIEW_NEXT, OnNext)
ON_BN_CLICKED(IDC_PREVIEW_EDGES, OnEdges)
ON_BN_CLICKED(IDC_PREVIEW_HELP, OnHelp)
ON_CBN_SELCHANGE(IDC_PREVIEW_COMPONENT, OnComponentChosen)
ON_UPDATE_COMMAND_UI(IDC_PREVIEW_SEND, OnUpdateOfJob)
ON_UPDATE_COMMAND_UI(IDC_PREVIEW_SAVE_COPY, OnUpdateOfJob)
ON_UPDATE_COMMAND_UI(IDC_PREVIEW_PREVIOUS, OnUpdatePrevious)
ON_UPDATE_COMMAND_UI(IDC_PREVIEW_NEXT, OnUpdateNext)
END_MESSAGE_MAP()

// --- What it shows ---------------------------------------------------------------------------------------------------

void QVx3DPreviewBar::DoDataExchange(CDataExchange* exchange)
{
    CDialogBar::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_PREVIEW_FILE_TYPE, m_fileType);
    DDX_Control(exchange, IDC_PREVIEW_COMPONENT, m_component);
    DDX_Control(exchange, IDC_PREVIEW_FACETS, m_facets);
    DDX_Control(exchange, IDC_PREVIEW_FILE_SIZE, m_fileSize);
    DDX_Control(exchange, IDC_PREVIEW_SEND, m_send);
    DDX_Control(exchange, IDC_PREVIEW_SAVE_COPY, m_saveCopy);
    DDX_Control(exchange, IDC_PREVIEW_PREVIOUS, m_previous);
    DDX_Control(exchange, IDC_PREVIEW_NEXT, m_next);
    DDX_Control(exchange, IDC_PREVIEW_EDGES, m_edges);
    DDX_Control(exchange, IDC_PREVIEW_HELP, m_help);
}

BOOL QVx3DPreviewBar::OnInitDialog()
{
    const BOOL result = CDialogBar::OnInitDialog();
    const QVx3DPrintContext& context = *QVx3DPrintContext::Get();
    for (const auto& [type, extension] : context.GetFileTypeInfoMap())
        m_fileType.AddString(type);
    // A stored type that isn't in the list gives -1, which max turns into the first entry.
    const int chosen = context.UseMe() ? m_fileType.FindStringExact(-1, context.GetSelectedFileType()) : 0;
    m_fileType.SetCurSel(std::max(chosen, 0));
    m_fileType.EnableWindow(!context.UseMe());
    FillComponentList(0);
    m_facets.SetReadOnly();
    m_fileSize.SetReadOnly();
    UpdateFacetAndSizeTexts();

    // The bar's members can outlast its window, so what an earlier preview left is reset here.
    m_showsEdges = false;
    m_toolTip.DestroyWindow(); // of the preview before
    m_toolTip.Create(this);
    // An icon other than 0 leads to a cast to QojButton below, so only buttons may have one. The
    // file type is a combo box and has 0.
    const struct
    {
        CWnd& control;
        UINT icon, tip;
    } kTips[] = {
        {m_fileType, 0, MSG_PREVIEW_FILE_TYPE},
        {m_send, IDI_PREVIEW_SEND, MSG_PREVIEW_SEND},
        {m_saveCopy, IDI_PREVIEW_SAVE_COPY, MSG_PREVIEW_SAVE_COPY},
        {m_previous, IDI_PREVIEW_PREVIOUS, MSG_PREVIEW_PREVIOUS},
        {m_next, IDI_PREVIEW_NEXT, MSG_PREVIEW_NEXT},
        {m_edges, IDI_PREVIEW_EDGES, MSG_PREVIEW_SHOW_EDGES},
        {m_help, IDI_PREVIEW_HELP, MSG_PREVIEW_HELP},
    };
    for (const auto& [control, icon, tip] : kTips) {
        m_toolTip.AddTool(&control, CString(JAxUtil::LoadJAxMessage(tip)));
        if (icon)
            static_cast<QojButton&>(control).SetIcon(icon);
    }
    m_toolTip.Activate(TRUE);
    return result;
}

// Rebuilds the list and the counts in the context. The list selects its first row whatever the
// index, which fits because the callers here pass 0. Two pieces of A and one of B give the rows "2
// x A" and "1 x B", 2 pages and 3 files.
void QVx3DPreviewBar::FillComponentList(uint32_t index)
{
    QVx3DPrintContext& context = *QVx3DPrintContext::Get();
    const QVxDataManager& manager = *QVxDataManager::Instance();
    m_component.ResetContent();
    size_t files = 0;
    const auto components = manager.GetInstance(context.GetOriginalDoc(), manager.GetOutputStructure());
    for (const QVxDataManager::Component& component : components) {
        m_component.AddString(std::to_wstring(component.GetCount()) + L" x " + component.name);
        files += component.GetCount();
    }
    m_component.SetCurSel(0);
    context.SetCompIndex(index);
    context.SetCompPageNum(uint32_t(components.size()));
    context.SetTotalFiles(uint32_t(files));
}

CString QVx3DPreviewBar::FormatCount(uint32_t count)
{
    CString text = std::to_wstring(count);
    const char* separator = std::localeconv()->thousands_sep;
    // Separators go in from the right, so places further left stay valid: 1234567 has length 7,
    // gets one at 4 and then one at 1, as in 1,234,567. A locale without a separator leaves the
    // digits as they are.
    for (int place = text.GetLength() - 3; *separator && place > 0; place -= 3)
        text.Insert(place, std::wstring(1, static_cast<wchar_t>(*separator)));
    return text;
}

CString QVx3DPreviewBar::FormatFileSize(uint32_t bytes)
{
    if (bytes < 1024)
        return std::to_wstring(bytes) + L" bytes";
    const wchar_t* const kUnits[] = {L" KB", L" MB", L" GB"};
    size_t unit = 0;
    double size = bytes / 1024.0;
    // 5242880 bytes are 5120 KB, which is divided once more to 5 MB. A 32-bit count stays below
    // 4096 MB and thus below 4 GB, so unit doesn't pass the last entry.
    for (; size >= 1024; size /= 1024)
        ++unit;
    return QVxStrUtils::FormatDouble2String(size, 2) + kUnits[unit];
}

void QVx3DPreviewBar::UpdateFacetAndSizeTexts()
{
    QVx3DPrintContext& context = *QVx3DPrintContext::Get();
    m_facets.SetWindowText(FormatCount(context.GetFacetsNum()));
    // The size is calculated anew before it is read, since the file type or the mesh may have
    // changed.
    context.CalculateFileSize();
    m_fileSize.SetWindowText(FormatFileSize(context.GetFileSize()));
}

// --- Ways out of the preview. Its window goes with it ----------------------------------------------------------------

CString QVx3DPreviewBar::GetFileType() const
{
    CString type;
    m_fileType.GetWindowText(type);
    return type;
}

void QVx3DPreviewBar::OnSend()
{
    QVx3DPrintContext& context = *QVx3DPrintContext::Get();
    context.SetUseMe();
    // GetFileType reads the combo box, so this comes before the exit, which takes the window away.
    context.SetSelectedFileType(GetFileType());
    context.SetPrintSelected(false);
    context.SetScalingData({});
    Exit3DPrintPreview();
    PostCommandToActiveView(ID_3D_PRINT_SERVICE);
}

void QVx3DPreviewBar::OnSaveCopy()
{
    Exit3DPrintPreview();
    SaveCopyAsFor3DPrint(kSavesAnyCopy);
}

void QVx3DPreviewBar::OnClosePreview()
{
    Exit3DPrintPreview();
    QVx3DPrintContext& context = *QVx3DPrintContext::Get();
    // The flag is copied before the data is cleared and the context reset. From the exit on, this
    // method uses the singletons and none of the bar's controls.
    const auto workFlow = context.GetWorkFlowFlag();
    QVxDataManager::Instance()->ClearData(); // whoever goes on takes it anew
    if (!context.UseMe())
        return;
    if (workFlow == QVx3DPrintContext::PrintService)
        PostCommandToActiveView(ID_3D_PRINT_SERVICE);
    else if (workFlow == QVx3DPrintContext::SaveCopyAs) {
        // The context is reset and the preview's save mark removed before saving starts again;
        // workFlow was read earlier and isn't affected.
        context.ResetMe();
        ZOx3DPrintPreviewUtil::SetInSaveCopyAs(false);
        SaveCopyAsFor3DPrint(kSavesAnyCopy);
    }
}

// --- What the preview shows ------------------------------------------------------------------------------------------

void QVx3DPreviewBar::OnOptions()
{
    QVx3DPrintContext& context = *QVx3DPrintContext::Get();
    Apply3DPrintFileOptions(context.GetInterString(GetFileType()));
    // The picture is redrawn only when the context asks for it, and the list is refilled only when
    // the file structure changed. The texts are refreshed in either case.
    if (context.GetReDrawPreviewImageFlag()) {
        // The checker lives until the end of the block, so the refill and the redraw both fall
        // within its lifetime.
        const QVx3DPrintPerformanceChecker checker(L"Option Change");
        if (context.GetFileStrctrChgFlag())
            FillComponentList(0);
        context.SetShowStyle(m_showsEdges ? QVx3DPrintContext::NewMeshWithEdges : QVx3DPrintContext::NewMesh);
        Update3DPrintPreview(context.GetHomeViewFlag());
    }
    UpdateFacetAndSizeTexts();
}

void QVx3DPreviewBar::ShowComponent(uint32_t index)
{
    QVx3DPrintContext& context = *QVx3DPrintContext::Get();
    // The index is unsigned: going back from 0 gives 4294967295, which is beyond the page count.
    // The -1 of a combo box without a selection ends here in the same way.
    if (index >= context.GetCompPageNum()) // also the one before the first
        return;
    context.SetCompIndex(index);
    // SetCurSel sends no CBN_SELCHANGE, so this doesn't come back through OnComponentChosen.
    m_component.SetCurSel(int(index));
    context.SetReDrawPreviewImageFlag(true);
    context.SetMeshEdgeVisibility(m_showsEdges);
    context.SetShowStyle(m_showsEdges ? QVx3DPrintContext::NewMeshWithEdges : QVx3DPrintContext::NewMesh);
    // OnOptions fills this argument from the home view flag. Another component passes true, while
    // OnEdges passes false.
    Update3DPrintPreview(true);
    UpdateFacetAndSizeTexts();
}

void QVx3DPreviewBar::OnPrevious()
{
    ShowComponent(QVx3DPrintContext::Get()->GetCompIndex() - 1);
}

void QVx3DPreviewBar::OnNext()
{
    ShowComponent(QVx3DPrintContext::Get()->GetCompIndex() + 1);
}

void QVx3DPreviewBar::OnComponentChosen()
{
    ShowComponent(uint32_t(m_component.GetCurSel()));
}

void QVx3DPreviewBar::OnEdges()
{
    m_showsEdges = !m_showsEdges;
    QVx3DPrintContext& context = *QVx3DPrintContext::Get();
    context.SetMeshEdgeVisibility(m_showsEdges);
    // The mesh stays the same here, so the style is ShowEdges or HideEdges, not one of the NewMesh
    // styles that ShowComponent sets, and the texts need no refresh.
    context.SetShowStyle(m_showsEdges ? QVx3DPrintContext::ShowEdges : QVx3DPrintContext::HideEdges);
    // The tip names what the next click does: while edges are shown, it offers to hide them.
    m_toolTip.UpdateTipText(
        CString(JAxUtil::LoadJAxMessage(m_showsEdges ? MSG_PREVIEW_HIDE_EDGES : MSG_PREVIEW_SHOW_EDGES)), &m_edges);
    const QVx3DPrintPerformanceChecker checker(m_showsEdges ? L"Show Facet Edge" : L"Hide Facet Edge");
    Update3DPrintPreview(false);
}

void QVx3DPreviewBar::OnHelp()
{
    ZOxUIUtil::CDialogWinHelp(IDD_PREVIEW_BAR);
}

// --- What can be used now --------------------------------------------------------------------------------------------

void QVx3DPreviewBar::OnUpdateCmdUI(CFrameWnd*, BOOL)
{
    // The bar itself is the target, so the update handlers of this class are found. FALSE leaves
    // controls without such a handler enabled.
    UpdateDialogControls(this, FALSE);
}

void QVx3DPreviewBar::OnUpdateOfJob(CCmdUI* ui)
{
    ui->Enable(!QVx3DPrintContext::Get()->UseMe());
}

void QVx3DPreviewBar::OnUpdatePrevious(CCmdUI* ui)
{
    ui->Enable(QVx3DPrintContext::Get()->GetCompIndex() > 0);
}

void QVx3DPreviewBar::OnUpdateNext(CCmdUI* ui)
{
    const QVx3DPrintContext& context = *QVx3DPrintContext::Get();
    // Adding 1 to the index, not taking 1 from the count, keeps an empty list right: 0 - 1 would
    // wrap around to a huge number. With 3 components, index 2 gives 3 < 3 and disables the
    // button.
    ui->Enable(context.GetCompIndex() + 1 < context.GetCompPageNum());
}

BOOL QVx3DPreviewBar::PreTranslateMessage(MSG* message)
{
    // The tool tip sees mouse messages only if they are relayed to it, and it has no window before
    // OnInitDialog.
    if (m_toolTip.m_hWnd)
        m_toolTip.RelayEvent(message);
    // While a list is dropped down, Escape is left to it and closes just the list.
    const bool isListOpen = m_fileType.GetDroppedState() || m_component.GetDroppedState();
    if (message->message == WM_KEYDOWN && message->wParam == VK_ESCAPE && !isListOpen) {
        PostMessage(WM_COMMAND, IDC_PREVIEW_CLOSE); // the bar doesn't outlive it
        return TRUE;
    }
    // The active view gets the first chance at these function keys; what it doesn't take goes on
    // to the bar.
    return ZOxUtil::RouteF2_5ToActiveView(*message) || CDialogBar::PreTranslateMessage(message);
}
