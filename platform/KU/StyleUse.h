// What of a document uses the styles of a collection without being one.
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
    static JAxGUID GetGuid(const std::string& collection)
    {
        return JAxGUID::FromName(("QOxStyleUse of " + collection).c_str());
    }
};

inline QOxStyleUse* QOxStyleUse::Of(const ZOxStyle& style)
{
    return TQu::InterfaceSet(&style).Find<QOxStyleUse>(GetGuid(style.GetCollectionName()));
}
