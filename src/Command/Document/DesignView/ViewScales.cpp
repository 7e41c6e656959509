/*
 * Turns annotation scales and view orientations into texts in the user's language, and reads such
 * texts back. Typed scales are reduced to one number, checked against the range and then formatted
 * by the same function that labels stored scales, so "0,05" and "1/20" both end up as "1:20".
 * Orientations go through one constant table, which serves for naming, for reading back and for
 * the list of choices.
 */
#include "Command/Document/DesignView/ViewScales.h"

#include "Command/Document/DesignView/Resources.h"
#include "JAx/Message.h"
#include "JAx/String.h"
#include "MFC/String.h"
#include "Windows/Text/Format.h"
#include "ZOSrv/Representation.h"

#include <algorithm>
#include <charconv>

namespace {
// The tolerance is absolute, not relative. It lies far below the smallest scale, so that no scale
// within the range passes for zero. Both ends of the range are allowed: 1:1000 is 0.001 and just
// fits.
constexpr double kScaleTolerance = 1e-6, kSmallestScale = 0.001, kLargestScale = 100000;

// The number with which the text begins; 0 without one.
double ReadLeadingNumber(const std::wstring& text)
{
    // std::from_chars ignores the locale, takes only a point as decimal sign and stops at the
    // first character that doesn't fit: "1:20" gives 1. When it fails, it leaves the number as it
    // is, hence the 0 set before.
    const std::string narrow = JAx::MakeNarrowString(text);
    double number = 0;
    std::from_chars(narrow.data(), narrow.data() + narrow.size(), number);
    return number;
}
} // namespace

// --- Scales ----------------------------------------------------------------------------------------------------------

const std::vector<std::pair<double, std::wstring>>& GetPredefinedAnnoScales()
{
    // Built on the first call and kept from then on, labels included. The default scale has to
    // stay in front, because ParseAnnoScaleText takes its label from there.
    static const std::vector<std::pair<double, std::wstring>> scales{
        {ZOxDesignView::kDefaultScale, JAxUtil::LoadJAxMessage(MSG_DEFAULT_SCALE)},
        {10, L"10:1"},
        {5, L"5:1"},
        {2, L"2:1"},
        {1, L"1:1"},
        {0.5, L"1:2"},
        {0.25, L"1:4"},
        {0.2, L"1:5"},
        {0.1, L"1:10"},
        {0.05, L"1:20"},
        {0.02, L"1:50"},
        {0.01, L"1:100"},
    };
    return scales;
}

bool ParseAnnoScaleText(double& scale, std::wstring& text)
{
    // Work is done on a copy, as the caller's text must survive a refusal. The scale, however, is
    // overwritten even then, so callers must look at the result first.
    std::wstring typed = text;
    std::erase(typed, L' ');
    if (CString(typed).CompareNoCase(GetPredefinedAnnoScales().front().second) == 0) {
        scale = ZOxDesignView::kDefaultScale;
    } else {
        std::ranges::replace(typed, L',', L'.');
        const size_t separator = typed.find_first_of(L":/");
        scale = ReadLeadingNumber(typed);
        if (separator != typed.npos && separator > 0) {
            const double divisor = ReadLeadingNumber(typed.substr(separator + 1));
            // "1:20" gives 1 / 20 = 0.05. A missing or zero divisor, as in "1:", gives 0 instead
            // of a division by zero, and 0 lies below the smallest scale.
            scale = std::min(std::abs(scale), std::abs(divisor)) < kScaleTolerance ? 0 : scale / divisor;
        }
    }
    const bool isDefault = scale == ZOxDesignView::kDefaultScale;
    // Written as a negation so that NaN, for which both comparisons are false, is refused too. The
    // default scale is exempt from the range.
    if (!isDefault && !(scale >= kSmallestScale && scale <= kLargestScale))
        return false;
    return FormatAnnoScaleText(text, scale, isDefault);
}

bool FormatAnnoScaleText(std::wstring& text, double scale, bool isDefault)
{
    for (const auto& [value, label] : GetPredefinedAnnoScales())
        if (std::abs(value - scale) < kScaleTolerance) {
            // A predefined label wins even if isDefault is set.
            text = label;
            return true;
        }
    // A scale of 1:3 isn't predefined and shows as 0.33 behind the label for custom scales; only
    // the text is rounded.
    text = FormatText(L"%s (%.2f)", {JAxUtil::LoadJAxMessage(isDefault ? MSG_DEFAULT_SCALE : MSG_CUSTOM_SCALE), scale});
    return true;
}

// --- Sides -----------------------------------------------------------------------------------------------------------

namespace {
struct NamedOrientation
{
    ViewOrientation type;
    uint32_t name;
};
// The order here is the order in which GetOrientationNames offers them.
constexpr NamedOrientation kOrientations[] = {
    {ZOxThumbnailUtil::FrontView, MSG_FRONT_VIEW},
    {ZOxThumbnailUtil::TopView, MSG_TOP_VIEW},
    {ZOxThumbnailUtil::BottomView, MSG_BOTTOM_VIEW},
    {ZOxThumbnailUtil::LeftView, MSG_LEFT_VIEW},
    {ZOxThumbnailUtil::RightView, MSG_RIGHT_VIEW},
    {ZOxThumbnailUtil::BackView, MSG_BACK_VIEW},
    {ZOxThumbnailUtil::IsoTopRightView, MSG_ISO_TOP_RIGHT_VIEW},
    {ZOxThumbnailUtil::IsoTopLeftView, MSG_ISO_TOP_LEFT_VIEW},
    {ZOxThumbnailUtil::IsoBottomRightView, MSG_ISO_BOTTOM_RIGHT_VIEW},
    {ZOxThumbnailUtil::IsoBottomLeftView, MSG_ISO_BOTTOM_LEFT_VIEW},
};
} // namespace

std::wstring OrientationTypeName(ViewOrientation type)
{
    const auto found = std::ranges::find(kOrientations, type, &NamedOrientation::type);
    return JAxUtil::LoadJAxMessage(found == std::end(kOrientations) ? MSG_OTHER_VIEW : found->name);
}

// Compares with the texts of the current language, exactly and with case. The type is untouched
// when nothing matches.
bool OrientationTypeFromName(const std::wstring& name, ViewOrientation& type)
{
    for (const NamedOrientation& each : kOrientations)
        if (JAxUtil::LoadJAxMessage(each.name) == name) {
            type = each.type;
            return true;
        }
    return false;
}

std::vector<std::wstring> GetOrientationNames()
{
    std::vector<std::wstring> names;
    for (const NamedOrientation& each : kOrientations)
        names.push_back(JAxUtil::LoadJAxMessage(each.name));
    return names;
}
