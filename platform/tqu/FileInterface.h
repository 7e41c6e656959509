// What a document's representations need to know of its file and of others: whoever opens files offers it.
#pragma once

#include "tqu/Interface.h"
#include "tqu/RepDocument.h"

class QOxFile : public QOxInterface
{
public:
    virtual ZOxSceneDoc* GetSceneDoc() const = 0;
    virtual std::wstring GetPath() const = 0;
    virtual std::vector<YAZxReference> GetReferences() const = 0;
    virtual bool IsNewer() const = 0; // than what was read or written here last
};
constexpr JAxGUID JAxGuidForQOxFile = JAxGUID::FromName("QOxFile");
