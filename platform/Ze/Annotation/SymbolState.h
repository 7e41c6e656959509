// The base of what stands at the end of a leader: texts, notes and symbols. An arrow leads from there to the model.
#pragma once

#include "Ze/Annotation/DraftingState.h"
#include "ky/Text/String.h"
#include "pkge232/BBox.h"

class ZExSymbolState : public ZExDraftingState
{
    TQU_META(ZExSymbolState)

public:
    double GetHeight() const { return m_height; } // of letters that no font gives another one; centimetres
    void SetHeight(double height) { m_height = height; }

    void Draw(VOxDisplayList& list, const ZEx3daPlace& place) const override; // larger as a whole

protected:
    enum class EEnd : uint8_t // of a leader, where the symbol is attached
    {
        Arrow,
        Triangle, // that stands on the geometry
    };

    ZExSymbolState();

    // From the edge of a box, which the text point stands in, to the points where the symbol is attached. It can be
    // grabbed at its nodes.
    void AddLeader(VOxDisplayList& list, const ZEx3daPlace& place, const BBox& box, EEnd end = EEnd::Arrow) const;
    // For symbols that stand on the end of their leader: its line goes on below them, and can be pulled out at both
    // sides.
    void AddFootLine(VOxDisplayList& list, const ZEx3daPlace& place) const;
    // Of the items of its leader; see ZExLeaderNodeTree.
    virtual uint32_t GetLeaderTag(ZExLeaderNodeTree::EPart part, int node) const
    {
        return ZExLeaderNodeTree::MakeItemID(part, node);
    }
    static void AddFrame(VOxDisplayList& list, const BBox& box);
    // Sets a text about a point: of its box, the part that the look's justification names. Returns that box.
    BBox AddText(VOxDisplayList& list, const KYxFormattedText& text, const KYxTextLook& look, const PkGePoint2d& point,
                 double scale = 1) const;
    BBox AddMargin(const BBox& text) const; // so that a leader doesn't touch the letters

    static void ReplaceFontsIn(KYxFormattedText& text, const std::function<int(int font)>& replace);

private:
    void AddHotPoint(VOxDisplayList& list, const PkGePoint3d& point, ZExLeaderNodeTree::EPart part, int node) const;

    TQuValue<double> m_height{this, 0.35, "height"};
};
