/*
 * Supplies the meta data of ZExTextStyle and creates its style class object during static
 * initialisation.
 */
#include "Ze/TextStyle.h"

#include "Ze/Resources.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(ZExTextStyle, ZOxStyle)

static const KUxStyleClassFor<ZExTextStyle> s_textStyleClass(IDS_ZE_TEXT_STYLES);

ZExTextStyle::ZExTextStyle() = default;

ZExTextStyle::~ZExTextStyle() = default;
