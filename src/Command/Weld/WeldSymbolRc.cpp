/*
 * Turns the kind numbers of weld symbols into pictures and names. Two tables hold the resource
 * ids, At looks a kind up in them, and 0 stands for "none", so the loaders test an id before they
 * load anything. A symbol description goes through fallbacks: its own bitmap or text first, then
 * its own id, and last the table entry for its kind. A service has just the table. The id of a
 * picture doesn't depend on the side of the line; LoadSymbol turns the loaded bitmap over where
 * that is wanted. Nothing is kept between calls, so a bitmap loaded here belongs to the caller.
 */
#include "Command/Weld/WeldSymbolRc.h"

#include "Command/Weld/Resources.h"
#include "JAx/Message.h"
#include "MFC/GdiObject.h"
#include "Pravik/CommonUIUtil.h"
#include "Ze/Weld/Resources.h"

// By the numbers of the kinds, from 1.
static constexpr UINT kBitmaps[] = {IDB_WELD_FILLET,
                                    IDB_WELD_PLUG,
                                    IDB_WELD_FLARE_V,
                                    IDB_WELD_V_GROOVE,
                                    IDB_WELD_BEVEL,
                                    IDB_WELD_U_GROOVE,
                                    IDB_WELD_BACK,
                                    IDB_WELD_BROAD_V,
                                    IDB_WELD_EDGE_FLANGE,
                                    IDB_WELD_STUD,
                                    IDB_WELD_SCARF,
                                    IDB_WELD_CORNER_FLANGE,
                                    IDB_WELD_SQUARE,
                                    IDB_WELD_STEEP_BEVEL,
                                    IDB_WELD_STEEP_V,
                                    IDB_WELD_SURFACING,
                                    IDB_WELD_J_GROOVE,
                                    IDB_WELD_FLARE_BEVEL,
                                    IDB_WELD_BROAD_BEVEL,
                                    IDB_WELD_DEEP_SEAM,
                                    IDB_WELD_SPOT_IN_MIDDLE,
                                    IDB_WELD_SPOT,
                                    IDB_WELD_STAKE,
                                    IDB_WELD_SEAM,
                                    IDB_WELD_CONTOUR_FLAT,
                                    IDB_SURFACE_LAY_RADIAL,
                                    IDB_SURFACE_LAY_CIRCULAR,
                                    IDB_SURFACE_LAY_PARTICULATE,
                                    IDB_WELD_EDGE,
                                    IDB_WELD_SLOT,
                                    IDB_WELD_SURFACE_JOINT,
                                    IDB_WELD_THREE_SIDES,
                                    IDB_WELD_TEST,
                                    IDB_WELD_FOLD,
                                    IDB_WELD_REMOVABLE_BACKING,
                                    IDB_WELD_INSERT,
                                    IDB_WELD_MELT_THROUGH,
                                    IDB_WELD_BACKING,
                                    IDB_WELD_SEAM_IN_MIDDLE,
                                    IDB_SURFACE_LAY_MANY_WAYS,
                                    IDB_SURFACE_LAY_PERPENDICULAR,
                                    IDB_WELD_FIELD,
                                    IDB_WELD_CONTOUR_FLUSH,
                                    IDB_SURFACE_PROFILE_ACROSS,
                                    IDB_SURFACE_PROFILE_AROUND,
                                    IDB_SURFACE_PROFILE_ALONG,
                                    IDB_WELD_FLARE_V,
                                    IDB_SURFACE_LAY_MANY_WAYS,
                                    IDB_SURFACE_LAY_PERPENDICULAR,
                                    IDB_SURFACE_LAY_CROSSED,
                                    IDB_SURFACE_LAY_PARALLEL,
                                    IDB_WELD_CONTOUR_FLUSH,
                                    0,
                                    0,
                                    IDB_WELD_CONTOUR_FLAT,
                                    IDB_WELD_CONTOUR_CONVEX,
                                    IDB_WELD_CONTOUR_CONCAVE,
                                    IDB_WELD_CONTOUR_BLENDED,
                                    IDB_WELD_CONTOUR_FLUSH,
                                    IDB_WELD_CONTOUR_FLUSH};
