/*
 * Shows the dimensions of a feature as preview graphics in the scene and controls how their parts
 * look. Initialize comes first and sets up the preview node; each Show then replaces the old
 * preview and has the views updated. The lookups of node, fragment, view and graphics context
 * answer null when there is none, so callers must check. The setters at the end work on single
 * display list items by changing their attributes, each with a priority.
 */
#include "Scene/Edit/FeatureDimController.h"

#include "VO/SceneView.h"
#include "VOData/PrimAttr.h"
#include "Windows/Window.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Preferences/ColorScheme.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/MiniToolbar/HUDFieldDialogBase.h"
#include "ZOUI/MiniToolbar/HeadsUpDisplay.h"
#include "ZOUI/Util.h"
#include "ky/Component/Component.h"

QVxFeatureDimController::QVxFeatureDimController(ZOxSceneDoc* document, std::unique_ptr<DimGraphicsManager> graphics)
    : m_document(document), m_graphics(std::move(graphics))
{
}

QVxFeatureDimController::~QVxFeatureDimController() = default;

void QVxFeatureDimController::Initialize()
{
    SetUp();
    m_graphics->InitDimensionPreviewNode();
}

// The old preview goes before the new one is built, so repeated calls don't pile up dimensions.
// The views are updated even when nothing was built, or the removed dimensions would stay on the
// screen.
bool QVxFeatureDimController::Show()
{
    RemoveDimensionsPreview();
    const bool hasDimensions = BuildDimDisplayList();
    UpdateAllViews();
    return hasDimensions;
}

TQuRef<VOxDisplayList> QVxFeatureDimController::GetNodeDisplayList() const
{
    const TQuRef<QVxFeaturePlacementPreviewNode> node = m_graphics->GetDimensionPreviewNode();
    return node ? node->GetDisplayList() : nullptr;
}

TQuRef<KYxFragment> QVxFeatureDimController::GetFragment() const
{
    const auto* component = TQu::InterfaceSet(m_document->GetTQuDb()).Find<QOxComponent>(JAxGuidForQOxComponent);
    return component ? component->GetComponent()->GetFragment() : nullptr;
}

// The view is that of the document being edited, which need not be m_document itself. The cast
// also gives null for a view of another kind.
VOxSceneView* QVxFeatureDimController::GetSceneView() const
{
    return dynamic_cast<VOxSceneView*>(ZOxUtil::GetDefaultSceneViewOf(KAxDocUtil::GetEditingDocument(m_document)));
}

VOxGraphicsContext* QVxFeatureDimController::GetGraphicsContext() const
{
    VOxSceneView* view = GetSceneView();
    return view ? view->GetGraphicsContext() : nullptr;
}

// Finds the first free name, counting up from number, and leaves number one past the one used.
// With number 3 and the names for 3 and 4 taken, it returns the name for 5 and leaves 6. A caller
// that passes the same number on thus gets a different name next time, even if the first has not
// become a variable yet. The fragment must not be null.
std::wstring QVxFeatureDimController::GetDimensionName(const TQuRef<KYxFragment>& fragment, int& number)
{
    std::wstring name;
    do
        name = KYxFragment::GetDimensionName(number++);
    while (fragment->FindVariable(name));
    return name;
}

void QVxFeatureDimController::InvalidateNode(bool withChildren)
{
    if (const TQuRef<QVxFeaturePlacementPreviewNode> node = m_graphics->GetDimensionPreviewNode())
        node->Invalidate(withChildren, VOxSceneNode::Bounds | VOxSceneNode::Display);
}

// The node alone tells the scene around it what has changed; the model needn't be gone through for that.
void QVxFeatureDimController::UpdateAllViews()
{
    // The node is marked before the update, which relies on it to learn what has changed.
    InvalidateNode(true);
    if (ZOxSceneDoc* shownIn = KAxDocUtil::GetEditingDocument(m_document))
        shownIn->UpdateViews(ZOX_UPDATE_SCENE);
}

bool QVxFeatureDimController::ShowHUDFieldDialog(bool show)
{
    const ZOxHeadsUpDisplayField* field = m_document == KAxDocUtil::GetActiveServerDocument() ? GetHUDField() : nullptr;
    const ZOxHeadsUpDisplay* display = ZOxHeadsUpDisplay::GetHeadsUpDisplay();
    ZOxHUDFieldDialogBase* dialog = display->GetHUDFieldDialog();
    // The display must still have this very field under its id; otherwise the dialog may be
    // serving another one.
    if (!field || !dialog || display->GetFieldById(field->GetId()) != field)
        return false;
    // Showing it this way doesn't activate the dialog, so the window being worked in stays active.
    dialog->_ShowWindow(show ? SW_SHOWNOACTIVATE : SW_HIDE);
    return true;
}

