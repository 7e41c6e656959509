/*
 * Lists the lighting styles of the active document in a combo box or a menu, image-based ones
 * first, and activates the one that the user names. OnStyleName and OnSelEndOk both hand their
 * text to Choose, which finds the style and requests the change. m_shownName holds the name of the
 * active style as last shown; OnUpdateCommand compares it to notice a style that was activated by
 * other means, and then refreshes the ribbon.
 */
#include "Command/View/Display/LightingStyleCmd.h"

#include "Command/View/Display/Resources.h"
#include "KU/LightingStyle.h"
#include "KU/LocalStylesManager.h"
#include "MFC/CmdUI.h"
#include "MFC/ComboBox.h"
#include "MFC/Menu.h"
#include "Main/GlobalConstants.h"
#include "QvSrv/Style/StyleRequests.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/DocUtil.h"
#include "ZOUI/Frame/RibbonComboUpdate.h"

IMPLEMENT_DYNAMIC(QVxLightingStyleCmd, ZOxDocCmd)

BEGIN_MESSAGE_MAP(QVxLightingStyleCmd, ZOxDocCmd)
ON_UPDATE_COMMAND_UI(ID_LIGHTING_STYLES, OnUpdateCommand)
ON_COMMAND(ID_LIGHTING_STYLES, OnStyleName)
ON_CBN_SELENDOK(ID_LIGHTING_STYLES, OnSelEndOk)
ON_COMMAND(ID_LIGHTING_STYLES_MENU, OnMenu)
END_MESSAGE_MAP()

namespace {
TQuRef<ZOxStylesCollection> GetLightingStyles(const ZOxSceneDoc* document)
{
    // Without a document or its styles the result is null, which callers have to test.
    QOxStyles* const styles =
        document ? document->GetTQuDb().Interfaces().Find<QOxStyles>(JAxGuidForQOxStyles) : nullptr;
    return styles ? styles->GetStylesCollection(KUxStylesManager::c_LightingCollection, true) : nullptr;
}

TQuRef<ZOxStyle> GetActiveStyle(const ZOxSceneDoc* document)
{
    const TQuRef<ZOxStylesCollection> collection = GetLightingStyles(document);
    return collection ? collection->GetDefaultStyle() : nullptr;
}

bool IsImageBased(const ZOxStyle& style)
{
    // A style of any other class counts as standard.
    const auto* const lighting = dynamic_cast<const ZOxLightingStyle*>(&style);
    return lighting && lighting->IsImageBased();
}

// The ribbon draws the icon that is named behind the text.
const std::wstring& GetIcon(const ZOxStyle& style, bool isActive)
{
    // Three icons for standard styles are followed by three for image-based ones. Within each
    // group 0 is not cached, 1 cached and 2 cached and active, so an active, cached, image-based
    // style gets 3 + 2 = 5. One that isn't cached gets the first icon even if it is active.
    return kLightingStyleIcons[(IsImageBased(style) ? 3 : 0) + (!style.IsCached() ? 0 : isActive ? 2 : 1)];
}

struct LightingStyles
{
    TQuRef<ZOxStyle> active;
    std::vector<TQuRef<ZOxStyle>> imageBased{}, standard{};
};

// None without an active one.
LightingStyles ListLightingStyles(const ZOxSceneDoc* document)
{
    LightingStyles styles;
    styles.active = GetActiveStyle(document);
    // The collection needs no test of its own here, because an active style can only have come
    // from it.
    if (styles.active)
        for (const TQuRef<ZOxStyle>& style : GetLightingStyles(document)->GetAllStyles())
            (IsImageBased(*style) ? styles.imageBased : styles.standard).push_back(style);
    return styles;
}
} // namespace

QVxLightingStyleCmd::QVxLightingStyleCmd(ZOxSceneDoc* document) : ZOxDocCmd(document, true)
{
    if (const TQuRef<ZOxStyle> active = document ? GetActiveStyle(KAxDocUtil::GetActiveDocument()) : nullptr)
        m_shownName = active->GetStyleName();
}

