/*
 * Lets the pages edit a copy of a lighting style and brings the result to the document. The pages
 * read and write m_current, while m_saveTarget is the style from which the copy was taken;
 * ChooseEditedStyle sets both. The preview makes an update request out of the two, DoRequest sends
 * the copy's data to the document, and DiscardChanges fills the copy from the target again.
 * Filling the copy doesn't touch the controls: that takes a call of LoadPages.
 */
#include "Control/Styles/LightingStyleSheet.h"

#include "Control/Styles/IBLPage.h"
#include "Control/Styles/ShadowSettingPage.h"
#include "Control/Styles/StandardLightingPage.h"
#include "Control/Styles/StylesEditorDialog.h"
#include "QvSrv/Style/StyleRequests.h"
#include "Windows/DialogWindow.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "tqu/Database.h"

IMPLEMENT_DYNAMIC(QVxLightingStyleSheet, QVxStylesPropertySheet)

namespace {
constexpr uint32_t kNothingToSave = 1;
}

// Members are made in the order of their declaration, so the pages come before m_current. Their
// constructors can keep the reference to the sheet, but can't ask it for the current style yet.
QVxLightingStyleSheet::QVxLightingStyleSheet(const CString& caption, CWnd* parent, UINT firstPage)
    : QVxStylesPropertySheet(caption, parent, firstPage),
      m_standardPage(std::make_unique<QVxStandardLightingPage>(*this)),
      m_environmentPage(std::make_unique<QVxIBLPage>(*this)),
      m_shadowPage(std::make_unique<QVxShadowSettingPage>(*this)),
      m_current(TQuNew<ZOxLightingStyle>(TQu::TransientSegment()))
{
    AddPage(m_environmentPage.get());
    AddPage(m_standardPage.get());
    AddPage(m_shadowPage.get());
}

QVxLightingStyleSheet::~QVxLightingStyleSheet() = default;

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

// What nobody has saved of the style before is lost.
void QVxLightingStyleSheet::ChooseEditedStyle(const TQuRef<ZOxLightingStyle>& style)
{
    m_saveTarget = style;
    RestoreStyle();
}

void QVxLightingStyleSheet::RestoreStyle()
{
    // The preview goes first, as it was made from the values that are now overwritten. Without a
    // target the copy keeps its values, and only the mark of being edited is cleared.
    m_preview.Hide();
    if (m_saveTarget)
        BackupStyle(m_saveTarget);
    SetIsDirty(false);
}

void QVxLightingStyleSheet::BackupStyle(const TQuRef<ZOxLightingStyle>& style)
{
    m_current->SetData(style->GetData());
}

ZOxRequestPreview::Content QVxLightingStyleSheet::MakePreview() const
{
    // Without a target, or with one that isn't cached, there is nothing to update in a document,
    // so the content stays empty.
    if (!m_saveTarget || !m_saveTarget->IsCached())
        return {};
    return {KAxDocUtil::DocumentOf(m_saveTarget),
            MakeCounted<QVxUpdateStandardSubStyleRequest<ZOxLightingStyle>>(m_saveTarget, m_current->GetData())};
}

void QVxLightingStyleSheet::DiscardChanges()
{
    if (IsDirty()) {
        RestoreStyle();
        LoadPages(m_current);
        RedrawViews();
    }
    // Done even when nothing is dirty, and here the folder goes too; after a save, DoRequest keeps
    // it.
    ForgetCustomEnvironment(true);
}

void QVxLightingStyleSheet::ForgetCustomEnvironment(bool deletesFolder)
{
    m_environmentPage->ForgetCustomEnvironment(deletesFolder);
}

void QVxLightingStyleSheet::UpdateStaleStyle()
{
    if (const TQuRef<ZOxLightingStyle> style = GetTempStyle())
        ChooseEditedStyle(style);
}

// The document has got its own copy of the style. What the user has edited goes there from now on.
void QVxLightingStyleSheet::SetStyleActive(const TQuRef<ZOxStyle>& style)
{
    const TQuRef<ZOxLightingStyle> active = TQuRefCast<ZOxLightingStyle>(style);
    // Only a target that isn't cached is replaced, and only by a style of the same name. Other
    // styles that become active leave the edits where they are.
    if (!active || !m_saveTarget || m_saveTarget->IsCached() || active->GetStyleName() != m_saveTarget->GetStyleName())
        return;
    m_saveTarget = active;
    // With edits, the copy stays as it is and just belongs to another target, for which a preview
    // may now be possible. Without edits, copy and controls take the values of the new target.
    if (IsDirty()) {
        ShowEdits();
    } else {
        RestoreStyle();
        LoadPages(m_current);
    }
}

