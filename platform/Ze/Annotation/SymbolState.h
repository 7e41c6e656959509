// The base of what stands at the end of a leader: texts, notes and symbols. An arrow leads from there to the model.
#pragma once

#include "Ze/Annotation/DraftingState.h"
#include "ky/String.h"
#include "pkge232/BBox.h"

class ZExSymbolState : public ZExDraftingState
{
    TQU_META(ZExSymbolState)

public:
    double GetHeight() const { return m_height; } // of letters that no font gives another one; centimetres
    void SetHeight(double height) { m_height = height; }

protected:
    ZExSymbolState();

    // From the edge of a box, which the text point stands in, to the point where the symbol is attached.
    static void AddLeader(VOxDisplayList& list, const KYxFeatureDimInfo& place, const BBox& box);
    // Sets a text about a point: of its box, the part that the look's justification names. Returns that box.
    BBox AddText(VOxDisplayList& list, const KYxFormattedText& text, const KYxTextLook& look,
                 const PkGePoint2d& point) const;

    static void ReplaceFontsIn(KYxFormattedText& text, const std::function<int(int font)>& replace);

private:
    TQuValue<double> m_height{this, 0.35, "height"};
};
