// The toolbars and glyphs of interactors.
#include "Interfaces/UIxUtil.h"

#include "Command/Triad/TriadModifier.h"
#include "Control/MiniToolbar/Glyph.h"
#include "Control/MiniToolbar/GlyphImageCache.h"
#include "Control/MiniToolbar/HoverMiniToolbar.h"
#include "Control/MiniToolbar/WAxMiniToolbar.h"
#include "VO/SceneView.h"

// The caller owns the toolbar. It is made as a QVxWAxMiniToolbar, the class that the methods below
// cast back to.
std::unique_ptr<ZOxMiniToolbar> QVxQOxUIxUtil::CreateMiniToolbar(WAxInteractor* interactor,
                                                                 const PkGePoint3d& position) const
{
    return std::make_unique<QVxWAxMiniToolbar>(interactor, position);
}

void QVxQOxUIxUtil::ShowMiniToolbar(ZOxMiniToolbar& toolbar, const PkGePoint3d& position) const
{
    // The cast is to a reference, so a toolbar of another class throws std::bad_cast here instead
    // of giving null.
    auto& shown = dynamic_cast<QVxWAxMiniToolbar&>(toolbar);
    // Placed first, so that it comes up at the new position and not at the one it had before.
    shown.Position(position);
    shown.ShowMiniToolbar();
}

// Null and toolbars of other classes are passed over, since the pointer cast gives null for both.
void QVxQOxUIxUtil::RefreshMiniToolbar(ZOxMiniToolbar* toolbar, WAxInteractor* interactor) const
{
    if (auto* refreshed = dynamic_cast<QVxWAxMiniToolbar*>(toolbar))
        refreshed->Refresh(interactor);
}

// True when nothing is left to hide: null or a toolbar of another class counts as hidden, and only
// a QVxWAxMiniToolbar can answer false.
bool QVxQOxUIxUtil::HideMiniToolbar(ZOxMiniToolbar* toolbar) const
{
    auto* hidden = dynamic_cast<QVxWAxMiniToolbar*>(toolbar);
    return !hidden || hidden->HideMiniToolbar();
}

void QVxQOxUIxUtil::SetFocusOnValueEdit(ZOxMiniToolbar& toolbar) const
{
    dynamic_cast<const QVxWAxMiniToolbar&>(toolbar).SetFocusOnRVEC();
}

bool QVxQOxUIxUtil::IsFocusOnValueEdit(const ZOxMiniToolbar& toolbar) const
{
    return dynamic_cast<const QVxWAxMiniToolbar&>(toolbar).IsFocusOnRVEC();
}

// The document is only tested for null. The container is built from the point and a notifier of
// its own, then gets its direction and offset. The offset is taken as given here, while
// CreateGlyphContainerAtWindow works it out from a window's size.
std::unique_ptr<QVxGlyphContainer> QVxQOxUIxUtil::CreateGlyphContainer(ZOxSceneDoc* document,
                                                                       WAxGlyphTypes::ECompassDirection direction,
                                                                       const PkGePoint3d& point,
                                                                       const PkGeVector2d& offset) const
{
    if (!document)
        return nullptr;
    auto container = std::make_unique<QVxGlyphContainer>(point, std::make_unique<QVxGlyphContainerNotifier>());
    container->compassDirection = direction;
    container->deviceOffset = offset;
    return container;
}

std::unique_ptr<QVxGlyphContainer>
QVxQOxUIxUtil::CreateGlyphContainerAtWindow(ZOxSceneDoc* document, WAxGlyphTypes::ECompassDirection direction,
                                            const PkGePoint3d& point, HWND window, bool besideIt) const
{
    if (!document)
        return nullptr;
    // CRect starts with zeros, so without a window the offset is that of a 0 by 0 one: RightBelow
    // then gives (0, -5).
    CRect rect;
    if (window)
        GetWindowRect(window, &rect);
    PkGeVector2d offset = GetOffset(direction, rect.Width(), rect.Height());
    // For RightBelow and a window of 100 by 20 the offset is (100, 15), and (140, -25) with
    // besideIt.
    if (besideIt)
        offset = PkGeVector2d(offset.x + 40, offset.y - 40);
    return CreateGlyphContainer(document, direction, point, offset);
}

std::unique_ptr<QVxGlyphContainer>
QVxQOxUIxUtil::CreateGlyphContainerAtTriadDimension(ZOxMiniToolbar* toolbar, ZOxSceneDoc* document,
                                                    WAxGlyphTypes::ECompassDirection direction,
                                                    QVxTriadModifier* triad) const
{
    if (!document || !triad)
        return nullptr;
    // The point and the window that sets the offset must belong to the same dimension, so both are
    // taken from the triad's active one.
    const PkGePoint3d position = triad->DimensionPosition(toolbar, GetActiveView(), triad->ActiveDimension());
    return CreateGlyphContainerAtWindow(document, direction, position, triad->ActiveDimensionWindow(), false);
}

HBITMAP QVxQOxUIxUtil::GetGlyphMenuBitmap(QVxGlyph* glyph) const
{
    return glyph ? glyph->MenuBitmap() : nullptr;
}

HBITMAP QVxQOxUIxUtil::GetMenuBitmap(uint32_t resourceId) const
{
    return GlyphImageCache::Get().GetMenuBitmap(resourceId);
}

// Glyphs are 24 pixels high, rows of them 26 apart.
PkGeVector2d QVxQOxUIxUtil::GetLeftMiddleOffset(double, double height) const
{
    // Centers a glyph on the height, then adds 1.5: a height of 20 gives 3.5, one of 30 gives
    // -1.5.
    return {-6, (24 - height) * 0.5 + 1.5};
}

PkGeVector2d QVxQOxUIxUtil::GetRightMiddleOffset(double width, double height) const
{
    return {width, (24 - height) * 0.5 + 1.5};
}

PkGeVector2d QVxQOxUIxUtil::GetRightOffset(double width, double height) const
{
    return {width + 12, height - 5};
}

PkGeVector2d QVxQOxUIxUtil::GetLeftRowOffset(double, double height, int row) const
{
    // With a height of 20, row 0 gets 21 and row 1 gets 47.
    return {-4, row * 26 + height + 1};
}

// Hover toolbars are dismissed here, not redrawn in place.
void QVxQOxUIxUtil::RefreshHoverMiniToolbar(ZOxSceneDoc* document) const
{
    QVxGlyphHoverManager::DismissHoverToolbars(document);
}

// A direction without a case of its own gets no offset, so its glyphs stay at the point itself.
PkGeVector2d QVxQOxUIxUtil::GetOffset(WAxGlyphTypes::ECompassDirection direction, double width, double height) const
{
    switch (direction) {
    case WAxGlyphTypes::RightBelow:
        return {width, height - 5};
    case WAxGlyphTypes::RightAbove:
        return {width - 34, -40};
    case WAxGlyphTypes::LeftUnder:
        return {-6, height};
    case WAxGlyphTypes::LeftBelow:
        return {-6, height - 5};
    case WAxGlyphTypes::LeftMiddle:
        return GetLeftMiddleOffset(width, height);
    case WAxGlyphTypes::RightMiddle:
        return GetRightMiddleOffset(width, height);
    case WAxGlyphTypes::LeftRow:
        return GetLeftRowOffset(width, height, 0);
    case WAxGlyphTypes::Right:
        return GetRightOffset(width, height);
    default:
        return {0, 0};
    }
}
