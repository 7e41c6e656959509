// Writes a scene as text, each node below its parent.
#pragma once

#include "VOData/BodyDLBuilder.h"
#include "VOData/CompiledScene.h"

#include <map>

// What the developer tools have made of bodies. Each is made when it is first asked for.
class QVxBodyDLBuilders
{
public:
    VOxBodyDLBuilder& Get(VOxBodyDLNode& node);

private:
    std::map<TQuRef<VOxBodyDLNode>, TQuOwned<VOxBodyDLBuilder>> m_builders;
};

class QVxSceneGraphText
{
public:
    static constexpr size_t kFileLength = 0x10000000; // characters, after which another file begins
    static constexpr size_t kLargeGraph = 1000; // nodes; the faces and edges of bodies are left out of larger ones

    QVxSceneGraphText(const std::wstring& file, QVxBodyDLBuilders& builders, bool isLarge,
                      size_t fileLength = kFileLength)
        : m_file(file), m_builders(builders), m_isLarge(isLarge), m_fileLength(fileLength)
    {
    }

    static size_t CountNodes(VOxSceneNode& root);

    void WriteSceneNode(VOxSceneNode& node, int depth = 0);
    void WriteCompiledNode(const VOxCompiledOccurrence& node, int depth = 0);
    bool Finish(); // false: not everything could be written

private:
    using Values = std::vector<std::pair<std::wstring, std::wstring>>;

    void WriteDisplayListItem(const TQuRef<VOxDisplayListItem>& item, int depth);
    void WriteOpenLine(const TQuIDed& object, const Values& values, int depth);
    void WriteCloseLine(const TQuIDed& object, int depth);
    void FlushDumpText();

    std::wstring m_file;
    QVxBodyDLBuilders& m_builders;
    bool m_isLarge;
    size_t m_fileLength;
    std::wstring m_text;
    uint32_t m_fileCount = 0;
    bool m_hasFailed = false;
};
