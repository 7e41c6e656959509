// The pictures and names of weld symbols, and of other symbols that are described like them.
#pragma once

#include "MFC/String.h"
#include "Ze/Weld/SymbolDesc.h"

class QVxWeldSymbolRc
{
public:
    // 0: there is none.
    static UINT GetServiceBmpId(ZExWeldServiceBmpTypeEnum type, bool isBelow = true);
    static uint32_t GetServiceToolTipId(ZExWeldServiceNameTypeEnum type);
    static UINT GetWeldSymbolBmpId(const ZExCSymbolDesc* symbol);
    static uint32_t GetWeldSymbolStringId(const ZExCSymbolDesc* symbol);

    // The flag says whether the caller has to delete the bitmap.
    static std::pair<bool, HBITMAP> LoadDescBmp(const ZExCSymbolDesc* symbol);
    static HBITMAP LoadServiceBmp(const ZExCWeldService* service, bool isBelow); // the caller's; may be null

    static CString LoadServiceName(const ZExCWeldService* service);

    static void FlipBitmapVertically(HBITMAP bitmap);

    // --- For other modules
    static UINT GetServiceFlipBmpId(ZExWeldServiceBmpTypeEnum type);
    static CString LoadDescription(const ZExCSymbolDesc* symbol);
};
