// Writes the bodies of a scene as triangles, for other programs.
#pragma once

#include "VOData/BodyDLBuilder.h"
#include "VOData/ScenePath.h"

#include <map>
#include <string>
#include <vector>

enum class QVxSceneFormat : uint8_t
{
    Smf,  // only the first mesh of the scene, in its own coordinates
    Vrml, // all of them in their places; what stands in several is written once
};

struct QVxSceneWriterOptions
{
    QVxSceneFormat format = QVxSceneFormat::Vrml;
    bool hasCoalescedFaces = true; // a mesh for each body, and not for each face
    bool hasRandomColors = false;  // VRML only
};

class QVxSceneWriter
{
public:
    explicit QVxSceneWriter(const QVxSceneWriterOptions& options) : m_options(options) {}

    std::string Write(VOxSceneNode& root);

private:
    using Mesh = VOxDisplayListMesh::Geometry;

    using Nodes = std::vector<const VOxSceneNode*>;

    void WriteNode(VOxSceneNode& node);
    void CollectUnseen(VOxSceneNode& node, Nodes& unseen);
    void WriteBody(const VOxBodyDisplayList& body);
    void WriteMesh(const Mesh& mesh);
    void WriteSmfMesh(const Mesh& mesh);
    void WriteVrmlMesh(const Mesh& mesh);

    const QVxSceneWriterOptions m_options;
    VOxScenePath m_path;               // down to the node that is written
    std::map<Nodes, size_t> m_visited; // each with those below it that aren't seen in its place; and its number
    size_t m_shapes = 0;
    std::string m_text;
};
