#include "Control/Picker/StylesDlg.h"

// The dialog has the size of its template then, which is its smallest one.
void QVxStylesDlg::RegisterControlMap(std::span<const Control> controls)
{
    for (const Control& control : controls) {
        const int right = control.right ? 2 : 1, bottom = control.bottom ? 4 : 3;
        const int left = control.left ? 2 : 1, top = control.top ? 4 : 3;
        m_layout.SetLayoutDefinition(control.id, static_cast<uint16_t>(right << 12 | bottom << 8 | left << 4 | top));
    }
    CRect window;
    GetWindowRect(window);
    m_layout.SetMinDlgSize(window.Width(), window.Height());
}

LRESULT QVxStylesDlg::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    const LRESULT result = QVxDialog::WindowProc(message, wParam, lParam);
    if (m_hWnd)
        m_layout.RelayMessage(message, wParam, lParam);
    return result;
}
