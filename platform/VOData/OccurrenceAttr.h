// Shows a node that stands in several places, or is hidden, in exactly one of them.
#pragma once

#include "VOData/ScenePath.h"

class VOxSceneOccurrenceAttr : public VOxAttribute
{
    TQU_META(VOxSceneOccurrenceAttr)

public:
    explicit VOxSceneOccurrenceAttr(const VOxScenePath& path) : m_path(path) {}

    const VOxScenePath& GetPath() const { return m_path; } // from the root of the scene down to the node

private:
    VOxScenePath m_path;
};
