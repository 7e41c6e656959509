// A window that decides which styles the windows inside it offer. The styles editor is one.
#pragma once

#include "KU/StylesCollection.h"

class CWnd;
class ZOxSceneDoc;

class QVxStyleListSource
{
public:
    virtual ZOxSceneDoc* GetDocument() const = 0;
    virtual void GetStyleList(const TQuRef<ZOxStylesCollection>& collection,
                              std::vector<TQuRef<ZOxStyle>>& styles) const = 0;

    static QVxStyleListSource* Around(const CWnd* window); // the nearest, or null

protected:
    ~QVxStyleListSource() = default;
};
