/*
 * Asks in a modal dialog which compressor a video gets. The dialog refers to the caller's options:
 * it selects their handler at the start, and writes the chosen one back only in OnOK, so
 * cancelling leaves them alone.
 */
#include "MFC/AviOptions.h"

#include "MFC/ComboBox.h"
#include "MFC/Dialog.h"
#include "MFC/Resources.h"

namespace {

struct Compressor
{
    uint32_t handler;
    const wchar_t* name;
};
constexpr Compressor kCompressors[] = {{0x20424944 /* "DIB " */, L"Full Frames (Uncompressed)"}};

class AviOptionsDialog : public CDialog
{
public:
    AviOptionsDialog(AVICOMPRESSOPTIONS& options, CWnd* owner) : CDialog(IDD_AVI_OPTIONS, owner), m_options(options) {}

    BOOL OnInitDialog() override
    {
        // Comes first because its data exchange binds m_compressors to the control, which the loop
        // fills.
        CDialog::OnInitDialog();
        // A handler that isn't in the table leaves the first entry selected.
        int chosen = 0;
        for (const Compressor& each : kCompressors) {
            const int entry = m_compressors.AddString(each.name);
            if (each.handler == m_options.fccHandler)
                chosen = entry;
        }
        m_compressors.SetCurSel(chosen);
        return TRUE;
    }

protected:
    void DoDataExchange(CDataExchange* exchange) override
    {
        CDialog::DoDataExchange(exchange);
        DDX_Control(exchange, IDC_AVI_COMPRESSORS, m_compressors);
    }
    void OnOK() override
    {
        // The entry's index is used as that of the table, so the box must keep the table's order.
        m_options.fccHandler = kCompressors[m_compressors.GetCurSel()].handler;
        CDialog::OnOK();
    }

private:
    AVICOMPRESSOPTIONS& m_options;
    CComboBox m_compressors;
};

} // namespace

BOOL AVISaveOptions(HWND owner, AVICOMPRESSOPTIONS& options)
{
    return AviOptionsDialog(options, CWnd::FromHandle(owner)).DoModal() == IDOK;
}
