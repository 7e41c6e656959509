/*
 * Keeps the note settings of a dimension style as differences from the usual values. A table made
 * from the lists in the header turns a value and an attribute into a setting's number, and this
 * number together with a type gives the key in the maps. Reading falls back on the usual value
 * when there is no entry. Setting a usual value removes the entry, so that settings changed back
 * through Set and SetText compare equal to untouched ones.
 */
#include "Ze/NoteSettings.h"

#include "Ze/DimensionStyle.h"

#include <algorithm>

namespace {

// Indexed by ZExNoteValue. Both come from the same lists, which therefore must be expanded in the
// same order here and in the enumeration.
constexpr struct
{
    bool isAngle;
    int first, step;        // of its numbers
    int alternate, altStep; // 0: none
} kNoteValues[] = {
#define ZE_LENGTH(Note, Value, first, step, alternate, altStep) {false, first, step, alternate, altStep},
#define ZE_ANGLE(Note, Value, first, step) {true, first, step, 0, 0},
#define ZE_FACTOR(Note, Value, first) {false, first, 0, 0, 0},
    ZE_HOLE_VALUES(ZE_LENGTH, ZE_ANGLE) ZE_SLOT_VALUES(ZE_LENGTH, ZE_ANGLE)
        ZE_PLAIN_NOTE_VALUES(ZE_LENGTH, ZE_ANGLE, ZE_FACTOR)
#undef ZE_LENGTH
#undef ZE_ANGLE
#undef ZE_FACTOR
};

constexpr int kNumbersOfType = 1000;

// Setting 135 of type 2 has the key 2135, and its fraction flag, 500 further on, 2635. A setting
// must lie between 0 and 999, or it would run into the numbers of another type.
int KeyOf(int setting, int type)
{
    return type * kNumbersOfType + setting;
}

std::array<double, ZExNoteSettings::kMarkers> MakeUsual()
{
    constexpr int kDecimals = 3, kDecimalsOfAngles = 2;
    // Starts with zeros, so every setting that isn't mentioned below is usually 0, or off.
    std::array<double, ZExNoteSettings::kMarkers> usual{};
    for (int i = 0; i < int(ZExNoteValue::Count); ++i) {
        const ZExNoteValue value{i};
        const auto set = [&](ZExNoteAttribute attribute, int number) {
            // Angles have no alternate unit and factors only a precision. GetNumber gives −1 for
            // what they lack, which must not be used as an index.
            if (const int setting = ZExNoteSettings::GetNumber(value, attribute); setting >= 0)
                usual[setting] = number;
        };
        for (const auto precision : {ZExNoteAttribute::Precision, ZExNoteAttribute::TolPrecision,
                                     ZExNoteAttribute::AltPrecision, ZExNoteAttribute::AltTolPrecision})
            set(precision, ZExNoteSettings::IsAngle(value) ? kDecimalsOfAngles : kDecimals);
        set(ZExNoteAttribute::TolMethod, ZExDimStyle::eSymmetric);
    }
    for (const auto isOn :
         {ZExNoteSetting::HoleUseGlobalPrecision, ZExNoteSetting::SlotUseGlobalPrecision,
          ZExNoteSetting::ChamferUseGlobalPrecision, ZExNoteSetting::BendNoteUseGlobalPrecision,
          ZExNoteSetting::PunchNoteUseGlobalPrecision, ZExNoteSetting::HoleUseDefault, ZExNoteSetting::SlotUseDefault})
        usual[int(isOn)] = true;
    return usual;
}

double GetUsual(int setting)
{
    static const std::array<double, ZExNoteSettings::kMarkers> usual = MakeUsual();
    // The fraction flags lie beyond the markers, from 500 on, so they are usually 0: a precision
    // means decimals until it is set otherwise.
    return setting >= 0 && setting < ZExNoteSettings::kMarkers ? usual[setting] : 0;
}

std::wstring GetUsualText(ZExNoteSetting setting)
{
    switch (setting) {
    case ZExNoteSetting::HoleQuantityNoteStr:
    case ZExNoteSetting::SlotQuantityNoteStr:
        return ZExDimensionStyle::GetHoleQuantityToken() + L"x ";
    case ZExNoteSetting::PunchNoteQuantityNoteStr:
        return ZExDimensionStyle::GetPunchNoteQuantityToken() + L"x ";
    default:
        return {};
    }
}

} // namespace

bool ZExNoteSettings::IsAngle(ZExNoteValue value)
{
    return kNoteValues[int(value)].isAngle;
}

bool ZExNoteSettings::IsFreeOfPart(ZExNoteValue value)
{
    return value == ZExNoteValue::HoleCSinkDepth || value == ZExNoteValue::HoleTapDrillDia ||
           value == ZExNoteValue::SlotCSinkDepth;
}

int ZExNoteSettings::GetNumber(ZExNoteValue value, ZExNoteAttribute attribute)
{
    const auto& numbers = kNoteValues[int(value)];
    // Comes before the check of the step, since a factor has a precision although its step is 0.
    if (attribute == ZExNoteAttribute::Precision)
        return numbers.first;
    // Relies on the order of the attributes, with those of the alternate unit last. For HoleDia,
    // HasTolerance is 135 + 9 = 144 and TolPrecision 135 + 9 * 5 = 180, while AltTolPrecision is
    // counted from the alternate number: 192 + 8 = 200.
    if (attribute < ZExNoteAttribute::AltPrecision)
        return numbers.step ? numbers.first + numbers.step * int(attribute) : -1;
    const int place = int(attribute) - int(ZExNoteAttribute::AltPrecision);
    return numbers.alternate ? numbers.alternate + numbers.altStep * place : -1;
}

double ZExNoteSettings::Get(int setting, int type) const
{
    const auto found = m_numbers.find(KeyOf(setting, type));
    return found == m_numbers.end() ? GetUsual(setting) : found->second;
}

std::wstring ZExNoteSettings::GetText(ZExNoteSetting setting, int type) const
{
    const auto found = m_texts.find(KeyOf(int(setting), type));
    return found == m_texts.end() ? GetUsualText(setting) : found->second;
}

bool ZExNoteSettings::Set(int setting, int type, double value)
{
    if (Get(setting, type) == value)
        return false;
    // If the precision 135 of type 1 goes from the usual 3 to 2, the entry 1135 appears; going
    // back to 3 erases it.
    if (value == GetUsual(setting))
        m_numbers.erase(KeyOf(setting, type));
    else
        m_numbers[KeyOf(setting, type)] = value;
    return true;
}

bool ZExNoteSettings::SetText(ZExNoteSetting setting, int type, std::wstring text)
{
    if (GetText(setting, type) == text)
        return false;
    if (text == GetUsualText(setting))
        m_texts.erase(KeyOf(int(setting), type));
    else
        m_texts[KeyOf(int(setting), type)] = std::move(text);
    return true;
}

bool ZExNoteSettings::IsSame(const ZExNoteSettings& other, int setting) const
{
    const auto select = [&](const auto& values) {
        std::remove_cvref_t<decltype(values)> selected;
        // Strips the type and the fraction offset from the key: 2635 becomes 635 and then 135. Two
        // styles thus differ in a precision also when only its fraction flag differs, for
        // whichever type. The setting asked for must be below 500.
        std::ranges::copy_if(values, std::inserter(selected, selected.end()),
                             [&](const auto& each) { return each.first % kNumbersOfType % kFractions == setting; });
        return selected;
    };
    return select(m_numbers) == select(other.m_numbers) && select(m_texts) == select(other.m_texts);
}
