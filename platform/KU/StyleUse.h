// What of a document uses styles without being one, and refers to them by more than their names.
#pragma once

#include "KU/Style.h"
#include "tqu/Interface.h"

class QOxStyleUse : public QOxInterface
{
public:
    virtual size_t CountUses(const ZOxStyle& style) const = 0;
    bool Uses(const ZOxStyle& style) const { return CountUses(style) > 0; }
    virtual void Replace(const ZOxStyle& style, const TQuRef<ZOxStyle>& by) = 0;

    static QOxStyleUse* Of(const ZOxStyle& style); // in its document; null: there is none such
};
constexpr JAxGUID JAxGuidForQOxStyleUse = JAxGUID::FromName("QOxStyleUse");

inline QOxStyleUse* QOxStyleUse::Of(const ZOxStyle& style)
{
    return TQu::InterfaceSet(&style).Find<QOxStyleUse>(JAxGuidForQOxStyleUse);
}
