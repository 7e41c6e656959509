/*
 * Reads resource scripts and message files and hands what they define to a Library. A ScriptReader
 * goes through a script statement by statement: its Take methods consume the tokens of one
 * construct and return a record, which is then added under the number in front. Faults come in two
 * kinds. Those that leave the tokens in step, such as a repeated resource or a misplaced control,
 * are collected in `faults` and reading goes on. The others, mostly of syntax, leave as exceptions
 * and end the reading of that file.
 */
#include "Script.h"

#include "Picture.h"
#include "Windows/Controls/ControlClasses.h"
#include "Windows/Styles.h"

#include <set>

namespace {

// What a dialog has when its script gives no STYLE.
constexpr DWORD kDialogStyle = WS_POPUP | WS_CAPTION | WS_SYSMENU | DS_MODALFRAME | DS_SETFONT;

// A short form of a control: the keyword stands for a class and a first style. `hasText` tells
// whether a text or image comes before the id, so a wrong value would shift everything read after
// it.
struct ControlStatement
{
    std::string_view keyword;
    const wchar_t* className;
    DWORD style;
    bool hasText;
};

constexpr ControlStatement kControlStatements[] = {
    {"LTEXT", WC_STATIC, SS_LEFT | WS_GROUP, true},
    {"CTEXT", WC_STATIC, SS_CENTER | WS_GROUP, true},
    {"RTEXT", WC_STATIC, SS_RIGHT | WS_GROUP, true},
    {"ICON", WC_STATIC, SS_ICON, true},
    {"PUSHBUTTON", WC_BUTTON, BS_PUSHBUTTON | WS_TABSTOP, true},
    {"DEFPUSHBUTTON", WC_BUTTON, BS_DEFPUSHBUTTON | WS_TABSTOP, true},
    {"CHECKBOX", WC_BUTTON, BS_CHECKBOX | WS_TABSTOP, true},
    {"AUTOCHECKBOX", WC_BUTTON, BS_AUTOCHECKBOX | WS_TABSTOP, true},
    {"STATE3", WC_BUTTON, BS_3STATE | WS_TABSTOP, true},
    {"AUTO3STATE", WC_BUTTON, BS_AUTO3STATE | WS_TABSTOP, true},
    {"RADIOBUTTON", WC_BUTTON, BS_RADIOBUTTON | WS_TABSTOP, true},
    {"AUTORADIOBUTTON", WC_BUTTON, BS_AUTORADIOBUTTON | WS_TABSTOP, true},
    {"GROUPBOX", WC_BUTTON, BS_GROUPBOX, true},
    {"EDITTEXT", WC_EDIT, ES_LEFT | WS_BORDER | WS_TABSTOP, false},
    {"COMBOBOX", WC_COMBOBOX, WS_TABSTOP, false},
    {"LISTBOX", WC_LISTBOX, LBS_NOTIFY | WS_BORDER | WS_TABSTOP, false},
};

class ScriptReader
{
public:
    // Only the tokens are the reader's own. The names, library and faults are references and must
    // outlive it.
    ScriptReader(const std::filesystem::path& file, const Names& names, Library& library, std::vector<Fault>& faults)
        : m_tokens(file), m_names(names), m_library(library), m_faults(faults)
    {
    }

    void Read()
    {
        while (!m_tokens.IsAtEnd())
            ReadStatement();
    }

private:
    void ReadStatement()
    {
        // This is the one statement without a number in front, so it has to be tried before
        // TakeNumber.
        if (m_tokens.Accept("STRINGTABLE"))
            return ReadStrings();

        // Taken before the number is read, so that a fault points to the start of the statement.
        const Place place = m_tokens.Here();
        const UINT id = m_names.TakeNumber(m_tokens);
        if (m_tokens.Accept("DIALOG") || m_tokens.Accept("DIALOGEX"))
            Add(RT_DIALOG, id, TakeDialog(), place);
        else if (m_tokens.Accept("MENUPART"))
            m_library.AddMenuPart(id, TakeMenuItems(true), place);
        else if (m_tokens.Accept("ACCELERATORPART"))
            m_library.AddAcceleratorPart(id, TakeAccelerators(), place);
        else if (m_tokens.Accept("MENU"))
            Add(RT_MENU, id, TakeMenuItems(), place);
        else if (m_tokens.Accept("ACCELERATORS"))
            Add(RT_ACCELERATOR, id, TakeAccelerators(), place);
        else if (m_tokens.Accept("BITMAP"))
            Add(RT_BITMAP, id, TakePicture(m_tokens, m_names), place);
        else if (m_tokens.Accept("ICON"))
            Add(RT_GROUP_ICON, id, TakePicture(m_tokens, m_names), place);
        else if (m_tokens.Accept("CURSOR"))
            Add(RT_GROUP_CURSOR, id, TakePicture(m_tokens, m_names), place);
        else
            m_tokens.Fail("unknown statement " + m_tokens.Peek().text);
    }