void QVxLightingStyleCmd::OnUpdateCommand(CCmdUI* ui)
{
    ui->Enable();
    const LightingStyles styles = ListLightingStyles(GetActiveDocument());
    if (styles.active && styles.active->GetStyleName() != m_shownName) {
        // Stored before the ribbon is refreshed, so that an update set off by the refresh finds no
        // difference and doesn't start another.
        m_shownName = styles.active->GetStyleName();
        ZOxRibbonComboUpdate::UpdateRibbonCombo();
    }
    auto* const box = dynamic_cast<CComboBox*>(ui->m_pOther);
    if (!box)
        return;
    box->ResetContent();
    for (const auto* list : {&styles.imageBased, &styles.standard})
        for (const TQuRef<ZOxStyle>& style : *list) {
            const bool isActive = style == styles.active;
            // The row is taken from AddString rather than counted, which stays right if the box
            // sorts its entries.
            const int index = box->AddString(style->GetStyleName() + GetIcon(*style, isActive));
            if (isActive)
                box->SetCurSel(index);
        }
    // Takes back the enabling above when there is no style to choose.
    ui->Enable(box->GetCount() > 0);
}

void QVxLightingStyleCmd::OnStyleName()
{
    if (const auto* const text = reinterpret_cast<const wchar_t*>(CWnd::GetCurrentMessage()->lParam))
        Choose(text);
}

void QVxLightingStyleCmd::OnSelEndOk()
{
    auto* const box = dynamic_cast<CComboBox*>(CWnd::FromHandlePermanent(HWND(CWnd::GetCurrentMessage()->lParam)));
    if (!box || box->GetCurSel() < 0)
        return;
    CString text;
    // The text still ends with the name of the icon that was added in OnUpdateCommand; Choose cuts
    // it off.
    box->GetLBText(box->GetCurSel(), text);
    Choose(text);
}

// A name may hold the sign that the icon starts with.
void QVxLightingStyleCmd::Choose(const std::wstring& text)
{
    ZOxSceneDoc* const document = GetActiveDocument();
    const TQuRef<ZOxStylesCollection> styles = GetLightingStyles(document);
    if (!styles)
        return;
    // The whole text is tried first, so that a plain name such as "50% Grey" isn't cut to "50".
    // With an icon behind it that fails, and cutting at the last sign leaves "50% Grey". Text
    // without the sign stays whole, since rfind then gives npos.
    TQuRef<ZOxStyle> style = styles->GetStyleByName(text);
    if (!style)
        style = styles->GetStyleByName(text.substr(0, text.rfind(L'%')));
    // Choosing the active style again ends here, before running commands are cancelled for
    // nothing.
    if (!style || style == styles->GetDefaultStyle())
        return;
    // Commands and selections are ended before the document changes; the static commands start
    // again only once the request has been processed.
    ZOxDocUtil::CancelCommands();
    KAxDocUtil::ClearSelections();
    QVxActivateStyleRequest request(style);
    document->ProcessChangeRequest(request);
    ZOxDocUtil::RexecuteStaticCommands();
    ZOxRibbonComboUpdate::UpdateRibbonCombo();
    // Read back from the document instead of taken from the choice, so the name is right even if
    // the request didn't take effect.
    if (const TQuRef<ZOxStyle> active = GetActiveStyle(document))
        m_shownName = active->GetStyleName();
}

void QVxLightingStyleCmd::OnMenu()
{
    const auto handle = reinterpret_cast<HMENU>(CWnd::GetCurrentMessage()->lParam);
    CMenu* const menu = handle ? CMenu::FromHandle(handle) : nullptr;
    if (!menu)
        return;
    // Position 0 is deleted each time, as the remaining items move up.
    while (menu->GetMenuItemCount() > 0)
        menu->DeleteMenu(0, MF_BYPOSITION);
    const LightingStyles styles = ListLightingStyles(GetActiveDocument());
    // The first item gets 1. With two image-based styles these have 1 and 2, the line has 3, and
    // the standard styles start at 4; code that turns an id back into a style has to allow for
    // that gap.
    UINT id = 0; // counts the line between the two kinds, too
    const auto add = [&](const std::vector<TQuRef<ZOxStyle>>& list) {
        for (const TQuRef<ZOxStyle>& style : list)
            menu->AppendMenu(style == styles.active ? MF_STRING | MF_CHECKED : MF_STRING, ++id,
                             NameForMenu(style->GetStyleName()));
    };
    // The old items are gone by now, so without an active style the menu stays empty, without even
    // the line.
    if (!styles.active)
        return;
    add(styles.imageBased);
    menu->AppendMenu(MF_SEPARATOR, ++id);
    add(styles.standard);
}
