/*
 * Sets up the layer style's meta data and, through a static object, its style class.
 */
#include "KU/LayerStyle.h"

#include "KU/Resources.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KUxLayerStyle, ZOxStyle)

static const KUxStyleClassFor<KUxLayerStyle> s_layerStyle(MSG_KU_LAYERS);

KUxLayerStyle::KUxLayerStyle() = default;

KUxLayerStyle::~KUxLayerStyle() = default;
