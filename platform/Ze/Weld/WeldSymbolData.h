// A weld symbol of one line as the dialogs of welds work with it: each value has a name, whatever its place is in the
// standard. A side can be linked to a weld, whose values it then shows.
#pragma once

#include "Fusari/WeldData.h"
#include "Ze/Weld/WeldCatalog.h"

class ZExWeldState;

class ZExWeldSymbolData
{
public:
    using StandardType = ZExStandardStyle::StandardType;

    struct Side
    {
        WIxSym::SubSymbolType type = WIxSym::None, contour = WIxSym::None;
        bool isBrazed = false;
        std::wstring prefix{}, smallLeg{}, size{}, length{}, pitch{}, number{}, spacing{}, thickness{}, method{},
            angle{}, gap{};
        bool hasSecondary = false; // a fillet on top, which then has the contour
        std::wstring secondarySmallLeg{}, secondarySize{}, secondaryLength{}, secondaryPitch{}, secondaryNumber{},
            secondarySpacing{}, secondaryMethod{};
        WIxSym::SubSymbolType secondaryContour = WIxSym::None;

        TQuRef<KYxNode> link{};
        bool isLinkedToNewWeld = false; // to the one that is made together with the symbol

        bool operator==(const Side&) const = default;
    };

    KYxWeldFeatures consumedFeatures{}; // that the symbol describes
    StandardType standard = ZExStandardData::Ansi;
    int identLineType = 0;
    int staggerType = 0; // 0: none; 4, 5, 6: the three ways
    bool hasSpacer = false, hasNote = false, isFieldWeld = false;
    int allAround = 0;
    std::wstring tailNote{}, presetId{}, presetName{};
    Side arrowSide{}, otherSide{};

    // Whether new symbols have the side at which the arrow points above the line. The dialogs show theirs below it.
    static bool IsArrowOtherSwapNeeded(StandardType standard)
    {
        return standard != ZExStandardData::Ansi && standard != ZExStandardData::Jis;
    }

    static constexpr int kVersion = 4; // of the symbols that we make

    // The first line of a symbol. Texts are as they are read; formats of a text that hasn't changed stay.
    static ZExWeldSymbolData Of(const ZExWeldState& state);
    void ApplyTo(ZExWeldState& state) const;
    // What a weld says to a side that is linked to it, with lengths in the unit of the drafting standard.
    static KYxWeldData DescribeWeld(const TQuRef<KYxWeldFeature>& weld);

    bool operator==(const ZExWeldSymbolData&) const = default;
};
