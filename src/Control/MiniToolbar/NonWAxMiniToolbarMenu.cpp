// The menu of a value in a mini-toolbar: its commands, how a length in inches and feet is written, and recent values.
#include "Control/MiniToolbar/NonWAxMiniToolbar.h"
#include "Control/MiniToolbar/SynchronizedRvecs.h"
#include "Control/ValueEntry/Resources.h"
#include "JAx/Message.h"
#include "QvSrv/Dimension/DimFormatOverrideReq.h"
#include "QvSrv/Dimension/UnitUtil.h"

#include <algorithm>

namespace {

using MTB = ZOxMiniToolbar;

constexpr wchar_t kLengthDisplay[] = L"_CHILD_IMPERIAL_"; // and its number

constexpr std::pair<KYxUnit::EnglishLengthDisplay, uint32_t> kLengthDisplays[] = {
    {KYxUnit::Decimal, MSG_LENGTH_DECIMAL},
    {KYxUnit::Fractional, MSG_LENGTH_FRACTIONAL},
    {KYxUnit::FeetAndInches, MSG_LENGTH_FEET_AND_INCHES},
};

} // namespace

void QVxNonWAxMiniToolbar::FillValueMenu(const std::wstring& item, QVxSynchronizedRvecs& value)
{
    value.ShowCommandsInMenu();
    FillRVECImperialMenus(item, value);
    value.AddRecentValuesToMenu();
}

// --- Inches and feet -----------------------------------------------------------------------------------------------

void QVxNonWAxMiniToolbar::FillRVECImperialMenus(const std::wstring& item, QVxSynchronizedRvecs& value)
{
    const QVxMtbEditCtrl& edit = value.GetMtbEditCtrl();
    DimFormatOverrideReq* request = edit.GetDimFormatOverrideRequest();
    KYxUnit::EnglishLengthDisplay current;
    double length = 0;
    if (!request || !edit.IsImperialLength(current, length))
        return;
    if (request->HasDimFormatOverride() && request->GetDimFormatOverride() != current)
        request->ClearDimFormatOverride();

    value.AddMenuSeparator();
    const auto add = [&](KYxUnit::EnglishLengthDisplay display, const std::wstring& text) {
        const std::wstring entry = item + kLengthDisplay + std::to_wstring(int(display));
        value.AddMenuEntry(entry, text);
        SetItemInfo(item + L"::" + entry, Checkable, true);
        SetItemInfo(item + L"::" + entry, Checked, request->GetDimFormatOverride() == display);
    };
    const auto* named = std::ranges::find(kLengthDisplays, current, [](const auto& each) { return each.first; });
    const std::wstring name =
        named == std::end(kLengthDisplays) ? std::wstring() : JAxUtil::LoadJAxMessage(named->second);
    add(KYxUnit::AsInDocument, JAx::LoadJAxMessage(MSG_LENGTH_AS_IN_DOCUMENT, name));
    for (const auto& [display, message] : kLengthDisplays)
        add(display, JAxUtil::LoadJAxMessage(message));
}

std::optional<int> QVxNonWAxMiniToolbar::FindLengthDisplay(const std::wstring& item, const std::wstring& entry)
{
    const CString prefix = item + kLengthDisplay;
    const CString number = CString(entry).Mid(prefix.GetLength());
    if (prefix.CompareNoCase(entry.substr(0, prefix.size())) != 0 || number.IsEmpty() || number.size() > 2 ||
        !std::ranges::all_of(number, [](wchar_t c) { return c >= L'0' && c <= L'9'; }))
        return std::nullopt;
    return std::stoi(number);
}

void QVxNonWAxMiniToolbar::OnRVECImperialMenuClicked(const std::wstring& item, int choice)
{
    const QVxMtbEditCtrl& edit = *MatchingRvec(item);
    DimFormatOverrideReq* request = edit.GetDimFormatOverrideRequest();
    if (!request)
        return;
    KYxUnit::EnglishLengthDisplay current;
    double value = 0;
    if (!edit.IsImperialLength(current, value))
        return request->ClearDimFormatOverride();
    if (choice == request->GetDimFormatOverride())
        return;
    if (choice > KYxUnit::FeetAndInches)
        return request->ClearDimFormatOverride();
    const auto display = KYxUnit::EnglishLengthDisplay(choice);
    const std::wstring text = QVxUnitUtil::ConvertValueFormat(edit.GetUnitContext(), value, display);
    request->SetDimFormatOverride(display);
    SetItemInfo(item, ValueText, text);
    SetItemInfo(item, HasFocus, true);
    SetItemInfo(item, SelectsAll, true);
    NotifyRvecTextChange(item, text);
}