// Also numbered from 1, but by ZExWeldServiceNameTypeEnum, so the two tables don't run in
// parallel: 57 is the concave contour in kBitmaps and a fillet on the other side here. The first
// sixteen names come back in the same order for the other side from 57, and for both sides from
// 73: the square groove is 13, then 13 + 56 = 69 and 13 + 72 = 85. Position alone ties an entry to
// its number, so one inserted in the middle would shift the names of all kinds after it.
static constexpr uint32_t kNames[] = {MSG_WELD_NAME_FILLET,
                                      MSG_WELD_NAME_PLUG,
                                      MSG_WELD_NAME_FLARE_V_GROOVE,
                                      MSG_WELD_NAME_V_GROOVE,
                                      MSG_WELD_NAME_BEVEL_GROOVE,
                                      MSG_WELD_NAME_U_GROOVE,
                                      MSG_WELD_NAME_BACKING_WELD,
                                      MSG_WELD_NAME_V_GROOVE_WITH_BROAD_ROOT_FACE,
                                      MSG_WELD_NAME_EDGE_FLANGE,
                                      MSG_WELD_NAME_STUD,
                                      MSG_WELD_NAME_SCARF,
                                      MSG_WELD_NAME_CORNER_FLANGE,
                                      MSG_WELD_NAME_SQUARE_GROOVE,
                                      MSG_WELD_NAME_STEEP_BEVEL_GROOVE,
                                      MSG_WELD_NAME_STEEP_V_GROOVE,
                                      MSG_WELD_NAME_SURFACING,
                                      MSG_WELD_NAME_J_GROOVE,
                                      MSG_WELD_NAME_FLARE_BEVEL_GROOVE,
                                      MSG_WELD_NAME_BEVEL_GROOVE_WITH_BROAD_ROOT_FACE,
                                      MSG_WELD_NAME_DEEP_SEAM,
                                      MSG_WELD_NAME_SPOT_IN_THE_MIDDLE,
                                      MSG_WELD_NAME_SPOT,
                                      MSG_WELD_NAME_STAKE,
                                      MSG_WELD_NAME_SEAM,
                                      MSG_WELD_NAME_FLAT_CONTOUR,
                                      MSG_WELD_NAME_RADIAL_LAY,
                                      MSG_WELD_NAME_CIRCULAR_LAY,
                                      MSG_WELD_NAME_PARTICULATE_LAY,
                                      MSG_WELD_NAME_EDGE,
                                      MSG_WELD_NAME_SLOT,
                                      MSG_WELD_NAME_SURFACE_WELD,
                                      MSG_WELD_NAME_THREE_SIDES,
                                      MSG_WELD_NAME_RADIOGRAPHIC_EXAMINATION,
                                      MSG_WELD_NAME_FOLDED_JOINT,
                                      MSG_WELD_NAME_REMOVABLE_BACKING_STRIP,
                                      MSG_WELD_NAME_INSERT_RING,
                                      MSG_WELD_NAME_MELTED_THROUGH,
                                      MSG_WELD_NAME_WELD_ALL_AROUND,
                                      MSG_WELD_NAME_FIELD_WELD,
                                      MSG_WELD_NAME_FILLET_ON_THE_OTHER_SIDE,
                                      MSG_WELD_NAME_PERPENDICULAR_LAY,
                                      MSG_WELD_NAME_SITE_FLAG,
                                      MSG_WELD_NAME_FLUSH_CONTOUR,
                                      MSG_WELD_NAME_PROFILE_ACROSS_THE_LAY,
                                      MSG_WELD_NAME_PROFILE_AROUND,
                                      MSG_WELD_NAME_PROFILE_ALONG_THE_LAY,
                                      MSG_WELD_NAME_FLARE_V_GROOVE_ON_BOTH_EDGES,
                                      MSG_WELD_NAME_MULTIDIRECTIONAL_LAY,
                                      MSG_WELD_NAME_LAY_ACROSS_THE_VIEW,
                                      MSG_WELD_NAME_CROSSED_LAY,
                                      MSG_WELD_NAME_PARALLEL_LAY,
                                      MSG_WELD_NAME_CONTOUR_FINISHED_FLUSH,
                                      MSG_WELD_NAME_STAGGERED_WELDS,
                                      MSG_WELD_NAME_SPACER_BETWEEN_WELDS,
                                      MSG_WELD_NAME_CONTOUR_FINISHED_FLAT,
                                      MSG_WELD_NAME_CONVEX_CONTOUR,
                                      MSG_WELD_NAME_FILLET_ON_THE_OTHER_SIDE,
                                      MSG_WELD_NAME_PLUG_ON_THE_OTHER_SIDE,
                                      MSG_WELD_NAME_FLARE_V_GROOVE_ON_THE_OTHER_SIDE,
                                      MSG_WELD_NAME_V_GROOVE_ON_THE_OTHER_SIDE,
                                      MSG_WELD_NAME_BEVEL_GROOVE_ON_THE_OTHER_SIDE,
                                      MSG_WELD_NAME_U_GROOVE_ON_THE_OTHER_SIDE,
                                      MSG_WELD_NAME_BACKING_WELD_ON_THE_OTHER_SIDE,
                                      MSG_WELD_NAME_V_GROOVE_WITH_BROAD_ROOT_FACE_ON_THE_OTHER_SIDE,
                                      MSG_WELD_NAME_EDGE_FLANGE_ON_THE_OTHER_SIDE,
                                      MSG_WELD_NAME_STUD_ON_THE_OTHER_SIDE,
                                      MSG_WELD_NAME_SCARF_ON_THE_OTHER_SIDE,
                                      MSG_WELD_NAME_CORNER_FLANGE_ON_THE_OTHER_SIDE,
                                      MSG_WELD_NAME_SQUARE_GROOVE_ON_THE_OTHER_SIDE,
                                      MSG_WELD_NAME_STEEP_BEVEL_GROOVE_ON_THE_OTHER_SIDE,
                                      MSG_WELD_NAME_STEEP_V_GROOVE_ON_THE_OTHER_SIDE,
                                      MSG_WELD_NAME_SURFACING_ON_THE_OTHER_SIDE,
                                      MSG_WELD_NAME_FILLET_ON_BOTH_SIDES,
                                      MSG_WELD_NAME_PLUG_ON_BOTH_SIDES,
                                      MSG_WELD_NAME_FLARE_V_GROOVE_ON_BOTH_SIDES,
                                      MSG_WELD_NAME_V_GROOVE_ON_BOTH_SIDES,
                                      MSG_WELD_NAME_BEVEL_GROOVE_ON_BOTH_SIDES,
                                      MSG_WELD_NAME_U_GROOVE_ON_BOTH_SIDES,
                                      MSG_WELD_NAME_BACKING_WELD_ON_BOTH_SIDES,
                                      MSG_WELD_NAME_V_GROOVE_WITH_BROAD_ROOT_FACE_ON_BOTH_SIDES,
                                      MSG_WELD_NAME_EDGE_FLANGE_ON_BOTH_SIDES,
                                      MSG_WELD_NAME_STUD_ON_BOTH_SIDES,
                                      MSG_WELD_NAME_SCARF_ON_BOTH_SIDES,
                                      MSG_WELD_NAME_CORNER_FLANGE_ON_BOTH_SIDES,
                                      MSG_WELD_NAME_SQUARE_GROOVE_ON_BOTH_SIDES,
                                      MSG_WELD_NAME_STEEP_BEVEL_GROOVE_ON_BOTH_SIDES,
                                      MSG_WELD_NAME_STEEP_V_GROOVE_ON_BOTH_SIDES,
                                      MSG_WELD_NAME_SURFACING_ON_BOTH_SIDES};

