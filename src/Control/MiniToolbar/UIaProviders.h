// What automated tests see over a view: its glyphs, and the display beside the cursor with its fields. It is there when
// the environment variable ZedadaroEnableWAxUIA is set.
//
// The elements outlive what they stand for: a test that holds one learns that the object has gone. A new glyph takes
// over the element of an older one of its name.
#pragma once

#include "QojUia/AccessibleBase.h"

class CWnd;
class QVxGlyph;
class QVxRealEditCtrl;
class VOxSceneView;
class ZOxHeadsUpDisplay;
class ZOxHeadsUpDisplayField;

struct UIaDM
{
    static bool UIaPermitted(); // read once
    static bool
    UIaAccessible(const VOxSceneView* view = nullptr); // whether its glyphs get elements; null: the active one
};

class UIaProvider : public UiaAccessibleBase
{
public:
    using UiaAccessibleBase::UiaAccessibleBase;

    std::wstring GetText() const override { return UiaAccessibleBase::GetText().substr(0, 32); }
};

// The element of a view.
class UIaSceneViewProvider : public UIaProvider
{
public:
    explicit UIaSceneViewProvider(HWND view, UiaAccessibleBase* parent = nullptr);

    bool IsValid() const override;
    HWND GetHwnd() const override { return m_view; }

private:
    HWND m_view;
};

struct UIaRegistry
{
    static UIaSceneViewProvider* CurrentRoot(); // null: there is none, or its view is gone
    static void SetCurrentView(VOxSceneView& view);
    static void RaiseStructureChanged();
};

class UIaGlyphProvider : public UIaProvider
{
public:
    UIaGlyphProvider(UiaAccessibleBase& root, QVxGlyph& glyph);

    bool IsValid() const override { return m_glyph != nullptr; }
    QVxGlyph* GetGlyph() const { return m_glyph; }
    void SetGlyph(QVxGlyph* glyph); // null: it has gone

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
