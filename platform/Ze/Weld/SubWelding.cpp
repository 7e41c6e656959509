/*
 * Reads and edits welds and the lines they belong to, and finds the labels, prefixes and suffixes
 * of their values. ZExCWeld and ZExCSubWelding keep a state and a position rather than the data,
 * which they look up anew through Get. Edits go through ChangeWeld or ChangeLine to the state's
 * ChangeData and do nothing when their target is absent. What a value's index means can depend on
 * the weld's type and the standard, as listed by ZExWeldCatalog.
 */
#include "Ze/Weld/SubWelding.h"

#include "JAx/Message.h"
#include "Ze/Weld/Resources.h"
#include "Ze/Weld/WeldCatalog.h"
#include "Ze/Weld/WeldState.h"

// --- A weld ----------------------------------------------------------------------------------------------------------

const ZExWeldData* ZExCWeld::Get() const
{
    const ZExSubWeldingData* const line = ZExCSubWelding(m_state, m_subWelding).Get();
    if (!line)
        return nullptr;
    const std::vector<ZExWeldData>& welds = m_isArrowSide ? line->arrowSide : line->otherSide;
    const size_t index = m_isFirst ? 0 : 1;
    return index < welds.size() ? &welds[index] : nullptr;
}

template <class Change> void ZExCWeld::ChangeWeld(const Change& change) const
{
    // Get proves that the state, the line and the weld exist, so the index 0 or 1 below stays
    // within the vector.
    if (Get())
        m_state->ChangeData(m_subWelding, [&](ZExSubWeldingData& line) {
            change((m_isArrowSide ? line.arrowSide : line.otherSide)[m_isFirst ? 0 : 1]);
        });
}

ZExCSubWelding ZExCWeld::GetSubWelding() const
{
    return {m_state, m_subWelding};
}

void ZExCWeld::setWeldType(uint32_t type, int group)
{
    // Without a state Ansi merely fills the variable; ChangeWeld then doesn't run the lambda.
    const auto standard = m_state ? m_state->GetStandard() : ZExStandardData::Ansi;
    ChangeWeld([&](ZExWeldData& weld) {
        if (weld.type == type && weld.group == group)
            return;
        // What means the same stays.
        const std::wstring_view before = ZExWeldCatalog::GetFields(standard, weld.type, !m_isFirst),
                                after = ZExWeldCatalog::GetFields(standard, type, !m_isFirst);
        // Each value moves to the place its field's letter has in the new type. With fields "abc"
        // before and "ca" after, the value at 2 goes to 0, the one at 0 goes to 1, and the one at
        // 1 is dropped.
        std::map<int, std::wstring> values;
        const int start = m_isFirst ? 0 : ZExWeldValue::Secondary;
        for (const auto& [index, text] : weld.values) {
            // From Positions on an index isn't a place among the type's fields, so it stays as it
            // is.
            if (index >= ZExWeldValue::Positions) {
                values.emplace(index, text);
                continue;
            }
            const auto place = size_t(index - start);
            const size_t found = place < before.size() ? after.find(before[place]) : std::wstring_view::npos;
            if (found != std::wstring_view::npos)
                values.emplace(start + int(found), text);
        }
        weld.values = std::move(values);
        weld.type = type;
        weld.group = group;
        // Contour and brazing carry over only if the new type can have them.
        if (!ZExWeldCatalog::HasContour(standard, type, m_isArrowSide))
            weld.contour = 0;
        weld.isBrazed = weld.isBrazed && ZExWeldCatalog::CanBeBrazed(standard, type);
    });
}

void ZExCWeld::setContourType(uint32_t type)
{
    ChangeWeld([&](ZExWeldData& weld) {
        weld.contour = type;
        // Finishing goes with the contour, so its value is erased too; the first and the second
        // weld have separate indices for it.
        if (type == 0)
            weld.values.erase(m_isFirst ? ZExWeldValue::Finishing : ZExWeldValue::SecondaryFinishing);
    });
}

void ZExCWeld::setBrazingBool(bool on)
{
    ChangeWeld([&](ZExWeldData& weld) { weld.isBrazed = on; });
}

int ZExCWeld::staggered() const
{
    const int association = Get() ? GetSubWelding().associationType() : 0;
    // A missing weld or an association below FirstStagger gives 0; from there on the result is the
    // association plus 2.
    return association >= ZExSubWeldingData::FirstStagger ? association + 2 : 0;
}

void ZExCWeld::SetPrefix(const std::wstring& text)
{
    ChangeWeld([&](ZExWeldData& weld) { weld.prefix = text; });
}

std::wstring ZExCWeld::GetValue(int index) const
{
    const ZExWeldData* const weld = Get();
    if (!weld)
        return {};
    if (index == ZExWeldValue::Brazing)
        return weld->isBrazed ? L"1" : L"0";
    const auto found = weld->values.find(index);
    return found == weld->values.end() ? std::wstring() : found->second;
}

