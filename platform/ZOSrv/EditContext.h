// What commands need to know about the edited object: where it is in the scene, and what may be picked for it.
#pragma once

#include "VOData/ScenePath.h"

class ZOxSceneDoc;
class ZOxSelectionFilter;

class ZOxEditContext
{
public:
    explicit ZOxEditContext(ZOxSceneDoc* document) : m_document(document) {}
    ZOxEditContext(const ZOxEditContext&) = delete;
    ZOxEditContext& operator=(const ZOxEditContext&) = delete;
    virtual ~ZOxEditContext() = default;

    VOxScenePath GetScenePath() const; // of the occurrence that is edited in place; empty when none is

    // Adds the document's own restrictions to the filter of a picking step.
    virtual void CompleteFilter(ZOxSelectionFilter*) {}

private:
    ZOxSceneDoc* m_document;
};