    // The value has been read in full by the time this is called, so after a refusal the tokens
    // stand at the next statement and reading can go on. Menu and accelerator parts don't pass
    // through here; a fault in them ends the script.
    template <class Value> void Add(UINT type, UINT id, const Value& value, const Place& place)
    {
        try {
            m_library.Add(type, id, value, place);
        } catch (const Fault& fault) {
            m_faults.push_back(fault);
        }
    }

    void ReadStrings()
    {
        m_tokens.Expect("BEGIN");
        while (!m_tokens.Accept("END")) {
            const Place place = m_tokens.Here();
            const UINT id = m_names.TakeNumber(m_tokens);
            // The comma between number and text may be left out.
            m_tokens.Accept(",");
            // An empty or repeated string is noted and the next one is read, so one run can report
            // several.
            try {
                m_library.AddText(RT_STRING, id, Decode(m_tokens.TakeText()), place);
            } catch (const Fault& fault) {
                m_faults.push_back(fault);
            }
        }
    }

    // Brings back the sign: -5 arrives from TakeNumber as 0xFFFFFFFB and becomes -5 again.
    int TakeInt() { return static_cast<int>(m_names.TakeNumber(m_tokens)); }
    int TakeNextInt()
    {
        m_tokens.Expect(",");
        return TakeInt();
    }

    DialogTemplate TakeDialog()
    {
        DialogTemplate dialog;
        dialog.style = kDialogStyle;
        dialog.x = TakeInt();
        dialog.y = TakeNextInt();
        dialog.cx = TakeNextInt();
        dialog.cy = TakeNextInt();
        // The options may come in any order, and a repeated one replaces the one before.
        while (!m_tokens.Accept("BEGIN")) {
            if (m_tokens.Accept("CAPTION")) {
                dialog.caption = Decode(m_tokens.TakeText());
            } else if (m_tokens.Accept("STYLE")) {
                // Starts from 0, not from kDialogStyle: after `STYLE WS_CHILD` the dialog has
                // neither caption nor frame, unless they are named too.
                dialog.style = m_names.TakeStyle(m_tokens, 0);
            } else if (m_tokens.Accept("EXSTYLE")) {
                dialog.exStyle = m_names.TakeStyle(m_tokens, 0);
            } else if (m_tokens.Accept("MENU")) {
                dialog.menu = m_names.TakeNumber(m_tokens);
            } else if (m_tokens.Accept("FONT")) {
                dialog.fontSize = TakeInt();
                m_tokens.Expect(",");
                dialog.fontName = Decode(m_tokens.TakeText());
            } else {
                m_tokens.Fail("expected BEGIN before " + m_tokens.Peek().text);
            }
        }
        std::set<UINT> ids;
        while (!m_tokens.Accept("END")) {
            const Place place = m_tokens.Here();
            // The control must be in the list before Check runs, as that looks at the last one and
            // compares it with the ids gathered so far.
            dialog.controls.push_back(TakeControl());
            Check(dialog, ids, place);
        }
        return dialog;
    }

    // Reads the short forms: [text,] id, x, y, width, height [, style [, extended style]].
    // `PUSHBUTTON "OK", 1, 10, 20, 50, 14` becomes a visible child button with a tab stop. Unlike
    // in the CONTROL form, the style comes after the place.
    DialogControl TakeControl()
    {
        if (m_tokens.Accept("CONTROL"))
            return TakeAnyControl();
        // The keyword is only looked at here and taken once it is known, so the message can still
        // name it.
        const auto statement = std::ranges::find(kControlStatements, m_tokens.Peek().text, &ControlStatement::keyword);
        if (statement == std::end(kControlStatements))
            m_tokens.Fail("unknown control " + m_tokens.Peek().text);
        m_tokens.Take();

        DialogControl control;
        control.className = statement->className;
        control.style = WS_CHILD | WS_VISIBLE | statement->style;
        if (statement->hasText) {
            control.text = TakeTextOrImage();
            m_tokens.Expect(",");
        }
        control.id = m_names.TakeNumber(m_tokens);
        TakePlace(control);
        // Works on top of the keyword's style, so `NOT WS_TABSTOP` takes away a default. An
        // extended style can only follow a style.
        if (m_tokens.Accept(","))
            control.style = m_names.TakeStyle(m_tokens, control.style);
        if (m_tokens.Accept(","))
            control.exStyle = m_names.TakeNumber(m_tokens);
        return control;
    }

