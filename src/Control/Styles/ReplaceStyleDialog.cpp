/*
 * Offers the other styles of a collection in a box and keeps the chosen one as the replacement.
 * Setting up the dialog joins the names of the styles to be replaced, fills the box and picks its
 * first entry; later choices go through the same handler, which finds the style by its name. When
 * there is nothing to offer, OK stays disabled.
 */
#include "Control/Styles/ReplaceStyleDialog.h"

#include "Control/Styles/Actions/Resources.h"
#include "KU/LayerStyle.h"
#include "Util/StandardUIUtil.h"

BEGIN_MESSAGE_MAP(QVxReplaceStyleDialog, QVxDialog)
ON_CBN_SELCHANGE(IDC_REPLACE_STYLE_BY, OnReplacementChosen)
END_MESSAGE_MAP()

int QVxReplaceStyleDialog::s_purges = FALSE;

QVxReplaceStyleDialog::QVxReplaceStyleDialog(CWnd* parent, const std::vector<TQuRef<ZOxStyle>>& styles)
    : QVxDialog(IDD_REPLACE_STYLE, nullptr, parent), m_styles(styles)
{
}

void QVxReplaceStyleDialog::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDOK, m_ok);
    DDX_Control(exchange, IDC_REPLACE_STYLE_BY, m_choices);
    DDX_Text(exchange, IDC_REPLACE_STYLE_NAMES, m_names);
    DDX_Check(exchange, IDC_REPLACE_STYLE_PURGE, s_purges);
}

BOOL QVxReplaceStyleDialog::OnInitDialog()
{
    // The base call runs DoDataExchange, which binds the controls; the box can't be filled before
    // that.
    QVxDialog::OnInitDialog();
    for (const TQuRef<ZOxStyle>& style : m_styles)
        if (style)
            m_names += (m_names.empty() ? L"" : L",") + style->GetStyleName();
    if (const TQuRef<ZOxStylesCollection> collection = m_styles[0] ? m_styles[0]->GetOwningCollection() : nullptr)
        OfferReplacements(collection);
    m_choices.SetFocus();
    if (!m_replacement)
        for (const int id : {int(IDOK), int(IDC_REPLACE_STYLE_BY), int(IDC_REPLACE_STYLE_PURGE)})
            GetDlgItem(id)->EnableWindow(FALSE);
    // The names were joined after the first exchange, so a second one brings them to the screen.
    UpdateData(FALSE);
    // FALSE keeps the focus that was set above.
    return FALSE;
}

void QVxReplaceStyleDialog::OfferReplacements(const TQuRef<ZOxStylesCollection>& collection)
{
    std::vector<TQuRef<ZOxStyle>> candidates;
    QVxStandardUIUtil::GetStyleList(this, collection, candidates);
    for (const TQuRef<ZOxStyle>& style : candidates) {
        const auto isReplaced = [&](const TQuRef<ZOxStyle>& each) {
            return each && each->GetStyleName() == style->GetStyleName();
        };
        const TQuRef<KUxLayerStyle> layer = TQuRefCast<KUxLayerStyle>(style);
        if (style && std::ranges::none_of(m_styles, isReplaced) && !(layer && layer->GetData().isXRef))
            m_choices.AddString(style->GetStyleName());
    }
    m_choices.SetCurSel(0);
    // SetCurSel sends no CBN_SELCHANGE, so the handler is called here. With an empty box the
    // choice is -1 and the replacement stays null.
    OnReplacementChosen();
}

void QVxReplaceStyleDialog::OnReplacementChosen()
{
    const int choice = m_choices.GetCurSel();
    const TQuRef<ZOxStylesCollection> collection = m_styles[0] ? m_styles[0]->GetOwningCollection() : nullptr;
    if (choice < 0 || !collection)
        return;
    CString name;
    m_choices.GetLBText(choice, name);
    m_replacement = collection->GetStyleByName(name);
}
