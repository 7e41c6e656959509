#include "Control/Styles/LightingStyleSheet.h"

#include "Control/Styles/IBLPage.h"
#include "Control/Styles/ShadowSettingPage.h"
#include "Control/Styles/StandardLightingPage.h"
#include "Control/Styles/StylesEditorDialog.h"
#include "QvSrv/Style/StyleRequests.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "tqu/Database.h"

IMPLEMENT_DYNAMIC(QVxLightingStyleSheet, QVxStylesPropertySheet)

namespace {
constexpr uint32_t kNothingToSave = 1;
}

QVxLightingStyleSheet::QVxLightingStyleSheet(const CString& caption, CWnd* parent, UINT firstPage)
    : QVxStylesPropertySheet(caption, parent, firstPage),
      m_standardPage(std::make_unique<QVxStandardLightingPage>(*this)),
      m_environmentPage(std::make_unique<QVxIBLPage>(*this)),
      m_shadowPage(std::make_unique<QVxShadowSettingPage>(*this)),
      m_backup(TQuNew<ZOxLightingStyle>(TQu::TransientSegment()))
{
    AddPage(m_environmentPage.get());
    AddPage(m_standardPage.get());
    AddPage(m_shadowPage.get());
}

QVxLightingStyleSheet::~QVxLightingStyleSheet()
{
    if (IsDirty())
        RestoreStyle(); // whoever ended the editor has saved nothing
}

QVxLightingStyleSheet::LightingStyleType
QVxLightingStyleSheet::GetLightingStyleType(const TQuRef<ZOxLightingStyle>& style)
{
    if (!style)
        return NoStyle;
    return style->IsImageBased() ? ImageBased : Standard;
}

bool QVxLightingStyleSheet::IsLightingStyle(const TQuRef<ZOxStyle>& style)
{
    return style && std::string_view(style->GetCollectionName()) == KUxStylesManager::c_LightingCollection;
}

void QVxLightingStyleSheet::RedrawViews()
{
    if (ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument())
        document->UpdateViews();
}

// --- The edited style ------------------------------------------------------------------------------------------------

void QVxLightingStyleSheet::BackupStyle(const TQuRef<ZOxLightingStyle>& style)
{
    m_backup->SetData(style->GetData());
}

void QVxLightingStyleSheet::ChooseEditedCopy()
{
    if (IsDirty())
        RestoreStyle(); // nobody has saved what was done to the style before
    const TQuRef<ZOxLightingStyle> style = GetTempStyle();
    BackupStyle(style);
    const bool isOfDocument = style->IsCached();
    m_saveTarget = isOfDocument ? nullptr : style;
    m_current = isOfDocument ? style : m_backup;
}

void QVxLightingStyleSheet::RestoreStyle()
{
    if (m_saveTarget)
        BackupStyle(m_saveTarget);
    else if (m_current)
        m_current->SetData(m_backup->GetData());
    SetIsDirty(false);
}

void QVxLightingStyleSheet::DiscardChanges()
{
    if (IsDirty()) {
        RestoreStyle();
        LoadPages(m_current);
        RedrawViews();
    }
    ForgetCustomEnvironment(true);
}

void QVxLightingStyleSheet::ForgetCustomEnvironment(bool deletesFolder)
{
    m_environmentPage->ForgetCustomEnvironment(deletesFolder);
}

void QVxLightingStyleSheet::UpdateStaleStyle()
{
    if (GetTempStyle())
        ChooseEditedCopy();
}

// The document has got its own copy of the style, or another one became the active one.
void QVxLightingStyleSheet::SetStyleActive(const TQuRef<ZOxStyle>& style)
{
    const TQuRef<ZOxLightingStyle> active = TQuRefCast<ZOxLightingStyle>(style);
    if (!active || active == m_current || !m_saveTarget)
        return;
    m_saveTarget = nullptr;
    BackupStyle(active);
    m_current = active;
    LoadPages(active);
}

