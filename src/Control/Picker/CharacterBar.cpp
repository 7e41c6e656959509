/*
 * Builds a vertical tool bar of character pictures and reports the clicked one through the table.
 * Create appends the common characters, then the cells with separators between groups, then the
 * character map if it is offered. Each button or separator also adds one element to m_characters,
 * so a position in the bar leads to an index in the table, where the common characters are
 * numbered after the cells. The mouse handlers depend on that match for clicks and tips.
 */
#include "Control/Picker/CharacterBar.h"

#include "MFC/DC.h"
#include "MFC/FrameWnd.h"
#include "Pravik/CommonUIUtil.h"
#include "Pravik/UIMagnifier.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/Input.h"

IMPLEMENT_DYNAMIC(QVxCharacterBar, CToolBar)

BEGIN_MESSAGE_MAP(QVxCharacterBar, CToolBar)
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_MOUSEMOVE()
ON_WM_MOUSELEAVE()
END_MESSAGE_MAP()

static CSize Scaled(CSize size)
{
    const auto* magnifier = QOxQojUIMagnifier::Get();
    return {magnifier->Scale(size.cx, QOxQojUIMagnifier::Horizontal),
            magnifier->Scale(size.cy, QOxQojUIMagnifier::Vertical)};
}

static constexpr CSize kPicture(32, 16);

BOOL QVxCharacterBar::Create(CWnd* frame)
{
    constexpr DWORD kStyle =
        WS_CHILD | WS_VISIBLE | TBSTYLE_FLAT | TBSTYLE_WRAPABLE | CCS_VERT | CCS_NORESIZE | CCS_TOP;
    if (!CToolBar::Create(frame, kStyle))
        return FALSE;
    SetSizes(Scaled({40, 24}), Scaled(kPicture));
    const int cells = m_table.CountCells(), columns = m_table.CountColumns();
    for (const int common : {QVxCharacterTable::Diameter, QVxCharacterTable::Degree, QVxCharacterTable::PlusMinus})
        AddCharacter(cells + common);
    AddSeparator();
    for (int column = 0; column < columns; ++column) {
        if (column > 0 && m_table.EndsGroup(column - 1))
            AddSeparator();
        // Cells are numbered along the rows but added down the columns, so a column of the table
        // becomes a line of the bar. With 10 columns, row 1 and column 3 give index 13.
        for (int row = 0; row < QVxCharacterTable::kRows; ++row)
            AddCharacter(row * columns + column);
    }
    if (m_table.HasCharacterMap()) {
        AddSeparator();
        AddCharacter(cells + QVxCharacterTable::CharacterMap);
    }

    CToolBarCtrl& control = GetToolBarCtrl();
    control.SetPadding({4, 0});
    control.SetIndent(0);
    CRect place;
    // One line for the common characters, one per column and one for the character map: 10 columns
    // with the map ask for 12.
    control.SetRows(columns + 1 + m_table.HasCharacterMap(), TRUE, place);
    MoveWindow(0, 0, place.Width() + 2, place.Height() - 1, FALSE);
    if (auto* parent = dynamic_cast<CFrameWnd*>(frame))
        parent->RecalcLayout();
    return TRUE;
}

void QVxCharacterBar::AddSeparator()
{
    TBBUTTON separator;
    separator.fsStyle = TBSTYLE_SEP;
    // The wrap state makes the next button start a new line.
    separator.fsState = TBSTATE_ENABLED | TBSTATE_WRAP;
    GetToolBarCtrl().AddButtons(1, &separator);
    m_characters.push_back(-1);
}

void QVxCharacterBar::AddCharacter(int index)
{
    TBBUTTON button;
    if (const QVxCharDesc* character = m_table.GetCharacter(index)) {
        const CSize size = Scaled(kPicture);
        CClientDC screen(this);
        CDC dc;
        dc.CreateCompatibleDC(&screen);
        CBitmap picture;
        picture.CreateCompatibleBitmap(&screen, size.cx, size.cy);
        CBitmap* const before = dc.SelectObject(&picture);
        dc.FillSolidRect({0, 0, size.cx, size.cy}, GetSysColor(COLOR_BTNFACE));
        CommonUIUtil::DrawStretchedImageWithState(&dc, {0, 0, size.cx, size.cy},
                                                  *CBitmap::FromHandle(character->bitmap()), RGB(255, 255, 255), false);
        // A bitmap has to be out of the device context before the tool bar can use it.
        dc.SelectObject(before);
        button.iBitmap = GetToolBarCtrl().AddBitmap(1, &picture);
    } else {
        // A blank cell still becomes a button, though a hidden one, so that positions keep
        // matching m_characters and the line still wraps.
        button.fsStyle = TBSTYLE_SEP;
        button.fsState = TBSTATE_HIDDEN | TBSTATE_WRAP;
    }
    GetToolBarCtrl().AddButtons(1, &button);
    m_characters.push_back(index);
}

// --- Mouse ---------------------------------------------------------------------------------------------------------

int QVxCharacterBar::HitTest(CPoint point)
{
    return GetToolBarCtrl().HitTest(&point);
}

void QVxCharacterBar::OnLButtonDown(UINT keys, CPoint point)
{
    m_isPressed = true;
    CToolBar::OnLButtonDown(keys, point);
}

void QVxCharacterBar::OnLButtonUp(UINT keys, CPoint point)
{
    // Ignores a release whose press began outside the bar.
    if (!std::exchange(m_isPressed, false))
        return;
    CToolBar::OnLButtonUp(keys, point);
    const int button = HitTest(point);
    // The tool bar also answers with a negative number on a separator, so the lookup gets
    // positions of real buttons.
    const int index = button < 0 ? -1 : m_characters[button];
    if (index == m_table.CountCells() + QVxCharacterTable::CharacterMap) {
        QVxCharacterTable::StartCharacterMap();
    } else if (QVxCharDesc* character = m_table.GetCharacter(index)) {
        // Set before Tell, so the table is up to date when the target hears of the character.
        m_table.SetCurrentCommon(index >= m_table.CountCells());
        m_table.Tell(character);
    }
}

void QVxCharacterBar::OnMouseMove(UINT keys, CPoint point)
{
    CToolBar::OnMouseMove(keys, point);
    if (!GetActiveWindow())
        return;
    // Acts only when the button under the mouse changes, not on each move.
    if (const int button = HitTest(point); std::exchange(m_hot, button) != button)
        ShowTip(button);
}

void QVxCharacterBar::OnMouseLeave()
{
    // Forgetting the button lets its tip appear again when the mouse returns to it.
    m_hot = -1;
    m_tip.End();
    CToolBar::OnMouseLeave();
}

void QVxCharacterBar::ShowTip(int button)
{
    if (button < 0)
        return m_tip.Hide();
    CRect place;
    GetToolBarCtrl().GetItemRect(button, place);
    ClientToScreen(place);
    m_tip.Show(this, m_table.GetCharacter(m_characters[button]), place);
}
