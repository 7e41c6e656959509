// What drawing standards learn while people work.
#pragma once

#include "QvSrv/Style/StyleRequests.h"
#include "Ze/StandardStyle.h"

// From now on the standard offers the height for texts.
class WIxStandardAddTextHeightRequest : public QVxStandardSubStyleRequestBase
{
public:
    WIxStandardAddTextHeightRequest(const TQuRef<ZExStandardStyle>& standard, double height)
        : QVxStandardSubStyleRequestBase(
              standard->GetCollectionName(), standard->GetStyleName(), {},
              ValuesOf(WithHeight(standard->GetData(), height), &ZExStandardData::textHeights))
    {
    }

private:
    static ZExStandardData WithHeight(ZExStandardData data, double height)
    {
        data.textHeights.insert(std::ranges::upper_bound(data.textHeights, height), height);
        return data;
    }
};
