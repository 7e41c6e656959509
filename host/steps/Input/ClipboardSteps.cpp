// What the clipboard offers, and what other programs leave there.
#include "Application.h"
#include "MFC/CmdUI.h"
#include "QvSrv/Document/ClipboardUtil.h"
#include "Steps.h"
#include "Text.h"
#include "Windows/System/Clipboard.h"
#include "Windows/System/Path.h"
#include "Windows/Text/Rtf.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Resources.h"

#include <algorithm>
#include <fstream>

namespace {
std::string GetFormatName(UINT format)
{
    switch (format) {
    case CF_TEXT:
    case CF_UNICODETEXT:
        return "text";
    case CF_BITMAP:
    case CF_DIB:
        return "picture";
    case CF_HDROP:
        return "files";
    default: {
        const std::string name = ToUtf8(GetClipboardFormatName(format));
        return name.substr(0, name.find(':')); // what follows differs from run to run
    }
    }
}

void PutDrawing(const std::filesystem::path& file, double x, double y)
{
    QVxPelmoraData data;
    data.temporaryFile = FromPath(std::filesystem::absolute(file));
    data.basePoint.x = x;
    data.basePoint.y = y;
    if (!QVxClipboardUtil::SetPelmoraData(data))
        throw StepError("the clipboard doesn't take the drawing");
}

// What is to be read of a formatted text. Objects are blanks; the addresses of hyperlinks are hidden.
std::wstring GetPlainText(const TextFragment& text)
{
    std::wstring plain;
    text.characters.ForEach(0, text.Length(), [&](int from, int to, const CharStyle& style) {
        if (style.object)
            plain += L' ';
        else if (!(style.dwEffects & CFE_HIDDEN))
            plain += text.text.substr(from, to - from);
    });
    return plain;
}

void PutRtf(const std::filesystem::path& path)
{
    std::ifstream file(path, std::ios::binary);
    const std::string rtf{std::istreambuf_iterator<char>(file), {}};
    if (!IsRtf(rtf))
        throw StepError("there is no RTF in '" + path.string() + "'");
    const std::u16string plain = ToUtf16(GetPlainText(ReadRtf(rtf, {}).text)) + u'\0';
    const auto bytesOf = [](const auto& text) {
        const std::span<const std::byte> bytes = std::as_bytes(std::span(text.data(), text.size()));
        return std::vector<std::byte>(bytes.begin(), bytes.end());
    };
    if (!OpenClipboard(nullptr))
        throw StepError("the clipboard is in use");
    EmptyClipboard();
    SetClipboardData(RegisterClipboardFormat(L"Rich Text Format"), bytesOf(rtf));
    SetClipboardData(CF_UNICODETEXT, bytesOf(plain));
    CloseClipboard();
}

// - `clipboard drawing FILE X Y`: what another drawing program leaves on the clipboard: one of the scenario's files,
//   and the base point of the copy in its units
// - `clipboard rtf FILE`: a text with formats that another program has copied: one of the scenario's files
// - `clipboard table radius,1,2 90,1.5,1.7`: cells that were copied from a table, row by row
// - `print clipboard`: its formats, and whether Paste is offered; `print clipboard text` shows the text that is there
const StepArea s_clipboardSteps([](Scenario& scenario, Application& application, const Folders& folders) {
    scenario.AddForPlay("clipboard", [&](Words& words) {
        if (words.Take("rtf")) {
            PutRtf(folders.Find(words.Next("file")));
            return;
        }
        if (words.Take("table")) {
            std::wstring table;
            while (!words.AtEnd()) {
                const std::wstring row = FromUtf8(words.Next("row"));
                table += (table.empty() ? L"" : L"\r\n") + row;
            }
            std::ranges::replace(table, L',', L'\t');
            SetClipboardText(table);
            return;
        }
        if (!words.Take("drawing"))
            throw StepError("only a drawing, a table or a text can be put on the clipboard");
        const std::filesystem::path file = folders.Find(words.Next("file"));
        const double x = words.Number("x of the base point"), y = words.Number("y of the base point");
        PutDrawing(file, x, y);
    });
    scenario.AddPrint("clipboard text", [](std::ostream& output) {
        std::string text = ToUtf8(GetClipboardText());
        std::erase(text, '\r');
        output << text << "\n";
    });
    scenario.AddPrint("clipboard", [&application](std::ostream& output) {
        std::vector<std::string> names;
        for (const UINT format : GetClipboardFormats())
            names.push_back(GetFormatName(format));
        std::ranges::sort(names);
        for (const std::string& name : names)
            output << name << "\n";
        CTestCmdUI ui;
        ui.m_nID = ID_EDIT_PASTE;
        ui.DoUpdate(application.GetFrame(), TRUE);
        output << (ui.m_isEnabled ? "Paste is offered\n" : "Paste isn't offered\n");
    });
});
} // namespace
