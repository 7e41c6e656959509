// How dimensions and the notes of features are written: what drafting standards know, by number. Files hold the
// numbers.
#pragma once

class ZExDimStyle
{
public:
    enum eFractionStackStyle : int
    {
        eNotStacked = -1,
        eHorizontal = 0,
        eDiagonal = 1,
        eTolerance = 2 // on top of each other, without a line
    };
    enum eTolMethod : int
    {
        ePlain = 0,
        eBasic = 1,
        eReference = 2,
        eSymmetric = 3,
        eDeviation = 4,
        eLimitsStacked = 5,
        eLimitsLinear = 6,
        eMaximum = 7,
        eMinimum = 8,
        eFitsStacked = 9,
        eFitsLinear = 10,
        eFitsLimits = 11,
        eFitsTolerance = 12,
    };

    // What a hole looks like; GetHoleForm takes it apart.
    enum eHoleType : int
    {
        eThroughHole = 0,
        eBlindHole = 15,
        eBlindCounterbore = 20,
        eBlindCountersink = 25,
        eHoleTypes = 52, // their number
    };
    friend constexpr eHoleType TQuLast(eHoleType) { return eHoleType(eHoleTypes - 1); }
    enum eSlotType : int
    {
        eThroughSlot = 0,
        eSlotWithCounterbore = 1,
        eSlotWithCountersink = 2,
        eBlindSlot = 3,
        eBlindSlotWithCounterbore = 4,
        eBlindSlotWithCountersink = 5,
        eSlotWithSpotface = 6,
        eBlindSlotWithSpotface = 7,
        eSlotTypes = 8, // their number
    };
    friend constexpr eSlotType TQuLast(eSlotType) { return eBlindSlotWithSpotface; }

    // What the quantity in a note counts.
    enum eHoleQtyVarDefinition : int
    {
        eHolesOfFeature = 0,
        eHolesOfFace = 1,
    };
    enum ePunchNoteQtyVarDefinition : int
    {
        ePunchesOfFace = 0,
        ePunchesOfFeature = 1,
    };

    enum EHead
    {
        NoHead,
        Counterbore,
        Countersink,
        Spotface, // has the sizes of a counterbore
    };
    struct HoleForm
    {
        bool isBlind = false;
        EHead head = NoHead;
        bool isThreaded = false;
        bool isTapered = false;      // the thread
        bool hasThreadDepth = false; // otherwise the thread is as deep as the hole
        bool showsTapDrill = false;

        bool operator==(const HoleForm&) const = default;
    };
    static HoleForm GetHoleForm(eHoleType type);
    struct SlotForm
    {
        bool isBlind = false;
        EHead head = NoHead;
    };
    static SlotForm GetSlotForm(eSlotType type);
};
