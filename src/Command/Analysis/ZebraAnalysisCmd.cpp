/*
 * Creates zebra analyses and lets the user set their stripes. The command starts with a new data
 * object for the document, and the registered kind makes the dialog for it. The dialog fills its
 * controls from the style in that data and writes each change straight back, then tells the base
 * dialog that a value has changed. A pattern is stored as its index, so the button ids, the icons
 * and the button array must keep the same order.
 */
#include "Command/Analysis/ZebraAnalysisCmd.h"

#include "Command/Analysis/AnalysisCmdGroup.h"
#include "Command/Analysis/Resources.h"
#include "JAx/Message.h"

#include <cmath>

namespace {
// The cast is unchecked: it relies on data of kind Zebra being QVxATZebraData.
const QVxATKind s_zebraKind(QVxATData::Zebra, [](QVxATCmdState& state, QVxATData& data) {
    return std::make_unique<QVxATZebraDialog>(&state, static_cast<QVxATZebraData&>(data));
});
const QVxATCommandEntry s_zebraCommand(QVxATCommandEntry::Zebra, &QVxATCommandEntry::Make<QVxATZebraCmd>);

// The index in this array is the pattern number in the style: horizontal is 0, vertical 1 and
// radial 2.
constexpr UINT kPatterns[] = {IDC_ZEBRA_HORIZONTAL, IDC_ZEBRA_VERTICAL, IDC_ZEBRA_RADIAL};
} // namespace

// --- The command -----------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxATZebraCmd, QVxATBaseCmd)
ON_COMMAND(ID_ZEBRA_ANALYSIS, OnCommand)
ON_UPDATE_COMMAND_UI(ID_ZEBRA_ANALYSIS, OnUpdateAnalysisCmd)
END_MESSAGE_MAP()

void QVxATZebraCmd::OnActivate()
{
    StartNew(std::make_unique<QVxATZebraData>(GetDocument()));
}

// --- The dialog ------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxATZebraDialog, QVxATScopeDialog)
ON_WM_HSCROLL()
ON_CONTROL_RANGE(BN_CLICKED, IDC_ZEBRA_HORIZONTAL, IDC_ZEBRA_HORIZONTAL, OnPattern)
ON_CONTROL_RANGE(BN_CLICKED, IDC_ZEBRA_VERTICAL, IDC_ZEBRA_VERTICAL, OnPattern)
ON_CONTROL_RANGE(BN_CLICKED, IDC_ZEBRA_RADIAL, IDC_ZEBRA_RADIAL, OnPattern)
END_MESSAGE_MAP()

QVxATZebraDialog::QVxATZebraDialog(CCmdTarget* owner, QVxATZebraData& data)
    : QVxATScopeDialog(IDD_ZEBRA_ANALYSIS, owner, data,
                       {.name = IDC_ZEBRA_NAME,
                        .allBodies = IDC_ZEBRA_ALL_BODIES,
                        .faces = IDC_ZEBRA_FACES,
                        .bodies = IDC_ZEBRA_BODIES,
                        .groups = IDC_ZEBRA_GROUPS,
                        .select = IDC_ZEBRA_SELECT,
                        .facetLength = IDC_ZEBRA_FACETS,
                        .apply = IDC_ZEBRA_APPLY}),
      m_zebra(data)
{
}

void QVxATZebraDialog::DoDataExchange(CDataExchange* exchange)
{
    QVxATScopeDialog::DoDataExchange(exchange);
    for (size_t i = 0; i < m_patterns.size(); ++i)
        DDX_Control(exchange, int(kPatterns[i]), m_patterns[i]);
    DDX_Control(exchange, IDC_ZEBRA_THICKNESS, m_thickness);
    DDX_Control(exchange, IDC_ZEBRA_OPACITY, m_opacity);
    DDX_Control(exchange, IDC_ZEBRA_DENSITY, m_density);
    DDX_Control(exchange, IDC_ZEBRA_PICTURE, m_picture);
}

BOOL QVxATZebraDialog::OnInitDialog()
{
    QVxATScopeDialog::OnInitDialog();
    const VOxZebraStyle& style = m_zebra.Values();
    constexpr std::pair<UINT, UINT> kLooks[] = {{IDI_ZEBRA_HORIZONTAL, MSG_ZEBRA_HORIZONTAL},
                                                {IDI_ZEBRA_VERTICAL, MSG_ZEBRA_VERTICAL},
                                                {IDI_ZEBRA_RADIAL, MSG_ZEBRA_RADIAL}};
    for (size_t i = 0; i < m_patterns.size(); ++i) {
        m_patterns[i].SetIcon(kLooks[i].first);
        // At most one button gets checked. A stored pattern outside 0 to 2 checks none, and
        // IsComplete is then false.
        m_patterns[i].SetCheck(style.pattern == int(i));
        GetToolTip().AddTool(&m_patterns[i], CString(JAxUtil::LoadJAxMessage(kLooks[i].second)));
    }
    m_picture.SetBitmap(IDB_ZEBRA);

    constexpr int kLeast = 12, kMost = 90;
    for (CSliderCtrl* slider : {&m_thickness, &m_opacity}) {
        slider->SetRange(0, 100);
        slider->SetTicFreq(10);
    }
    // The style holds fractions and the slider whole percents, so 0.5 becomes 50 and OnHScroll
    // turns it back into 0.5. Rounding keeps a product of 28.99 at 29, where a plain cast would
    // give 28.
    m_thickness.SetPos(int(std::lround(style.thickness * 100)));
    m_opacity.SetPos(int(std::lround(style.opacity * 100)));
    // The density is a whole number and is used without scaling. The slider stops at its limits,
    // so a stored 100 is shown as 90, but the style keeps 100 until the slider is moved.
    m_density.SetRange(kLeast, kMost);
    m_density.SetTicFreq(8);
    m_density.SetPos(style.density);
    return TRUE;
}

bool QVxATZebraDialog::IsComplete() const
{
    // It can happen that none is checked, since OnPattern clears the other buttons but does not
    // set the clicked one.
    return std::ranges::any_of(m_patterns, [](const QojButton& each) { return each.GetCheck() != 0; });
}

void QVxATZebraDialog::OnPattern(UINT id)
{
    // Makes the separate buttons exclude each other. A click on the vertical one clears indexes 0
    // and 2 and stores 1. If the click has released the button, the style keeps its former
    // pattern.
    for (size_t i = 0; i < m_patterns.size(); ++i)
        if (kPatterns[i] != id)
            m_patterns[i].SetCheck(false);
        else if (m_patterns[i].GetCheck())
            m_zebra.Values().pattern = int(i);
    OnValueChanged();
}

void QVxATZebraDialog::OnHScroll(UINT code, UINT position, CWnd* bar)
{
    VOxZebraStyle& style = m_zebra.Values();
    // The message does not say which value is meant, so the slider is told by its address. Bars
    // that are not listed here belong to the base dialog, which then does the rest itself.
    if (bar == &m_thickness)
        style.thickness = float(m_thickness.GetPos()) / 100;
    else if (bar == &m_opacity)
        style.opacity = float(m_opacity.GetPos()) / 100;
    else if (bar == &m_density)
        style.density = m_density.GetPos();
    else
        return QVxATScopeDialog::OnHScroll(code, position, bar);
    OnValueChanged();
    Default();
}
