/*
 * Lets the user choose a visual style and a kind of shadow from two lists, both filled from tables
 * of text and value. The dialog works on its own copy of the settings, which changes when OK is
 * pressed and not on cancelling. The caller fetches the result with GetSettings.
 */
#include "VO/DisplayAppearanceDlg.h"

#include "VO/SceneView.h"
#include "ZOUI/Resources.h"
#include "ZOUI/UIUtil.h"

namespace {
struct Look
{
    UINT text;
    uint32_t value;
};

// ShowLooks and GetLook both work from these pairs, so a new row here is enough to offer another
// style.
constexpr Look kVisualStyles[] = {
    {IDS_STYLE_OF_APPLICATION, KUxSceneOptions::kNoRenderingMode},
    {IDS_STYLE_REALISTIC, VOxVisualStyle::Realistic},
    {IDS_STYLE_SHADED, VOxVisualStyle::Shaded},
    {IDS_STYLE_EDGES, VOxVisualStyle::ShadedWithEdges},
    {IDS_STYLE_HIDDEN_EDGES, VOxVisualStyle::HiddenEdge},
    {IDS_STYLE_WIREFRAME, VOxVisualStyle::Wireframe},
    {IDS_STYLE_MONOCHROME, VOxVisualStyle::Monochrome},
    {IDS_STYLE_WATERCOLOR, VOxVisualStyle::Watercolor},
    {IDS_STYLE_ILLUSTRATION, VOxVisualStyle::Illustration},
    {IDS_STYLE_TECHNICAL, VOxVisualStyle::TechnicalIllustration},
};
constexpr Look kShadows[] = {
    {IDS_SHADOWS_NONE, VOxSceneView::NoShadows},           {IDS_SHADOWS_GROUND, VOxSceneView::GroundShadow},
    {IDS_SHADOWS_OBJECTS, VOxSceneView::ObjectShadows},    {IDS_SHADOWS_AMBIENT, VOxSceneView::AmbientShadows},
    {IDS_SHADOWS_ALL, uint32_t(VOxSceneView::AllShadows)},
};

void ShowLooks(CComboBox& list, std::span<const Look> looks, uint32_t current)
{
    for (const Look& look : looks) {
        CString text;
        text.LoadString(look.text);
        const int row = list.AddString(text);
        // The value travels with its row, so reading the choice back doesn't depend on the order
        // of the list.
        list.SetItemData(row, look.value);
        // A value that isn't in the table selects nothing, which GetLook later takes as no change.
        if (look.value == current)
            list.SetCurSel(row);
    }
}

// What the list doesn't offer stays.
uint32_t GetLook(const CComboBox& list, uint32_t current)
{
    const int row = list.GetCurSel();
    return row < 0 ? current : uint32_t(list.GetItemData(row));
}
} // namespace

ZOxDisplayAppearanceDlg::ZOxDisplayAppearanceDlg(const ZOxDisplayAppearanceData& data, CWnd* parent,
                                                 const CString& title)
    : ZOxDialog(IDD_DISPLAY_APPEARANCE, parent), m_data(data), m_title(title)
{
}

void ZOxDisplayAppearanceDlg::DoDataExchange(CDataExchange* exchange)
{
    ZOxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_APPEARANCE_VISUAL_STYLE, m_visualStyle);
    DDX_Control(exchange, IDC_APPEARANCE_SHADOWS, m_shadows);
}

BOOL ZOxDisplayAppearanceDlg::OnInitDialog()
{
    // In MFC this runs the data exchange that ties the two members to their controls; the lists
    // can't be filled before.
    const BOOL result = ZOxDialog::OnInitDialog();
    SetWindowText(m_title);
    ShowLooks(m_visualStyle, kVisualStyles, m_data.visualStyle);
    ShowLooks(m_shadows, kShadows, uint32_t(m_data.shadowType));
    ZOxUIUtil::InitDialog(this);
    return result;
}

void ZOxDisplayAppearanceDlg::OnOK()
{
    m_data.visualStyle = GetLook(m_visualStyle, m_data.visualStyle);
    // The casts there and back keep the bits, so a negative type also finds its row and returns
    // unchanged.
    m_data.shadowType = int32_t(GetLook(m_shadows, uint32_t(m_data.shadowType)));
    ZOxDialog::OnOK();
}
