// The base of what stands at the end of a leader: texts, notes and symbols. An arrow leads from there to the model.
#pragma once

#include "Ze/Annotation/DraftingState.h"
#include "ky/Text/String.h"
#include "pkge232/BBox.h"

class ZExSymbolState : public ZExDraftingState
{
    TQU_META(ZExSymbolState)

protected:
    enum class ELeader : uint8_t // where it comes from
    {
        Symbol,
        Text,  // the leader style says how it is attached
        Datum, // ends with a triangle that stands on the geometry
    };

    ZExSymbolState();

    // From the edge of a box, which the text point stands in, to the points where the symbol is attached. It can be
    // grabbed at its nodes.
    void AddLeader(VOxDisplayList& list, const ZEx3daPlace& place, const BBox& box,
                   ELeader kind = ELeader::Symbol) const;
    // A text about the text point, and its leader.
    void AddTextWithLeader(VOxDisplayList& list, const ZEx3daPlace& place, const KYxFormattedText& text,
                           const KYxTextLook& look) const;
    // For symbols that stand on the end of their leader: its line goes on below them, and can be pulled out at both
    // sides.
    void AddFootLine(VOxDisplayList& list, const ZEx3daPlace& place) const;
    // Of the items of its leader; see ZExLeaderNodeTree.
    virtual uint32_t GetLeaderTag(ZExLeaderNodeTree::EPart part, int node) const
    {
        return ZExLeaderNodeTree::MakeItemID(part, node);
    }
    void AddHotPoint(VOxDisplayList& list, const PkGePoint3d& point, ZExLeaderNodeTree::EPart part, int node) const;
    static void AddFrame(VOxDisplayList& list, const BBox& box);

    static void ReplaceFontsIn(KYxFormattedText& text, const std::function<int(int font)>& replace);
};
