/*
 * Defines the meta data of the object defaults style, and a static object that ties the class to
 * its message.
 */
#include "KU/ObjectDefaultsStyle.h"

#include "KU/Resources.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KUxObjectDefaultsStyle, ZOxStyle)

static const KUxStyleClassFor<KUxObjectDefaultsStyle> s_objectDefaultsStyle(MSG_KU_OBJECT_DEFAULTS);

KUxObjectDefaultsStyle::KUxObjectDefaultsStyle() = default;

KUxObjectDefaultsStyle::~KUxObjectDefaultsStyle() = default;
