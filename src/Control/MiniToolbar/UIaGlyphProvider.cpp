/*
 * Presents glyphs of the mini-toolbars to UI Automation as children of the current root. The
 * factory looks for a child that has the glyph's name and gives it the new glyph, or else makes a
 * child and announces the change. An element whose glyph is set to null stays in the tree but is
 * invalid, and Invoke then does nothing.
 */
#include "Control/MiniToolbar/UIaGlyphProvider.h"

#include "Control/MiniToolbar/Glyph.h"
#include "Control/MiniToolbar/MiniToolbarBase.h"
#include "Windows/Window.h"

#include <algorithm>

UIaGlyphProvider::UIaGlyphProvider(UiaAccessibleBase& root, QVxGlyph& glyph)
    : UIaProvider(L"", Button, &root), m_glyph(&glyph)
{
    SetStaticText(glyph.InternalName());
}

void UIaGlyphProvider::SetGlyph(QVxGlyph* glyph)
{
    m_glyph = glyph;
    // A glyph that has gone leaves its name behind, by which the factory finds the element again.
    if (glyph && !glyph->InternalName().empty())
        SetStaticText(glyph->InternalName());
}

CRect UIaGlyphProvider::GetRect() const
{
    CRect place;
    for (const ZOxMiniToolbar* toolbar : ZOxMiniToolbar::GetVisibleToolbars()) {
        const auto* shown = m_glyph ? dynamic_cast<const QVxMiniToolbarBase*>(toolbar) : nullptr;
        // Another toolbar may have a different glyph of the same name, so the object itself is
        // compared. If several toolbars show it, the last one gives the place.
        if (!shown || shown->FindGlyph(m_glyph->InternalName()) != m_glyph)
            continue;
        if (const HWND item = shown->GetItemWindow(m_glyph->InternalName()))
            GetWindowRect(item, &place);
    }
    return place;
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
    if (kind == std::end(kKinds) || !m_glyph->Container())
        return L"Glyph:";
    const auto& glyphs = m_glyph->Container()->glyphs;
    const auto place = std::ranges::find(glyphs, m_glyph, &std::unique_ptr<QVxGlyph>::get);
    // The position counts from 0 among all glyphs of the container: a Switch in third place gives
    // "Glyph:Switch-2".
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
    UIaGlyphProvider* made =
        isPassive ? new UIaGlyphProvider(*root, m_glyph) : new UIaActionGlyphProvider(*root, m_glyph);
    // Announced for a new element only; one that is reused was in the tree before.
    UIaRegistry::RaiseStructureChanged();
    return made;
}
