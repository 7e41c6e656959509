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

// In one of the places where a node stands, another one is seen instead. Both have this attribute; the path leads from
// some node above, wherever that stands, to the one that has it.
class VOxSceneStandInAttr : public VOxAttribute
{
    TQU_META(VOxSceneStandInAttr)

public:
    VOxSceneStandInAttr(const VOxScenePath& path, bool isStandIn) : m_path(path), m_isStandIn(isStandIn) {}

    const VOxScenePath& GetPath() const { return m_path; }
    bool IsStandIn() const { return m_isStandIn; } // the other one, which is seen nowhere else

private:
    VOxScenePath m_path;
    bool m_isStandIn;
};

// The other one is a preview, and no part of the model yet.
class VOxScenePreviewedAttr : public VOxSceneStandInAttr
{
    TQU_META(VOxScenePreviewedAttr)

public:
    explicit VOxScenePreviewedAttr(const VOxScenePath& path) : VOxSceneStandInAttr(path, false) {}
};
