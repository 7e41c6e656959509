/*
 * Fills a combo box with the precisions of one of three kinds and translates between its entries
 * and their numbers. Init stores each number as item data, and GetPrecision and SetPrecision go by
 * that data, never by the position in the box.
 */
#include "Control/Picker/PrecisionCombo.h"

#include "Control/Picker/Resources.h"
#include "JAx/Message.h"
#include "ZOUI/UIUtil.h"
#include "Ze/Annotation/StringUtil.h"

BEGIN_MESSAGE_MAP(QVxPrecisionCombo, CComboBox)
ON_CONTROL_REFLECT(CBN_DROPDOWN, OnDropDown)
END_MESSAGE_MAP()

namespace {
// Places run from 0 to 8.
constexpr int kDecimals = 9;
constexpr uint32_t kFractions[] = {MSG_PRECISION_HALF,           MSG_PRECISION_QUARTER,      MSG_PRECISION_EIGHTH,
                                   MSG_PRECISION_SIXTEENTH,      MSG_PRECISION_THIRTYSECOND, MSG_PRECISION_SIXTYFOURTH,
                                   MSG_PRECISION_FINEST_FRACTION};
constexpr uint32_t kAngles[] = {MSG_PRECISION_DEGREE,  MSG_PRECISION_MINUTE,  MSG_PRECISION_SECOND,
                                MSG_PRECISION_SECOND1, MSG_PRECISION_SECOND2, MSG_PRECISION_SECOND3,
                                MSG_PRECISION_SECOND4};

std::vector<std::wstring> GetTexts(bool isDecimal, bool hasAlternativeFractions)
{
    std::vector<std::wstring> texts;
    if (isDecimal)
        for (int places = 0; places < kDecimals; ++places)
            texts.push_back(QVxStringUtil::PrecisionString(places));
    else if (hasAlternativeFractions)
        texts.push_back(QVxStringUtil::PrecisionString(0));
    // Fractions are numbered from 1, as the text for zero places was added before them; angles
    // start at 0. Both arrays must keep the same length, or the conditional yields a pointer that
    // the loop can't run over.
    if (!isDecimal)
        for (const uint32_t message : hasAlternativeFractions ? kFractions : kAngles)
            texts.push_back(JAx::LoadJAxMessage(message));
    return texts;
}
} // namespace

void QVxPrecisionCombo::Init(UINT precision, bool isDecimal, bool hasAlternativeFractions)
{
    ResetContent();
    const std::vector<std::wstring> texts = GetTexts(isDecimal, hasAlternativeFractions);
    for (size_t i = 0; i < texts.size(); ++i)
        if (const int index = AddString(texts[i]); index != CB_ERR)
            SetItemData(index, i);
    // This fails only if the box is empty; it is then disabled.
    if (SetCurSel(0) == CB_ERR)
        EnableWindow(FALSE);
    // A number out of range becomes 0: decimals have 9 entries, so 9 does, and so does −1, which
    // is huge as a UINT.
    SetPrecision(precision < texts.size() ? int(precision) : 0); // a sorted box has its own order
}

int QVxPrecisionCombo::GetPrecision() const
{
    const int index = GetCurSel();
    return index == CB_ERR ? -1 : static_cast<int>(GetItemData(index));
}

void QVxPrecisionCombo::SetPrecision(int precision)
{
    // A precision that isn't listed leaves the selection unchanged.
    for (int i = 0; i < GetCount(); ++i)
        if (static_cast<int>(GetItemData(i)) == precision) {
            SetCurSel(i);
            return;
        }
}

BOOL QVxPrecisionCombo::OnDropDown()
{
    // Measured on opening, when the texts of the latest Init are in place.
    ZOxUIUtil::SizeDroplistWidthToContent(this, 0);
    return FALSE;
}
