#include "Ze/Annotation/SymbolState.h"

#include "QOBSrv/Parser.h"
#include "VOData/DisplayList.h"
#include "VOData/DisplayListItems.h"
#include "VOData/PrimAttr.h"
#include "Ze/Annotation/TextItem.h"
#include "Ze/DimState.h"
#include "tqu/Owned.h"
#include "tqu/ValueImpl.h"

#include <algorithm>

TQU_META_IMPL(ZExSymbolState, ZExDraftingState)

ZExSymbolState::ZExSymbolState() = default;

void ZExSymbolState::AddLeader(VOxDisplayList& list, const KYxFeatureDimInfo& place, const BBox& box)
{
    const PkGePoint3d& tip = place.anchors.front();
    const PkGePoint3d middle = box.Center();
    const double left = box.Min().x, right = box.Max().x;
    if (tip.x >= left && tip.x <= right && tip.y >= box.Min().y && tip.y <= box.Max().y)
        return; // it stands on what it says something of
    const PkGePoint3d edge = tip.x < left       ? PkGePoint3d{left, middle.y, 0}
                             : tip.x > right    ? PkGePoint3d{right, middle.y, 0}
                             : tip.y < middle.y ? PkGePoint3d{middle.x, box.Min().y, 0}
                                                : PkGePoint3d{middle.x, box.Max().y, 0};
    list.Add(TQuRef<VOxDisplayListItem>(new VOxDisplayListLine(edge, tip)));
    if (const TQuRef<VOxDisplayListItem> arrow = ZExArrowHeadState().MakeItem(tip, (tip - edge).normal()))
        list.Add(arrow);
}

BBox ZExSymbolState::AddText(VOxDisplayList& list, const KYxFormattedText& text, const KYxTextLook& look,
                             const PkGePoint2d& point) const
{
    // In the document, since that has the fonts.
    const TQuOwned<KYxString> string(TQuNew<KYxString>(TQu::DatabaseOf(this)->TransientSegment()));
    string->SetFormattedText(text);
    string->SetLook(look);
    string->SetHeight(m_height);
    BBox box;
    for (const QVxStringUtil::PlacedPiece& placed : QVxStringUtil::PlaceAt(*string, point)) {
        if (placed.piece.width <= 0)
            continue;
        const TQuRef<VOxDisplayListItem> item(new ZExTextItem(placed));
        if (!look.isColorByLayer && look.color != JOxColor::specialColor2)
            item->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(look.color));
        box.Extend(item->BoundingBox(nullptr));
        list.Add(item);
    }
    return box.IsEmpty() ? BBox({point.x, point.y, 0}, {point.x, point.y, 0}) : box;
}

void ZExSymbolState::ReplaceFontsIn(KYxFormattedText& text, const std::function<int(int font)>& replace)
{
    text.value = QOBxParser::ReplaceFonts(text.value, replace);
    if (text.defaultFont >= 0)
        text.defaultFont = replace(text.defaultFont);
}
