#include "Ze/SymbolStyles.h"

#include "Ze/Resources.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(ZExLeaderStyle, ZOxStyle)
TQU_META_IMPL(ZExEdgeSymbolStyle, ZOxStyle)
TQU_META_IMPL(ZExTransitionSymbolStyle, ZOxStyle)
TQU_META_IMPL(ZExIdStyle, ZOxStyle)
TQU_META_IMPL(ZExSurfaceTextureStyle, ZOxStyle)
TQU_META_IMPL(ZExWeldStyle, ZOxStyle)

namespace {
const KUxStyleClassFor<ZExLeaderStyle> s_leaderStyles(IDS_ZE_LEADER_STYLES);
const KUxStyleClassFor<ZExEdgeSymbolStyle> s_edgeSymbolStyles(IDS_ZE_EDGE_SYMBOL_STYLES);
const KUxStyleClassFor<ZExTransitionSymbolStyle> s_transitionSymbolStyles(IDS_ZE_TRANSITION_SYMBOL_STYLES);
const KUxStyleClassFor<ZExIdStyle> s_idStyles(IDS_ZE_ID_STYLES);
const KUxStyleClassFor<ZExSurfaceTextureStyle> s_surfaceTextureStyles(IDS_ZE_SURFACE_TEXTURE_STYLES);
const KUxStyleClassFor<ZExWeldStyle> s_weldStyles(IDS_ZE_WELD_STYLES);
} // namespace

ZExLeaderStyle::ZExLeaderStyle() = default;
ZExLeaderStyle::~ZExLeaderStyle() = default;

ZExEdgeSymbolStyle::ZExEdgeSymbolStyle() = default;
ZExEdgeSymbolStyle::~ZExEdgeSymbolStyle() = default;

ZExTransitionSymbolStyle::ZExTransitionSymbolStyle() = default;
ZExTransitionSymbolStyle::~ZExTransitionSymbolStyle() = default;

ZExIdStyle::ZExIdStyle() = default;
ZExIdStyle::~ZExIdStyle() = default;

ZExSurfaceTextureStyle::ZExSurfaceTextureStyle() = default;
ZExSurfaceTextureStyle::~ZExSurfaceTextureStyle() = default;

ZExWeldStyle::ZExWeldStyle() = default;
ZExWeldStyle::~ZExWeldStyle() = default;
