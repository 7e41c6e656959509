/*
 * Asks for a colour as text until the answer is usable, then stores it for the getters; a cancel
 * leaves the old values alone.
 */
#include "ZOUI/ColorDialog.h"

#include "Windows/Format.h"
#include "Windows/Question.h"
#include "Windows/Styles.h"

#include <cwchar>

static constexpr wchar_t kAutomatic[] = L"Automatic";

intptr_t ZOxColorDialog::DoModal()
{
    // COLORREF keeps red in its lowest byte: 0x0080FF is shown as #FF8000.
    const std::wstring shown =
        m_isAutomatic ? kAutomatic
                      : FormatText(L"#%02X%02X%02X", {m_color & 0xFF, m_color >> 8 & 0xFF, m_color >> 16 & 0xFF});
    while (true) {
        const std::optional<std::wstring> answer = TakeAnswer({QuestionKind::Color, {}, shown, {}, {}});
        if (!answer)
            throw UnansweredQuestion(L"Color");
        if (*answer == L"Cancel")
            return IDCANCEL;
        if (m_offersAutomatic && *answer == kAutomatic) {
            m_isAutomatic = true;
            return IDOK;
        }
        unsigned red = 0, green = 0, blue = 0;
        // All three parts must be read: "#FF80" yields two, so the same question comes again.
        if (std::swscanf(answer->c_str(), L"#%2x%2x%2x", &red, &green, &blue) != 3)
            continue;
        m_color = RGB(red, green, blue);
        m_isAutomatic = false;
        return IDOK;
    }
}
