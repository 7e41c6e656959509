// A dimension style as the dialogs of notes edit it: a copy, which its caller keeps or stores.
#pragma once

#include "Ze/DimensionStyle.h"

// Keeps the note settings of a dimension style twice: one copy is edited, the other stays as the
// style gave it, so that changes can be told setting by setting. SetValuesFromStyle fills both,
// and Initialize may then lay a note's own settings over the edited one. The accessors for single
// values are generated by macros from lists of note values and lead through the Get and Set
// overloads to the edited copy. Nothing here writes back to the style; the caller fetches the
// result with GetNotes.
class ZExHoleNoteState;
class ZOxSceneDoc;

// Call SetValuesFromStyle before Initialize or any setter: it replaces the edited settings, so
// what was set earlier would be lost. A copy of the object has settings of its own but refers to
// the same text style and document.
class QVxDimStylesData
{
public:
    using eHoleType = ZExDimStyle::eHoleType;
    using eSlotType = ZExDimStyle::eSlotType;
    using eTolMethod = ZExDimStyle::eTolMethod;

    // The fonts are those of the document.
    void SetValuesFromStyle(const ZExDimensionStyleWrapper& style, ZOxSceneDoc* document);
    void Initialize(const ZExHoleNoteState& note); // takes what the note says itself

    // Has no setter, as the unit comes with the style and isn't edited here.
    ZExUnitUtil::ELengthUnit GetLengthUnit() const { return m_lengthUnit; }
    const TQuRef<ZExTextStyle>& GetTextStyle() const { return m_textStyle; }
    // Gives -1 until a text style and a document have been set.
    int GetFontId() const;
    std::wstring GetGDTFontName() const { return L"ZYGDT"; } // of symbols

    // These values hold until a style is read. They are plain copies: changing them alters neither
    // the style nor the note settings already made. The two flags for fractions matter to later
    // calls of Set, which read them at that moment.
    int linearPrecision = 3;
    int angularPrecision = 2;
    bool isLinearFractional = false;
    bool isAngularDecimal = true;
    bool isAlternateFractional = false;
    ZExUnitUtil::ELengthUnit alternateUnit = ZExUnitUtil::Inch;

    // --- Any setting of a note, by its number or by what it says of a value
    bool GetEditFlag(int setting) const { return !m_notes.IsSame(m_stored, setting); } // differs from the style
    // The reference shows later edits too; copy the settings to keep a state.
    const ZExNoteSettings& GetNotes() const { return m_notes; }
    // Replaces the edited settings as a whole. The style's copy stays, so GetEditFlag still
    // compares with the style.
    void SetNotes(ZExNoteSettings notes) { m_notes = std::move(notes); }

    // A value and an attribute together make one setting number, and the type picks the entry
    // under it. Notes that have no types use 0.
    double Get(ZExNoteValue value, ZExNoteAttribute attribute, int type = 0) const
    {
        return m_notes.Get(ZExNoteSettings::GetNumber(value, attribute), type);
    }
    // Stores the number and, for a precision, also whether it is meant as a fraction. With
    // isLinearFractional on, a Precision of 3 is stored as 3 and marked as a fraction; with
    // isInUnitOfStyle false the same call stores 3 and clears the mark.
    void Set(ZExNoteValue value, ZExNoteAttribute attribute, int type, double number, bool isInUnitOfStyle = true)
    {
        const int setting = ZExNoteSettings::GetNumber(value, attribute);
        m_notes.Set(setting, type, number);
        // Only the two precisions of the value itself carry the mark. Those of tolerances are
        // stored as bare numbers, and the alternate precision follows its own flag whatever
        // isInUnitOfStyle says.
        if (attribute == ZExNoteAttribute::Precision)
            m_notes.SetFraction(setting, type, isLinearFractional && isInUnitOfStyle);
        else if (attribute == ZExNoteAttribute::AltPrecision)
            m_notes.SetFraction(setting, type, isAlternateFractional);
    }
    // Settings that belong to no single value have their number in the enum already, so GetNumber
    // isn't needed. They lie in the same m_notes, which holds numbers as double; the cast drops
    // any fraction.
    int Get(ZExNoteSetting setting, int type = 0) const { return int(m_notes.Get(int(setting), type)); }
    // Never touches the mark for fractions, unlike the overload for values.
    void Set(ZExNoteSetting setting, int type, int number) { m_notes.Set(int(setting), type, number); }