    // CONTROL text, id, class, style, x, y, width, height [, extended style]
    DialogControl TakeAnyControl()
    {
        DialogControl control;
        control.text = TakeTextOrImage();
        m_tokens.Expect(",");
        control.id = m_names.TakeNumber(m_tokens);
        m_tokens.Expect(",");
        control.className = TakeClass();
        m_tokens.Expect(",");
        // No class defaults are added here: a button that should be reached with the tab key must
        // name WS_TABSTOP itself.
        control.style = m_names.TakeStyle(m_tokens, WS_CHILD | WS_VISIBLE);
        TakePlace(control);
        if (m_tokens.Accept(","))
            control.exStyle = m_names.TakeNumber(m_tokens);
        return control;
    }

    // A number stands for a resource, such as the picture of an ICON, and is kept as text in the
    // usual Windows form: 101 becomes "#101".
    std::wstring TakeTextOrImage()
    {
        if (m_tokens.Peek().kind == Token::Text)
            return Decode(m_tokens.TakeText());
        return L"#" + std::to_wstring(m_names.TakeNumber(m_tokens));
    }

    // A bare word is looked up among the texts from the headers, and an unknown one ends the
    // script, as there is no class to go on with. A class in quotes must equal one of those texts
    // exactly, capitals included; otherwise it is noted as a fault but still used.
    std::wstring TakeClass()
    {
        const Place place = m_tokens.Here();
        if (m_tokens.Peek().kind == Token::Word) {
            const auto name = m_names.Text(m_tokens.Peek().text);
            if (!name)
                m_tokens.Fail("unknown name " + m_tokens.Peek().text);
            m_tokens.Take();
            return Decode(*name);
        }
        const std::string name = m_tokens.TakeText();
        if (!m_names.HasText(name))
            m_faults.push_back({place, "unknown control class \"" + name + "\""});
        return Decode(name);
    }

    // Each number is preceded by its comma, so this must be called right after the id or style,
    // with the comma not yet taken.
    void TakePlace(DialogControl& control)
    {
        control.x = TakeNextInt();
        control.y = TakeNextInt();
        control.cx = TakeNextInt();
        control.cy = TakeNextInt();
    }

    // Looks at the control that was just added.
    void Check(const DialogTemplate& dialog, std::set<UINT>& ids, const Place& place)
    {
        const DialogControl& control = dialog.controls.back();
        // IDC_STATIC may be used by many controls. It is cast because it is negative, while ids
        // are unsigned.
        if (control.id != UINT(IDC_STATIC) && !ids.insert(control.id).second)
            m_faults.push_back({place, "the dialog has another control " + std::to_string(control.id)});

        // The height of a drop-down combo box is that of its open list.
        const bool dropsDown = control.className == WC_COMBOBOX && (control.style & CBS_DROPDOWN);
        // A drop-down list with y = 50 and a height of 100 fits a dialog of height 70, since it
        // counts as 50 + 14 = 64. CBS_DROPDOWNLIST contains the bit of CBS_DROPDOWN, so it is
        // covered as well.
        const int height = dropsDown ? std::min(control.cy, 14) : control.cy;
        // Touching the edge is allowed: x = 150 with a width of 50 fits a dialog 200 wide.
        if (control.x < 0 || control.y < 0 || control.cx < 0 || control.cy < 0 || control.x + control.cx > dialog.cx ||
            control.y + height > dialog.cy)
            m_faults.push_back({place, "the control lies outside its dialog"});
    }

    // Calls TakeMenuItem, which calls this again for submenus and groups. `isPart` is passed down
    // so that GROUP is known at every depth of a MENUPART, but is a fault in a plain MENU.
    std::vector<MenuTemplateItem> TakeMenuItems(bool isPart = false)
    {
        std::vector<MenuTemplateItem> items;
        m_tokens.Expect("BEGIN");
        while (!m_tokens.Accept("END"))
            items.push_back(TakeMenuItem(isPart));
        return items;
    }

