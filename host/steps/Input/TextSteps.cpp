// Prints what a control shows of a formatted text.
#include "Application.h"
#include "MFC/RichEditCtrl.h"
#include "QOBSrv/RichEditSpecialChar.h"
#include "Steps.h"
#include "Text.h"
#include "Windows/Controls/ControlClasses.h"

#include <ostream>

namespace {

HWND FindTextControl(HWND parent)
{
    for (HWND child = GetWindow(parent, GW_CHILD); child; child = GetWindow(child, GW_HWNDNEXT)) {
        if (!IsWindowVisible(child))
            continue;
        if (GetClassName(child) == RICHEDIT_CLASS)
            return child;
        if (const HWND found = FindTextControl(child))
            return found;
    }
    return nullptr;
}

CRichEditCtrl& NeedTextControl()
{
    const HWND focus = GetFocus();
    const HWND control = GetClassName(focus) == RICHEDIT_CLASS ? focus : FindTextControl(GetDesktopWindow());
    auto* text = dynamic_cast<CRichEditCtrl*>(CWnd::FromHandlePermanent(control));
    if (!text)
        throw StepError("there is no text with formats");
    return *text;
}

std::string DescribeFormat(const CHARFORMAT2W& format)
{
    std::string text = " " + ToUtf8(GetFaceName(format)) + " " + std::to_string(format.yHeight);
    constexpr std::pair<uint32_t, const char*> kEffects[] = {
        {CFE_BOLD, " bold"}, {CFE_ITALIC, " italic"}, {CFE_UNDERLINE, " underlined"}, {CFE_STRIKEOUT, " struck out"}};
    for (const auto& [effect, name] : kEffects)
        if (format.dwEffects & effect)
            text += name;
    if (!(format.dwEffects & CFE_AUTOCOLOR) && format.crTextColor != 0) {
        const COLORREF color = format.crTextColor;
        text += ToUtf8(FormatText(L" #%02x%02x%02x", {color & 0xFF, color >> 8 & 0xFF, color >> 16 & 0xFF}));
    }
    return text;
}

// One line for each stretch of text that looks the same, for each field and for each fraction.
void PrintText(std::ostream& output)
{
    const CRichEditCtrl& control = NeedTextControl();
    const int length = int(control.GetTextLengthEx());
    CString text;
    control.GetTextRange(0, length, text);
    std::map<int, REOBJECT> objects;
    REOBJECT object;
    for (int i = 0; control.GetIRichEditOle()->GetObject(i, object); ++i)
        objects[object.cp] = object;

    std::string kind, look;
    std::wstring stretch;
    uint16_t field = 0; // its id
    const auto finish = [&] {
        if (!stretch.empty())
            output << kind << " " << Quote(stretch) << look << "\n";
        stretch.clear();
    };
    for (int i = 0; i < length; ++i) {
        CHARFORMAT2W format;
        control.GetCharFormat({i, i + 1}, format);
        if (format.dwEffects & CFE_HIDDEN)
            continue;
        if (const auto found = objects.find(i); found != objects.end()) {
            finish();
            const auto* stack = dynamic_cast<IQojRichEditSpecialChar*>(found->second.poleobj.get());
            output << "stack " << Quote(stack ? stack->GetText() : L"?") << " "
                   << (stack ? stack->GetFont().SizePercent() : 0) << " %" << DescribeFormat(format) << "\n";
            continue;
        }
        if (text[i] == L'\r') {
            finish();
            output << "paragraph\n";
            continue;
        }
        const uint16_t id = format.dwEffects & CFE_PROTECTED ? format.wKerning : 0;
        if (id != field || DescribeFormat(format) != look)
            finish();
        field = id;
        kind = id ? "field" : "text";
        look = DescribeFormat(format);
        stretch += text[i];
    }
    finish();
    CHARRANGE selection;
    control.GetSel(selection);
    if (selection.cpMin == selection.cpMax)
        output << "caret at " << selection.cpMin << "\n";
    else
        output << "selected from " << selection.cpMin << " to " << selection.cpMax << "\n";
}

// - `print text`: what the edit control with the focus, or the first one, holds of a text with formats: a line for each
//   stretch that looks the same, with face, height in twips and effects, and one for each field, fraction and end of a
//   paragraph; then where the caret is
const StepArea s_textSteps([](Scenario& scenario, Application&, const Folders&) {
    scenario.AddPrint("text", PrintText);
});

} // namespace
