/*
 * Presents a scene view and its glyphs to UI Automation. SetCurrentView makes a root element for
 * the view and keeps it in one static record, from which CurrentRoot, UIaAccessible and the glyph
 * factory take it. Without a root, or once its window has gone, no glyph elements are made and no
 * changes are announced.
 */
#include "Control/MiniToolbar/UIaProviders.h"

#include "Control/MiniToolbar/Glyph.h"
#include "JAx/Util.h"
#include "QojUia/Accessible.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VO/SceneViewAccessible.h"

#include <algorithm>

// --- The switch and the roots ----------------------------------------------------------------------------------------

bool UIaDM::UIaPermitted()
{
    // Read once, at the first call: setting the variable later has no effect on the running
    // process.
    static const bool isPermitted = JAxUtil::IsEnvVarDefined("ZedadaroEnableWAxUIA");
    return isPermitted;
}

bool UIaDM::UIaAccessible(const VOxSceneView* view)
{
    if (!UIaPermitted())
        return false;
    // Null stands for the active view. If there is none either, the answer is false.
    const VOxSceneView* asked = view ? view : VOxSceneUtil::GetActiveView();
    const UIaSceneViewProvider* root = UIaRegistry::CurrentRoot();
    return asked && root && root->GetHwnd() == asked->m_hWnd;
}

UIaSceneViewProvider::UIaSceneViewProvider(HWND view, UiaAccessibleBase* parent)
    : UIaProvider(L"VOxSceneView", Group, parent), m_view(view)
{
    SetStaticText(L"SceneView");
}

bool UIaSceneViewProvider::IsValid() const
{
    return IsWindow(m_view);
}

namespace {
struct Root
{
    UIaSceneViewProvider* element = nullptr;
    uint64_t serial = 0;
    std::unique_ptr<UIaSceneViewProvider> owned; // unless the view has another element, to which it belongs

    // The order matters. An element that belongs to another may have been deleted with it, so the
    // serial number is checked before the pointer is used.
    bool IsThere() const { return element && SerialNumber::IsAlive(serial) && element->IsValid(); }
};

Root& Current()
{
    static Root root;
    return root;
}
} // namespace

UIaSceneViewProvider* UIaRegistry::CurrentRoot()
{
    return Current().IsThere() ? Current().element : nullptr;
}

void UIaRegistry::SetCurrentView(VOxSceneView& view)
{
    // Keeps the root, and with it the glyph elements below it, when the same view is set again.
    if (CurrentRoot() && CurrentRoot()->GetHwnd() == view.m_hWnd)
        return;
    VOxSceneViewAccessible::GetActiveSceneViewAccessible(); // comes first, if it is wanted
    UiaAccessibleBase* other = UiaAccessible::GetElement(view.m_hWnd);
    auto element = std::make_unique<UIaSceneViewProvider>(view.m_hWnd, other);
    Root root;
    root.element = element.get();
    root.serial = element->GetSerial();
    // The parent given to the constructor owns the element from here on; keeping it in the record
    // too would delete it twice.
    if (other)
        element.release(); // that element's
    else
        root.owned = std::move(element);
    // Deletes the former root if the record owned it.
    Current() = std::move(root);
    // The callback keeps no element but asks for the root at each call, so it returns null after
    // the root has gone.
    if (!other)
        UiaAccessible::RegisterWindow(view, [](HWND) -> UiaAccessibleBase* { return CurrentRoot(); });
}

void UIaRegistry::RaiseStructureChanged()
{
    if (UIaSceneViewProvider* root = CurrentRoot())
        UiaAccessible::PostEvent(*root, UiaEvent::StructureChanged);
}

// --- Glyphs ----------------------------------------------------------------------------------------------------------

UIaGlyphProvider::UIaGlyphProvider(UiaAccessibleBase& root, QVxGlyph& glyph)
    : UIaProvider(L"", Button, &root), m_glyph(&glyph)
{
    SetStaticText(glyph.InternalName());
}

void UIaGlyphProvider::SetGlyph(QVxGlyph* glyph)
{
    m_glyph = glyph;
    // Without a new name the old text stays, and the element can still be found by it.
    if (glyph && !glyph->InternalName().empty())
        SetStaticText(glyph->InternalName());
}

std::wstring UIaGlyphProvider::_GenerateAutomationId() const
{
    static constexpr std::pair<QVxGlyphTypes::EGlyphType, const wchar_t*> kKinds[] = {
        {QVxGlyphTypes::Action, L"Action-"},           {QVxGlyphTypes::Switch, L"Switch-"},
        {QVxGlyphTypes::Choice, L"Choice-"},           {QVxGlyphTypes::Menu, L"Menu-"},
        {QVxGlyphTypes::HoverSelect, L"HoverSelect-"}, {QVxGlyphTypes::Select, L"Select-"},
        {QVxGlyphTypes::SelectTag, L"SelectTag-"}};
    const auto* kind =
        std::ranges::find_if(kKinds, [&](const auto& each) { return m_glyph && m_glyph->GlyphType() == each.first; });
    // A null glyph matches no kind, so the first test ends the condition before the pointer is
    // used. ChoiceItem isn't in the table and gets the bare prefix as well.
    if (kind == std::end(kKinds) || !m_glyph->Container())
        return L"Glyph:";
    const auto& glyphs = m_glyph->Container()->glyphs;
    const auto place = std::ranges::find(glyphs, m_glyph, &std::unique_ptr<QVxGlyph>::get);
    // The index is that in the whole container, not among glyphs of one kind: an Action in first
    // place is "Glyph:Action-0".
    return std::wstring(L"Glyph:") + kind->second + std::to_wstring(place - glyphs.begin());
}

void UIaActionGlyphProvider::Invoke()
{
    if (IsValid())
        GetGlyph()->OnClick();
}

UIaGlyphProvider* UIaGlyphProviderFactory::CreateProvider() const
{
    UIaSceneViewProvider* root = UIaRegistry::CurrentRoot();
    if (!root)
        return nullptr;
    for (size_t i = 0; i < root->GetChildCount(); ++i)
        if (auto* known = dynamic_cast<UIaGlyphProvider*>(root->GetChild(i));
            known && known->UiaAccessibleBase::GetText() == m_glyph.InternalName()) {
            known->SetGlyph(&m_glyph);
            return known;
        }
    const bool isPassive =
        m_glyph.GlyphType() == QVxGlyphTypes::Menu || m_glyph.GlyphType() == QVxGlyphTypes::ChoiceItem;
    // Menus and choice items get the plain element, which offers no Invoke. The root passed in is
    // the parent of the new element.
    UIaGlyphProvider* made =
        isPassive ? new UIaGlyphProvider(*root, m_glyph) : new UIaActionGlyphProvider(*root, m_glyph);
    UIaRegistry::RaiseStructureChanged();
    return made;
}
