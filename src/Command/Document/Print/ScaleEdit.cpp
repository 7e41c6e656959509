/*
 * Checks a typed scale's characters before its value is parsed.
 */
#include "Command/Document/Print/ScaleEdit.h"

IMPLEMENT_DYNAMIC(CScaleEdit, CEdit)

bool CScaleEdit::IsValidScaleText(std::wstring_view text)
{
    return !text.empty() && text.find_first_not_of(L"0123456789 %()*+,-./Ee") == text.npos;
}