    // --- What is said of the values of holes and slots: GetHoleDiaPrecision, SetSlotShowWidthTolerance, …
#define QVX_ACCESSORS(Type, Name, value, attribute)                                                                    \
    Type Get##Name(NoteType type) const { return Type(Get(ZExNoteValue::value, ZExNoteAttribute::attribute, type)); }  \
    void Set##Name(NoteType type, Type number) { Set(ZExNoteValue::value, ZExNoteAttribute::attribute, type, number); }
// Makes the accessors that angles and lengths have in common. Hole and Dia give
// GetHoleDiaPrecision, which reads the Precision of HoleDia; Slot and Width give
// SetSlotShowWidthTolerance, which writes HasTolerance of SlotWidth. Further arguments from the
// lists are accepted and ignored.
#define QVX_ANGLE(Note, Value, ...)                                                                                    \
    QVX_ACCESSORS(int, Note##Value##Precision, Note##Value, Precision)                                                 \
    QVX_ACCESSORS(bool, Note##Show##Value##Tolerance, Note##Value, HasTolerance)                                       \
    QVX_ACCESSORS(double, Note##Value##UpperTolerance, Note##Value, Upper)                                             \
    QVX_ACCESSORS(double, Note##Value##LowerTolerance, Note##Value, Lower)                                             \
    QVX_ACCESSORS(eTolMethod, Note##Value##TolMethod, Note##Value, TolMethod)                                          \
    QVX_ACCESSORS(int, Note##Value##TolPrecision, Note##Value, TolPrecision)
// A length has what an angle has, and precisions in the alternate unit besides. Alt goes into the
// name of the accessor only: GetHoleAltDiaPrecision still reads the value HoleDia, with the
// attribute AltPrecision.
#define QVX_LENGTH(Note, Value, ...)                                                                                   \
    QVX_ANGLE(Note, Value)                                                                                             \
    QVX_ACCESSORS(int, Note##Alt##Value##Precision, Note##Value, AltPrecision)                                         \
    QVX_ACCESSORS(int, Note##Alt##Value##TolPrecision, Note##Value, AltTolPrecision)
// NoteType is replaced where the lists expand, so the same macros take hole types here and slot
// types after the redefinition. It must stay defined until the list has been expanded.
#define NoteType eHoleType
    ZE_HOLE_VALUES(QVX_LENGTH, QVX_ANGLE)
#undef NoteType
#define NoteType eSlotType
    ZE_SLOT_VALUES(QVX_LENGTH, QVX_ANGLE)
#undef NoteType
#undef QVX_LENGTH
#undef QVX_ANGLE
#undef QVX_ACCESSORS

    // --- Of those of chamfers, bends and punches: GetChamferDist1Precision, SetBendNoteRadiusMaximumValue, …
#define QVX_ACCESSORS(Type, Name, value, attribute)                                                                    \
    Type Get##Name() const { return Type(Get(ZExNoteValue::value, ZExNoteAttribute::attribute)); }                     \
    void Set##Name(Type number) { Set(ZExNoteValue::value, ZExNoteAttribute::attribute, 0, number); }
#define QVX_ANGLE(Note, Value, ...)                                                                                    \
    QVX_ACCESSORS(int, Note##Value##Precision, Note##Value, Precision)                                                 \
    QVX_ACCESSORS(bool, Note##Value##UseTolerance, Note##Value, HasTolerance)                                          \
    QVX_ACCESSORS(double, Note##Value##MaximumValue, Note##Value, Upper)                                               \
    QVX_ACCESSORS(double, Note##Value##MinimumValue, Note##Value, Lower)                                               \
    QVX_ACCESSORS(eTolMethod, Note##Value##TolMethod, Note##Value, TolMethod)                                          \
    QVX_ACCESSORS(int, Note##Value##TolPrecision, Note##Value, TolPrecision)
#define QVX_LENGTH(Note, Value, ...)                                                                                   \
    QVX_ANGLE(Note, Value)                                                                                             \
    QVX_ACCESSORS(int, Note##Alt##Value##Precision, Note##Value, AltPrecision)                                         \
    QVX_ACCESSORS(int, Note##Alt##Value##TolPrecision, Note##Value, AltTolPrecision)
#define QVX_FACTOR(Note, Value, ...) QVX_ACCESSORS(int, Note##Value##Precision, Note##Value, Precision)
    ZE_PLAIN_NOTE_VALUES(QVX_LENGTH, QVX_ANGLE, QVX_FACTOR)
#undef QVX_FACTOR
#undef QVX_LENGTH
#undef QVX_ANGLE
#undef QVX_ACCESSORS

    // --- Of whole notes
#define QVX_SETTING(Type, Name)                                                                                        \
    Type Get##Name() const { return Type(Get(ZExNoteSetting::Name)); }                                                 \
    void Set##Name(Type value) { Set(ZExNoteSetting::Name, 0, value); }
#define QVX_SETTING_OF(NoteType, Type, Name)                                                                           \
    Type Get##Name(NoteType type) const { return Type(Get(ZExNoteSetting::Name, type)); }                              \
    void Set##Name(NoteType type, Type value) { Set(ZExNoteSetting::Name, type, value); }
#define QVX_TEXT(Name)                                                                                                 \
    std::wstring Get##Name() const { return m_notes.GetText(ZExNoteSetting::Name, 0); }                                \
    void Set##Name(const std::wstring& text) { m_notes.SetText(ZExNoteSetting::Name, 0, text); }
    QVX_SETTING_OF(eHoleType, bool, HoleUseTolerance)
    QVX_SETTING_OF(eHoleType, bool, HoleUseGlobalPrecision)
    QVX_SETTING_OF(eHoleType, bool, HoleUseDefault)
    QVX_SETTING_OF(eHoleType, bool, HoleShowTapDrill)
    QVX_SETTING_OF(eHoleType, bool, HoleShowRightHanded)
    QVX_SETTING_OF(eHoleType, bool, HoleUsePartUnits)
    QVX_SETTING_OF(eSlotType, bool, SlotUseTolerance)
    QVX_SETTING_OF(eSlotType, bool, SlotUseGlobalPrecision)
    QVX_SETTING_OF(eSlotType, bool, SlotUseDefault)
    QVX_SETTING_OF(eSlotType, bool, SlotUsePartUnits)
    QVX_SETTING(bool, ChamferUseGlobalPrecision)
    QVX_SETTING(bool, BendNoteUseGlobalPrecision)
    QVX_SETTING(bool, PunchNoteUseGlobalPrecision)
    QVX_SETTING(ZExDimStyle::eHoleQtyVarDefinition, HoleQtyVariableDefinition)
    QVX_SETTING(ZExDimStyle::eHoleQtyVarDefinition, SlotQtyVariableDefinition)
    QVX_SETTING(ZExDimStyle::ePunchNoteQtyVarDefinition, PunchNoteQtyVariableDefinition)
    QVX_TEXT(HoleQuantityNoteStr)
    QVX_TEXT(SlotQuantityNoteStr)
    QVX_TEXT(PunchNoteQuantityNoteStr)
#undef QVX_SETTING
#undef QVX_SETTING_OF
#undef QVX_TEXT

    // The usual format as long as the type uses that; otherwise the type's own, which may be empty.
    std::wstring GetHoleFormat(eHoleType type) const;
    // Doesn't switch the type away from its default format; call SetHoleUseDefault with false for
    // the text to be returned.
    void SetHoleFormat(eHoleType type, const std::wstring& format);
    std::wstring GetSlotFormat(eSlotType type) const;
    void SetSlotFormat(eSlotType type, const std::wstring& format);

private:
    // Only SetValuesFromStyle writes m_stored. Any other method that did so would make GetEditFlag
    // lose its base.
    ZExNoteSettings m_notes, m_stored; // as edited, and as the style has them
    ZExUnitUtil::ELengthUnit m_lengthUnit = ZExUnitUtil::Millimeter;
    // Null until a style has been read.
    TQuRef<ZExTextStyle> m_textStyle;
    // Not owned. The document has to outlive the calls of GetFontId, which dereferences it.
    ZOxSceneDoc* m_document = nullptr;
};
