// Stacks and other special characters in the text control: objects that take one character each.
#include "Control/MTextEditor/MTextEditorDialog.h"
#include "Control/MTextEditor/MTextEditorState.h"
#include "Control/MTextEditor/PelmRichEdit.h"
#include "Control/MTextEditor/RememberSelection.h"
#include "Windows/Text/Format.h"

#include <limits>

RichEditAnswer CPelmRichEdit::XRichEditOleCallback::QueryInsertObject(const JAxGUID& classId)
{
    return classId == kStackObjectClass ? RichEditAnswer::Accept : RichEditAnswer::Refuse;
}

// --- Objects --------------------------------------------------------------------------------------------------------

// The special character in an object; null for other objects.
static std::shared_ptr<IQojRichEditSpecialChar> SpecialCharOf(HWND control, const std::shared_ptr<TextObject>& object)
{
    auto special = std::dynamic_pointer_cast<IQojRichEditSpecialChar>(object);
    // Set anew at each lookup, so an object that didn't come through InsertSpecialCharObject has
    // it once it is found. The callback keeps a plain pointer: a shared one would make the object
    // own itself, and it would never be freed.
    if (special)
        object->onChange = [control, changed = object.get()] {
            ::SendMessage(control, EM_UPDATEOBJECT, 0, LPARAM(changed));
        };
    return special;
}

std::shared_ptr<IQojRichEditSpecialChar> CPelmRichEdit::InsertSpecialCharObject(const JAxGUID& classId,
                                                                                const CString& text, int sizePercent)
{
    REOBJECT object;
    object.clsid = classId;
    object.poleobj = TextObjectClass::Create(classId);
    const auto special = SpecialCharOf(m_hWnd, object.poleobj);
    IRichEditOle* objects = GetIRichEditOle();
    if (!special || !objects)
        return nullptr;

    static constexpr int kSingleSpacing = 0;
    PARAFORMAT2 paragraph;
    GetParaFormat(paragraph);
    object.dwFlags = REO_INVERTEDSELECT;
    if (paragraph.bLineSpacingRule == kSingleSpacing)
        object.dwFlags |= REO_BELOWBASELINE;

    SpecialCharFont font = special->GetFont();
    font.SetSizePercent(sizePercent);
    special->SetFont(font);
    special->SetText(text);
    // Taken before the insertion, since afterwards the caret stands behind the object; cpMin is
    // where the object will be.
    CHARRANGE selection;
    GetSel(selection);
    if (!objects->InsertObject(object))
        return nullptr;
    ReformatSpecialCharObject(*special, selection.cpMin); // the selection may have had several formats
    return special;
}

std::shared_ptr<IQojRichEditSpecialChar> CPelmRichEdit::GetSpecialCharObjectAt(long position) const
{
    const IRichEditOle* objects = GetIRichEditOle();
    REOBJECT object;
    // The search ends at the first object behind the position, which needs the objects to be in
    // the order of the text.
    for (int i = 0; objects && objects->GetObject(i, object) && object.cp <= position; ++i)
        if (object.cp == position)
            return SpecialCharOf(m_hWnd, object.poleobj);
    return nullptr;
}

long CPelmRichEdit::EnumSpecialCharObjects(CPelmRichEditSpecialCharEnumerator& enumerator, int inSelection)
{
    CHARRANGE range{0, std::numeric_limits<int32_t>::max()};
    if (inSelection)
        GetSel(range);
    return EnumSpecialCharObjects(enumerator, range);
}

// Goes through the objects from cpMin up to, but not including, cpMax. The first result other than
// 0 ends the walk and is returned; without an object interface the result is 1.
long CPelmRichEdit::EnumSpecialCharObjects(CPelmRichEditSpecialCharEnumerator& enumerator, CHARRANGE range)
{
    const IRichEditOle* objects = GetIRichEditOle();
    if (!objects)
        return 1;
    long result = 0;
    for (int i = 0; result == 0;) {
        REOBJECT object;
        if (!objects->GetObject(i, object) || object.cp >= range.cpMax)
            break;
        const auto special = SpecialCharOf(m_hWnd, object.poleobj);
        // Say the range ends at 10 and the object at 4 becomes three characters. The count drops,
        // so i stays, and the text grows by 2, so the end moves to 12. The open end is left alone,
        // as adding to it would overflow.
        const int count = objects->GetObjectCount();
        const long length = GetTextLength();
        if (special && object.cp >= range.cpMin)
            result = enumerator(*this, *special, object.cp);
        // An object that was replaced by text leaves its index to the next, and moves the end of the range.
        if (objects->GetObjectCount() >= count)
            ++i;
        if (range.cpMax != std::numeric_limits<int32_t>::max())
            range.cpMax += int32_t(GetTextLength() - length);
    }
    return result;
}

