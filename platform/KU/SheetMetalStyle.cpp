/*
 * A static object enters sheet metal styles in the list of style classes while it lives.
 */
#include "KU/SheetMetalStyle.h"

#include "KU/Resources.h"

TQU_META_IMPL(KUxSheetMetalStyle, ZOxStyle)

static const KUxStyleClassFor<KUxSheetMetalStyle> s_sheetMetalStyle(MSG_KU_SHEET_METAL);

KUxSheetMetalStyle::KUxSheetMetalStyle() = default;

KUxSheetMetalStyle::~KUxSheetMetalStyle() = default;