void QVxLightingStyleSheet::CreateNewStyle(const TQuRef<ZOxStyle>& source)
{
    LoadPages(TQuRefCast<ZOxLightingStyle>(source));
}

JAxResult QVxLightingStyleSheet::DoRequest(ZOxSceneDoc* document, QVxStylesRequestData& data)
{
    // Only plain saving needs edits. A new style or a new name is worth a request without them.
    if (!IsDirty() && data.m_kind == QVxStylesRequestData::SaveEdits)
        return JAxResult(kNothingToSave);

    SmartPtr<QVxStandardSubStyleRequestBase> request;
    // A new style gets the copy's data under the given name. Otherwise the target is updated, and
    // the name that goes along is empty unless this is a rename.
    if (data.m_kind == QVxStylesRequestData::NewStyle)
        request = MakeCounted<QVxNewStandardSubStyleRequest<ZOxLightingStyle>>(data.m_name, m_current->GetData());
    else
        request = MakeCounted<QVxUpdateStandardSubStyleRequest<ZOxLightingStyle>>(
            m_saveTarget, m_current->GetData(),
            data.m_kind == QVxStylesRequestData::Rename ? data.m_name : std::wstring());
    const JAxResult result = document->ProcessChangeRequest(*request);
    if (result.IsError()) {
        if (IsDirty())
            ShowEdits(); // the user can mend it, or discard it
        return result;
    }

    // The sheet takes over the style of the request first, so that the next line bases the copy on
    // it. That also hides the preview and clears the mark of being edited.
    data.m_style = m_style = request->GetStyle();
    ChooseEditedStyle(GetTempStyle());
    ForgetCustomEnvironment(false);
    return result;
}

// --- The pages -------------------------------------------------------------------------------------------------------

BOOL QVxLightingStyleSheet::OnInitDialog()
{
    const BOOL result = QVxStylesPropertySheet::OnInitDialog();
    // Lets the Tab key reach the controls inside the sheet, while the sheet itself is no stop on
    // the way.
    ModifyStyleEx(0, WS_EX_CONTROLPARENT);
    ModifyStyle(0, WS_TABSTOP);
    InitPages();
    // Set after InitPages, so the opening page is picked by the next call of ArrangePages, not by
    // the one just made.
    m_isFirstTime = true;
    return result;
}

void QVxLightingStyleSheet::InitPages()
{
    const TQuRef<ZOxLightingStyle> style = GetTempStyle();
    if (!style)
        return;
    ChooseEditedStyle(style);
    ArrangePages(style->IsImageBased());
    LoadPages(m_current);
    SetIsDirty(false);
    RedrawViews();
}

// Only a style with an environment has a page for it, in front of the others.
void QVxLightingStyleSheet::ArrangePages(bool hasEnvironment)
{
    // Asked before pages are removed, since removing the active one changes the answer.
    CPropertyPage* page = GetActivePage();
    const bool hadEnvironment = GetPageIndex(m_environmentPage.get()) >= 0;
    if (hadEnvironment && !hasEnvironment) {
        RemovePage(m_environmentPage.get());
    } else if (!hadEnvironment && hasEnvironment) {
        // AddPage only appends. The other two have to leave and come back for the environment to
        // be in front.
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
    // A removed page has the index -1. If the environment was in front and the new style has none,
    // the standard page takes its place.
    SetActivePage(GetPageIndex(page) >= 0 ? page : m_standardPage.get());
}

void QVxLightingStyleSheet::LoadPages(const TQuRef<ZOxLightingStyle>& style)
{
    // A page without a window ignores the call and loads the current style when it is opened.
    for (QVxLightingPage* page :
         {static_cast<QVxLightingPage*>(m_environmentPage.get()), static_cast<QVxLightingPage*>(m_standardPage.get()),
          static_cast<QVxLightingPage*>(m_shadowPage.get())})
        page->LoadFromStyle(style);
}

BOOL QVxLightingStyleSheet::PreTranslateMessage(MSG* message)
{
    // Enter would otherwise press the default button of the dialog. A control that needs the key
    // still gets it.
    if (message->message == WM_KEYDOWN && message->wParam == VK_RETURN && !IsForControl(*message))
        return TRUE; // nothing here waits for it
    return QVxStylesPropertySheet::PreTranslateMessage(message);
}