// --- Formats --------------------------------------------------------------------------------------------------------

namespace {

// An enumerator that calls one of the control's operations.
class ForEachObject : public CPelmRichEditSpecialCharEnumerator
{
public:
    using Operation = long (CPelmRichEdit::*)(IQojRichEditSpecialChar&, long);

    explicit ForEachObject(Operation operation) : m_operation(operation) {}

    long operator()(CPelmRichEdit& control, IQojRichEditSpecialChar& object, long position) override
    {
        return (control.*m_operation)(object, position);
    }

private:
    Operation m_operation;
};

struct Effect
{
    uint32_t ofText;
    uint32_t ofObject;
};
// The CFM and CFE bits of these four effects have the same values, so ofText serves for dwMask and
// for dwEffects.
constexpr Effect kEffects[] = {{CFM_BOLD, SpecialCharFont::kBold},
                               {CFM_ITALIC, SpecialCharFont::kItalic},
                               {CFM_UNDERLINE, SpecialCharFont::kUnderline},
                               {CFM_STRIKEOUT, SpecialCharFont::kStrikethrough}};

// What an object's look is in the format of text.
CHARFORMAT2W FormatOf(const IQojRichEditSpecialChar& object)
{
    const SpecialCharFont font = object.GetFont();
    CHARFORMAT2W format;
    for (const Effect& effect : kEffects) {
        // The bit goes into the mask even when the object lacks the effect, so that applying the
        // format switches it off in the text.
        format.dwMask |= effect.ofText;
        if (font.flags & effect.ofObject)
            format.dwEffects |= effect.ofText;
    }
    format.dwMask |= CFM_COLOR;
    format.crTextColor = object.GetColor();
    if (format.crTextColor == kAutomaticColor)
        format.dwEffects |= CFE_AUTOCOLOR;
    // What the object doesn't know is left out of the mask, and the text keeps its own: the height
    // here, the face and the character set below.
    if (object.GetHeight() > 0) {
        format.dwMask |= CFM_SIZE;
        format.yHeight = object.GetHeight();
    }
    if (!font.face.empty()) {
        format.dwMask |= CFM_FACE;
        SetFaceName(format, font.face);
        format.bPitchAndFamily = uint8_t(font.flags >> SpecialCharFont::kPitchAndFamilyShift);
    }
    if (!(font.flags & SpecialCharFont::kNoCharSet)) {
        format.dwMask |= CFM_CHARSET;
        format.bCharSet = uint8_t(font.flags & SpecialCharFont::kCharSetMask);
    }
    return format;
}

} // namespace

long CPelmRichEdit::ReformatSpecialCharObject(IQojRichEditSpecialChar& object, long position)
{
    const CHARFORMAT2W format = position < 0 ? SelectionCharFormat() : GetCharFormatAt(position);
    SpecialCharFont font = object.GetFont();
    // All flags but the size are built anew, so an effect that the text has lost goes from the
    // object, too.
    font.flags &= SpecialCharFont::kSizeMask;
    for (const Effect& effect : kEffects)
        if (format.dwMask & format.dwEffects & effect.ofText)
            font.flags |= effect.ofObject;
    if (format.dwMask & CFM_CHARSET)
        font.flags |= format.bCharSet | uint32_t(format.bPitchAndFamily) << SpecialCharFont::kPitchAndFamilyShift;
    else
        font.flags |= SpecialCharFont::kNoCharSet;
    // Where the range has several faces, the object keeps the one it has; color and height below
    // follow the same rule.
    if (format.dwMask & CFM_FACE)
        font.face = GetFaceName(format);

    if (format.dwMask & CFM_COLOR)
        object.SetColor(format.dwEffects & CFE_AUTOCOLOR ? kAutomaticColor : format.crTextColor);
    if (format.dwMask & CFM_SIZE && format.yHeight > 0)
        object.SetHeight(format.yHeight);
    object.SetFont(font);
    if (const CMTextEditorState* state = GetTextEditorState())
        object.SetAlignment(state->GetVerticalAlignment());
    object.Refresh();
    return 0;
}

long CPelmRichEdit::ReformatSpecialCharObjects(int inSelection)
{
    CMTextEditorDialog* dialog = GetParentDialog();
    // Reformatting the objects is no edit by the user. The two calls must stay paired, so there
    // may be no return between them.
    dialog->IgnoreEditorChange(true);
    ForEachObject reformat(&CPelmRichEdit::ReformatSpecialCharObject);
    const long result = EnumSpecialCharObjects(reformat, inSelection);
    dialog->IgnoreEditorChange(false);
    return result;
}

