// A dialog that picks hatch patterns and a line type of the document. Its list shows what it hears.
#include "Control/Picker/HatchPatternComboBox.h"
#include "Control/Picker/LineStyleComboBox.h"
#include "JAxShared/TextCommand.h"
#include "KU/LineType.h"
#include "MFC/ListBox.h"
#include "Samples/Controls/Resources.h"
#include "ZOSrv/DocUtil.h"

namespace {

// Shows two hatch pattern boxes, a line type box and a preview, and logs the notifications that
// these controls send. The text command opens the dialog modally for the active document, whose
// pointer goes to the three boxes. Notifications reach OnCommand, which drops those about opening
// and focus and writes the rest to the list.
class StylesDlg : public CDialog
{
public:
    // The first box gets the address of the preview, so m_preview has to stay declared before it.
    // The choices below are made before DoModal, thus before the controls have windows.
    explicit StylesDlg(ZOxSceneDoc* document)
        : CDialog(IDD_STYLES), m_first(document, &m_preview), m_second(document), m_line(document)
    {
        m_first.SetDefaultPattern(2);
        m_second.SetDefaultPattern(2);
        m_line.SelectLineType(ENativeStylePattern);
    }

private:
    void DoDataExchange(CDataExchange* exchange) override
    {
        DDX_Control(exchange, IDC_STYLES_PREVIEW, m_preview);
        DDX_Control(exchange, IDC_STYLES_FIRST, m_first);
        DDX_Control(exchange, IDC_STYLES_SECOND, m_second);
        DDX_Control(exchange, IDC_STYLES_LINE, m_line);
        DDX_Control(exchange, IDC_STYLES_HEARD, m_heard);
    }

    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override
    {
        // The base class goes first, so that what it handles, such as OK and Cancel, is not
        // logged.
        if (CDialog::OnCommand(wParam, lParam))
            return TRUE;
        const UINT code = HIWORD(wParam);
        const bool isOfOpening = code == CBN_DROPDOWN || code == CBN_CLOSEUP || code == CBN_SETFOCUS ||
                                 code == CBN_KILLFOCUS || code == CBN_SELENDOK || code == CBN_SELENDCANCEL;
        // For a control lParam is its window handle, while menus and accelerators send 0. The list
        // is left out so that it does not log its own notifications.
        if (lParam && LOWORD(wParam) != IDC_STYLES_HEARD && !isOfOpening) {
            CString text;
            // A changed selection in the first box, CBN_SELCHANGE or 1, reads "First 0x1".
            text.Format(L"%s 0x%X", GetName(LOWORD(wParam)), code);
            m_heard.AddString(text);
        }
        return FALSE;
    }
    static const wchar_t* GetName(UINT id)
    {
        return id == IDC_STYLES_FIRST ? L"First" : id == IDC_STYLES_SECOND ? L"Second" : L"Line type";
    }

    HatchPreviewCtrl m_preview;
    HatchPatternComboBox m_first, m_second;
    QVxLineStyleComboBox m_line;
    CListBox m_heard;
};

class StylesCommand : public JAxTextCommand
{
public:
    StylesCommand() : JAxTextCommand(L"Styles", L"Picks hatch patterns and a line type of the document.") {}

protected:
    std::wstring Execute(const JAxTextCommandParameters&) override
    {
        ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
        if (!document)
            return L"There is no document.";
        StylesDlg(document).DoModal();
        return {};
    }
} s_stylesCommand;

} // namespace
