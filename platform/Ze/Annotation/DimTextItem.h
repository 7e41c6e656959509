// The text of a dimension, in which tolerances and fits may stand above each other in smaller letters. An inspected
// dimension has several texts side by side. Like every text in the view it faces the viewer.
#pragma once

#include "VOData/DisplayListText.h"

class ZExDimTextItem : public VOxDisplayListText
{
    TQU_META(ZExDimTextItem)

public:
    // A piece of a text, of which one part stands above the other.
    static std::wstring Stack(const std::wstring& upper, const std::wstring& lower);

    // The middle of all is at the position. Lines are aligned as KYxTextLook says; letters are so many times as high as
    // usual.
    ZExDimTextItem(const std::vector<std::wstring>& texts, const PkGePoint3d& position, int alignment,
                   double scale = 1);

    PkGePoint3d GetSize() const override { return m_size; }
    const std::vector<double>& GetGaps() const { return m_gaps; } // between the texts, in pixels from the middle

protected:
    void OnDraw(VOxGraphicsContext* graphics, VOxPrimAttrCtx* attributes) override;

private:
    struct Piece
    {
        std::wstring text{};
        JOxTextStyle style{};
        double left = 0, top = 0; // in pixels from the upper left corner, down
        double width = 0, height = 0;
    };

    static std::vector<Piece> SetLine(std::wstring_view line, double scale); // beginning at the corner
    static std::vector<Piece> SetText(std::wstring_view text, int alignment, double scale);
    static PkGePoint3d Measure(const std::vector<Piece>& pieces);

    std::vector<Piece> m_pieces;
    std::vector<double> m_gaps;
    PkGePoint3d m_size;
};
