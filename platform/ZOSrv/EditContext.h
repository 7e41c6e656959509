// What commands need to know about the edited object: where it is in the scene, and what may be picked for it.
#pragma once

#include "VOData/ScenePath.h"

class QExAbsPath;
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

    // Whether the last entry of the browser path shows something of the component that is edited.
    bool IsInScope(const QExAbsPath& browser) const;
    // Whether the scene path leads there, or to what it holds: not to another place of the same component.
    bool IsInScope(const VOxScenePath& scene) const { return scene.HasSameRootPath(GetScenePath()); }

    // Adds the document's own restrictions to the filter of a picking step.
    virtual void CompleteFilter(ZOxSelectionFilter*) {}

private:
    ZOxSceneDoc* m_document;
};
