// A whole scene as it is now, with a node for each place in which one of its nodes stands. It is compiled for whoever
// asks how the scene is made up; the index of cached graphics (VOxOccurrenceTree) holds only what can be picked.
#pragma once

#include "VOData/SceneNode.h"

class VOxSceneContext;

class VOxCompiledOccurrence : public TQuIDed
{
    TQU_META(VOxCompiledOccurrence)

public:
    VOxCompiledOccurrence(const TQuRef<VOxSceneNode>& source, const PkGeMatrix3d& place, bool isVisible)
        : m_source(source), m_place(place), m_isVisible(isVisible)
    {
    }

    static std::unique_ptr<VOxCompiledOccurrence> Compile(VOxSceneNode& root);

    const TQuRef<VOxSceneNode>& GetSource() const { return m_source; } // of which this is one place
    const PkGeMatrix3d& GetPlace() const { return m_place; }           // from its coordinates to those of the scene
    bool IsVisible() const { return m_isVisible; }                     // there, with all above it

    virtual void AddToDump(std::vector<std::pair<std::wstring, std::wstring>>& values) const;

private:
    static std::unique_ptr<VOxCompiledOccurrence> Compile(VOxSceneNode& node, VOxSceneContext& context,
                                                          bool isAboveVisible);

    TQuRef<VOxSceneNode> m_source;
    PkGeMatrix3d m_place;
    bool m_isVisible;
};

class VOxCompiledNodeList : public VOxCompiledOccurrence
{
    TQU_META(VOxCompiledNodeList)

public:
    using VOxCompiledOccurrence::VOxCompiledOccurrence;

    const std::vector<std::unique_ptr<VOxCompiledOccurrence>>& Nodes() const { return m_nodes; }
    void Add(std::unique_ptr<VOxCompiledOccurrence> node) { m_nodes.push_back(std::move(node)); }

    void AddToDump(std::vector<std::pair<std::wstring, std::wstring>>& values) const override;

private:
    std::vector<std::unique_ptr<VOxCompiledOccurrence>> m_nodes;
};
