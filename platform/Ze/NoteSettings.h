// What a dimension style says of the notes of features. Holes and slots have settings of their own for each of their
// types, over 4,000 in all: a style holds only those that aren't the usual ones.
//
// Each setting has a number, which files hold: that of its edit marker.
#pragma once

#include "Ze/DimStyle.h"

#include <array>
#include <map>
#include <string>

// What can be said of a value that a note shows.
enum class ZExNoteAttribute : int
{
    Precision,
    HasTolerance,
    Upper, // or the largest value
    Lower, // or the smallest
    TolMethod,
    TolPrecision,
    AltPrecision, // in the alternate unit, which angles don't have
    AltTolPrecision,
};

// The values that notes show:
//     kind (note, value, number of the precision, distance to that of the next attribute, the same in alternate units)
// The settings of one attribute stand side by side. Factors have nothing but a precision.
#define ZE_HOLE_VALUES(LENGTH, ANGLE)                                                                                  \
    LENGTH(Hole, Dia, 135, 9, 192, 8)                                                                                  \
    LENGTH(Hole, Depth, 136, 9, 193, 8)                                                                                \
    LENGTH(Hole, CBore, 137, 9, 194, 8)                                                                                \
    LENGTH(Hole, CBoreDepth, 138, 9, 195, 8)                                                                           \
    LENGTH(Hole, CSink, 139, 9, 196, 8)                                                                                \
    ANGLE(Hole, CSinkAngle, 140, 9)                                                                                    \
    LENGTH(Hole, CSinkDepth, 141, 9, 197, 8)                                                                           \
    LENGTH(Hole, ThreadDepth, 142, 9, 198, 8)                                                                          \
    LENGTH(Hole, TapDrillDia, 143, 9, 199, 8)
#define ZE_SLOT_VALUES(LENGTH, ANGLE)                                                                                  \
    LENGTH(Slot, Width, 235, 10, 295, 9)                                                                               \
    LENGTH(Slot, Length, 236, 10, 296, 9)                                                                              \
    LENGTH(Slot, Depth, 237, 10, 297, 9)                                                                               \
    LENGTH(Slot, CBoreWidth, 238, 10, 298, 9)                                                                          \
    LENGTH(Slot, CBoreDepth, 239, 10, 299, 9)                                                                          \
    LENGTH(Slot, CSinkWidth, 240, 10, 300, 9)                                                                          \
    ANGLE(Slot, CSinkAngle, 241, 10)                                                                                   \
    LENGTH(Slot, CSinkDepth, 242, 10, 301, 9)                                                                          \
    LENGTH(Slot, CBoreLength, 243, 10, 302, 9)                                                                         \
    LENGTH(Slot, CSinkLength, 244, 10, 303, 9)
#define ZE_PLAIN_NOTE_VALUES(LENGTH, ANGLE, FACTOR)                                                                    \
    LENGTH(Chamfer, Dist1, 315, 3, 333, 2)                                                                             \
    LENGTH(Chamfer, Dist2, 316, 3, 334, 2)                                                                             \
    ANGLE(Chamfer, Angle, 317, 3)                                                                                      \
    LENGTH(BendNote, Radius, 342, 2, 356, 1)                                                                           \
    ANGLE(BendNote, Angle, 343, 2)                                                                                     \
    FACTOR(BendNote, KFactor, 354)                                                                                     \
    ANGLE(PunchNote, Angle, 360, 2)                                                                                    \
    LENGTH(PunchNote, Depth, 361, 2, 372, 1)

enum class ZExNoteValue : int
{
#define ZE_LENGTH(Note, Value, ...) Note##Value,
#define ZE_ANGLE(Note, Value, ...) Note##Value,
    ZE_HOLE_VALUES(ZE_LENGTH, ZE_ANGLE) ZE_SLOT_VALUES(ZE_LENGTH, ZE_ANGLE)
        ZE_PLAIN_NOTE_VALUES(ZE_LENGTH, ZE_ANGLE, ZE_ANGLE)
#undef ZE_LENGTH
#undef ZE_ANGLE
            Count,
};
constexpr ZExNoteValue TQuLast(ZExNoteValue)
{
    return ZExNoteValue(int(ZExNoteValue::Count) - 1);
}

// The settings of whole notes.
enum class ZExNoteSetting : int
{
    HoleUseTolerance = 128, // that of the part
    HoleUseGlobalPrecision,
    HoleUseDefault, // the usual format
    HoleShowTapDrill,
    HoleShowRightHanded,
    HoleUsePartUnits,
    HoleFormat,
    HoleQuantityNoteStr = 208,
    HoleQtyVariableDefinition,
    SlotQuantityNoteStr = 227,
    SlotQtyVariableDefinition,
    SlotUseTolerance,
    SlotUseGlobalPrecision,
    SlotUseDefault,
    SlotUsePartUnits,
    SlotFormat,
    ChamferUseGlobalPrecision = 314,
    BendNoteUseGlobalPrecision = 341,
    PunchNoteUseGlobalPrecision = 359,
    PunchNoteQuantityNoteStr = 374,
    PunchNoteQtyVariableDefinition,
};

class ZExNoteSettings
{
public:
    static constexpr int kMarkers = 376;

    static bool IsAngle(ZExNoteValue value);
    static bool IsFreeOfPart(ZExNoteValue value); // has its own tolerance also while the part's are used
    static int GetNumber(ZExNoteValue value, ZExNoteAttribute attribute); // −1: there is none

    // Of a type of hole or slot; other notes have type 0. What nobody has set is as usual.
    double Get(int setting, int type) const;
    std::wstring GetText(ZExNoteSetting setting, int type) const;
    // False when it was so already.
    bool Set(int setting, int type, double value);
    bool SetText(ZExNoteSetting setting, int type, std::wstring text);
    // Of a precision, see ZExPrecision.
    bool IsFraction(int setting, int type) const { return Get(setting + kFractions, type) != 0; }
    void SetFraction(int setting, int type, bool isFraction) { Set(setting + kFractions, type, isFraction); }

    bool IsSame(const ZExNoteSettings& other, int setting) const; // for all types

    bool operator==(const ZExNoteSettings&) const = default;
    template <class Archive> friend void TQuFields(Archive& archive, ZExNoteSettings& settings)
    {
        archive(settings.m_numbers, settings.m_texts);
    }

private:
    static constexpr int kFractions = 500; // from a precision to what is said of it

    std::map<int, double> m_numbers; // the type, and the number of the setting behind it in three digits
    std::map<int, std::wstring> m_texts;
};