long CPelmRichEdit::SynchronizeSpecialCharObject(IQojRichEditSpecialChar& object, long position)
{
    // The other way round from ReformatSpecialCharObject: the look of the object goes to the one
    // character it takes in the text.
    SetCharFormat({int32_t(position), int32_t(position) + 1}, FormatOf(object));
    return 0;
}

long CPelmRichEdit::SynchronizeSpecialCharObjects()
{
    ForEachObject synchronize(&CPelmRichEdit::SynchronizeSpecialCharObject);
    return EnumSpecialCharObjects(synchronize, 0);
}

long CPelmRichEdit::CalibrateSpecialCharObjectSize(IQojRichEditSpecialChar& object, long position)
{
    CHARFORMAT2W format = FormatOf(object);
    // If the object has no height, the mask ends up empty and the character stays as it is.
    format.dwMask &= CFM_SIZE;
    SetCharFormat({int32_t(position), int32_t(position) + 1}, format);
    return 0;
}

long CPelmRichEdit::CalibrateSpecialCharObjectsSize()
{
    ForEachObject calibrate(&CPelmRichEdit::CalibrateSpecialCharObjectSize);
    return EnumSpecialCharObjects(calibrate, 0);
}

// --- Text instead of objects ----------------------------------------------------------------------------------------

CString CPelmRichEdit::ConvertSpecialCharObjectToString(const IQojRichEditSpecialChar& object, int escape)
{
    // Escaped once, RTF shows a character as it stands. Escaped more often, it shows a format code for it.
    const bool isCode = escape > 1;
    // The question mark is what a reader without Unicode shows instead of the character.
    const auto appendUnit = [](CString& text, unsigned unit) { text.AppendFormat(L"\\u%d?", unit); };
    CString text;
    // Counts the characters that will stand in the text, not those of the RTF;
    // COurCopySpecialCharEnumerator needs it for the range to format.
    m_stackCharCount = 0;
    for (const wchar_t character : object.GetText()) {
        ++m_stackCharCount;
        const bool isBrace = character == L'{' || character == L'}';
        if (character > 0xFFFF) {
            // Two UTF-16 units: 0x1F600 gives 0xD800 + 0x3D = 0xD83D and 0xDC00 + 0x200 = 0xDE00.
            appendUnit(text, 0xD800 + ((character - 0x10000) >> 10));
            appendUnit(text, 0xDC00 + (character & 0x3FF));
        } else if (character > 127)
            appendUnit(text, character);
        else if (character == L'\\') {
            // With escape 1 two backslashes are written and one is shown. With 3 there are four,
            // which show as two, the format code for one, so the count goes up by two.
            text.append(1 + escape, L'\\');
            m_stackCharCount += isCode;
        } else if ((isBrace && escape) || (isCode && character == L';')) {
            // As code, { is written as \\\{ and shown as \{, while ; is written as \\; and shown
            // as \;, since a plain ; would end the stack.
            if (isCode)
                text += L"\\\\";
            if (isBrace)
                text += L'\\';
            text += character;
            m_stackCharCount += isCode;
        } else
            text += character;
    }
    return text;
}

long COurCopySpecialCharEnumerator::operator()(CPelmRichEdit& control, IQojRichEditSpecialChar& object, long position)
{
    const bool isCode = m_form == MultiLineText;
    CHARFORMAT2W format = FormatOf(object);
    CString text = control.ConvertSpecialCharObjectToString(object, isCode ? 3 : 1);
    int length = control.StackCharCount();
    if (isCode) {
        // The text around keeps its height, and the parts tell theirs. The place tells that all this is code.
        const std::wstring scale = FormatText(L"%g", {object.GetFont().SizePercent() / 100.0});
        text = L"\\{\\\\H" + scale + L"x;\\\\S" + text + L";\\}";
        length += int(scale.size()) + 9;
        format.yOffset = kStackMarkerOffset;
        format.dwMask |= CFM_OFFSET;
    }
    const CRememberSelection remember(control);
    control.SetSel(position, position + 1);
    // The text takes the place of the selected object, so there is one object less afterwards;
    // EnumSpecialCharObjects allows for that.
    control.SetRichText(L"{\\rtf1 " + text + L"}", true);
    // Has to follow the insertion and cover exactly the new text, or characters behind it would
    // take on the look of the object.
    control.SetCharFormat({int32_t(position), int32_t(position) + length}, format);
    return 0;
}
