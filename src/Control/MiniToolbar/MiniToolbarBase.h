// The base of this library's mini-toolbars: shows a command's glyphs as items.
#pragma once

#include "Control/MiniToolbar/Glyph.h"
#include "ZOUI/MiniToolbar/MiniToolbar.h"
#include "pkge232/Geometry3d.h"

class QVxMiniToolbarBase : public ZOxMiniToolbar
{
public:
    void BuildEmptyQtMiniToolbar(std::wstring_view layout); // an empty layout, in place of an older one of the name
    void SetName(std::wstring_view layout);                 // goes over to a layout that there is already

    // A field for a value, and the commands of its menu.
    void AddRVECToQtMiniToolbar(const std::wstring& item, bool canMeasure, bool canShowDimensions,
                                bool canListParameters);

    // The toolbar owns its containers and knows them by an index, which a later one may take over.
    size_t AddGlyphContainer(std::unique_ptr<QVxGlyphContainer> container);
    QVxGlyphContainer* GetGlyphs(size_t index) const; // null when there is none
    std::unique_ptr<QVxGlyphContainer> RemoveGlyphs(size_t index);
    QVxGlyph* FindGlyph(std::wstring_view item) const; // that the item stands for; null when it is gone
    // Adds an item for each glyph, whose address is the item's data.
    void AddContainerToQtMiniToolbarByIndex(size_t index);

    // --- For other modules
    void AddOptionsToQtMiniToolbar(); // whether toolbars keep their place, and fade

protected:
    void MoveGlyphs(const PkGePoint3d& point);                       // all of them
    static CPoint WorldToActiveViewDevice(const PkGePoint3d& point); // on the screen; 0, 0 without an active view

private:
    void ShowGlyph(const std::wstring& item, const QVxGlyph& glyph);

    std::vector<std::unique_ptr<QVxGlyphContainer>> m_containers; // with gaps
    std::wstring m_name;
};
