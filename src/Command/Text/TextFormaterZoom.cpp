// The zoom at which the text formatting dialog shows the text, and where its lines end there.
#include "Command/Text/TextFormater.h"
#include "Command/Text/TextZoom.h"
#include "Control/MTextEditor/MTextEditorDialog.h"
#include "Control/MTextEditor/MTextEditorState.h"
#include "Control/MTextEditor/RememberSelection.h"
#include "QvSrv/Style/FontUtil.h"
#include "Ze/StringUtil.h"

// An extra height is that of text that is about to come.
void QVxTextFormater::AutoZoom(float extraHeight)
{
    std::vector<double> heights;
    for (const int font : ZExStringUtil::ExtractFonts(*m_string))
        if (const JOxTextStyleTemplate* style = QVxFontUtil::GetStyle(font, m_document))
            heights.push_back(style->height);
    if (extraHeight > 0)
        heights.push_back(extraHeight);
    if (heights.empty())
        return;
    const auto [smallest, largest] = std::ranges::minmax(heights);
    SetZoomLevel(FindZoomLevel(smallest, largest, m_edited.GetZoomLevel()));
}

void QVxTextFormater::SetZoomLevel(int level)
{
    if (!m_edited.SetZoomLevel(level))
        return;
    FitControlToWidth();
    SetParagraphFormats();
    m_edited.UpdateDefaultFormat(*m_string);
    m_text->EmptyUndoBuffer();
}

// The user sees more of the text, which thus gets smaller.
void QVxTextFormater::OnZoomIn()
{
    SetZoomLevel(m_edited.GetZoomLevel() - 1);
}

void QVxTextFormater::OnZoomOut()
{
    SetZoomLevel(m_edited.GetZoomLevel() + 1);
}

// --- Where lines end ------------------------------------------------------------------------------------------------

// Letters are as wide in the control as they are high, at the scale of the heights.
void QVxTextFormater::ComputeMaxLineWidth()
{
    if (!m_fixedWidth)
        return;
    const double stretch = m_widthFactor > 0 ? m_widthFactor : 1;
    m_maxLineWidth = m_edited.GetState().UnitsToTwips(*m_fixedWidth / stretch * GetCurrZoomFactor(), false);
}

void QVxTextFormater::FitControlToWidth()
{
    ComputeMaxLineWidth();
    if (m_maxLineWidth > 0)
        m_text->SetRightMargin(m_maxLineWidth);
}

// Lines are longer than the control is wide: what is centred or on the right begins outside. What is
// centred comes to the middle.
void QVxTextFormater::ScrollAllTextVisible()
{
    const IgnoredEditorChanges ignored(m_edited.GetEditor());
    CHARRANGE selection;
    m_text->GetSel(selection);
    for (const long position : {m_text->GetTextLengthEx(), long(selection.cpMin)}) {
        m_text->SetSel(position, position);
        m_text->ScrollCaret();
    }
    m_text->SetSel(selection);
    if (m_string->GetLook().horizontal != KYxTextLook::Center)
        return;
    CRect client;
    m_text->GetClientRect(client);
    const int last = m_text->LineIndex(0) + m_text->LineLength(0);
    const auto getMiddle = [&] { return (m_text->GetCharPos(0).x + m_text->GetCharPos(last).x) / 2; };
    for (int middle = getMiddle(), before = INT_MAX; middle > client.Width() / 2 && middle < before;) {
        m_text->SendMessage(EM_LINESCROLL, 1);
        before = std::exchange(middle, getMiddle());
    }
}
