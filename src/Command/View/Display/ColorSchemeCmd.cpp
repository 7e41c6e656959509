/*
 * Fills a combo box with the visible colour schemes, a line and the background modes, and applies
 * the row that the user chooses. A row is understood by its position relative to the size of
 * m_names, so the box and m_names must both be as the last Fill left them when OnSelEndOk runs. A
 * scheme is changed through a request, a background directly in the preferences; after either, the
 * box is filled again and the views of all documents are updated.
 */
#include "Command/View/Display/ColorSchemeCmd.h"

#include "Command/View/Display/Resources.h"
#include "JAx/Message.h"
#include "KU/SelectionSet.h"
#include "MFC/CmdUI.h"
#include "MFC/ComboBox.h"
#include "VO/Backdrop.h"
#include "ZOSrv/App.h"
#include "ZOSrv/Preferences/ColorsOptionsRequest.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/Util.h"

IMPLEMENT_DYNAMIC(QVxColorSchemeCmd, ZOxDocCmd)

BEGIN_MESSAGE_MAP(QVxColorSchemeCmd, ZOxDocCmd)
ON_UPDATE_COMMAND_UI(ID_COLOR_SCHEMES, OnUpdateCommand)
ON_CBN_SELENDOK(ID_COLOR_SCHEMES, OnSelEndOk)
END_MESSAGE_MAP()

namespace {
ZOxColorSchemePreferences& GetPreferences()
{
    return *KAxUtil::GetPreferences()->GetColorSchemePreferences();
}

// In the order of the list.
struct BackgroundMode
{
    uint32_t text;
    const wchar_t* icon;
    bool isGradient, isImage;

    bool IsCurrent() const
    {
        // While an image is shown the gradient setting doesn't count, so just one mode is current:
        // with both switched on, it is the image.
        return GetPreferences().ShowsBackgroundImage() == isImage &&
               (isImage || GetPreferences().UseGradient() == isGradient);
    }
    // An environment hides whatever else would lie behind the model.
    bool IsOffered(const ZOxSceneDoc* document) const
    {
        const bool isThere = !isImage || !GetPreferences().GetCurrentScheme()->GetImages().background.empty();
        return isThere && !VOxBackdrop::Of(document).environment.picture;
    }
};
constexpr BackgroundMode kBackgroundModes[] = {
    {MSG_ONE_COLOR, L"%Background_Color_", false, false},
    {MSG_GRADIENT, L"%Background_Gradient_", true, false},
    {MSG_BACKGROUND_IMAGE, L"%Background_Image_", false, true},
};
} // namespace

SmartPtr<ZOxSelectionSet> QVxColorSchemeCmd::GetSelectionSet()
{
    return MakeCounted<ZOxSelectionSet>();
}

int QVxColorSchemeCmd::FindCurrentName() const
{
    // −1 when the current scheme isn't listed, for instance because it is hidden; Fill then
    // selects no row.
    const auto found = std::ranges::find(m_names, GetPreferences().GetCurrentScheme()->GetItem().displayName);
    return found == m_names.end() ? -1 : int(found - m_names.begin());
}

void QVxColorSchemeCmd::OnUpdateCommand(CCmdUI* ui)
{
    ui->Enable();
    if (auto* box = dynamic_cast<CComboBox*>(ui->m_pOther))
        Fill(*box);
}

void QVxColorSchemeCmd::Fill(CComboBox& box)
{
    box.ResetContent();
    m_names.clear();
    const std::vector<ZOxColorScheme>& schemes = GetPreferences().GetColorSchemes();
    // The scheme at index 0 is never listed, and ApplyScheme passes over it too.
    for (size_t i = 1; i < schemes.size(); ++i)
        if (schemes[i].GetItem().isVisible)
            m_names.push_back(schemes[i].GetItem().displayName);
    std::ranges::sort(m_names);

    // Looked up only after sorting, since the position in m_names serves as the row in the box.
    const int current = FindCurrentName();
    for (int i = 0; i < int(m_names.size()); ++i)
        box.AddString(m_names[size_t(i)] +
                      (i == current ? L"%QOJ_View_ColorScheme_Selected_Icon" : L"%QOJ_View_ColorScheme_Cmd_Icon"));
    if (current >= 0)
        box.SetCurSel(current);
    box.AddString(L"---");
    for (const BackgroundMode& mode : kBackgroundModes)
        box.AddString(JAx::LoadJAxMessage(mode.text) + mode.icon +
                      (!mode.IsOffered(GetDocument()) ? L"Disabled_Icon"
                       : mode.IsCurrent()             ? L"Selected_Icon"
                                                      : L"Default_Icon"));
}

void QVxColorSchemeCmd::ApplyScheme(const std::wstring& name)
{
    const std::vector<ZOxColorScheme>& schemes = GetPreferences().GetColorSchemes();
    // Runs from the last index down to 1, so of several visible schemes with the same name the
    // last is taken. The request needs the index among all schemes, which differs from the row
    // because of hidden ones and the sorting.
    for (size_t i = schemes.size(); i-- > 1;)
        if (const JAxColorSchemeItem& item = schemes[i].GetItem(); item.isVisible && item.displayName == name) {
            ZOxColorsOptionsRequest request;
            request.SetScheme(uint32_t(i));
            GetActiveDocument()->ProcessChangeRequest(request);
            return;
        }
}

void QVxColorSchemeCmd::OnSelEndOk()
{
    // The lookup yields null for a window that has no permanent object, and the cast passes that
    // on, so such a message ends below.
    auto* box = dynamic_cast<CComboBox*>(CWnd::FromHandlePermanent(HWND(CWnd::GetCurrentMessage()->lParam)));
    const int selected = box ? box->GetCurSel() : -1;
    if (selected < 0)
        return;
    // With five names, rows 0 to 4 give −6 to −2 and are schemes, row 5 gives −1 and is the line,
    // and rows 6 to 8 give the modes 0 to 2.
    const int mode = selected - int(m_names.size()) - 1; // −1: the line between the two lists
    if (mode < -1)
        ApplyScheme(m_names[size_t(selected)]);
    else if (mode >= 0 && mode < int(std::size(kBackgroundModes)) && kBackgroundModes[mode].IsOffered(GetDocument())) {
        // Both settings are written for each mode, so that none is left over from the previous
        // one: choosing one colour also switches the image off.
        GetPreferences().UseGradient(kBackgroundModes[mode].isGradient);
        GetPreferences().UseBackgroundTexturePath(kBackgroundModes[mode].isImage);
    }
    // Also reached from the line or from a mode that isn't offered. Nothing has changed then, but
    // the refill takes the selection back to the current scheme.
    Fill(*box); // which shows the scheme, and marks what is in force
    for (const auto& document : ZOxUtil::GetApp()->GetDocuments())
        document->UI()->UpdateViews(ZOX_UPDATE_DISPLAY);
}
