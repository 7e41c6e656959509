// What other modules may ask a document: an interface in the set of the document's database.
#pragma once

#include "tqu/Interface.h"

class QOxDocument : public QOxInterface
{
public:
    enum EType : int
    {
        PartDocument = 1,
        AssemblyDocument = 2,
        DrawingDocument = 4,
        PresentationDocument = 8,
    };

    virtual EType GetDocumentType() const = 0;
};

constexpr JAxGUID JAxGuidForQOxDocument = JAxGUID::FromName("QOxDocument");