// Takes the size from the table itself, so the valid range grows with the table. The kind is an
// int that the enums convert to implicitly, which lets one function serve both of them.
template <class Id, size_t size> static Id At(const Id (&ids)[size], int kind)
{
    // The lower bound is tested first because kind 0 would read ids[-1]. With the 60 entries of
    // kBitmaps, kind 60 reads ids[59], while 0, 61 and negative kinds give 0. A 0 stored in the
    // table, as for kinds 53 and 54, looks the same to the caller as a kind out of range.
    return kind >= 1 && kind <= int(size) ? ids[kind - 1] : 0;
}

// The side is accepted but has no effect: both sides get the same id, and turning the picture over
// is left to the code that loads it.
UINT QVxWeldSymbolRc::GetServiceBmpId(ZExWeldServiceBmpTypeEnum type, bool)
{
    return At(kBitmaps, type);
}

// Answers just for the kinds from 55 on, with the same id that GetServiceBmpId gives. Kind 25 and
// kind 55 share the flat contour picture, yet 25 gives 0 here and 55 gives the id. Kinds past the
// end of the table pass the comparison and get their 0 from At.
UINT QVxWeldSymbolRc::GetServiceFlipBmpId(ZExWeldServiceBmpTypeEnum type)
{
    constexpr int kFirst = 55; // those before look the same on both sides, or are turned over
    return type >= kFirst ? At(kBitmaps, type) : 0;
}

