#include "Ze/StyleUtil.h"

#include "KU/StyleUse.h"
#include "WyKernel/UnitUtil.h"

bool ZExStyleUtil::IsOnlyReferencedByStandard(const ZOxStyle& style)
{
    const std::vector<TQuRef<ZOxStyle>> users = style.GetUsers();
    const QOxStyleUse* const use = QOxStyleUse::Of(style);
    return !(use && use->Uses(style)) && !users.empty() &&
           std::ranges::all_of(users, [](const auto& user) { return user->OnlyOffersStyles(); });
}

std::wstring ZExStyleUtil::DoubleToUIText(double length, const TQuRef<ZExStandardStyle>& standard)
{
    const KYxUnitPtr unit =
        ZExUnitUtil::GetTransientDefaultLengthUnit(standard ? standard->GetData().lengthUnit : ZExUnitUtil::Millimeter);
    KYxUnitContext context(nullptr);
    context.SetDisplaySettings({});
    constexpr int kDecimals = 4;
    return KYxUnitUtil::ConvertAndDisplayDouble(context, nullptr, *unit, length, kDecimals);
}

std::vector<std::wstring> ZExStyleUtil::ConvertTextHeights(const std::vector<double>& heights,
                                                           const TQuRef<ZExStandardStyle>& standard)
{
    std::vector<std::wstring> texts;
    for (const double height : heights)
        texts.push_back(DoubleToUIText(height, standard));
    return texts;
}
