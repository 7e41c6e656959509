// What the module of 3D annotations tells about them. Every document has it.
#pragma once

#include "Ze/Annotation/AnnotationView.h"
#include "tqu/Interface.h"

#include <memory>
#include <optional>

class KYxComponent;
class QExEntry;
class ZOxSceneDoc;

class QOx3daUtils : public QOxInterface
{
public:
    // At which the design view shows them, when it has no scale of its own; nothing when it shows none.
    virtual std::optional<double> GetScale(const TQuRef<ZOxDesignView>& view) const = 0;
    virtual ZEx3daView GetView(const TQuRef<ZOxDesignView>& view) const { return ZEx3daView(view); }

    // The browser's folder of annotations; empty while there are none. There is no second one.
    virtual TQuRef<QExEntry> GetRootEntry(const TQuRef<KYxComponent>& /*component*/, int /*index*/) const { return {}; }
};
constexpr JAxGUID JAxGuidForQOx3daUtils = JAxGUID::FromName("QOx3daUtils");
