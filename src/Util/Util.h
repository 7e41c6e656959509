// Static helpers for small recurring jobs: pictures of items, names that are dragged between windows, parameters.
#pragma once

#include "Windows/Drawing/Image.h"
#include "Windows/System/Clipboard.h"
#include "ZOSrv/ThumbnailGenerator.h"

#include <functional>
#include <string>
#include <vector>

class CBitmap;
class CCmdUI;
class CImageList;
class KYxReal;
class QojComboBoxEx;
class ZOxBrowserView;
class ZOxSceneDoc;
class ZOxSelection;
struct SIZE;
template <class T> class SmartPtr;
template <class T> class TQuRef;

class QVxUtil
{
public:
    // --- Pictures
    static void AddBitmapToImageList(CImageList& images, UINT bitmapId, COLORREF transparent, bool isShared);
    // Copies the source with the sign of shared items over it. A set pixel of a mask is transparent.
    static void GetSharedBitmap(const CBitmap& source, CBitmap& result, const CBitmap* sourceMask, CBitmap* resultMask,
                                bool isLarge);

    // --- How a component counts in bills of materials: 0 to 4
    static int GetBOMResourceID(uint32_t structure); // its picture; 0 for anything else
    static std::wstring GetBOMString(uint32_t structure);
    static void InitBOMComboBox(QojComboBoxEx* combo, uint32_t selected);

    // --- Check marks of menus, one for all. Null when the resources are missing.
    static CBitmap* GetGrayMenuCheck();
    static void UpdateCmdUIMenuIntermidiate(CCmdUI* ui); // shows that it holds for some of the objects

    // --- Names of components that are dragged or copied from one window to another
    static const wchar_t* const s_strCompSelectClipFormat;
    // Each name ends with a zero, the list with an empty name. The block belongs to the caller.
    static HGLOBAL XferComponentNames(const wchar_t* names, size_t characters, const ZOxSceneDoc* document);
    // The name at the index and its length; for kAllNames how many there are.
    static constexpr UINT kAllNames = 0xFFFFFFFF;
    static UINT DragQueryFileEx(HGLOBAL block, UINT index, std::wstring& name);
    static bool XferFromSameDocument(HGLOBAL block, const ZOxSceneDoc* document);
    static bool XferFromSameProcess(HGLOBAL block);

    // --- Views
    static ZOxBrowserView* FindActiveBrowserView(const ZOxSceneDoc* document); // that belongs to the active view
    static Image GetPreviewThumbnail(ZOxSceneDoc* document, const SIZE& size, QOxECanonical view); // empty: no view

    // Whether the source needs the holder, directly or through other files: a link to it would lead back.
    static bool HasCyclicDependency(const ZOxSceneDoc& holder, const ZOxSceneDoc& source);

    // Whether only glyphs of sketch constraints are selected, and at least one.
    static bool AreAllConstraintBoxSelection(const std::vector<SmartPtr<ZOxSelection>>& selections);

    static bool AllowTestToolbar();

    // --- For other modules
    static CBitmap* GetGrayDisabledCheck();
    static CBitmap* GetDisabledMenuCheck();
};

// The document's real-valued parameters whose names the filter accepts, or only those that a user has named.
using ParameterNameFilter = std::function<bool(const std::wstring&)>;
void CollectParameters(ZOxSceneDoc* document, const ParameterNameFilter& filter, bool namedOnly,
                       std::vector<TQuRef<KYxReal>>& parameters);
void CollectParameterNames(ZOxSceneDoc* document, const ParameterNameFilter& filter, bool namedOnly,
                           std::vector<std::wstring>& names);
