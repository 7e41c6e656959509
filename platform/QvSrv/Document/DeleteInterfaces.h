// What other modules say when the user deletes something.
#pragma once

#include "KU/SelectionSet.h"
#include "tqu/Interface.h"

class QVxCompositeDeleteRequest;
class ZOxSceneDoc;

// Takes more along. A document may have it.
class QOxDeleteHelpers : public QOxInterface
{
public:
    virtual void ExtendDelete(ZOxSceneDoc& document, QVxCompositeDeleteRequest& request) = 0; // by requests of its own
};
constexpr JAxGUID JAxGuidForQOxDeleteHelpers = JAxGUID::FromName("QOxDeleteHelpers");

// Knows what is selected of documents that show how an assembly comes apart.
class QOxPresentationSelectionUtil : public QOxStaticInterface
{
public:
    virtual bool RefusesDelete(ZOxSceneDoc* document, const ZOxSelectionSet::List& selected) const = 0;
    virtual bool IsPresentation(const ZOxSelectionSet::List& selected) const = 0; // which has a command for it
};
constexpr JAxGUID JAxGuidForQOxPresentationSelectionUtil = JAxGUID::FromName("QOxPresentationSelectionUtil");

// Knows the documents that are drawings of another program.
class QOxZOPkInterop : public QOxStaticInterface
{
public:
    virtual bool IsDrawing(const ZOxSceneDoc& document) const = 0;
    virtual bool AllowsDelete(const ZOxSceneDoc& document) const = 0;
};
constexpr JAxGUID JAxGuidForQOxZOPkInterop = JAxGUID::FromName("QOxZOPkInterop");
