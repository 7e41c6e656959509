/*
 * Builds a text report of layer and style values and keeps it current in a dialog while the user
 * picks objects. When the state opens, the report comes from the document's preselection; after
 * that each finished pick is read from a named selection set, reported and removed. That set
 * exists from OnOpen to OnTerminate, and the command reaches it and the filter through the state.
 */
#include "DebugCommands/Model/ObjectStyleCmd.h"

#include "DebugCommands/Group/DebugCmdGroup.h"
#include "DebugCommands/Model/Resources.h"
#include "JAxShared/XmlElement.h"
#include "KU/SelectionSetMgr.h"
#include "KU/StyleRecords.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/DimensionStyle.h"
#include "Ze/LayerStyleAbstract.h"

static const QVxDebugTool<QVxDebugObjectStyleCommand> s_objectStyles(24);

static constexpr wchar_t kObjectStyleSet[] = L"QVxDebugObjectStyleState";

BEGIN_MESSAGE_MAP(QVxDebugObjectStyleCommand, ZOxDocStateCmd)
ON_COMMAND(ID_OBJECT_STYLE, OnCommand)
ON_UPDATE_COMMAND_UI(ID_OBJECT_STYLE, OnUpdateCommand)
END_MESSAGE_MAP()

// --- The report ------------------------------------------------------------------------------------------------------

static std::wstring ListValues(const KUxXmlElement& element)
{
    std::wstring text;
    for (const auto& [name, value] : element.GetAttributes())
        text += name + L": " + value + L"\r\n";
    for (const KUxXmlElement& child : element.GetChildren())
        text += child.GetName() + L": " + child.xml() + L"\r\n";
    return text;
}

static std::wstring DescribeLayer(const ZOxSelection& selection)
{
    SmartPtr<ZExLayerStyleAbstract> layer;
    // A selection without a layer, or with a wrapper that holds none, takes the same way out as a
    // failed call.
    const TQuRef<KUxLayerStyle> style = selection.GetLayer(layer).IsOk() && layer ? layer->GetLayer() : nullptr;
    if (!style)
        return L"No layer attributes found.\r\n";
    KUxXmlElement element(L"LayerStyle");
    KUxStyleRecord(*style).SaveTo(element);
    return L"Layer Name: " + style->GetStyleName() + L"\r\n" + ListValues(element);
}

static std::wstring DescribeStyle(const ZOxSelection& selection)
{
    SmartPtr<ZExStyleWrapper> style;
    if (selection.GetStyle(style).IsError() || !style)
        return L"No style attributes found.\r\n";
    KUxXmlElement element(L"Style");
    style->SaveAttributes(element);
    return L"Style Name: " + style->GetStyleName() + L"\r\n" + ListValues(element);
}

// An empty set gives an empty string, which the dialog's constructor replaces with its request for
// a pick.
std::wstring QVxDebugObjectStyleState::BuildReport(const ZOxSelectionSet& selections)
{
    constexpr wchar_t kLine[] = L"----------------------------\r\n";
    std::wstring text;
    size_t number = 0;
    for (const SmartPtr<ZOxSelection>& selection : selections.GetSelections()) {
        text += L"****************************\r\n\r\n";
        // The number goes up for each selection, but the heading appears only when there are
        // several: two selections give #1 and #2, a single one gets no heading.
        if (++number; selections.GetCount() > 1)
            text += L"Style information on selection #" + std::to_wstring(number) + L"\r\n" + kLine;
        text += DescribeLayer(*selection) + kLine + DescribeStyle(*selection) + L"\r\n";
    }
    return text;
}

// --- The dialog ------------------------------------------------------------------------------------------------------

QVxDebugObjectStylesDlg::QVxDebugObjectStylesDlg(CCmdTarget* owner, const std::wstring& text)
    : QVxDialog(IDD_OBJECT_STYLE, owner),
      m_text(text.empty() ? L"Please select an entity to view it's style information" : text)
{
}

BOOL QVxDebugObjectStylesDlg::OnInitDialog()
{
    // The report control exists only once the base class has run, so the constructor keeps the
    // text in m_text until then.
    QVxDialog::OnInitDialog();
    SetReportText(m_text);
    return TRUE;
}

void QVxDebugObjectStylesDlg::SetReportText(const std::wstring& text)
{
    SetDlgItemText(IDC_OBJECT_STYLE_REPORT, text);
}

// --- Picks -----------------------------------------------------------------------------------------------------------

bool QVxDebugObjectStyleState::OnOpen()
{
    m_picks = GetSelectionSetMgr()->Add(kObjectStyleSet);
    m_selector.SetSelectionSet(m_picks);
    m_selector.SetFilter(&m_filter);
    SetDialog(std::make_unique<QVxDebugObjectStylesDlg>(this, BuildReport(*GetActiveDocument()->GetPreSelectionSet())));
    return true;
}

ZOxState* QVxDebugObjectStyleState::GetStepInView(ZOxState* finished)
{
    // An empty set leaves the last report in place. The cast relies on OnOpen having set a dialog
    // of this type.
    if (finished == &m_selector && !m_picks->IsEmpty()) {
        static_cast<QVxDebugObjectStylesDlg&>(*GetDialog()).SetReportText(BuildReport(*m_picks));
        // Emptied so that the next report starts from the next pick alone.
        m_picks->RemoveAll();
    }
    return &m_selector;
}

void QVxDebugObjectStyleState::OnTerminate(int64_t reason)
{
    QVxDialogState::OnTerminate(reason);
    // Null if OnOpen hasn't run or the set has already been given back; the preselection then
    // stays as it is.
    if (!m_picks)
        return;
    GetActiveDocument()->GetPreSelectionSet()->RemoveAll();
    GetSelectionSetMgr()->Remove(kObjectStyleSet, m_picks);
    m_picks = nullptr;
}