void ZExCWeld::SetValue(int index, const std::wstring& text)
{
    // Brazing is kept in isBrazed, not in values: "1" turns it on, any other text turns it off.
    if (index == ZExWeldValue::Brazing)
        return setBrazingBool(text == L"1");
    ChangeWeld([&](ZExWeldData& weld) {
        // An empty text is kept as no entry at all, which GetValue reads back as empty.
        if (text.empty())
            weld.values.erase(index);
        else
            weld.values[index] = text;
    });
}

// --- A line ----------------------------------------------------------------------------------------------------------

const ZExSubWeldingData* ZExCSubWelding::Get() const
{
    return m_state && m_index >= 0 && m_index < m_state->numOfSubWeldings() ? &m_state->GetData(m_index) : nullptr;
}

template <class Change> void ZExCSubWelding::ChangeLine(const Change& change) const
{
    if (Get())
        m_state->ChangeData(m_index, change);
}

void ZExCSubWelding::SetWeld(const std::optional<ZExWeldData>& weld, bool isArrowSide, bool isFirst)
{
    ChangeLine([&](ZExSubWeldingData& line) {
        std::vector<ZExWeldData>& welds = isArrowSide ? line.arrowSide : line.otherSide;
        const size_t index = isFirst ? 0 : 1;
        // Removing the first weld removes the second too, as the side is cut to size 0. A second
        // weld without a first, index 1 with size 0, matches no branch and is ignored.
        if (!weld)
            welds.resize(std::min(welds.size(), index));
        else if (index < welds.size())
            welds[index] = *weld;
        else if (index == welds.size())
            welds.push_back(*weld);
    });
}

void ZExCSubWelding::SetArrowSidePosition(int position)
{
    ChangeLine([&](ZExSubWeldingData& line) { line.arrowSidePosition = ZExSubWeldingData::ESide(position); });
}

void ZExCSubWelding::setAssociationType(int type)
{
    using Line = ZExSubWeldingData;
    // Keeps the value within 0 and LastStagger: -3 becomes 0, and anything above LastStagger
    // becomes LastStagger.
    ChangeLine([&](Line& line) { line.association = Line::EAssociation(std::clamp<int>(type, 0, Line::LastStagger)); });
}

void ZExCSubWelding::setAreaDescType(uint32_t type)
{
    ChangeLine([&](ZExSubWeldingData& line) { line.area = type; });
}

void ZExCSubWelding::SetFieldWeldType(uint32_t type)
{
    ChangeLine([&](ZExSubWeldingData& line) { line.fieldWeld = type; });
}

void ZExCSubWelding::setClosedTail(bool on)
{
    ChangeLine([&](ZExSubWeldingData& line) { line.hasClosedTail = on; });
}

void ZExCSubWelding::SetNotes(const std::wstring& text)
{
    ChangeLine([&](ZExSubWeldingData& line) { line.notes = text; });
}

bool ZExCSubWelding::GetPresetInfo(std::wstring& id, std::wstring& name) const
{
    // An empty id means there is no preset; id and name then keep what the caller had in them.
    if (!Get() || Get()->presetId.empty())
        return false;
    id = Get()->presetId;
    name = Get()->presetName;
    return true;
}

void ZExCSubWelding::SetPresetInfo(const std::wstring& id, const std::wstring& name)
{
    ChangeLine([&](ZExSubWeldingData& line) {
        line.presetId = id;
        line.presetName = name;
    });
}

// --- A value ---------------------------------------------------------------------------------------------------------

static const ZExWeldCatalog::Field* GetWeldField(const ZExCWeld& weld, int index)
{
    const std::wstring_view fields =
        ZExWeldCatalog::GetFields(weld.GetSubWelding().GetState()->GetStandard(), weld.weldType(), !weld.IsFirst());
    // The second weld counts from Secondary, so Secondary + 1 is place 1. A place beyond the
    // type's fields gives null, which callers have to expect.
    const auto place = size_t(weld.IsFirst() ? index : index - ZExWeldValue::Secondary);
    return place < fields.size() ? &ZExWeldCatalog::GetField(fields[place]) : nullptr;
}

std::wstring ZExWeldValue::labelText() const
{
    // Stands for the indices from Positions on that no branch below names.
    uint32_t text = MSG_WELD_METHOD;
    if (m_index < Positions) {
        const ZExWeldCatalog::Field* const field = GetWeldField(m_weld, m_index);
        if (!field)
            return {};
        text = field->meaning;
    } else if (m_index == Contour || m_index == SecondaryContour)
        text = MSG_WELD_CONTOUR;
    else if (m_index == Brazing)
        text = MSG_WELD_BRAZING;
    return JAxUtil::LoadJAxMessage(text);
}

std::wstring ZExWeldValue::prefix() const
{
    // From Positions on there is no field to look up, so the prefix is empty, as it is for a place
    // the type doesn't have.
    const ZExWeldCatalog::Field* const field = m_index < Positions ? GetWeldField(m_weld, m_index) : nullptr;
    return field ? field->prefix : L"";
}

std::wstring ZExWeldValue::suffix() const
{
    const ZExWeldCatalog::Field* const field = m_index < Positions ? GetWeldField(m_weld, m_index) : nullptr;
    return field ? field->suffix : L"";
}