void QVxLightingStyleSheet::CreateNewStyle(const TQuRef<ZOxStyle>& source)
{
    LoadPages(TQuRefCast<ZOxLightingStyle>(source));
}

JAxResult QVxLightingStyleSheet::DoRequest(ZOxSceneDoc* document, QVxStylesRequestData& data)
{
    if (!IsDirty() && data.m_kind == QVxStylesRequestData::SaveEdits)
        return JAxResult(kNothingToSave);

    // The request starts from the values that the style had, or undo would bring back the new ones.
    const ZOxLightingData edited = m_current->GetData();
    if (!m_saveTarget)
        m_current->SetData(m_backup->GetData());

    SmartPtr<QVxStandardSubStyleRequestBase> request;
    if (data.m_kind == QVxStylesRequestData::NewStyle)
        request = MakeCounted<QVxNewStandardSubStyleRequest<ZOxLightingStyle>>(data.m_name, edited);
    else
        request = MakeCounted<QVxUpdateStandardSubStyleRequest<ZOxLightingStyle>>(
            m_saveTarget ? m_saveTarget : m_current, edited,
            data.m_kind == QVxStylesRequestData::Rename ? data.m_name : std::wstring());
    const JAxResult result = document->ProcessChangeRequest(*request);
    if (result.IsError()) {
        m_current->SetData(edited); // the user can mend it, or discard it
        return result;
    }

    data.m_style = m_style = request->GetStyle();
    m_current = GetTempStyle();
    m_saveTarget = nullptr;
    BackupStyle(m_current);
    ForgetCustomEnvironment(false);
    SetIsDirty(false);
    return result;
}

// --- The pages -------------------------------------------------------------------------------------------------------

BOOL QVxLightingStyleSheet::OnInitDialog()
{
    const BOOL result = QVxStylesPropertySheet::OnInitDialog();
    ModifyStyleEx(0, WS_EX_CONTROLPARENT);
    ModifyStyle(0, WS_TABSTOP);
    InitPages();
    m_isFirstTime = true;
    return result;
}

void QVxLightingStyleSheet::InitPages()
{
    const TQuRef<ZOxLightingStyle> style = GetTempStyle();
    if (!style)
        return;
    ChooseEditedCopy();
    ArrangePages(style->IsImageBased());
    LoadPages(m_current);
    SetIsDirty(false);
    RedrawViews();
}

// Only a style with an environment has a page for it, in front of the others.
void QVxLightingStyleSheet::ArrangePages(bool hasEnvironment)
{
    CPropertyPage* page = GetActivePage();
    const bool hadEnvironment = GetPageIndex(m_environmentPage.get()) >= 0;
    if (hadEnvironment && !hasEnvironment) {
        RemovePage(m_environmentPage.get());
    } else if (!hadEnvironment && hasEnvironment) {
        RemovePage(m_standardPage.get());
        RemovePage(m_shadowPage.get());
        AddPage(m_environmentPage.get());
        AddPage(m_standardPage.get());
        AddPage(m_shadowPage.get());
    }
    if (std::exchange(m_isFirstTime, false)) {
        const auto* editor = dynamic_cast<const QVxStylesEditorDialog*>(GetParent());
        page = editor && editor->FromShadow() ? m_shadowPage.get() : GetPage(0);
    }
    SetActivePage(GetPageIndex(page) >= 0 ? page : m_standardPage.get());
}

void QVxLightingStyleSheet::LoadPages(const TQuRef<ZOxLightingStyle>& style)
{
    for (QVxLightingPage* page :
         {static_cast<QVxLightingPage*>(m_environmentPage.get()), static_cast<QVxLightingPage*>(m_standardPage.get()),
          static_cast<QVxLightingPage*>(m_shadowPage.get())})
        page->LoadFromStyle(style);
}

BOOL QVxLightingStyleSheet::PreTranslateMessage(MSG* message)
{
    if (message->message == WM_KEYDOWN && message->wParam == VK_RETURN)
        return TRUE; // nothing here waits for it
    return QVxStylesPropertySheet::PreTranslateMessage(message);
}
