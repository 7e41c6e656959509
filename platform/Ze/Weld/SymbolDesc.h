// What dialogs offer: symbols of welds and surfaces with their pictures, and services, which stand for a symbol and
// know what it may have.
#pragma once

#include "Windows/Types.h"
#include "Ze/Weld/WeldState.h"

#include <cstdint>
#include <string>
#include <vector>

// Pictures and names are looked up by these. Presets and callers hold the numbers.
enum ZExWeldServiceBmpTypeEnum : int;
enum ZExWeldServiceNameTypeEnum : int;

struct ZExCDesc
{
    HBITMAP bitmap = nullptr; // its own picture, which it keeps
    std::wstring description{};
};

struct ZExCSymbolDesc : ZExCDesc
{
    enum EGroup : int
    {
        NoGroup = 0,
        Contours = 1,
        Welds = 2,
        Flags = 3,
        SecondaryFillet = 7,
    };

    uint32_t type = 0;
    int group = NoGroup;
    bool isOffered = true; // otherwise it is only shown where a symbol has it
    uint32_t stringId = 0; // of a message; 0: by its kind of names
    UINT bitmapId = 0;     // 0: by its kind of pictures
    ZExWeldServiceNameTypeEnum nameType{};
    ZExWeldServiceBmpTypeEnum bmpType{};
    bool isFlipped = false;

    ZExWeldServiceBmpTypeEnum GetWeldSymbolBmpType() const { return bmpType; }
    bool shouldBeFlipped() const { return isFlipped; } // it stands above the line
};

class ZExCWeldService
{
public:
    uint32_t type = 0;
    int group = ZExCSymbolDesc::NoGroup;
    ZExWeldServiceNameTypeEnum nameType{};
    ZExWeldServiceBmpTypeEnum bmpType{};

    bool IsFlipped(bool isBelow) const { return !isBelow; }

    // What a weld of this type has, where the dialog shows it.
    std::vector<ZExWeldValue> GetValues(const ZExCWeld& weld) const;
    std::vector<std::wstring> GetFinishingNames(ZExStandardStyle::StandardType standard) const; // of a contour
    bool AdmitsSecondWeld(ZExStandardStyle::StandardType standard) const;
};

class ZExWeldSrvUtils
{
public:
    static const ZExCWeldService* GetService(uint32_t type, int group); // null: there is none
    static ZExWeldServiceBmpTypeEnum GetBmpType(uint32_t type);         // of a weld symbol or contour; 0: none
};

class ZExWeldSymbolHelper
{
public:
    enum ELocation : int
    {
        OtherSide = 1,
        ArrowSide = 2,
    };

    // The symbols that the standard offers for a side.
    static std::vector<ZExCSymbolDesc> getWelds(const ZExCSubWelding& subWelding, ELocation location);
    // Those of a group; its contours are the only ones so far.
    static std::vector<ZExCSymbolDesc> getWeldDesc(const ZExWeldStyleWrapper& style, ELocation location);

    // After another symbol was chosen: what the two sides no longer can have together goes.
    static void checkVisibility(ZExCSubWelding subWelding);
    static bool allowedIdentLine(const ZExCSubWelding& subWelding);
    static int allowedStaggerType(const ZExCSubWelding& subWelding); // 0: none
    static bool allowedSpacer(const ZExCSubWelding& subWelding);

    // Null: the standard has none.
    static const ZExCWeldService* GetSecondaryFilletService(ZExStandardStyle::StandardType standard);
    static const ZExCWeldService* GetFieldService(ZExStandardStyle::StandardType standard);
    static const ZExCWeldService* GetAllArroundService(ZExStandardStyle::StandardType standard);
};