// Takes a name kind, not a bitmap kind; the result is a message id for LoadJAxMessage, or 0 if the
// number is outside the table.
uint32_t QVxWeldSymbolRc::GetServiceToolTipId(ZExWeldServiceNameTypeEnum type)
{
    return At(kNames, type);
}

// An id set in the description wins over the picture of its kind, so a symbol can have a picture
// that the table doesn't know. The result is 0 for no symbol, and also if neither source has a
// picture.
UINT QVxWeldSymbolRc::GetWeldSymbolBmpId(const ZExCSymbolDesc* symbol)
{
    if (!symbol)
        return 0;
    return symbol->bitmapId != 0 ? symbol->bitmapId : GetServiceBmpId(symbol->GetWeldSymbolBmpType());
}

// Same order as for the picture: the symbol's own message id, then the name of its kind.
// LoadDescription relies on the 0 for a null symbol.
uint32_t QVxWeldSymbolRc::GetWeldSymbolStringId(const ZExCSymbolDesc* symbol)
{
    if (!symbol)
        return 0;
    return symbol->stringId != 0 ? symbol->stringId : GetServiceToolTipId(symbol->nameType);
}

// Returns a new bitmap that the caller has to delete, or null if there is no id or the resource
// can't be loaded.
static HBITMAP LoadSymbol(UINT id, bool isFlipped)
{
    CBitmap bitmap;
    if (id == 0 || !bitmap.LoadBitmap(id))
        return nullptr;
    // The flip changes the pixels behind the handle, so it has to come before the handle leaves
    // the CBitmap; it touches this fresh copy and not a bitmap that others use.
    if (isFlipped)
        QVxWeldSymbolRc::FlipBitmapVertically(bitmap);
    // Without Detach, the destructor of the CBitmap would delete the bitmap on return and the
    // caller would get a dead handle.
    return static_cast<HBITMAP>(bitmap.Detach());
}

// The flag tells a borrowed bitmap from a loaded one. It says nothing about success: {true, null}
// comes back if the symbol has no picture id or loading fails, so the handle needs a test of its
// own before it is drawn.
std::pair<bool, HBITMAP> QVxWeldSymbolRc::LoadDescBmp(const ZExCSymbolDesc* symbol)
{
    if (!symbol)
        return {false, nullptr};
    // The symbol's own bitmap stays the property of the symbol, and a caller that deleted it would
    // break the symbol for later use. It is handed out as it is; shouldBeFlipped counts only for
    // pictures loaded from resources.
    if (symbol->bitmap)
        return {false, symbol->bitmap};
    return {true, LoadSymbol(GetWeldSymbolBmpId(symbol), symbol->shouldBeFlipped())};
}

// The side matters only through IsFlipped: the id is the same above and below, and the service
// decides whether its picture is turned over there. No service, no id and a failed load all give
// null.
HBITMAP QVxWeldSymbolRc::LoadServiceBmp(const ZExCWeldService* service, bool isBelow)
{
    return service ? LoadSymbol(GetServiceBmpId(service->bmpType), service->IsFlipped(isBelow)) : nullptr;
}

// Text in the description itself comes before any message. A null symbol skips that test, gets id
// 0 from GetWeldSymbolStringId and ends as an empty string, as does a kind without a name.
CString QVxWeldSymbolRc::LoadDescription(const ZExCSymbolDesc* symbol)
{
    if (symbol && !symbol->description.empty())
        return symbol->description;
    const uint32_t id = GetWeldSymbolStringId(symbol);
    return id != 0 ? JAxUtil::LoadJAxMessage(id) : std::wstring();
}

// A service has no text or id of its own here, so its name kind decides alone. Null and unknown
// kinds give an empty string, and no message is looked up for id 0.
CString QVxWeldSymbolRc::LoadServiceName(const ZExCWeldService* service)
{
    const uint32_t id = service ? GetServiceToolTipId(service->nameType) : 0;
    return id != 0 ? JAxUtil::LoadJAxMessage(id) : std::wstring();
}

// Works in place: the handle goes in by value and nothing comes back, so whoever owned the bitmap
// still does, and everyone who holds the same handle sees the change.
void QVxWeldSymbolRc::FlipBitmapVertically(HBITMAP bitmap)
{
    CommonUIUtil::FlipBitmapVertically(bitmap);
}
