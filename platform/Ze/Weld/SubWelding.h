// The parts of a weld symbol: welds on both sides of its line, each with its values. They lead into the state that has
// them, so they stay right whatever changes there; those of a symbol that is gone are empty.
#pragma once

#include "Ze/Value.h"
#include "tqu/Ref.h"

#include <array>
#include <map>
#include <optional>
#include <vector>

class ZExWeldState;

struct ZExWeldData
{
    uint32_t type = 0;
    int group = 0;
    uint32_t contour = 0;
    bool isBrazed = false;
    std::wstring prefix{};
    std::map<int, std::wstring> values{}; // escaped, by their places in the dialog

    bool operator==(const ZExWeldData&) const = default;
    template <class Archive> friend void TQuFields(Archive& archive, ZExWeldData& weld)
    {
        archive(weld.type, weld.group, weld.contour, weld.isBrazed, weld.prefix, weld.values);
    }
};

struct ZExSubWeldingData
{
    enum ESide : int
    {
        AboveLine = 0,
        BelowLine = 1,
    };
    friend constexpr ESide TQuLast(ESide) { return BelowLine; }
    enum EAssociation : int // of the welds on both sides
    {
        Opposite = 0,
        Spacer = 1,
        FirstStagger = 2, // the ways in which they stand beside each other
        LastStagger = 4,
    };
    friend constexpr EAssociation TQuLast(EAssociation) { return LastStagger; }
    enum EAround : uint32_t // how a symbol says that it is welded all around
    {
        NotAround = 0,
        AroundInAnsi = 1,
        AroundInIso = 2,
        AroundInDin = 4,
        OnThreeSides = 8,
        AroundOfWeld = 45, // the symbol belongs to a weld of the model
        OnThreeSidesOfWeld = 49,
    };
    static bool IsOnThreeSides(uint32_t area) { return area == OnThreeSides || area == OnThreeSidesOfWeld; }

    // On the side at which the arrow points, and on the other: a first weld, and a fillet on top of it.
    std::vector<ZExWeldData> arrowSide{}, otherSide{};
    ESide arrowSidePosition = BelowLine;
    EAssociation association = Opposite;
    uint32_t area = NotAround;
    uint32_t fieldWeld = 0; // the type of its flag; 0: none
    bool hasClosedTail = false;
    std::wstring notes{}; // escaped
    std::wstring presetId{}, presetName{};

    bool operator==(const ZExSubWeldingData&) const = default;
    template <class Archive> friend void TQuFields(Archive& archive, ZExSubWeldingData& data)
    {
        archive(data.arrowSide, data.otherSide, data.arrowSidePosition, data.association, data.area, data.fieldWeld,
                data.hasClosedTail, data.notes, data.presetId, data.presetName);
    }
};

class ZExCSubWelding;

// A weld on one side of the line.
class ZExCWeld
{
public:
    ZExCWeld() = default;
    ZExCWeld(const TQuRef<ZExWeldState>& state, int subWelding, bool isArrowSide, bool isFirst)
        : m_state(state), m_subWelding(subWelding), m_isArrowSide(isArrowSide), m_isFirst(isFirst)
    {
    }

    explicit operator bool() const { return Get() != nullptr; }
    ZExCSubWelding GetSubWelding() const;
    bool IsArrowSide() const { return m_isArrowSide; }
    bool IsFirst() const { return m_isFirst; }

    uint32_t weldType() const { return Get() ? Get()->type : 0; }
    int group() const { return Get() ? Get()->group : 0; }
    void setWeldType(uint32_t type, int group); // values that the new symbol lacks are forgotten
    uint32_t contourType() const { return Get() ? Get()->contour : 0; }
    void setContourType(uint32_t type);
    bool brazing() const { return Get() && Get()->isBrazed; }
    void setBrazingBool(bool on);
    int staggered() const; // 0: it isn't; 4, 5, 6: the three ways
    std::wstring GetPrefix() const { return Get() ? Get()->prefix : std::wstring(); }
    void SetPrefix(const std::wstring& text);
    std::wstring GetValue(int index) const;
    void SetValue(int index, const std::wstring& text);

private:
    friend class ZExCSubWelding;

    const ZExWeldData* Get() const;
    template <class Change> void ChangeWeld(const Change& change) const;

    TQuRef<ZExWeldState> m_state;
    int m_subWelding = 0;
    bool m_isArrowSide = true, m_isFirst = true;
};

// One line with its welds.
class ZExCSubWelding
{
public:
    ZExCSubWelding() = default;
    ZExCSubWelding(const TQuRef<ZExWeldState>& state, int index) : m_state(state), m_index(index) {}

    explicit operator bool() const { return Get() != nullptr; }
    const TQuRef<ZExWeldState>& GetState() const { return m_state; }

    ZExCWeld weldOnArrowSide(bool isFirst) const { return {m_state, m_index, true, isFirst}; }
    ZExCWeld weldOnOtherSide(bool isFirst) const { return {m_state, m_index, false, isFirst}; }
    // Without a weld there is none afterwards; with the first one the second goes too.
    void setWeldOnArrowSide(const std::optional<ZExWeldData>& weld, bool isFirst) { SetWeld(weld, true, isFirst); }
    void setWeldOnOtherSide(const std::optional<ZExWeldData>& weld, bool isFirst) { SetWeld(weld, false, isFirst); }

    int GetArrowSidePosition() const { return Get() ? Get()->arrowSidePosition : ZExSubWeldingData::BelowLine; }
    void SetArrowSidePosition(int position);
    int associationType() const { return Get() ? Get()->association : ZExSubWeldingData::Opposite; }
    void setAssociationType(int type);
    uint32_t areaDescType() const { return Get() ? Get()->area : 0; }
    void setAreaDescType(uint32_t type);
    uint32_t GetFieldWeldType() const { return Get() ? Get()->fieldWeld : 0; }
    void SetFieldWeldType(uint32_t type);
    bool closedTail() const { return Get() && Get()->hasClosedTail; }
    void setClosedTail(bool on);
    std::wstring notes() const { return Get() ? Get()->notes : std::wstring(); }
    void SetNotes(const std::wstring& text);
    bool GetPresetInfo(std::wstring& id, std::wstring& name) const; // false: it remembers no preset
    void SetPresetInfo(const std::wstring& id, const std::wstring& name);

private:
    friend class ZExCWeld;

    const ZExSubWeldingData* Get() const;
    template <class Change> void ChangeLine(const Change& change) const;
    void SetWeld(const std::optional<ZExWeldData>& weld, bool isArrowSide, bool isFirst);

    TQuRef<ZExWeldState> m_state;
    int m_index = 0;
};

// A value of a weld.
class ZExWeldValue : public ZExValue
{
public:
    enum EPlace : int // in the dialog, behind the values that stand in edits
    {
        Secondary = 10, // from here on those of a second weld
        Positions = 15,
        Finishing = 15,
        Contour = 16,
        SecondaryFinishing = 17,
        SecondaryContour = 18,
        Brazing = 20,
        Places = 21,
    };

    ZExWeldValue(const ZExCWeld& weld, int index) : m_weld(weld), m_index(index) {}

    int dlgIndex() const override { return m_index; }
    EVisibility visible() const override { return Editable; } // a weld lists only what it has
    std::wstring labelText() const override;
    std::wstring prefix() const override;
    std::wstring suffix() const override;
    std::wstring getString() const override { return m_weld.GetValue(m_index); }
    void setString(const std::wstring& text) override { m_weld.SetValue(m_index, text); }

private:
    ZExCWeld m_weld;
    int m_index;
};