// The text box is taken to be the dimension's first item; a null or empty dimension is passed
// over.
void QVxFeatureDimController::ShowTextDimBoxState(const TQuRef<QVxPlacementDimensionItem>& dimension, bool show)
{
    constexpr int kShownPriority = 1, kHiddenPriority = 10; // hiding wins over whatever shows it
    if (dimension && dimension->GetCount())
        SetDLItemVisibility(dimension->GetItemAt(0), show, show ? kShownPriority : kHiddenPriority);
}

void QVxFeatureDimController::IterateOverDimensionItems(
    const TQuRef<VOxDisplayList>& list, const std::function<void(const TQuRef<QVxPlacementDimensionItem>&)>& visit)
{
    if (!list)
        return;
    // Goes through a copy of the list, so that visit may add or remove items without upsetting the
    // loop. A dimension is visited but not searched further. An item that is neither a dimension
    // nor a list casts to null, and the check above ends that branch.
    for (const TQuRef<VOxDisplayListItem>& item : std::vector(list->begin(), list->end()))
        if (const auto dimension = TQuRefCast<QVxPlacementDimensionItem>(item))
            visit(dimension);
        else
            IterateOverDimensionItems(TQuRefCast<VOxDisplayList>(item), visit);
}

// --- How the parts look ----------------------------------------------------------------------------------------------

namespace {
// Changes the item's attribute of that kind, or gives it one.
template <class Attribute, class Value>
void SetAttribute(const TQuRef<VOxDisplayListItem>& item, VOxPrimitiveAttr::EType type, Value value, int priority,
                  void (Attribute::*set)(Value))
{
    // An attribute already there is changed in place, value and priority both, so repeated calls
    // don't stack up. Hiding a text box and then showing it turns false with priority 10 into true
    // with priority 1. The caller must pair type with the matching class, because the cast below
    // is unchecked.
    const SmartPtr<VOxPrimitiveAttr> attribute = item->FindAttribute(type);
    if (!attribute) {
        item->PushAttribute(MakeCounted<Attribute>(value, priority));
        return;
    }
    (static_cast<Attribute&>(*attribute).*set)(value);
    attribute->SetPriority(priority);
}

// Looked up at each call, so a color asked for after a change of scheme comes from the new one.
const ZOxColorScheme& Colors()
{
    return *KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme();
}
} // namespace

void QVxFeatureDimController::SetDLItemColor(const TQuRef<VOxDisplayListItem>& item, const JOxColor& color,
                                             int priority)
{
    // These two values mean that there is no color to set: the item keeps the one it has.
    if (color == JOxColor::notAColor || color == JOxColor::notAColor2)
        return;
    // Transparency is dropped: a color with alpha 0.3 is applied with alpha 1.
    JOxColor opaque = color;
    opaque.alpha = 1;
    // The value type is spelled out because the argument alone would give JOxColor, which
    // conflicts with the reference that SetColor takes.
    SetAttribute<VOxColorMaterialPrimAttr, const JOxColor&>(item, VOxPrimitiveAttr::ColorMaterial, opaque, priority,
                                                            &VOxColorMaterialPrimAttr::SetColor);
}

void QVxFeatureDimController::SetDLItemSelectable(const TQuRef<VOxDisplayListItem>& item, bool selectable, int priority)
{
    SetAttribute(item, VOxPrimitiveAttr::Selectable, selectable, priority, &VOxSelectablePrimAttr::SetSelectable);
}

// A hidden item stays in its list, so it can be shown again without a rebuild.
void QVxFeatureDimController::SetDLItemVisibility(const TQuRef<VOxDisplayListItem>& item, bool visible, int priority)
{
    SetAttribute(item, VOxPrimitiveAttr::Visibility, visible, priority, &VOxVisibilityPrimAttr::SetVisible);
}

JOxColor QVxFeatureDimController::RecommendedActiveDimColor()
{
    return Colors().GetPrimarySelectColor();
}

JOxColor QVxFeatureDimController::RecommendedInactiveDimColor()
{
    return Colors().GetDimensionColor();
}

// Shares the scheme's entry for triads that can't be selected, so a change to that entry shows
// here as well.
JOxColor QVxFeatureDimController::RecommendedDisabledDimColor()
{
    return Colors().GetTriadUnselectableColor();
}

JOxColor QVxFeatureDimController::RecommendedErrorDimcolor()
{
    return Colors().GetSickColor();
}
