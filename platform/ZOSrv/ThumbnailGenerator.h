// The small pictures of documents that files and other programs show.
#pragma once

#include "Windows/Types.h"

#include <cstddef>
#include <vector>

class ZOxSceneDoc;

enum QOxECanonical : uint32_t // from where the picture is taken
{
    QOX_CANONICAL_ISOMETRIC = 0,
    QOX_CANONICAL_STANDARD = 1, // drawings from the front, everything else isometric
    QOX_CANONICAL_CURRENT = 2,  // as the view shows the document
    QOX_CANONICAL_SAVED = 3,    // as the document's options for saving say
};

struct ZOxThumbnailRequest
{
    int32_t width = 0;
    int32_t height = 0;
    QOxECanonical view = QOX_CANONICAL_CURRENT;
};

struct CLIPDATA
{
    std::vector<std::byte> data; // a PNG file
};

class QOxThumbnailGenerator
{
public:
    virtual ~QOxThumbnailGenerator() = default;
    virtual bool Generate(ZOxSceneDoc* document, const ZOxThumbnailRequest& request, CLIPDATA& picture) = 0;
};

// Knows who draws them: the library of the user interface, while it is loaded.
class ZOxThumbnailGenerator
{
public:
    static ZOxThumbnailGenerator* GetInstance();

    void Register(QOxThumbnailGenerator* generator) { m_generator = generator; } // not owned
    void Revoke(QOxThumbnailGenerator* generator)
    {
        if (m_generator == generator)
            m_generator = nullptr;
    }

    bool Generate(ZOxSceneDoc* document, const ZOxThumbnailRequest& request, CLIPDATA& picture) const
    {
        return m_generator && m_generator->Generate(document, request, picture);
    }

private:
    QOxThumbnailGenerator* m_generator = nullptr;
};