    MenuTemplateItem TakeMenuItem(bool isPart)
    {
        MenuTemplateItem item;
        if (m_tokens.Accept("POPUP")) {
            item.text = Decode(m_tokens.TakeText());
            // The flags stand between the title and BEGIN, so they have to be read before the
            // items.
            item.flags = MF_POPUP | TakeMenuFlags();
            item.items = TakeMenuItems(isPart);
            return item;
        }
        if (isPart && m_tokens.Accept("GROUP")) {
            item.text = Decode(m_tokens.TakeText());
            // The name of a group serves to join it with its namesakes from other parts. JoinParts
            // later replaces the group by its lines.
            item.flags = kMenuGroup;
            item.items = TakeMenuItems(isPart);
            return item;
        }
        m_tokens.Expect("MENUITEM");
        if (m_tokens.Accept("SEPARATOR")) {
            item.flags = MF_SEPARATOR;
            return item;
        }
        item.text = Decode(m_tokens.TakeText());
        m_tokens.Expect(",");
        item.id = m_names.TakeNumber(m_tokens);
        item.flags = TakeMenuFlags();
        return item;
    }

    UINT TakeMenuFlags()
    {
        UINT flags = 0;
        while (m_tokens.Accept(",")) {
            if (m_tokens.Accept("GRAYED"))
                flags |= MF_GRAYED;
            else if (m_tokens.Accept("CHECKED"))
                flags |= MF_CHECKED;
            else
                m_tokens.Fail("expected GRAYED or CHECKED before " + m_tokens.Peek().text);
        }
        return flags;
    }

    std::vector<AcceleratorEntry> TakeAccelerators()
    {
        std::vector<AcceleratorEntry> entries;
        m_tokens.Expect("BEGIN");
        while (!m_tokens.Accept("END")) {
            // The reference stays valid because nothing else is added to `entries` until the next
            // round.
            AcceleratorEntry& entry = entries.emplace_back();
            // All keys are virtual key codes: "s" becomes 'S', which is 0x53. Just the first
            // character of a text counts; keys without a character are given by name or number.
            entry.flags = FVIRTKEY;
            // The key of a letter or digit has the code of its capital.
            entry.key = m_tokens.Peek().kind == Token::Text ? std::toupper(m_tokens.TakeText()[0])
                                                            : m_names.TakeNumber(m_tokens);
            m_tokens.Expect(",");
            entry.command = m_names.TakeNumber(m_tokens);
            // The modifiers may come in any order. Each adds a bit to the flags, by which
            // AddAcceleratorPart tells Ctrl+S from Ctrl+Shift+S.
            while (m_tokens.Accept(",")) {
                if (m_tokens.Accept("SHIFT"))
                    entry.flags |= FSHIFT;
                else if (m_tokens.Accept("CONTROL"))
                    entry.flags |= FCONTROL;
                else if (m_tokens.Accept("ALT"))
                    entry.flags |= FALT;
                else
                    m_tokens.Fail("expected SHIFT, CONTROL or ALT before " + m_tokens.Peek().text);
            }
        }
        return entries;
    }

    Tokens m_tokens;
    const Names& m_names;
    Library& m_library;
    std::vector<Fault>& m_faults;
};

} // namespace

void ReadScript(const std::filesystem::path& file, const Names& names, Library& library, std::vector<Fault>& faults)
{
    ScriptReader(file, names, library, faults).Read();
}

// Reads pairs of a name or number and a text until the file ends. Empty or repeated messages are
// noted and skipped, while an unknown constant ends the reading.
void ReadMessages(const std::filesystem::path& file, const Names& names, Library& library, std::vector<Fault>& faults)
{
    Tokens tokens(file);
    while (!tokens.IsAtEnd()) {
        const Place place = tokens.Here();
        // A copy, as the token may be taken before the name is used for the last time. The test of
        // its kind below matters for numbers such as 0x1F, whose x is a small letter too.
        const std::string name = tokens.Peek().text;
        // Messages without a number have small letters in their names: qv_MissingLibrary.
        const bool isNamed = tokens.Peek().kind == Token::Word &&
                             std::ranges::any_of(name, [](unsigned char letter) { return std::islower(letter) != 0; });
        // Holds for named messages; otherwise it is replaced below. The two kinds are stored under
        // different types, so equal ids don't clash.
        UINT id = resource_format::NameId(name);
        if (isNamed)
            tokens.Take();
        else
            id = names.TakeNumber(tokens);
        try {
            library.AddText(isNamed ? RT_NAMED_MESSAGE : RT_MESSAGETABLE, id, Decode(tokens.TakeText()), place);
        } catch (const Fault& fault) {
            faults.push_back(fault);
        }
    }
}
