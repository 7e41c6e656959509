#include "DebugCommands/View/HighlightSettingsDlg.h"

#include "DebugCommands/View/Resources.h"
#include "JAx/Message.h"
#include "MFC/DC.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "Windows/Drawing/SystemColors.h"
#include "ZOSrv/Preferences/HighlightOptions.h"
#include "ZOUI/UIUtil.h"

namespace {

using Scheme = ZOxHighlightOptions;

// In the order of the check boxes' members.
constexpr std::pair<UINT, uint32_t> kHighlightBoxes[] = {
    {IDC_HIGHLIGHT_FILLED, Scheme::FilledFaces},           {IDC_HIGHLIGHT_WIDE, Scheme::WideLines},
    {IDC_HIGHLIGHT_ALWAYS_VISIBLE, Scheme::AlwaysVisible}, {IDC_HIGHLIGHT_EDGES, Scheme::ColoredEdges},
    {IDC_HIGHLIGHT_TRANSLUCENT, Scheme::Translucent},
};

struct HighlightKind
{
    uint32_t label; // a message
    uint32_t (Scheme::*get)() const;
    void (Scheme::*set)(uint32_t options);
};

// In the order of ZOxHighlightOptions::EKind.
constexpr HighlightKind kHighlightKinds[] = {
    {MSG_HIGHLIGHT_AM_AXIS, &Scheme::GetAmAxisSelHighlightOpts, &Scheme::SetAmAxisSelHighlightOpts},
    {MSG_HIGHLIGHT_AM_COMPONENT, &Scheme::GetAmCompHighlightOptions, &Scheme::SetAmCompHighlightOptions},
    {MSG_HIGHLIGHT_AM_CONSTRAINT, &Scheme::GetAmConstrSelHighlightOpts, &Scheme::SetAmConstrSelHighlightOpts},
    {MSG_HIGHLIGHT_AM_EDGE, &Scheme::GetAmEdgeSelHighlightOpts, &Scheme::SetAmEdgeSelHighlightOpts},
    {MSG_HIGHLIGHT_AM_FACE, &Scheme::GetAmFaceSelHighlightOpts, &Scheme::SetAmFaceSelHighlightOpts},
    {MSG_HIGHLIGHT_AM_FEATURE, &Scheme::GetAmFeatureSelHighlightOpts, &Scheme::SetAmFeatureSelHighlightOpts},
    {MSG_HIGHLIGHT_AM_PATTERN, &Scheme::GetAmPatternHighlightOpts, &Scheme::SetAmPatternHighlightOpts},
    {MSG_HIGHLIGHT_AM_WELDBEAD, &Scheme::GetAmWeldbeadHighlightOpts, &Scheme::SetAmWeldbeadHighlightOpts},
    {MSG_HIGHLIGHT_AM_COMMON, &Scheme::GetAmCommonHighlightOpts, &Scheme::SetAmCommonHighlightOpts},
    {MSG_HIGHLIGHT_PM_AXIS, &Scheme::GetPmAxisSelHighlightOpts, &Scheme::SetPmAxisSelHighlightOpts},
    {MSG_HIGHLIGHT_PM_EDGE, &Scheme::GetPmEdgeSelHighlightOpts, &Scheme::SetPmEdgeSelHighlightOpts},
    {MSG_HIGHLIGHT_PM_FACE, &Scheme::GetPmFaceSelHighlightOpts, &Scheme::SetPmFaceSelHighlightOpts},
    {MSG_HIGHLIGHT_PM_FEATURE, &Scheme::GetPmFeatureSelHighlightOpts, &Scheme::SetPmFeatureSelHighlightOpts},
    {MSG_HIGHLIGHT_PM_COMMON, &Scheme::GetPmCommonHighlightOpts, &Scheme::SetPmCommonHighlightOpts},
};
static_assert(std::size(kHighlightKinds) == Scheme::KindCount);

} // namespace

BEGIN_MESSAGE_MAP(QVxDebugSettingHighlightDlg, CDialog)
ON_CBN_SELCHANGE(IDC_HIGHLIGHT_KINDS, OnKindChanged)
ON_CBN_DROPDOWN(IDC_HIGHLIGHT_KINDS, OnDropDown)
ON_BN_CLICKED(IDC_HIGHLIGHT_FILLED, OnChanged)
ON_BN_CLICKED(IDC_HIGHLIGHT_WIDE, OnChanged)
ON_BN_CLICKED(IDC_HIGHLIGHT_ALWAYS_VISIBLE, OnChanged)
ON_BN_CLICKED(IDC_HIGHLIGHT_EDGES, OnChanged)
ON_BN_CLICKED(IDC_HIGHLIGHT_TRANSLUCENT, OnChanged)
ON_EN_CHANGE(IDC_HIGHLIGHT_TRANSLUCENCY, OnChanged)
ON_BN_CLICKED(IDC_HIGHLIGHT_DEFAULTS, OnDefaults)
ON_BN_CLICKED(IDC_HIGHLIGHT_APPLY, OnApply)
END_MESSAGE_MAP()

