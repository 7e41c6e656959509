// What dialogs with texts of drawings share: the lists of symbols that they offer.
#pragma once

#include "JAx/Message.h"
#include "JAxShared/SmartPtr.h"
#include "Ze/CharDesc.h"

class QVxCharInfo;
class ZExTextStyleWrapper;

using WIxCDescVector = std::vector<WIxCharDesc>;

class QVxStandardUIUtil
{
public:
    // Without a group the symbol's own.
    static void CreateCharDesc(WIxCDescVector& symbols, const JAxResTypeBase& description, UINT bitmapId,
                               WIxCharDesc::ECharType type, const WIxCharDesc::EGroupType* group = nullptr);

    // The symbols that the style's document offers, or the usual ones. The degree sign becomes the current one.
    static void GetAllZygdtCharacters(const SmartPtr<ZExTextStyleWrapper>& style, QVxCharInfo& characters,
                                      bool fromDocument);
};
