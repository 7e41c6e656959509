// Glyphs as automated tests see them. An element outlives its glyph: a test that holds one learns that the glyph has
// gone, and the next glyph of its name takes it over.
#pragma once

#include "Control/Hosted/UIaProviders.h"

class QVxGlyph;

class UIaGlyphProvider : public UIaProvider
{
public:
    UIaGlyphProvider(UiaAccessibleBase& root, QVxGlyph& glyph);

    bool IsValid() const override { return m_glyph != nullptr; }
    QVxGlyph* GetGlyph() const { return m_glyph; }
    void SetGlyph(QVxGlyph* glyph); // null: it has gone
    CRect GetRect() const override; // empty while no toolbar shows the glyph

protected:
    std::wstring _GenerateAutomationId() const override;

private:
    QVxGlyph* m_glyph;
};

// One that does something when it is clicked.
class UIaActionGlyphProvider : public UIaGlyphProvider, public UiaAccessibleInvokeInterface
{
public:
    using UIaGlyphProvider::UIaGlyphProvider;

    void Invoke() override;
};

class UIaGlyphProviderFactory
{
public:
    explicit UIaGlyphProviderFactory(QVxGlyph& glyph) : m_glyph(glyph) {}

    UIaGlyphProvider* CreateProvider() const; // belongs to the current root; null without one

private:
    QVxGlyph& m_glyph;
};