QVxDebugSettingHighlightDlg::QVxDebugSettingHighlightDlg(CWnd* parent) : CDialog(IDD_HIGHLIGHT_SETTINGS, parent) {}

BOOL QVxDebugSettingHighlightDlg::OnInitDialog()
{
    const Scheme* scheme = Scheme::GetCurrent();
    m_translucency = scheme->GetTranslucencyForCompHighlight();
    for (const HighlightKind& kind : kHighlightKinds)
        m_entries.push_back({JAxUtil::LoadJAxMessage(kind.label), (scheme->*kind.get)()});
    CDialog::OnInitDialog();
    ZOxUIUtil::InitDialog(this);
    for (const Entry& entry : m_entries)
        m_kinds.AddString(entry.label);
    m_kinds.SetCurSel(0);
    m_kinds.SetMinVisibleItems(7);
    OnKindChanged();
    for (const UINT id : {UINT(IDOK), UINT(IDC_HIGHLIGHT_APPLY)})
        GetDlgItem(int(id))->EnableWindow(FALSE);
    SetDefID(IDOK);
    return TRUE;
}

void QVxDebugSettingHighlightDlg::DoDataExchange(CDataExchange* exchange)
{
    CDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_HIGHLIGHT_KINDS, m_kinds);
    for (size_t i = 0; i < std::size(kHighlightBoxes); ++i)
        DDX_Check(exchange, int(kHighlightBoxes[i].first), m_flags[i]);
    DDX_Text(exchange, IDC_HIGHLIGHT_TRANSLUCENCY, m_translucency);
    DDV_MinMaxFloat(exchange, m_translucency, 0, 1);
}

QVxDebugSettingHighlightDlg::Entry* QVxDebugSettingHighlightDlg::GetEntry()
{
    const int index = m_kinds.GetCurSel();
    return index >= 0 && size_t(index) < m_entries.size() ? &m_entries[size_t(index)] : nullptr;
}

void QVxDebugSettingHighlightDlg::ShowOptions()
{
    const Entry* entry = GetEntry();
    for (const auto& [id, option] : kHighlightBoxes)
        CheckDlgButton(int(id), entry && entry->options & option);
}

void QVxDebugSettingHighlightDlg::OnKindChanged()
{
    GetDlgItem(IDC_HIGHLIGHT_TRANSLUCENCY)->EnableWindow(m_kinds.GetCurSel() == Scheme::AmComponent);
    ShowOptions();
}

void QVxDebugSettingHighlightDlg::OnDropDown()
{
    CClientDC dc(&m_kinds);
    CFont* before = dc.SelectObject(m_kinds.GetFont());
    int widest = 0;
    for (const Entry& entry : m_entries)
        widest = std::max(widest, int(dc.GetTextExtent(entry.label).cx));
    dc.SelectObject(before);
    CRect place;
    m_kinds.GetWindowRect(&place);
    widest += 2 * GetSystemMetrics(SM_CXEDGE) + GetSystemMetrics(SM_CXVSCROLL);
    m_kinds.SetDroppedWidth(UINT(std::max(widest, place.Width())));
}

void QVxDebugSettingHighlightDlg::OnChanged()
{
    for (const UINT id : {UINT(IDOK), UINT(IDCANCEL), UINT(IDC_HIGHLIGHT_APPLY)})
        GetDlgItem(int(id))->EnableWindow(TRUE);
    SetDefID(IDC_HIGHLIGHT_APPLY);
}

void QVxDebugSettingHighlightDlg::OnDefaults()
{
    if (Entry* entry = GetEntry())
        entry->options = Scheme::kUsualOptions[size_t(m_kinds.GetCurSel())];
    m_translucency = Scheme::kUsualTranslucency;
    SetDlgItemText(IDC_HIGHLIGHT_TRANSLUCENCY, L"0.3");
    ShowOptions();
    OnChanged();
}

bool QVxDebugSettingHighlightDlg::Apply()
{
    if (!UpdateData(TRUE))
        return false;
    Scheme* scheme = Scheme::GetCurrent();
    if (Entry* entry = GetEntry()) {
        entry->options = 0;
        for (size_t i = 0; i < std::size(kHighlightBoxes); ++i)
            entry->options |= m_flags[i] ? kHighlightBoxes[i].second : 0;
        (scheme->*kHighlightKinds[m_kinds.GetCurSel()].set)(entry->options);
    }
    scheme->SetTranslucencyForCompHighlight(m_translucency);
    if (VOxSceneView* view = VOxSceneUtil::GetActiveView())
        view->InvalidateView(ZOX_UPDATE_SELECTION, false);
    return true;
}

void QVxDebugSettingHighlightDlg::OnApply()
{
    if (!Apply())
        return;
    for (const UINT id : {UINT(IDC_HIGHLIGHT_APPLY), UINT(IDCANCEL)})
        GetDlgItem(int(id))->EnableWindow(FALSE);
    SetDefID(IDOK); // for Return
}

void QVxDebugSettingHighlightDlg::OnOK()
{
    if (Apply())
        EndDialog(IDOK);
}
