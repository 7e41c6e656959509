// Something that another program has made, and that the document holds and shows: a picture, a spreadsheet.
#pragma once

#include "Windows/Image.h"
#include "tqu/IDed.h"
#include "tqu/Value.h"

#include <cstdint>

class ZOxSceneDoc;

class ZOxOleClientItem
{
public:
    ZOxOleClientItem(ZOxSceneDoc* document, uint32_t number, Image image)
        : m_document(document), m_number(number), m_image(std::move(image))
    {
    }

    ZOxSceneDoc* GetDocument() const { return m_document; }
    uint32_t GetItemNumber() const { return m_number; }
    const Image& GetImage() const { return m_image; }

    bool IsRemoved() const { return m_isRemoved; } // the user has removed it, but undo may want it back
    void SetRemoved(bool isRemoved) { m_isRemoved = isRemoved; }

private:
    ZOxSceneDoc* m_document;
    uint32_t m_number;
    Image m_image;
    bool m_isRemoved = false;
};

// Keeps the item's picture in the file of the document.
class ZOxSavedClientItem : public TQuIDed
{
    TQU_META(ZOxSavedClientItem)

public:
    ZOxSavedClientItem();

    void Define(uint32_t number, const Image& image);

    uint32_t GetItemNumber() const { return m_number; }
    Image GetImage() const; // empty when the file was damaged

private:
    TQuValue<uint32_t> m_number{this, 0, "number"};
    TQuValue<std::string> m_png{this, {}, "png"}; // the bytes of such a file
};
