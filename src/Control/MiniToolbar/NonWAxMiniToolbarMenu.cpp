// The menu of a value in a mini-toolbar: its commands, how a length in inches and feet is written, and recent values.
#include "Control/Dimension/Resources.h"
#include "Control/MiniToolbar/NonWAxMiniToolbar.h"
#include "Control/MiniToolbar/SynchronizedRvecs.h"
#include "Control/ValueEntry/Resources.h"
#include "JAx/Message.h"
#include "QvSrv/Dimension/DimFormatOverrideReq.h"
#include "QvSrv/Dimension/UnitUtil.h"
#include "ZOUI/UIUtil.h"
#include "ky/ParamUtil.h"

#include <algorithm>

namespace {

using MTB = ZOxMiniToolbar;

constexpr wchar_t kRecentValue[] = L"_CHILD_";
constexpr wchar_t kLengthDisplay[] = L"_CHILD_IMPERIAL_"; // and its number

constexpr std::pair<KYxUnit::EnglishLengthDisplay, uint32_t> kLengthDisplays[] = {
    {KYxUnit::Decimal, MSG_LENGTH_DECIMAL},
    {KYxUnit::Fractional, MSG_LENGTH_FRACTIONAL},
    {KYxUnit::FeetAndInches, MSG_LENGTH_FEET_AND_INCHES},
};

bool IsCommand(const MTB::Item& entry)
{
    return entry.name == MTB::MeasureCmdId || entry.name == MTB::ShowDimensionsCmdId ||
           entry.name == MTB::ToleranceCmdId || entry.name == MTB::ListParametersCmdId;
}

} // namespace

void QVxNonWAxMiniToolbar::AddValueEntry(const std::wstring& item, const std::wstring& entry, const std::wstring& text)
{
    AddChildItem(item, entry);
    SetItemInfo(item + L"::" + entry, Text, text);
}

void QVxNonWAxMiniToolbar::AddValueSeparator(const std::wstring& item)
{
    const std::vector<Item>& entries = FindItem(item)->entries;
    if (!entries.empty() && entries.back().type != Separator)
        AddChildItem(item, item + L"_CHILD_SEP", true);
}

void QVxNonWAxMiniToolbar::FillValueMenu(const std::wstring& item, QVxSynchronizedRvecs& value)
{
    // All but the commands, and what separates them, is made anew.
    while (!FindItem(item)->entries.empty() && !IsCommand(FindItem(item)->entries.back()))
        RemoveChildItem(item, int(FindItem(item)->entries.size()) - 1);
    const QVxMtbEditCtrl& edit = value.GetMtbEditCtrl();
    const auto enable = [&](const wchar_t* command, bool isEnabled) {
        SetItemInfo(item + L"::" + command, Enabled, isEnabled);
    };
    enable(MeasureCmdId, false); // there is no measure tool yet
    enable(ShowDimensionsCmdId, ZOxUIUtil::IsCommandEnabled(ID_SHOW_DIMENSIONS));
    enable(ToleranceCmdId, edit.GetToleranceRequest() != nullptr);
    enable(ListParametersCmdId, KYxParamUtil::HasNamedParameter(edit.GetFragment()));

    FillRVECImperialMenus(item);
    const std::vector<std::wstring> recent = value.GetMRUValues();
    if (recent.empty())
        return;
    AddValueSeparator(item);
    for (size_t i = 0; i < recent.size(); ++i)
        AddValueEntry(item, item + kRecentValue + std::to_wstring(i), recent[i]);
}

// --- Inches and feet -----------------------------------------------------------------------------------------------

void QVxNonWAxMiniToolbar::FillRVECImperialMenus(const std::wstring& item)
{
    const QVxMtbEditCtrl& edit = *MatchingRvec(item);
    DimFormatOverrideReq* request = edit.GetDimFormatOverrideRequest();
    KYxUnit::EnglishLengthDisplay current;
    double value = 0;
    if (!request || !edit.IsImperialLength(current, value))
        return;
    if (request->HasDimFormatOverride() && request->GetDimFormatOverride() != current)
        request->ClearDimFormatOverride();

    AddValueSeparator(item);
    const auto add = [&](KYxUnit::EnglishLengthDisplay display, const std::wstring& text) {
        const std::wstring entry = item + kLengthDisplay + std::to_wstring(int(display));
        AddValueEntry(item, entry, text);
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
