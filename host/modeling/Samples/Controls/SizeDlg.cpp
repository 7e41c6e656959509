// A dialog whose field follows its size by four fifths. Its list shows how wide the field becomes.
#include "Control/Common/ResizableDlg.h"
#include "JAxShared/TextCommand.h"
#include "MFC/ListBox.h"
#include "Samples/Controls/Resources.h"

namespace {

// Logs how wide a field becomes while the dialog is resized. The text command opens the dialog
// modally, OnInitDialog gives the base class a table of how the controls follow, and OnSize lets
// the base class lay them out before it measures the field and adds a line to the list.
class SizeDlg : public QVxResizableDlg
{
    DECLARE_MESSAGE_MAP()

public:
    SizeDlg() : QVxResizableDlg(IDD_SIZE) { m_registryName = L"SizeDlg"; }

    void OnSize(UINT type, int width, int height)
    {
        QVxResizableDlg::OnSize(type, width, height);
        // WM_SIZE can come before DoDataExchange has attached the list, when there is no window to
        // write to.
        if (!m_heard.m_hWnd)
            return;
        CRect field;
        GetDlgItem(IDC_SIZE_FIELD)->GetWindowRect(&field);
        m_heard.AddString(std::to_wstring(field.Width()) + L" wide");
    }

private:
    void DoDataExchange(CDataExchange* exchange) override { DDX_Control(exchange, IDC_SIZE_HEARD, m_heard); }
    BOOL OnInitDialog() override
    {
        // As a divider, 125 gives the field 100 / 125 = 0.8 of the growth: 50 pixels more make it
        // 40 wider.
        static constexpr Control kControls[] = {
            {IDC_SIZE_FIELD, 0, 0, 125, 0}, {IDC_SIZE_HEARD, 0, 0, 100, 100},     {IDOK, 100, 0, 100, 0},
            {IDCANCEL, 100, 0, 100, 0},     {IDC_SIZE_MORE_LESS, 100, 0, 100, 0}, {0, 0, 0, 0, 0}};
        EnableMinSizeCheck(kDivider, true);
        const BOOL result = QVxResizableDlg::OnInitDialog();
        RegisterControlMap(kControls);
        return result;
    }

    CListBox m_heard;
};

BEGIN_MESSAGE_MAP(SizeDlg, QVxResizableDlg)
ON_WM_SIZE()
END_MESSAGE_MAP()

class SizeCommand : public JAxTextCommand
{
public:
    SizeCommand() : JAxTextCommand(L"Size", L"Shows a dialog that the user can resize, and that remembers it.") {}

protected:
    std::wstring Execute(const JAxTextCommandParameters&) override
    {
        SizeDlg().DoModal();
        return {};
    }
} s_sizeCommand;

} // namespace
