// The text of a sketch's dimension, in which tolerances and fits may stand above each other in smaller letters, with a
// frame around a basic size. Like every text in the view it faces the viewer and keeps its size on the screen.
#pragma once

#include "VOData/DisplayListText.h"

class ZExDimTextItem : public VOxDisplayListText
{
    TQU_META(ZExDimTextItem)

public:
    // A piece of a text, of which one part stands above the other.
    static std::wstring Stack(const std::wstring& upper, const std::wstring& lower);

    // Its middle is at the position.
    ZExDimTextItem(const std::wstring& text, const PkGePoint3d& position, bool hasFrame);

    PkGePoint3d GetSize() const override { return m_size; }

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

    Piece& Add(std::wstring_view text, double left, double scale);

    std::vector<Piece> m_pieces;
    PkGePoint3d m_size;
    bool m_hasFrame;
};
