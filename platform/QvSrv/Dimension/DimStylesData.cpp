/*
 * Fills the editable copy of a dimension style and handles those of its settings that need more
 * than a generated accessor. SetValuesFromStyle comes first and sets the base for comparison;
 * Initialize then replaces the edited settings with those of a note.
 */
#include "QvSrv/Dimension/DimStylesData.h"

#include "QvSrv/Style/FontUtil.h"
#include "Ze/Annotation/HoleNoteState.h"

void QVxDimStylesData::SetValuesFromStyle(const ZExDimensionStyleWrapper& style, ZOxSceneDoc* document)
{
    const ZExDimensionStyleData& data = style.GetData();
    linearPrecision = data.linearPrecision;
    angularPrecision = data.angularPrecision;
    isLinearFractional = data.isLinearFractional;
    isAngularDecimal = data.isAngularDecimal;
    isAlternateFractional = data.isAlternateFractional;
    alternateUnit = data.alternateUnit;
    // Both copies start out equal, so no setting counts as edited yet.
    m_notes = m_stored = data.notes;
    m_lengthUnit = data.lengthUnit;
    m_textStyle = style.GetTextStyle();
    m_document = document;
}

void QVxDimStylesData::Initialize(const ZExHoleNoteState& note)
{
    // Must come before the setters below, which write into m_notes and would be overwritten.
    // m_stored keeps the style's settings, so GetEditFlag then shows where the note differs.
    m_notes = note.GetSettings();
    // A slot has neither tap drill nor thread direction to take over, and its flags are kept by
    // slot type instead of hole type.
    if (note.IsSlot()) {
        SetSlotUseDefault(note.GetDimStyleSlotType(), note.UsesDefault());
        SetSlotUsePartUnits(note.GetDimStyleSlotType(), note.UsesPartUnits());
        return;
    }
    const eHoleType type = note.GetDimStyleHoleType();
    SetHoleUseDefault(type, note.UsesDefault());
    SetHoleUsePartUnits(type, note.UsesPartUnits());
    SetHoleShowTapDrill(type, note.ShowsTapDrill());
    SetHoleShowRightHanded(type, note.HasFlag(ZExHoleNoteState::RightHanded));
}

int QVxDimStylesData::GetFontId() const
{
    // Both are dereferenced for the lookup; -1 stands for no font.
    return m_textStyle && m_document ? QVxFontUtil::GetFontId(*m_textStyle, *m_document) : -1;
}

std::wstring QVxDimStylesData::GetHoleFormat(eHoleType type) const
{
    return GetHoleUseDefault(type) ? ZExDimensionStyle::GetDefaultHoleFormat(type)
                                   : m_notes.GetText(ZExNoteSetting::HoleFormat, type);
}

void QVxDimStylesData::SetHoleFormat(eHoleType type, const std::wstring& format)
{
    // Leaves the flag for the default format alone. While that is on, GetHoleFormat goes on
    // returning the default, and the text stored here shows once it is off.
    m_notes.SetText(ZExNoteSetting::HoleFormat, type, format);
}

std::wstring QVxDimStylesData::GetSlotFormat(eSlotType type) const
{
    return GetSlotUseDefault(type) ? ZExDimensionStyle::GetDefaultSlotFormat(type)
                                   : m_notes.GetText(ZExNoteSetting::SlotFormat, type);
}

void QVxDimStylesData::SetSlotFormat(eSlotType type, const std::wstring& format)
{
    // As with holes, the text is kept but not returned while the slot type uses its default.
    m_notes.SetText(ZExNoteSetting::SlotFormat, type, format);
}
